// The player parts with an object: for coins, or for nothing.

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/book/DragonBookPip.h"
#include "economy/Currencies.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "liveops/QDUtils.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>

using engine::Def;
using engine::Ref;
namespace Script = ScriptLocalization::Script;

namespace {

// Whether something of that category would be left without the object. What was sold a moment ago is still in the lists
// while it shrinks, but counts no more.
bool IsAnyLeftWithout(const DrawnObject &object, CategoryID category) {
	const auto *alike = DrawnObject::CategoryObjects.TryGetValue(category);
	return alike && std::ranges::any_of(
						*alike, [&](const Ref<DrawnObject> &one) { return one && one != &object && !one->IsDying(); });
}

// Of the object and all that it holds, a kind of which the player must keep one and would have none. None when there is
// no such kind.
Def<MatchObjectDefinition> LastOneThatMustStay(const DrawnObject &object) {
	for (Def<MatchObjectDefinition> kind : object.KindsThatGoWithIt())
		if (CategoryID category = kind->PreventSellIfLastInThisCategory;
			category != CategoryID::NONE && !IsAnyLeftWithout(object, category))
			return kind;
	return nullptr;
}

std::string WithName(const std::string &text, const MatchObjectDefinition &kind) {
	return engine::Replace(text, "{0}", kind.Name());
}

// A reward may join an orb while the question stands, and then it is asked anew.
void SellIfUnchanged(Ref<DrawnObject> object, const std::vector<Def<MatchObjectDefinition>> &agreed) {
	if (object->KindsThatGoWithIt() == agreed)
		object->Event_TrySellConfirmed();
	else
		object->TrySell(false, false);
}

ModalDialogDefinition::Shared QuestionBeforeSale(DrawnObject &object) {
	int value = object.SellValue();
	bool isTrash = value < 1;
	std::string title = isTrash ? Script::Dialog_TrashConfirm_Title() : Script::Dialog_SellConfirm_Title();
	const MatchObjectDefinition &kind = *object.Definition;
	std::string body =
		isTrash ? WithName(Script::Dialog_TrashConfirm_Body(), kind)
				: engine::Replace(WithName(Script::Dialog_SellConfirm_Body(), kind), "{AMOUNT}", engine::ToText(value));
	return ModalGeneric2ButtonDefinition::Presets::Simple2Button(
		WithName(title, kind), body, isTrash ? Script::Button_Trash() : Script::Button_Sell(), Script::Button_Cancel(),
		{Ref(&object),
		 [object = Ref(&object), agreed = object.KindsThatGoWithIt()] { SellIfUnchanged(object, agreed); }},
		nullptr, nullptr, true, true, object.Definition, false);
}

} // namespace

void DrawnObject::TrySell(bool disableConfirm, bool ignoreSellable) {
	if (!IsInASellableState(ignoreSellable))
		return;
	if (Def<MatchObjectDefinition> last = LastOneThatMustStay(*this))
		PopupManager::Show(
			ModalGeneric1ButtonDefinition::Presets::Simple1Button(WithName(Script::DialogCannotSellLast_Title(), *last),
																  Script::DialogCannotSellLast_Body()),
			PopupAdditionMode::STACK);
	else if (Definition->ConfirmSell && !disableConfirm)
		PopupManager::Show(QuestionBeforeSale(*this), PopupAdditionMode::STACK);
	else
		Event_TrySellConfirmed();
}

void DrawnObject::Event_TrySellConfirmed() {
	if (!TrySetToSetToDying(DeathReasonID::Sold))
		return;
	int value = SellValue();
	bool isTrash = value < 1;
	std::string level = CurrentLevel() ? CurrentLevel()->ID : "";
	if (isTrash)
		HwAnalyticsHelper::SendDestroyItemEvent(level, Definition, int64_t(m_guid));
	else
		Currencies::Credit(CurrencyID::Emblems, value, EnumEconEarnType::SELL, this);
	if (QDUtils::IsGemLockedChest(*this))
		HwAnalyticsHelper::SendChestEvent(isTrash ? "destroy" : "sell", level, Definition, int64_t(m_guid));
	AudioManager::Play(isTrash ? &AudioManager::SFX_ItemTrashed : &AudioManager::SFX_SellKaching);
	DragonBookPip::TryUpdateDragonBookPIP(this);
	Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_Particles_SellOrTrash, DrawnObjectPosition());
}
