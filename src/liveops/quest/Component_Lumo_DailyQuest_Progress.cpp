/*
 * Shows the state of the merchant's quest in a panel over his ship and passes taps on its two
 * buttons to the quest manager. It holds no quest of its own: the counts come in as arguments or
 * are asked of the manager. It remembers what the bar and the pip last showed, so that repeated
 * calls leave their texts alone. The requested thing's icon and the checkmark take turns.
 */
#include "liveops/quest/Component_Lumo_DailyQuest_Progress.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Colliders.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/LanguageManager.h"
#include "liveops/quest/DailyQuestManager.h"
#include "liveops/quest/Modal_DailyQuest.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/sound/AudioManager.h"

#include <utility>

using engine::Ref;
using engine::ToText;
using Progress = Component_Lumo_DailyQuest_Progress;

void Progress::SetItemIcon(const std::string &itemId) {
	// IsCompleted throws without a quest, so one must be active before this is called.
	if (Game::Instance->DailyQuestManager_->IsCompleted())
		return ShowCheckmarkIcon();
	itemIcon->Object()->SetActive(true);
	doneCheckmark->SetActive(false);
	requestedItemIcon = DrawnObject::CreateIcon_ForLumo(itemId, itemIcon, false);
	// The icon's own colliders are switched off, so that it can't catch taps itself.
	if (requestedItemIcon)
		for (Ref<engine::Collider> collider : requestedItemIcon->Root()->GetAllBelow<engine::Collider>(true))
			collider->SetEnabled(false);
}

void Progress::ShowCheckmarkIcon() {
	if (requestedItemIcon)
		requestedItemIcon->DestroyDrawnObject_UI_Icon();
	itemIcon->Object()->SetActive(false);
	doneCheckmark->SetActive(true);
}

void Progress::SetProgress(int current, int requested) {
	std::tuple progress{LanguageManager::CurrentLangaugeCode(), current, requested};
	// The new values are stored before the comparison. The language is one of them, so 2 of 5 is
	// written again after a change of language.
	if (std::exchange(m_shownProgress, progress) == progress)
		return;
	Modal_DailyQuest::ShowOnBar(*progressLabel, *progressSprite, initialProgressFillWidth, current, requested);
	if (current >= requested)
		ShowCheckmarkIcon();
}

void Progress::ToggleGiveButton(bool isShown) {
	giveNowButton->SetActive(isShown);
	if (!isShown)
		return;
	// The count throws without a quest, so it is asked for only while the button shows. The pip
	// starts at -1, which no count equals, and so the first count is written even if it is 0.
	int count = Game::Instance->DailyQuestManager_->GetCountOfRequestedItemAvailableInCamp();
	if (std::exchange(m_shownPip, count) != count)
		pipCount->SetText(ToText(count));
}

void Progress::ToggleCollectButton(bool isShown) {
	collectButton->SetActive(isShown);
}

void Progress::OnClickGiveNow() {
	Game::Instance->DailyQuestManager_->CollectAvailableItemsFromCamp();
	AudioManager::Play(&AudioManager::SFX_Mirt_TapGiveButton);
}

void Progress::OnClickCollect() {
	Game::Instance->DailyQuestManager_->CompleteQuest();
}

void Progress::Describe(engine::Description<Progress> &d) {
	d.Field("giveNowButton", &Progress::giveNowButton);
	d.Field("collectButton", &Progress::collectButton);
	d.Field("progressLabel", &Progress::progressLabel);
	d.Field("progressSprite", &Progress::progressSprite);
	d.Field("itemIcon", &Progress::itemIcon);
	d.Field("doneCheckmark", &Progress::doneCheckmark);
	d.Field("pipCount", &Progress::pipCount);
	d.Field("initialProgressFillWidth", &Progress::initialProgressFillWidth);
	d.Operation("OnClickGiveNow", &Progress::OnClickGiveNow);
	d.Operation("OnClickCollect", &Progress::OnClickCollect);
}
REGISTER_COMPONENT(Component_Lumo_DailyQuest_Progress)
