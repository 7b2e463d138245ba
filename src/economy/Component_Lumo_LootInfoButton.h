#pragma once

#include "engine/core/Component.h"
#include "engine/text/EnumNames.h"

#include <optional>
#include <string>

class MatchObjectDefinition;

// What a loot info button explains. A generic one is given its subject by its dialog.
enum class LootInfoType {
	VICTORY_CHEST_1,
	VICTORY_CHEST_2,
	VICTORY_CHEST_3,
	GACHA_SMALL,
	GACHA_MEDIUM,
	GACHA_LARGE,
	GACHA_EXTRA_LARGE,
	MIRT_MYSTERY_ITEM,
	EGG_BANK_MYSTERY_ITEM,
	GENERIC
};
ENUM_NAMES(LootInfoType, VICTORY_CHEST_1, VICTORY_CHEST_2, VICTORY_CHEST_3, GACHA_SMALL, GACHA_MEDIUM, GACHA_LARGE,
		   GACHA_EXTRA_LARGE, MIRT_MYSTERY_ITEM, EGG_BANK_MYSTERY_ITEM, GENERIC)

// The small button beside something with random contents, which opens a list of its drop rates. It shows only where
// the setting "lootBoxInfoEnabled" is on.
class Component_Lumo_LootInfoButton : public engine::Component {
public:
	void ShowLootInfo();
	// Makes what a tap on that kind gives the button's subject.
	void SetObject(engine::Def<MatchObjectDefinition> def);

	static void Describe(engine::Description<Component_Lumo_LootInfoButton> &d);

	LootInfoType Type_ = LootInfoType::GENERIC;

private:
	void Start() override;
	void SetData();
	void SetVictoryChest(size_t slot);
	void SetGachaTier(const std::string &size);
	// Takes the header from the kind. Without a kind there is nothing to show.
	void SetSubject(engine::Def<MatchObjectDefinition> kind, std::optional<std::string> body);

	std::string _header;
	// None when the subject can't be found.
	std::optional<std::string> _body;
};
