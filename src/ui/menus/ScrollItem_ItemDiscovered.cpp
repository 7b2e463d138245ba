/*
 * Fills one row of the discovery menu from a kind, and unlocks that kind on a tap. SetInfo copies
 * the state of the kind into the row, and Init then shows either the discovered or the locked
 * look. The icon comes separately, through a callback. A tap on a kind that was just discovered
 * writes the new state to both row and kind, redraws the row and takes the kind off the menu's
 * shared list of new discoveries.
 */
#include "ui/menus/ScrollItem_ItemDiscovered.h"

#include "board/kinds/DiscoveryChain.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Rarity.h"
#include "level/Level.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/hud/HUDButtonSpotManager.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/Menu_ItemsDiscovered.h"
#include "ui/motion/Component_BaseAnimTween.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"

namespace Script = ScriptLocalization::Script;
using engine::Ref;
using Row = ScrollItem_ItemDiscovered;
using State = DiscoveryItemStateID;

namespace {

// So many kinds at the start of a chain are described before they are found.
constexpr int KINDS_ALWAYS_DESCRIBED = 3;

} // namespace

// ---- Filling ----

void Row::SetInfo(engine::Def<MatchObjectDefinition> def, bool isLastInChain) {
	if (!def) {
		Globals::ReportError("Trying to SetInfo() on a discovery Scroll Item, but MatchObjectDefinition def that was "
							 "passed in is null!");
		return;
	}
	m_def = def;
	m_discoveryState = def->m_discoveryState;
	m_isLastInChain = isLastInChain;
	// Comes last, because it reads the three members set above.
	Init();
}

void Row::Init() {
	m_arrow->SetActive(!m_isLastInChain);
	// The icon may arrive after the rest of the row is drawn, so nothing below counts on it.
	PrefabDB::GetPrefabAsync<engine::Template>(m_def->PrefabName, {this, &Row::TemplateArrived});
	ShowLevel();
	if (m_discoveryState == State::Discovered) {
		ShowAsDiscovered(false);
		return;
	}
	// Any other state that gets here is a plain locked row: no prompt, no rays, no pulse, and the
	// question marks keep the text they had.
	bool isNew = m_discoveryState == State::JustDiscoveredAndUnlockable;
	if (isNew)
		m_questionMarks->SetText(Script::Discovery_YouDiscovered());
	m_tapToUnlock->SetActive(isNew);
	m_rays->SetActive(isNew);
	m_baubelPulser->SetEnabled(isNew);
	m_unlockedStateContainer->SetActive(false);
	m_lockedStateContainer->SetActive(true);
	SetShown(m_labelRarity, false);
	SetShown(m_drawnIcon_main, false);
	m_baubelIcon->SetActive(true);
	UpdateDescriptionState();
}

// The template only tells that the prefab is there; the icon is made from its name. Without a
// template, or without a holder for the icon, the row goes without one.
void Row::TemplateArrived(Ref<engine::Template> prefab) {
	if (prefab && m_drawnIcon_main)
		DrawnObject::CreateIcon_ForLumo(m_def->PrefabName, m_drawnIcon_main, false);
}

// The first match wins: an egg reads as an egg even if it has a visible level, and a wonder with a
// visible level shows that level.
void Row::ShowLevel() {
	if (m_def->IsEgg)
		m_labelLevel->SetText(Script::Egg());
	else if (m_def->HasVisibleLevel())
		m_labelLevel->SetText(Script::ObjectLevelLabel() + " " + engine::ToText(m_def->VisibleLevel));
	else if (m_def->IsWonder())
		m_labelLevel->SetText(Script::HeroItem());
	else
		m_labelLevel->SetEnabled(false);
}

// Init calls this without rays for a kind found earlier, TriggerUnlock with rays for one found
// now. m_discoveryState must be Discovered by then, or the description could stay hidden.
void Row::ShowAsDiscovered(bool withRays) {
	SetShown(m_drawnIcon_main, true);
	m_tapToUnlock->SetActive(false);
	m_rays->SetActive(withRays);
	m_unlockedStateContainer->SetActive(true);
	m_lockedStateContainer->SetActive(false);
	// A kind may have no rarity. Its label is then hidden, and the formatting below is passed
	// over.
	SetShown(m_labelRarity, bool(m_def->Rarity_));
	m_labelName->SetText(m_def->Name());
	if (m_def->Rarity_)
		m_def->Rarity_->FormatRarityLabel(m_labelRarity, "(" + m_def->Rarity_->Name() + ")");
	UpdateDescriptionState();
	if (m_drawnIcon_main->HasDrawnObject())
		Tween::PunchScale(m_drawnIcon_main->Object(), "ObjectDiscover");
}

