// The pictures of friends, at the best level of each.
#include "app/Game.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/log/Log.h"
#include "framework/HwServices.h"
#include "social/ISocialModuleFriendService.h"
#include "social/ui/Component_Lumo_FriendNode.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"

using engine::Ref;

// Asks the friend service for the player's friends and hangs their pictures on the map. The answer
// comes through a callback, which groups the pictures by best level and hands each group to
// PlaceFriends. Without ready services or an enabled social module nothing is asked, and the map
// simply has no pictures.
void WorldMapManager::AskForFriends() {
	if (!HwServices::isReady() || !HwServices::GetFriendService()->IsSocialModuleEnabled())
		return;
	auto answered = [this](const ISocialModuleFriendService::Friends &friends) {
		if (Game::Instance->m_currentScene != SceneID::Scene_WorldMap)
			return;
		// One node is made per level, not per friend: three friends, two of them at the same
		// level, give two nodes.
		std::map<std::string, std::vector<std::string>> picturesByLevel;
		for (const auto &user : friends)
			if (!user->BestLevelId.empty())
				picturesByLevel[user->BestLevelId].push_back(user->ProfilePicUrl);
		for (const auto &[levelID, pictures] : picturesByLevel)
			PlaceFriends(levelID, pictures);
	};
	HwServices::GetFriendService()->GetFriendLists({Ref(this), answered}, nullptr);
}

void WorldMapManager::PlaceFriends(const std::string &levelID, const std::vector<std::string> &pictures) {
	auto found = worldMapLocationByActiveId.find(levelID);
	// The ID comes from a friend's profile and may name a level that isn't on this map, so it is
	// logged and the other levels still get their pictures.
	if (found == worldMapLocationByActiveId.end())
		return engine::Log::Warning("[WorldMap] Couldn't find friend level " + levelID);
	if (!found->second)
		return engine::Log::Warning("Tried to add friend pic to null world map location: " + levelID);
	Ref<engine::SceneObject> node = engine::Instantiate(friendNodePrefab, found->second->Object()->Find("Friends"));
	node->SetLocalPosition({0, -50, 0});
	node->Get<Component_Lumo_FriendNode>()->Init(pictures);
}
