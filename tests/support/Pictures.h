#pragma once

#include <string_view>

// Pictures are for people. They are drawn only when the variable PICTURES names a folder for them.
bool ArePicturesWanted();
// Saves what is on the screen as "name.language.1280x720.png". No frame runs, so the test goes the same way without.
void TakePicture(std::string_view name);
