/*
 * Fills the widgets that present one victory chest. OnEnable labels the collect button, and
 * ShowChest sets the name, price, picture and bar from the chest's kind and state. ShowChest
 * doesn't call ShowParts, so a derived class has to choose which parts are visible. The chest must
 * not be empty, because its kind is used without a test.
 */
#include "liveops/chests/VictoryChestView.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Tweens.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/chests/VictoryChestManager.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/motion/Tween.h"

void VictoryChestView::OnEnable() {
	buttonCollect->Object()->GetBelow<engine::Label>(true)->SetText(ScriptLocalization::Script::Chest_Room_Collect());
}

// Switches the whole scene object of a part, not just the component. Each reference must be set,
// since it is followed without a test.
void VictoryChestView::ShowParts(bool areShown, std::initializer_list<engine::Ref<engine::Component>> parts) {
	for (const engine::Ref<engine::Component> &part : parts)
		part->Object()->SetActive(areShown);
}

void VictoryChestView::ShowChest(const VictoryChestVO &chest, engine::Ref<engine::Label> time) {
	// Reset before the state is looked at, because only the unlocking branch starts the countdown
	// again. A view that goes from an unlocking chest to a locked one would otherwise keep the
	// earlier countdown.
	m_countdown.Reset();
	// A locked chest shows its full unlocking time, which doesn't run yet. For a chest that is
	// ready, neither branch applies and the label's text is left to the caller.
	if (chest.GetState() == VictoryChestState::Locked)
		time->SetText(VictoryChestManager::FormatTimeSpanWithUnits(chest.TimeToUnlockFromDefinition()));
	else if (chest.GetState() == VictoryChestState::Unlocking)
		m_countdown.Show(chest, slider, time);
	labelGemCost->SetText(engine::ToText(chest.Kind()->OnTapGemCost()));
	labelName->SetText(chest.Kind()->Name());
	DrawnObject::CreateIcon_ForLumo(chest.m_chestPrefabName, drawnObjectIcon, true);
	// A second punch would take the swollen picture for its size at rest.
	if (engine::Tweens::Count(drawnObjectIcon->Object()) == 0)
		Tween::PunchScale(drawnObjectIcon->Object(), "Punch Chest", 1.5f, 0.25f);
}

void VictoryChestView::Describe(engine::Description<VictoryChestView> &d) {
	using View = VictoryChestView;
	d.Field("labelName", &View::labelName);
	d.Field("labelOtherUnlockInProgress", &View::labelOtherUnlockInProgress);
	d.Field("labelOpenNow", &View::labelOpenNow);
	d.Field("labelGemCost", &View::labelGemCost);
	d.Field("buttonBuy", &View::buttonBuy);
	d.Field("buttonCollect", &View::buttonCollect);
	d.Field("gem", &View::gem);
	d.Field("progressBarBGDark", &View::progressBarBGDark);
	d.Field("progressBarBGLight", &View::progressBarBGLight);
	d.Field("progressBarUnlocking", &View::progressBarUnlocking);
	d.Field("progressBarReady", &View::progressBarReady);
	d.Field("drawnObjectIcon", &View::drawnObjectIcon);
	d.Field("slider", &View::slider);
}
REGISTER_COMPONENT(VictoryChestView)
