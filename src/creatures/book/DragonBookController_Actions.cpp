// What the three buttons of a card do.

#include "creatures/book/DragonBookController.h"

#include "creatures/book/DragonBookItemView.h"
#include "creatures/book/DragonBookView.h"
#include "creatures/book/Modal_SetDragonName.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/text/AsTyped.h"
#include "world/camera/CameraManager.h"

using engine::Ref;
using engine::Replace;
using engine::ToText;
namespace Script = ScriptLocalization::Script;

namespace {

// The object of a card. It is none when it has left the board since the card was made.
Ref<DrawnObject> OnBoard(uint64_t guid) {
	const Ref<DrawnObject> *object = DrawnObject::GuidMap.TryGetValue(guid);
	return object && *object ? *object : nullptr;
}

std::string FactsAbout(const MonsterDefinition &kind) {
	std::string level = "[5959b5]" + Script::ObjectLevelLabel_WithNumber() + "[-] (" + kind.ChainName() + ")\n";
	return Replace(level, "{0}", ToText(kind.VisibleLevel)) + Script::DragonPower() + ": [008040]" +
		   ToText(kind.DragonPower) + "[-]\n" + Script::CampActionsLabel() + ": [b02e36]" + ToText(kind.WorkCapacity) +
		   "[-]";
}

// The leader, and then as many of its kind as the merge needs and the board has free.
DrawnObject::DrawnObjects FindInputs(Ref<DrawnObject> leader, size_t needed) {
	DrawnObject::DrawnObjects inputs = {leader};
	if (const auto *alike = DrawnObject::DrawnObjectLists.TryGetValue(leader->Definition))
		for (const Ref<DrawnObject> &object : *alike)
			if (inputs.size() < needed && object && object != leader && object->IsMergeableFromDragonBookUI())
				inputs.push_back(object);
	return inputs;
}

} // namespace

void DragonBookController::OnInfo(Card card) {
	Ref<DrawnObject> object = OnBoard(card->id());
	if (!object)
		return;
	Ref<Monster> dragon = object->AsMonster();
	// The very first dragons have no name of their own.
	std::string header = dragon && !dragon->FirstName.empty() ? AsTyped(dragon->FirstName) : object->Definition->Name();
	std::string body = dragon ? FactsAbout(*dragon->MonsterDef()) : object->Definition->DescriptionShort_Base();
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
						   header, body, Script::Button_Okay(), true, object->Definition, false, nullptr, nullptr),
					   PopupAdditionMode::STACK);
}

void DragonBookController::OnMerge(Card card) {
	// A second tap may come while the book gives way to the first one's question.
	if (!view->Get<Component_Lumo_UITransition>()->IsShowing())
		return;
	HwAnalyticsHelper::SendUIEvent("InGame", "Merge");
	DragonBook::Item item = book.GetItem(card->id());
	if (!item)
		return;
	engine::Def<MatchObjectDefinition> kind = MatchObjectDefinition::Definitions[item->prefab];
	std::string count = ToText(item->MergeCount());
	std::string body =
		Replace(Replace(Script::Dialog_ConfirmMerge_Body(), "{N}", count), "{PLURAL}", kind->NamePlural());
	PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
						   Replace(Script::MergeN(), "{N}", count), body, Script::Button_Merge(),
						   Script::Button_Cancel(), {view, [this, item] { MergeConfirmed(item); }}, nullptr, nullptr,
						   true, true, kind, false),
					   PopupAdditionMode::STACK);
}

void DragonBookController::MergeConfirmed(const DragonBook::Item &item) {
	// The book stays shut, so that the player sees the merge.
	PopupManager::RemoveFromQueue(DragonBookView::k_templateName);
	Ref<DrawnObject> leader = OnBoard(item->guid);
	if (!leader)
		return;
	auto needed = size_t(item->MergeCount());
	DrawnObject::DrawnObjects inputs = FindInputs(leader, needed);
	if (inputs.size() < needed) {
		Globals::ReportError(engine::Format("List of dragons to match is not the right size: {0} of expected {1}",
											inputs.size(), needed));
		return;
	}
	for (const Ref<DrawnObject> &input : inputs)
		if (Ref<Monster> dragon = input->AsMonster())
			dragon->TryEjectFromHome();

	// Each input leaves the book as it joins the merge.
	DrawnObject::DrawnObjects partnersBefore = leader->MatchPartners();
	leader->SetMatchPartners({inputs.begin() + 1, inputs.end()});
	if (!leader->TryActivateMatch()) {
		leader->SetMatchPartners(partnersBefore);
		return;
	}
	if (view->Object()->IsActive() && view->GetActiveTab())
		RefreshCards();
	CameraManager::Instance->SetFollowTarget(leader, false);
}

void DragonBookController::OnRename(Card card) {
	Ref<DrawnObject> object = OnBoard(card->id());
	Ref<Monster> dragon = object ? object->AsMonster() : nullptr;
	if (!dragon)
		return;
	auto showName = [card, item = book.GetItem(card->id())](std::optional<std::string> name) {
		if (!name || name->empty())
			return;
		if (item)
			item->name = *name;
		if (card)
			card->SetName(*name);
	};
	PopupManager::Show(std::make_shared<SetDragonNamePopupDefinition>(false, dragon, showName),
					   PopupAdditionMode::STACK);
}
