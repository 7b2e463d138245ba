#pragma once

#include "framework/user/WeChatData.h"

#include <optional>
#include <string>

// Who is signed in, at the messaging platform and at the regional partner.
namespace UserData {

inline int nUserID = 0;
// 5 shows the developers' buttons.
inline int nUserType = 0;
inline int nNewUser = 0;
inline std::string strHeadUrl;
inline std::string strWXOpenID;
inline std::optional<WeChatUserData> wx;

} // namespace UserData
