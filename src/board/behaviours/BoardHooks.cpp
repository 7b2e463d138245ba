// The hooks that need nothing but the board and what shows it.
#include "board/behaviours/Component_Nest.h"
#include "board/behaviours/Component_OnTapBehavior.h"
#include "board/behaviours/CustomCalls.h"
#include "board/behaviours/DirectUpgradeObject.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/web/Web.h"
#include "foundation/SceneHelpers.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/bundles/AssetBundleUtility.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/Flasher.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "world/camera/CameraManager.h"
#include "world/cinematics/HwCinematicController.h"

using engine::Ref;

// Objects that were made by a match get fireworks at their place; those made in another way pass
// without any.
void CustomCalls::Created_PlayFireworks_1(Ref<DrawnObject> obj) {
	if (obj->CreatedByMatch)
		Globals::PlayFireworksAt(1, obj->Position2D());
}

// The eggs shown follow the owner's remaining taps, so the count must already be up to date when
// this hook runs. An object without a nest gets neither the update nor the flash.
void Component_OnTapBehavior::CustomCall_EggNestTapped() {
	Ref<Component_Nest> nest = Get<Component_Nest>();
	if (!nest)
		return;
	nest->UpdateEggVisibility(m_owner->m_tapsLeft);
	Flasher::FlashWhite(m_owner);
}

// Without a DirectUpgradeObject beside this component the tap has no effect here.
void Component_OnTapBehavior::CustomCall_DirectUpgrade() {
	if (Ref<DirectUpgradeObject> upgrade = Get<DirectUpgradeObject>())
		upgrade->ToggleButton();
}

void Component_OnTapBehavior::CustomCall_TapTemporaryObject() {
	using namespace ScriptLocalization;
	// The body text depends on whether the art's address can be reached at the moment of the tap.
	// Binding to a const reference is sound even if the texts are returned by value, because the
	// temporary then lives until the end of this function.
	const std::string &body = engine::Web::Reachable(AssetBundleServiceConsts::API::END_POINT_URL())
								  ? Dialogs::Missing_Art_Title_Desc()
								  : Dialogs::Missing_Art_Offline_Desc();
	PopupManager::Show(
		ModalGeneric1ButtonDefinition::Presets::Simple1Button(Dialogs::Missing_Art_Title(), body, Script::Button_Okay(),
															  true, m_owner->Definition, false, nullptr, nullptr),
		PopupAdditionMode::STACK);
}

// The camera goes to the egg before the cinematic reads its position, so the order of these steps
// matters.
void Component_OnTapBehavior::CustomCall_MysteryEggTapped() {
	Tween::ShakeCamera_VerticalImpact();
	AudioManager::Play(&AudioManager::SFX_LevelComplete_5);
	CameraManager::Instance->CenterAt(m_owner->DrawnX(), m_owner->DrawnY());
	// Outside a level there is no level interface and the pointer stays null; the shake, sound and
	// fireworks still happen.
	if (Ref<HwCinematicController> cinematics =
			InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->HwCinematicController_ : nullptr) {
		// The cinematic is given the camera's own position as its view, and its end is requested
		// straight after its start.
		engine::Vec3 view = CameraManager::Instance->Position();
		cinematics->TryStartCinematic(view.x, view.y, view.z, nullptr, false, 1, 2.5f);
		cinematics->EndCinematic(1.5f);
	}
	// The delayed step captures nothing, so it doesn't need the tapped egg or this component to
	// exist when it runs.
	Globals::WaitThenDo(1, [] { Globals::PlayFireworks(2); }, true);
	Tween::ShakeCamera_VerticalImpact();
}

void Component_OnTapBehavior::CustomCall_ShakeCamera() {
	Tween::ShakeCamera();
}