void Row::UpdateDescriptionState() {
	bool isShown = m_discoveryState == State::Discovered || ShouldShowDescriptionBasedOnChainPosition();
	SetShown(m_itemDesc, isShown);
	if (!isShown)
		return;
	// A dragon shows two figures instead of a description. A power of 12 and a capacity of 3 give
	// two lines, with 12 and 3 each in a colour of its own.
	std::string text =
		m_def->IsAMonsterDef()
			? engine::Format("{0}: [FFF858]{1}[-]\n{2}: [EDAEFF]{3}[-]", Script::DragonPower(), m_def->DragonPower,
							 Script::CampActionsLabel(), m_def->AsMonsterDef()->WorkCapacity)
			: m_def->DescriptionShort_Base();
	// The pale figures of a dragon need an edge on the plate.
	m_itemDesc->SetEffect(m_def->IsAMonsterDef() ? engine::TextEffect::Outline : engine::TextEffect::None);
	// The outer pair gives the whole text its dark colour; the [-] after each figure ends only the
	// colour of that figure.
	m_itemDesc->SetText("[2B2B2B]" + text + "[-]");
}

// A locked kind is described once the player knows one close below it.
bool Row::ShouldShowDescriptionBasedOnChainPosition() const {
	// Wonders too are described this early in a chain; further on they have to be discovered
	// first.
	if (m_def->ChainPosition <= KINDS_ALWAYS_DESCRIBED)
		return true;
	// Looks at the sibling's state as it is now, not as it was when the menu opened. One that is
	// found but not yet unlocked does not count.
	auto isDiscovered = [this](int placesBefore) {
		auto kind = DiscoveryChain::GetChainSiblingAtIndex(m_def, m_def->ChainPosition - placesBefore);
		return kind && kind->m_discoveryState == State::Discovered;
	};
	// A kind at position 6 is described if 5 or 4 is discovered. With only 3 discovered it stays
	// without a description.
	return !m_def->IsWonder() && (isDiscovered(1) || isDiscovered(2));
}

// ---- Unlocking ----

void Row::Event_Clicked() {
	// Every tap is reported, also one on a row with nothing to unlock.
	HwAnalyticsHelper::SendUIEvent("Discover", "Item");
	if (m_discoveryState == State::JustDiscoveredAndUnlockable)
		TriggerUnlock();
}

void Row::TriggerUnlock() {
	TryPlayAudioCueForDiscovery();
	// Set before the row is redrawn, since the description depends on it. It also makes
	// Event_Clicked pass over a second tap.
	m_discoveryState = m_def->m_discoveryState = State::Discovered;
	ShowAsDiscovered(true);
	Globals::CreateParticlesOverUI(PrefabDB::kPrefabName_Particles_ChestUnlock, m_particleBurstLocatorWidget, m_rays);
	// The erase returns how many entries it removed. The button is updated only after the list has
	// become shorter.
	if (std::erase(Menu_ItemsDiscovered::NewDiscoveryList, m_def) == 0)
		Globals::ReportError("The New Discovery List doesn't have just-unlocked item it. NO WAY!");
	else if (HUDButtonSpotManager::Exists())
		HUDButtonSpotManager::Instance()->UpdateButtonVisibility();
}

// The fanfare would wear thin, so it comes at most once in five minutes of play.
void Row::TryPlayAudioCueForDiscovery() {
	AudioManager::Play(&AudioManager::SFX_Unlock);
	std::optional<Timer> &silence = Level::TimeUntilCanReplayDiscoverySound;
	// The timer belongs to Level, so all rows share one silence. It is empty until the first
	// fanfare, which therefore plays at once.
	if (silence && !silence->Done())
		return;
	Ref<DrawnObject> icon = m_drawnIcon_main->DrawnObj();
	AudioManager::Play(icon && icon->IsAMonster() ? &AudioManager::SFX_DiscoverNewDragonReveal
												  : &AudioManager::SFX_DiscoverNewObjectReveal);
	// Started only with a fanfare, so silent unlocks do not prolong the wait. After a fanfare at
	// minute 0, an unlock at minute 3 is silent and one at minute 6 sounds again.
	silence = Timer(0, 5, 0);
}

void Row::Describe(engine::Description<Row> &d) {
	d.Field("m_lockedStateContainer", &Row::m_lockedStateContainer);
	d.Field("m_unlockedStateContainer", &Row::m_unlockedStateContainer);
	d.Field("m_particleBurstLocatorWidget", &Row::m_particleBurstLocatorWidget);
	d.Field("m_drawnIcon_main", &Row::m_drawnIcon_main);
	d.Field("m_labelName", &Row::m_labelName);
	d.Field("m_itemDesc", &Row::m_itemDesc);
	d.Field("m_labelLevel", &Row::m_labelLevel);
	d.Field("m_labelRarity", &Row::m_labelRarity);
	d.Field("m_questionMarks", &Row::m_questionMarks);
	d.Field("m_tapToUnlock", &Row::m_tapToUnlock);
	d.Field("m_arrow", &Row::m_arrow);
	d.Field("m_rays", &Row::m_rays);
	d.Field("m_baubelIcon", &Row::m_baubelIcon);
	d.Field("m_baubelPulser", &Row::m_baubelPulser);
	d.Operation("Event_Clicked", &Row::Event_Clicked);
}
REGISTER_COMPONENT(ScrollItem_ItemDiscovered)
