// The new discoveries. The view of the menu is in menus/Menu_ItemsDiscovered_View.cpp.

#include "ui/hud/Menu_ItemsDiscovered.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/log/Log.h"
#include "engine/text/Strings.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "ui/hud/HUDButtonSpotManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/hud/buttons/HUD_Button_Discovery.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"
#include "world/camera/CameraManager.h"

#include <algorithm>

using engine::Vec3;

namespace {

// The points of a merge rise from the same place as its discovery, which stands above them or, near the upper bars,
// below.
void LeaveRoomForPoints(FloatingText &news) {
	constexpr float ROOM = 1.1f;
	// Both are as large from afar as from near.
	float room = ROOM * CameraManager::Instance->ZoomCounteractionScale();
	engine::Ref<engine::SceneObject> object = news.Object();
	Vec3 place = object->Position(), above = place + Vec3(0, room, 0);
	object->SetPosition(above);
	news.KeepInSight();
	// The points were moved down as well if they rise from behind the bars.
	if (float highest = object->Position().y; highest < above.y)
		object->SetPosition(Vec3(object->Position().x, std::min(place.y - room * 0.6f, highest - room), place.z));
}

} // namespace

std::vector<Menu_ItemsDiscovered::Kind> Menu_ItemsDiscovered::NewDiscoveryList;

void Menu_ItemsDiscovered::AddToNewDiscoveryList(Kind definition) {
	if (!definition->HasChain)
		engine::Log::Error("Tried to add item to discovery list without a chain: prefab=" + definition->PrefabName);
	else if (std::ranges::count(NewDiscoveryList, definition) == 0)
		NewDiscoveryList.push_back(definition);
}

void Menu_ItemsDiscovered::TryItemDiscovered(engine::Ref<DrawnObject> object) {
	engine::Ref<Level> level = DrawnObject::CurrentLevel();
	Kind kind = object->Definition;
	if (!level || level->State() != LevelStateID::Playing || !kind->HasChain ||
		kind->m_discoveryState >= DiscoveryItemStateID::JustDiscoveredAndUnlockable)
		return;
	kind->m_discoveryState = DiscoveryItemStateID::JustDiscoveredAndUnlockable;
	FloatingText::Text news = FloatingText::CreateInfoText(
		engine::Replace(ScriptLocalization::Script::Info_ObjectDiscovered(), "{0}", kind->Name()),
		InfoTextColorID::Green, object, TextAppearLocationID::Above);
	if (news && object->CreatedByMatch)
		LeaveRoomForPoints(*news);
	if (InLevel_UIEventHandler::Exists())
		if (engine::Ref<HUD_Button_Discovery> button = InLevel_UIEventHandler::Instance()->DiscoveryHudButton)
			AudioManager::PlayAtGui(&AudioManager::SFX_JustDiscoveredItem, button->Object());
	AddToNewDiscoveryList(kind);
	if (HUDButtonSpotManager::Exists())
		HUDButtonSpotManager::Instance()->UpdateButtonVisibility();
}
