/*
 * Fills in the card of one egg or dragon and hands taps to the callbacks given in Init. The text,
 * frame and visibility setters act at once on labels and scene objects. The picture takes a longer
 * path: SetIcon only notes what to draw, Update compares the card's x with the screen edges
 * measured in Awake, and LoadIcon builds the picture the first time the card lies between them.
 */
#include "creatures/book/DragonBookItemView.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/ShadowCompanion.h"
#include "creatures/book/Modal_SetDragonName.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UIRoot.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"

#include <utility>

using engine::Ref;

// The edges are measured once, from the middle of the interface: a screen 1000 wide gives -500 and
// 500, which are then turned into world positions. Without a UIRoot both stay 0, no x lies between
// them, and the picture stays hidden.
void DragonBookItemView::Awake() {
	icon->Object()->SetActive(false);
	if (Ref<engine::UIRoot> root = engine::UIRoot::Current()) {
		float halfWidth = root->ScreenSize().x / 2;
		_leftEdge = root->Object()->ToWorld({-halfWidth, 0, 0}).x;
		_rightEdge = root->Object()->ToWorld({halfWidth, 0, 0}).x;
	}
}

void DragonBookItemView::Init(uint64_t guid, CardCallback onInfo, CardCallback onMerge, CardCallback onRename) {
	m_id = guid;
	infoCallback = std::move(onInfo);
	mergeCallback = std::move(onMerge);
	renameCallback = std::move(onRename);
}

// ---- The picture ----

void DragonBookItemView::SetIcon(const std::string &name, DragonBookItem::Type type) {
	// This must come before the card is first on screen. Once _iconLoaded is set, a new name is
	// kept but not drawn.
	iconName = name;
	m_iconType = type;
}

void DragonBookItemView::Update() {
	float x = Object()->Position().x;
	// Only the card's own position counts, not its width, and a card exactly on an edge is out.
	bool isShown = !iconName.empty() && _leftEdge < x && x < _rightEdge;
	// This runs every frame, so the object is touched only when its state has to change.
	if (icon->Object()->IsActiveSelf() != isShown)
		icon->Object()->SetActive(isShown);
	if (isShown && !_iconLoaded)
		LoadIcon();
}

void DragonBookItemView::LoadIcon() {
	// Set before the attempt, so that a name that yields no object is not tried again in every
	// frame.
	_iconLoaded = true;
	Ref<DrawnObject> drawn = DrawnObject::CreateIcon_ForLumo(iconName, icon, m_iconType == DragonBookItem::Type::Egg);
	if (!drawn)
		return;
	SetDragonScaleBasedOnLevel(drawn->Definition->VisibleLevel);
	for (const Ref<ShadowCompanion> &shadow : drawn->Root()->GetAllBelow<ShadowCompanion>(true))
		shadow->TurnOffShadow();
}

// The elders of levels 7 to 10 begin small again.
void DragonBookItemView::SetDragonScaleBasedOnLevel(int visibleLevel) {
	constexpr int ELDERS = 6;
	// Level 8 becomes stage 2 and is drawn at 0.8, level 10 becomes stage 4 and is drawn at 1.2. A
	// stage outside 2 to 4 takes the scale of level 1.
	int stage = visibleLevel > ELDERS ? visibleLevel - ELDERS : visibleLevel;
	icon->SetIconScale(stage == 2   ? k_LEVEL_2_SCALE
					   : stage == 3 ? k_LEVEL_3_SCALE
					   : stage == 4 ? k_LEVEL_4_SCALE
									: k_LEVEL_1_SCALE);
}

// ---- The rest ----

void DragonBookItemView::SetRarityFrame(RarityID rarity) {
	// Both frames are set on each call, so a card of another rarity ends with neither. The field
	// breedRarity is not changed here, and has to be set apart from this.
	frameSilver->SetActive(rarity == RarityID::Rare);
	frameGold->SetActive(rarity == RarityID::Premium || rarity == RarityID::Event);
}

void DragonBookItemView::SetTexts(const std::string &name, int level, int dragonPower, int mergeCount) {
	SetName(name);
	levelLabel->SetText(engine::Format(ScriptLocalization::Script::ObjectLevelLabel_WithNumber(), level));
	dragonPowerLabel->SetText(engine::ToText(dragonPower));
	mergeButtonLabel->SetText(engine::Format(ScriptLocalization::Get("Book/Merge"), mergeCount));
}

void DragonBookItemView::SetName(const std::string &name) {
	// An empty name is shown as the "no name" text, so the label is not left with the name it had
	// before.
	nameLabel->SetText(name.empty() ? Modal_SetDragonName::k_NO_NAME_FLAG() : name);
}

void DragonBookItemView::SetLevelVisibility(bool isShown) {
	levelContainer->SetActive(isShown);
}

void DragonBookItemView::SetRenameVisibility(bool isShown) {
	renameContainer->SetActive(isShown);
}

void DragonBookItemView::SetDragonPowerVisibility(bool isShown) {
	dragonPowerContainer->SetActive(isShown);
}

void DragonBookItemView::SetMergeButtonVisibility(bool isShown) {
	mergeButton->SetActive(isShown);
	// This overrides an earlier SetDragonPowerVisibility. To hide both the button and the power,
	// hide the power after this call.
	SetDragonPowerVisibility(!isShown);
}

void DragonBookItemView::Describe(engine::Description<DragonBookItemView> &d) {
// The member's own name becomes the text it is registered under: FIELD(icon) gives "icon".
// Renaming a member therefore changes that text too.
#define FIELD(name) d.Field(#name, &DragonBookItemView::name)
	FIELD(frameGold);
	FIELD(frameSilver);
	FIELD(nameLabel);
	FIELD(levelLabel);
	FIELD(dragonPowerLabel);
	FIELD(mergeButton);
	FIELD(mergeButtonLabel);
	FIELD(levelContainer);
	FIELD(renameContainer);
	FIELD(dragonPowerContainer);
	FIELD(icon);
#undef FIELD
	d.Operation("OnInfo", &DragonBookItemView::OnInfo);
	d.Operation("OnMerge", &DragonBookItemView::OnMerge);
	d.Operation("OnRename", &DragonBookItemView::OnRename);
}
REGISTER_COMPONENT(DragonBookItemView)
