/*
 * Fills the info bar from the selected object and carries out its buttons. The board speaks to
 * static methods, which pass the call to the bar that Awake has put in s_sceneBar. Fill stores the
 * object and sets texts, action, sale and chain buttons from it, and ClearInfo takes all that
 * back. The buttons act on the stored object and test it again at the press, since it may have
 * changed since it was selected. Whether the bar is out is kept in
 * Game::Instance->ShowingObjectInfoBar, apart from what the bar shows.
 */
#include "ui/hud/Component_ObjectInfoBar.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Rarity.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/DiscoveryMenuDefinition.h"
#include "ui/hud/HudParts.h"
#include "ui/tips/TomeTip.h"

#include <algorithm>

namespace Script = ScriptLocalization::Script;
using engine::Ref;
using engine::ToText;

namespace {

constexpr engine::Color Color_NothingSelected{1, 1, 1, 0.4f};
// The names of rare kinds are dark blue, and all others are light.
constexpr engine::Color Color_LightPlate{0.87f, 0.84f, 0.98f, 1};
constexpr engine::Color Color_DarkPlate{0.27f, 0.21f, 0.44f, 1};
// The time for a whole fade. A frame of 0.03 s changes the alpha by 0.03 / 0.15 = 0.2, so such a
// fade takes five frames.
constexpr float FADE_SECONDS = 0.15f;

bool StandsWhereItCanAct(Ref<DrawnObject> object) {
	// Kinds that need no cell pass wherever they are. The others must be within the board, and no
	// cell under their footprint may be dead.
	if (!object->Definition->RequiresCellPlacement)
		return true;
	Ref<Board> board = Board::Instance();
	if (!board->InBounds_WorldSpace(object->Position2D(), true))
		return false;
	MetaCell footprint = board->GetMetaCell_CenteredOn(object->X(), object->Y(), object, false);
	return footprint && !footprint.HasAnyDeadCells();
}

} // namespace

void Component_ObjectInfoBar::Awake() {
	// The bar that awoke last is the one the static methods speak to.
	s_sceneBar = this;
	m_UITransition = ObjectInfoPanel->Get<Component_Lumo_UITransition>();
	// Without the transition the bar still fills and clears, but
	// UpdateVisibilityOfInfoBarBasedOnCurrentState does nothing.
	if (!m_UITransition)
		Globals::ReportError("Component_ObjectInfoBar expected to find a Component_Lumo_UITransition, but could not.");
}

// An object that goes at a stroke, such as one that is replaced, is never deselected.
void Component_ObjectInfoBar::Update() {
	// A reference that was set and is now empty means that the object has gone. The null test
	// alone would also be true for a bar that was never given one.
	if (m_activeInfoObject.WasSet() && !m_activeInfoObject)
		ClearInfo();
	MakeRoomForTips();
}

// A tip would lie over half of the bar. When the bar is put away, its arrow stays, for there is a tip on that.
void Component_ObjectInfoBar::MakeRoomForTips() {
	bool isCovered = Game::Instance->ShowingObjectInfoBar && TomeTip::AnyTutorialShowing();
	float step = engine::Clock::Delta() / FADE_SECONDS;
	// The alpha goes down while a tip covers the bar and up otherwise, by the same step. The clamp
	// lets this run each frame, also when the fade is over.
	WholeBar->SetAlpha(std::clamp(WholeBar->Alpha() + (isCovered ? -step : step), 0.0f, 1.0f));
}

// ---- What the board tells ----

void Component_ObjectInfoBar::ShowFor(Ref<DrawnObject> selectedObject) {
	// Selecting the object that is already shown leaves the bar as it is.
	if (s_sceneBar && s_sceneBar->m_activeInfoObject != selectedObject)
		s_sceneBar->Fill(selectedObject);
}

void Component_ObjectInfoBar::ObjectDeselected(Ref<DrawnObject> deselectedObject) {
	if (s_sceneBar)
		s_sceneBar->ClearInfo();
}

void Component_ObjectInfoBar::UpdateActionButtonState() {
	if (s_sceneBar)
		s_sceneBar->ShowActionButton();
}

// ---- What it shows ----

