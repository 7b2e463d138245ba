// The victory chest in the panel of a level, and how the other rewards make room for it.

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Label.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"

namespace Script = ScriptLocalization::Script;
using engine::Ref;

// Decides whether the shown level gives a chest, then sets the icon, the layout and the two texts
// to match. The chest icon and the layout are set on both outcomes, so nothing of the level shown
// before stays behind.
void Component_Lumo_LevelInfoPanel::SetVictoryChests() {
	engine::Def<LevelData> level = m_currentLevelData;
	// The test of level comes before the calls made through it, and && stops at the first false,
	// so an empty m_currentLevelData simply means no chest.
	bool givesChest = VictoryChestManager::FeatureIsActive() && level && level->IsALevel() &&
					  LevelDataManager::UnlockedRewardsYet() && level->FreeRewardEgg && level->HasTimedChests();
	VictoryChestIcon->Object()->SetActive(givesChest);
	SetIconPositions(!givesChest);
	if (!givesChest)
		return;

	// The tier picks the chest's name from the level's list; at() refuses an index past the end,
	// and a negative one too, as size_t makes it huge.
	const std::string &name = level->TimedChests_BasicSize.at(size_t(VictoryChestManager::GetCurrentTierIndex()));
	engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::Definitions[name];
	bool hasRoom = VictoryChestManager::IsThereFreeSpace();
	Label_Guaranteed->SetText(hasRoom ? Script::Chest_Guaranteed() : Script::Chest_Full());
	VictoryChestDescription->SetText(
		kind->InfoPanelHeadlineText() + "\n" +
		VictoryChestManager::FormatTimeSpanWithUnits(engine::TimeSpan::FromSeconds(kind->TimedUnlockSeconds)));
	// The texts are set by now, so they stand even when no icon comes back.
	Ref<DrawnObject> icon = DrawnObject::CreateIcon_ForLumo(name, VictoryChestIcon, false);
	if (!icon)
		return;
	// A chest for which there is no free space is drawn half transparent, in step with the label
	// above.
	for (const Ref<engine::SpriteRenderer> &sprite : icon->Root()->GetAllBelow<engine::SpriteRenderer>(true))
		sprite->color.a = hasRoom ? 1 : 0.5f;
}

// The heading and the slots hang from the top edge of their row, so the slots shrink as that comes down.
void Component_Lumo_LevelInfoPanel::SetIconPositions(bool isUpper) {
	// Without a chest the icons get scale 2 and the row offset 374; with one they get 1 and 233.
	for (const Ref<Component_Lumo_DrawnObjectIcon> &icon : EggDrawnObjectIcons)
		icon->SetIconScale(isUpper ? 2 : 1);
	Obj_LabelRewards->Parent()->Get<engine::Anchor>()->SetTopOffset(isUpper ? 374 : 233);
}
