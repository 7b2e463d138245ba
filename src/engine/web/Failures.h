#pragma once

#include <string_view>

namespace engine::Web {

// Says in the log why a remote service brought nothing. Others' words may hold a token, so the reason has only what
// WebReply::Reason or FirstWords leaves of them.
void LogFailure(std::string_view service, std::string_view request, std::string_view reason);

} // namespace engine::Web