void Component_ObjectInfoBar::Fill(Ref<DrawnObject> object) {
	// This must come before ShowActionButton, which takes the object from the member and not from
	// a parameter.
	m_activeInfoObject = object;
	const MatchObjectDefinition &kind = *object->Definition;
	ShowTexts(kind, object->GetDescriptionForInfoBar());
	ShowActionButton();
	ShowSale(object->IsSellable(), object->SellValue());

	bool isDragon = object->IsAMonster();
	// The number is written just for monsters; for all others its container is hidden, so an old
	// number there isn't seen.
	if (isDragon)
		Label_DragonPower->SetText(ToText(kind.DragonPower));
	SetShown(DragonPowerContainer, isDragon);
	// At most one of the two chain buttons shows, and neither does for a kind without a chain.
	SetShown(ChainInfoButton_ForDragons, kind.HasChain && isDragon);
	SetShown(ChainInfoButton_ForNonDragons, kind.HasChain && !isDragon);
}

void Component_ObjectInfoBar::ShowForDefinition(engine::Def<MatchObjectDefinition> definition) {
	ShowTexts(*definition, definition->DescriptionShort_Base());
	ShowActionButton();
	// The sale, dragon power and chain buttons need an object, so a kind alone shows none of them.
	HideObjectButtons();
}

void Component_ObjectInfoBar::ClearInfo() {
	m_activeInfoObject = nullptr;
	ObjectName->SetText(Script::Selection_Nothing());
	ObjectName->SetColor(Color_NothingSelected);
	ObjectName->SetEffectColor(Rarity::Color_RareBlackBG);
	ShowNamePlate(false);
	ObjectDesc->SetText("");
	// ShowActionButton returns early when there is no object, so the button has to be hidden here.
	SetShown(Button_Action, false);
	HideObjectButtons();
}

void Component_ObjectInfoBar::ShowTexts(const MatchObjectDefinition &kind, const std::string &description) {
	// A kind without a rarity is shown as a common one.
	engine::Def<const Rarity> rarity = kind.Rarity_ ? kind.Rarity_ : Rarity::Rarities()[RarityID::Common];
	rarity->FormatRarityLabel(ObjectName, kind.InfoPanelHeadlineText());
	NamePlate->Get<engine::UISprite>()->SetColor(rarity->Rareness == RarityID::Rare ? Color_LightPlate
																					: Color_DarkPlate);
	ShowNamePlate(true);
	ObjectDesc->SetText(description);
}

void Component_ObjectInfoBar::ShowNamePlate(bool isShown) {
	NamePlate->SetActive(isShown);
	// With the plate the name takes the plate's place; without it, the origin of its parent.
	ObjectName->Object()->SetLocalPosition(isShown ? NamePlate->LocalPosition() : engine::Vec3());
}

void Component_ObjectInfoBar::ShowActionButton() {
	if (!m_activeInfoObject)
		return;
	// The text decides whether there is a button: a kind with an empty action text has none.
	std::string action = m_activeInfoObject->Definition->ActionText();
	SetShown(Button_Action, !action.empty());
	if (action.empty())
		return;
	Button_Action_Text->SetText(action + "  ");
	// An object that has no taps left keeps its button, but it can't be pressed.
	Button_Action->SetEnabled(m_activeInfoObject->HasTapsAvailable());
}

// What sells for nothing is thrown away.
void Component_ObjectInfoBar::ShowSale(bool isSellable, int value) {
	// A sellable object worth 0 shows the trash icon alone. One worth 5 shows the sell icon, the
	// text and "5". What can't be sold never counts as trash, and the last line hides its whole
	// button.
	bool isTrash = isSellable && value < 1;
	Button_Sell_Amount->SetText(ToText(value));
	SetShown(TrashIcon, isTrash);
	SetShown(SellIcon, !isTrash);
	SetShown(Label_SellText, !isTrash);
	SetShown(Button_Sell_Amount, !isTrash);
	SetShown(Button_Sell, isSellable);
}

void Component_ObjectInfoBar::HideObjectButtons() {
	// Hides the sell button and also puts its parts back from trash to sale.
	ShowSale(false, 0);
	SetShown(DragonPowerContainer, false);
	SetShown(ChainInfoButton_ForDragons, false);
	SetShown(ChainInfoButton_ForNonDragons, false);
}

void Component_ObjectInfoBar::UpdateVisibilityOfInfoBarBasedOnCurrentState(bool playOpenCloseSound) {
	if (!m_UITransition)
		return;
	// The flag decides, not the present state of the panel, so callers change the flag first and
	// then call this.
	bool isOut = Game::Instance->ShowingObjectInfoBar;
	if (isOut)
		m_UITransition->Show(playOpenCloseSound);
	else
		m_UITransition->HideWithParams(playOpenCloseSound);
	SetShown(ShowHideButton_LeftArrow, isOut);
	SetShown(ShowHideButton_RightArrow, !isOut);
}

// ---- Buttons ----

