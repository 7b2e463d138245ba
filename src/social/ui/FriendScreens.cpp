/*
 * Holds the steps that several screens of the friend hub share: reaching the friend service,
 * showing messages, visiting, reporting, storing gifts and moving list rows. It keeps no state, so
 * each function works from its arguments and from the services it looks up, and late answers come
 * back through callbacks. A row's place follows from the height of the first row and its index,
 * and gliding and leaving rows take equally long.
 */
#include "social/ui/FriendScreens.h"

#include "app/player/Handover.h"
#include "app/player/SaveLoad.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/motion/Tweens.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "framework/ServiceLocator.h"
#include "play_events/HwAnalyticsHelper.h"
#include "social/HwFriendUtils.h"
#include "social/ISocialModuleFriendService.h"
#include "social/ui/Component_Lumo_FriendScrollItem.h"
#include "ui/UIPanelManager.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/menus/Lists.h"

using engine::Ref;

namespace FriendScreens {

namespace {

constexpr float GLIDE_SECONDS = 0.2f;
constexpr float OUT_OF_SIGHT = -1600;

} // namespace

// Asks the locator first, so callers must expect null. Visit uses the result unchecked and
// therefore needs a running service.
ISocialModuleFriendService *Service() {
	return ServiceLocator::Instance().HasService<ISocialModuleFriendService>() ? HwServices::GetFriendService()
																			   : nullptr;
}

void Tell(const std::string &header, const std::string &body) {
	PopupManager::Show(
		ModalGeneric1ButtonDefinition::Presets::Simple1Button(header, body, ScriptLocalization::Script::Button_Okay()),
		PopupAdditionMode::STACK);
}

// Without a user the event still goes out, with an empty id and tag.
void SendEvent(const std::string &type, const User &user) {
	HwAnalyticsHelper::SendFriendsEvent(type, user ? user->TarnquillId : "", user ? user->Tag : "");
}

void Visit(const User &user, engine::Callback<> refused) {
	// The answer may come when the player is elsewhere by now, and no longer cares.
	Service()->VisitCamp(user, nullptr, [refused, here = UIPanelManager::Instance()] {
		// Only the message depends on the hub still being there. The callback runs either way, so
		// it must cope with screens that are gone.
		if (here)
			Tell(ScriptLocalization::Dialogs::Friend_NoCamp_Error_Title(),
				 ScriptLocalization::Dialogs::Friend_NoCamp_Error());
		refused();
	});
}

void Report(User user) {
	HwFriendUtils::ShowBlockOrReportUserPopup(user, HwFriendUtils::GetDefaultBlockAction(user));
}

Ref<DrawnObject> Receive(const std::vector<std::string> &kinds) {
	Ref<DrawnObject> orb;
	Handover::InOneWrite([&] {
		if (Handover::IsCampAtHand())
			orb = HwFriendUtils::DropGiftsInCamp(kinds);
		else
			SaveLoad::AddItemsToSavedBringHomeRewards(kinds);
	});
	return orb;
}

Row MakeRow(Ref<engine::Template> prefab, Ref<engine::SceneObject> parent) {
	return engine::Instantiate(prefab, parent)->Get<Component_Lumo_FriendScrollItem>();
}

void PlaceRow(Row row, float top, int index, bool glides) {
	engine::Vec2 place{0, top - ROW_STEP * float(index)};
	// An earlier glide would otherwise go on pulling the row towards its old place. With top 300,
	// index 2 lies at 300 - 2 * 152 = -4.
	engine::Tweens::StopKind(row->Object(), "MoveTo");
	// The tween of a hidden row would wait until the row is scrolled into sight.
	if (glides && row->Object()->IsActive())
		engine::Tweens::MoveTo(row->Object(), place, {.time = GLIDE_SECONDS, .ease = engine::EaseType::InOutQuad});
	else
		row->Object()->SetLocalPosition(engine::Vec3(place));
}

void SlideOut(Row row, engine::Callback<> gone) {
	// A hidden row would never arrive.
	row->Object()->SetActive(true);
	auto arrived = [row, gone] {
		DestroyRow(row);
		gone();
	};
	// Only x changes, so the row leaves sideways at its own height.
	engine::Tweens::MoveTo(row->Object(), {OUT_OF_SIGHT, row->Object()->LocalPosition().y},
						   {.time = GLIDE_SECONDS, .ease = engine::EaseType::InOutQuad, .onComplete = arrived});
}

} // namespace FriendScreens
