/*
 * Shows one place of the egg bank and reacts to taps on it. SetData receives the egg, and when its
 * kind differs from the one on show it replaces the icon and may celebrate the change. OnClick
 * sends an unopened egg to Reveal, a decision egg to the selection dialog, and anything else to
 * Explain. Reveal only changes the egg in the bank; the picture follows when SetData is called
 * again.
 */
#include "liveops/egg_bank/Component_EggBankItem.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "engine/widgets/Widget.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Rarity.h"
#include "level/Level.h"
#include "liveops/egg_bank/HwDecisionEggManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"

#include <cstdio>

using engine::Ref;
using Item = HwEggBankItemDefinition;

namespace {

// The rarity's name in brackets, in its colour.
std::string RarityLine(const Rarity &rarity) {
	// Adding 0.5 before the cut to int rounds to the nearest value: a share of 0.5 gives 128,
	// written as 80, and a share of 1 gives 255, written as FF.
	auto byte = [](float share) { return int(share * 255 + 0.5f); };
	// Shares from 0 to 1 need nine characters: two brackets, six digits and the closing zero.
	char color[16];
	std::snprintf(color, sizeof color, "[%02X%02X%02X]", byte(rarity.TextColor.r), byte(rarity.TextColor.g),
				  byte(rarity.TextColor.b));
	// The parentheses matter: without them, color + '(' would be pointer arithmetic on the array
	// instead of joining text.
	return color + ('(' + rarity.Name() + ")[-]");
}

} // namespace

void Component_EggBankItem::SetData(const std::any &value) {
	// The cast throws unless the value holds exactly an Egg, so an empty place must be passed as
	// an Egg that is none, not as an empty std::any.
	_data = std::any_cast<HwEggBankManager::Egg>(value);
	ItemIcon->SetEnabled(bool(_data));
	UpdateTapLabelState();
	// An unchanged name ends the method below, so a refresh of the list neither rebuilds the icon
	// nor repeats the effects.
	std::string name = _data ? _data->Name : "";
	if (name == _iconName)
		return;
	if (_data)
		PlayReveal(DrawnObject::CreateIcon_ForLumo(name, ItemIcon, true));
	else if (ItemIcon->HasDrawnObject())
		ItemIcon->DrawnObj()->DestroyDrawnObject_UI_Icon();
	// Stored only now, because PlayReveal() needs the name of the kind that was shown before.
	_iconName = name;
}

void Component_EggBankItem::UpdateTapLabelState() {
	TapLabel->SetActive(_data && (Item::IsUnopened(_data->Name) || Item::IsDecision(_data->Name)));
}

// Judges by the former kind, so an unopened egg that turns into a decision egg gets the effect of
// an unopened one. Only that branch needs the icon, from which it reads the name of the find.
void Component_EggBankItem::PlayReveal(Ref<DrawnObject> icon) {
	Ref<engine::Widget> front = m_foundTextPlace->Get<engine::Widget>();
	if (Item::IsDecision(_iconName)) {
		Globals::CreateParticlesOverUI(PrefabDB::kPrefabName_DecisionEgg_RevealFX, front, ItemIcon->Object());
		AudioManager::Play(&AudioManager::DecisionEggOpened);
	} else if (Item::IsUnopened(_iconName) && icon) {
		Globals::CreateParticlesOverUI(PrefabDB::kPrefabName_JeweledEgg_RevealFX, front, ItemIcon->Object());
		AudioManager::Play(&AudioManager::SplitOpenJeweledEggShort);
		std::string found = engine::Format(ScriptLocalization::Script::FoundItem(), icon->Definition->Name());
		if (FloatingText::Text text = FloatingText::CreateInfoText(found, InfoTextColorID::Green, icon))
			text->Reparent(m_foundTextPlace)->OverUI(front);
	}
}

void Component_EggBankItem::OnClick() {
	// Taps are ignored at an empty place and while the dialog isn't fully showing.
	if (!_data || !Object()->GetAbove<Component_Lumo_UITransition>()->IsShowing())
		return;
	if (Item::IsUnopened(_data->Name)) {
		Reveal();
	} else if (Item::IsDecision(_data->Name)) {
		// Set before the dialog is opened, since HwDecisionEggManager::Submit() does nothing
		// without an egg. Offers drawn earlier and not yet decided are kept, even if this is
		// another egg.
		HwDecisionEggManager::ProcessedEgg = _data;
		InLevel_UIEventHandler::Instance()->ShowDecisionEggSelection();
	} else {
		Explain();
	}
	// Sent for all three outcomes, also when Reveal() has drawn nothing.
	HwAnalyticsHelper::SendEggBankEvent("tap", Game::Instance->CurrentLevel->ID, nullptr, -1);
}

// A copy of another egg may be an unrevealed one again.
void Component_EggBankItem::Reveal() {
	namespace Drops = HwEggBankItemDropManager;
	// With false, the player's purchases are not heeded: a row that prefers bought kinds draws
	// evenly from its categories here.
	std::string name = Drops::GetEggName(Drops::GetEggContent(EggContentSlot::Unopened), false);
	if (name.empty())
		return Globals::ReportError("The egg bank has drawn nothing for the slot Unopened.");
	HwEggBankManager::Open(_data, name);
}

void Component_EggBankItem::Explain() {
	engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(_data->Name);
	std::string body = kind->DescriptionShort_Base();
	// The rarity is optional, and without one the text is the short description alone.
	if (kind->Rarity_)
		body += "\n\n" + RarityLine(*kind->Rarity_);
	Ref<InLevel_UIEventHandler> hud = InLevel_UIEventHandler::Instance();
	// The popup gets ShowEggBank as a callback, the counterpart of the HideEggBank call below.
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
						   kind->Name(), body, ScriptLocalization::Script::Button_Okay(), true, kind, false,
						   {hud, &InLevel_UIEventHandler::ShowEggBank}, nullptr),
					   PopupAdditionMode::STACK);
	hud->HideEggBank();
}

void Component_EggBankItem::Describe(engine::Description<Component_EggBankItem> &d) {
	d.Field("TapLabel", &Component_EggBankItem::TapLabel);
	d.Field("ItemIcon", &Component_EggBankItem::ItemIcon);
	d.Field("m_foundTextPlace", &Component_EggBankItem::m_foundTextPlace);
	d.Operation("OnClick", &Component_EggBankItem::OnClick);
}
REGISTER_COMPONENT(Component_EggBankItem)
