#pragma once

#include <future>
#include <string>

// Short messages that the desktop shows beside its windows. A thread talks to the desktop's service, for one that
// doesn't answer holds its caller up for half a minute. The game never waits for it, not even at its end.
namespace DesktopNotices {

// The answer says whether the message is shown; on some desktops no service does that.
std::future<bool> Show(const std::string &title, const std::string &text, const std::string &iconFile);
// Takes away what is still shown.
void TakeBackAll();

} // namespace DesktopNotices
