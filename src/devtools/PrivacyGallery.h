#pragma once

#include <string>
#include <vector>

// The ten privacy dialogs in the gallery. They are in the system's language, and their buttons only close them.
namespace PrivacyGallery {

std::vector<std::string> Names();
// Any other name does nothing. The long form is the one with the most to show.
void Show(const std::string &name, bool isLong);
void Close();

} // namespace PrivacyGallery
