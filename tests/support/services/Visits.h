#pragma once

// The older friend service, the neighbours, and visits to other players' camps.

#include <memory>
#include <string>

class HwSocialFriendsService;
class HwUserModel;
class ISaveFile;

// The tags of the neighbours with the small camp and the large one, and of one who has none.
inline constexpr const char *FERN = "FERN4HOLLY", *EMBER = "EMBER9PEAK", *OTTER = "OTTER3COVE";

// Lets the deployment choose the older service. Call this before the journey.
void ChooseOlderFriendService();
// Waits until it has the player's profile.
HwSocialFriendsService &OlderFriendService();
// As that service finds them: a stranger's record.
std::shared_ptr<HwUserModel> PlayerWithTag(const std::string &tag);

// Waits until a friend's camp stands; false when it never does.
bool ArriveAtFriend();
// A save file as the cloud copy holds it, as a document or as an old version's record.
std::string CloudText(const ISaveFile &file, bool isLegacy = false);
