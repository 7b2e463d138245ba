// How an object takes damage, shows what is left of it, and breaks.

#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/goals/GameActionHandler.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/Flasher.h"
#include "ui/sound/AudioManager.h"
#include "world/map/HwIvroHud.h"

#include <algorithm>
#include <cmath>

using engine::Def;
using engine::Ref;

namespace {

// Takes hit points from an object and breaks it when they run out. DoDamage passes its amount on,
// negated, to UpdateHP, which shows the meter and then either refreshes it or goes on to
// DieFromNoHP. There Killed is set first, which makes UpdateHP ignore later hits, so the remains
// drop only once. A hit that is survived restarts the meter's timeout, which runs down in the
// object's update in each frame.
constexpr float LEAST_CHANGE = 0.001f;
// With no more than this an object is dead.
constexpr float LAST_HP = 0.01f;
constexpr int ANY_RADIUS = -1;

void DropRemains(DrawnObject &object) {
	const MatchObjectDefinition &kind = *object.Definition;
	// A kind with pieces must also have a count range, because value() throws on an empty one.
	// Each piece is drawn separately, and an empty draw drops nothing.
	if (Def<LootTable> pieces = kind.BreaksInto())
		for (int left = kind.BreakIntoCountRange.value().Random(); left > 0; left--)
			if (std::string piece = pieces->DropPrefab(); !piece.empty())
				DrawnObject::CreateAtPointAndSwoopToFreeCell(piece, object.Position2D());
	if (Def<LootTable> loot = kind.OnDefeated_Loot1())
		loot->TryDropWithinRadius(&object, ANY_RADIUS, true);
	// Unlike the pieces above, a missing range is tolerated here and replaced by a default one.
	if (Def<LootTable> loot = kind.OnDefeated_Loot2())
		for (int left = kind.OnDefeated_Loot2CountRange.value_or(RangeI()).Random(); left > 0; left--)
			loot->TryDropWithinRadius(&object, ANY_RADIUS, true);
}

} // namespace

bool DrawnObject::InRangeToAttack(Ref<DrawnObject> target) const {
	// A square around the target, not a circle, with its border left out: at a range of 2, an
	// offset of 1.9 on both axes is in range, though the distance is about 2.7.
	float range = Definition->AttackInitiationRange;
	return std::abs(target->X() - X()) < range && std::abs(target->Y() - Y()) < range;
}

// Takes a positive amount and returns true only when this very hit finished the object.
bool DrawnObject::DoDamage(float delta) {
	Flasher::FlashWhite(m_root);
	return UpdateHP(-delta);
}

bool DrawnObject::UpdateHP(float delta) {
	// What slides into a merge is counted there already, and a late shot must not break it as well.
	bool isGone = Killed || _matchState == MatchStateID::Death || _matchState == MatchStateID::Matching;
	if (isGone || std::abs(delta) < LEAST_CHANGE)
		return false;
	HP += delta;
	TryShowHealthMeter();
	// A remainder left by rounding does not keep an object alive: 5 points less 4.995 leave about
	// 0.005, and it breaks.
	if (HP <= LAST_HP) {
		if (_matchState == MatchStateID::ReservedByEnemy && InLevel_UIEventHandler::Exists())
			if (Ref<HwIvroHud> guide = InLevel_UIEventHandler::Instance()->ivroHud)
				guide->SetExpression(HwIvroHud::Expression::Worried, 0.2f);
		// Brought to exactly 0 before the meter is refreshed, so a tiny or negative rest is not
		// shown.
		HP = 0;
		UpdateHealthMeter();
		DieFromNoHP();
		return true;
	}
	UpdateHealthMeter();
	if (m_meterTimeout) {
		m_meterTimeout->Reset();
		// An object that sleeps counts no time.
		WakeUp(m_stayAwakeOnIdle);
	}
	return false;
}

// The tougher its kind, the longer the bar.
void DrawnObject::TryShowHealthMeter() {
	if (m_meter)
		return;
	m_meterTimeout = Timer(k_secondsToTimeoutHPMeter);
	Ref<Component_ProgressMeter> meter =
		AttachProgressBar(PrefabDB::kPrefabName_ProgressBar_InWorld_HP_Normal, true, 0);
	if (Ref<engine::Widget> bar = meter->ProgressBar ? meter->ProgressBar->Get<engine::Widget>() : nullptr) {
		float share = float(Definition->StartingHP) / float(MatchObjectDefinition::s_maxStartingHPFound);
		// With a least width of 20, a bar of 100 and a kind with half the highest starting points,
		// this gives 20 + 40 = 60. A bar narrower than the least width is widened to it.
		bar->SetWidth(k_minDynamicMeterWidth +
					  std::trunc(share * std::max(0.0f, bar->Width() - k_minDynamicMeterWidth)));
	}
}

void DrawnObject::UpdateHealthMeter() {
	if (!m_meter)
		return;
	if (m_meter->ProgressBarSlider)
		m_meter->ProgressBarSlider->SetValue(HP / float(Definition->StartingHP));
	// What still lives never shows 0.
	int shown = HP > LEAST_CHANGE && HP < 1 ? 1 : int(HP);
	// Fractions are cut off, so 7.9 points read as 7, while 0.4 reads as 1.
	if (m_meter->OptionalLabel)
		m_meter->OptionalLabel->SetText(ScriptLocalization::Script::LifeLabel() + " " + engine::ToText(shown) + "/" +
										engine::ToText(Definition->StartingHP));
}

void DrawnObject::DieFromNoHP() {
	Killed = true;
	GameActionHandler::RegisterAction(GameActionTypeID::DestroyFromNoHP, this, 1);
	DropRemains(*this);
	if (!Definition->DieVFXPrefabName.empty())
		Globals::CreateFromPrefabAt(Definition->DieVFXPrefabName, DrawnObjectPosition());
	// An object that is carried or claimed by an enemy, for example, cannot enter Dying and is
	// removed at once, without shrinking.
	if (!TrySetToSetToDying(DeathReasonID::NoHPLeft))
		DestroyDrawnObject(DeathReasonID::NoHPLeft);
	if (Def<const AudioClips> sounds = Definition->SFX_Bundle_Destroyed())
		AudioManager::Instance()->PlayAt(*sounds, BundlePlayTypeID::Random, m_root->Position());
	else if (Ref<engine::AudioClip> sound = Definition->SFX_Destroyed())
		AudioManager::Instance()->PlayAt(sound, m_root->Position());
}