void Component_ObjectInfoBar::ShowHideButtonPressed() {
	// A reference, so that the next line flips the flag in Game itself. The update after it reads
	// the new value.
	bool &isOut = Game::Instance->ShowingObjectInfoBar;
	isOut = !isOut;
	UpdateVisibilityOfInfoBarBasedOnCurrentState(true);
	// The tip comes when the bar is put away, not when it is brought back.
	if (!isOut)
		TomeTip::ShowGameTip(GameTipTypeID::Tip_InfoBar);
}

void Component_ObjectInfoBar::TryTriggerObjectAction() {
	Ref<DrawnObject> object = m_activeInfoObject;
	// An object that is gone, can't be selected now or stands where it can't act makes the press
	// do nothing.
	if (object && object->IsInASelectableState() && StandsWhereItCanAct(object))
		object->TriggerTapBehavior();
}

void Component_ObjectInfoBar::TrashSellButtonClicked() {
	// The button was shown by what IsSellable said when the bar was filled. The state is asked for
	// again here, as it may have changed since then.
	if (Ref<DrawnObject> object = m_activeInfoObject; object && object->IsInASellableState(false))
		object->TrySell(false, false);
}

void Component_ObjectInfoBar::DragonPowerClicked() {
	// The bar may be empty or show something else by now. For a monster of power 12 the title ends
	// in ": 12".
	if (!m_activeInfoObject || !m_activeInfoObject->IsAMonster())
		return;
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
						   Script::DragonPower() + ": " + ToText(m_activeInfoObject->Definition->DragonPower),
						   Script::Dialog_DragonPowerInfo_Body(), Script::Button_GotIt(), false,
						   MatchObjectDefinition::TryGetDef("Fog_Purple"), false, nullptr, nullptr),
					   PopupAdditionMode::STACK);
}

void Component_ObjectInfoBar::ObjectChainInfoButtonClicked() {
	if (!m_activeInfoObject)
		return;
	// Fill shows the chain buttons just for kinds with a chain, so a press without one means that
	// button and object disagree. It is reported, and no menu opens.
	if (!m_activeInfoObject->Definition->HasChain) {
		Globals::ReportError("Object Chain Info button was pressed for an active object that has no chain: " +
							 m_activeInfoObject->ToString());
		return;
	}
	auto menu =
		std::make_shared<DiscoveryMenuDefinition>(m_activeInfoObject->Definition, DiscoveryMenuTypeID::ChainInfo);
	PopupManager::Show(menu->SetExternalTapClose(false), PopupAdditionMode::STACK);
}

void Component_ObjectInfoBar::Describe(engine::Description<Component_ObjectInfoBar> &d) {
	using Bar = Component_ObjectInfoBar;
	d.Field("WholeBar", &Bar::WholeBar);
	d.Field("ObjectInfoPanel", &Bar::ObjectInfoPanel);
	d.Field("ObjectName", &Bar::ObjectName);
	d.Field("NamePlate", &Bar::NamePlate);
	d.Field("ObjectDesc", &Bar::ObjectDesc);
	d.Field("Button_Action", &Bar::Button_Action);
	d.Field("Button_Action_Text", &Bar::Button_Action_Text);
	d.Field("Button_Sell", &Bar::Button_Sell);
	d.Field("SellIcon", &Bar::SellIcon);
	d.Field("TrashIcon", &Bar::TrashIcon);
	d.Field("Button_Sell_Amount", &Bar::Button_Sell_Amount);
	d.Field("Label_SellText", &Bar::Label_SellText);
	d.Field("DragonPowerContainer", &Bar::DragonPowerContainer);
	d.Field("Label_DragonPower", &Bar::Label_DragonPower);
	d.Field("ShowHideButton_LeftArrow", &Bar::ShowHideButton_LeftArrow);
	d.Field("ShowHideButton_RightArrow", &Bar::ShowHideButton_RightArrow);
	d.Field("ChainInfoButton_ForDragons", &Bar::ChainInfoButton_ForDragons);
	d.Field("ChainInfoButton_ForNonDragons", &Bar::ChainInfoButton_ForNonDragons);
	d.Operation("ShowHideButtonPressed", &Bar::ShowHideButtonPressed);
	d.Operation("DragonPowerClicked", &Bar::DragonPowerClicked);
	d.Operation("TrashSellButtonClicked", &Bar::TrashSellButtonClicked);
	d.Operation("ObjectChainInfoButtonClicked", &Bar::ObjectChainInfoButtonClicked);
}
REGISTER_COMPONENT(Component_ObjectInfoBar)
