/*
 * Opens a scrollable popup with the drop rates of a random reward. A tap runs ShowLootInfo, which
 * lets SetData choose header and body by the button's type and then shows them if there is a body.
 * The chest, gacha and egg bank paths end in SetSubject, while the Mirt item fills both fields
 * itself. A generic button shows what SetObject was given before the tap.
 */
#include "economy/Component_Lumo_LootInfoButton.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "economy/LootInfo.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/BrightmarrowAppConfig.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/event/HwGachaManager.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

void Component_Lumo_LootInfoButton::Start() {
	Object()->SetActive(BrightmarrowAppConfig::LOOT_BOX_INFO_ENABLED());
}

void Component_Lumo_LootInfoButton::ShowLootInfo() {
	// Looked up at each tap, so that the list fits the chest or gacha that is there now.
	SetData();
	if (_body)
		PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Scrollable1Button(_header, *_body),
						   PopupAdditionMode::STACK);
}

void Component_Lumo_LootInfoButton::SetData() {
	switch (Type_) {
	case LootInfoType::VICTORY_CHEST_1:
		return SetVictoryChest(0);
	case LootInfoType::VICTORY_CHEST_2:
		return SetVictoryChest(1);
	case LootInfoType::VICTORY_CHEST_3:
		return SetVictoryChest(2);
	case LootInfoType::GACHA_SMALL:
		return SetGachaTier("small");
	case LootInfoType::GACHA_MEDIUM:
		return SetGachaTier("medium");
	case LootInfoType::GACHA_LARGE:
		return SetGachaTier("large");
	case LootInfoType::GACHA_EXTRA_LARGE:
		return SetGachaTier("extra_large");
	case LootInfoType::MIRT_MYSTERY_ITEM:
		_header = ScriptLocalization::Get("Dialogs/Smart_Timed_Shop_Mirt_Mystery_Item_Label");
		_body = LootInfo::GetMirtMysteryItemLootInfo();
		return;
	case LootInfoType::EGG_BANK_MYSTERY_ITEM:
		return SetSubject(MatchObjectDefinition::TryGetDef("EggBankMystery"),
						  LootInfo::GetEggBankMysteryItemLootInfo());
	case LootInfoType::GENERIC:
		// Keeps what SetObject stored. Without such a call _body is none and the tap opens
		// nothing.
		return;
	}
}

void Component_Lumo_LootInfoButton::SetObject(engine::Def<MatchObjectDefinition> def) {
	SetSubject(def, def ? LootInfo::GetObjectLootInfo(*def) : std::nullopt);
}

void Component_Lumo_LootInfoButton::SetVictoryChest(size_t slot) {
	SetObject(MatchObjectDefinition::TryGetDef(VictoryChestManager::chestsInventory.at(slot).m_chestPrefabName));
}

void Component_Lumo_LootInfoButton::SetGachaTier(const std::string &size) {
	const std::shared_ptr<LiveEventGachaRO> &gacha = HwGachaManager::gachaDefinition;
	const LiveEventGachaTierRO *tier = gacha ? gacha->GachaTierMap.TryGetValue(size) : nullptr;
	// Clears header and body, so that the list of an earlier tier can't be shown again.
	if (!tier)
		return SetObject(nullptr);
	// What costs nothing needs no list of odds.
	Object()->SetActive(BrightmarrowAppConfig::LOOT_BOX_INFO_ENABLED() && tier->Cost > 0);
	SetSubject(MatchObjectDefinition::TryGetDef(tier->PrefabName), LootInfo::GetGachaLootInfo(*tier));
}

void Component_Lumo_LootInfoButton::SetSubject(engine::Def<MatchObjectDefinition> kind,
											   std::optional<std::string> body) {
	_header = kind ? kind->Name() : "";
	// A body without its kind is dropped, because ShowLootInfo looks only at _body to decide
	// whether to open.
	_body = kind ? std::move(body) : std::nullopt;
}

void Component_Lumo_LootInfoButton::Describe(engine::Description<Component_Lumo_LootInfoButton> &d) {
	d.Field("Type", &Component_Lumo_LootInfoButton::Type_);
	d.Operation("ShowLootInfo", &Component_Lumo_LootInfoButton::ShowLootInfo);
}
REGISTER_COMPONENT(Component_Lumo_LootInfoButton)
