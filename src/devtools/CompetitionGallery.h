#pragma once

#include <string>
#include <vector>

// The gallery's dialogs with what is left of the competitions. The game itself opens none of them.
namespace CompetitionGallery {

std::vector<std::string> Names();
// Any other name does nothing.
void Show(const std::string &name, bool isLong);

} // namespace CompetitionGallery
