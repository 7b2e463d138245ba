// The lists of drop rates, and the button that opens them.

#include "economy/LootInfo.h"

#include "board/kinds/LootListDefinition.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "economy/Component_Lumo_LootInfoButton.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "economy/shops/TimedShopMenu_ItemDefinition.h"
#include "engine/core/Template.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Panel.h"
#include "foundation/MakeDef.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/egg_bank/HwEggBankItemDropManager.h"
#include "liveops/event/HwGachaManager.h"
#include "support/Journey.h"
#include "ui/UIPanelManager.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

#include <gmock/gmock.h>

using engine::Def;
using engine::Ref;
using testing::IsEmpty;

namespace {

// The kinds of these tests are three of the game's. In what is expected, A, B and C stand for their names.
constexpr const char *A = "Wild_Seed", *B = "Old_Pillar", *C = "Green_Tree_2";

// Puts kinds and loot tables made for the purpose among the game's own definitions, and compares
// the text that is made of them. The journey comes first, as the definitions must be loaded before
// a test can change them.
class LootInfoTest : public testing::Test {
protected:
	// Runs after each test body, while the journey is still alive, so an unexpected report fails
	// whichever test caused it.
	~LootInfoTest() override { EXPECT_THAT(journey.Reports(), IsEmpty()); }

	static Def<MatchObjectDefinition> Kind(const char *name) { return MatchObjectDefinition::Definitions[name]; }
	// Puts the letters in place of the kinds' display names. A missing text becomes "none", while
	// an empty one stays empty, so the two can be told apart.
	static std::string Short(std::optional<std::string> text) {
		std::string lines = text.value_or("none");
		for (auto [kind, letter] : {std::pair{A, "A"}, {B, "B"}, {C, "C"}})
			lines = engine::Replace(lines, Kind(kind)->Name(), letter);
		return lines;
	}

	// The last entry is the default.
	static LootTableRef Table(const std::string &name, const std::vector<std::pair<std::string, float>> &entries) {
		Def<LootTable> table = MakeDef<LootTable>();
		// Entered under its name, so that another table can use it as an entry, as "Nested" does
		// with "Inner".
		LootTable::LootTables.Add(name, table);
		for (auto &[entry, chance] : entries)
			table->m_lootTable.push_back(LootItemChancePair::Create(entry, chance));
		// The last entry moves out of the rows and becomes what drops when no row hits. There must
		// be at least one entry, as back() has no meaning on an empty list.
		table->m_defaultDrop = table->m_lootTable.back();
		table->m_lootTable.pop_back();
		return LootTableRef(name);
	}
	// Makes a chest of one tap out of a statue.
	static Def<MatchObjectDefinition> Chest(LootTableRef loot) {
		// Each call gives the same statue a new tap behaviour, so a later chest replaces the
		// earlier one.
		Def<MatchObjectDefinition> chest = Kind("Wyrm_Statue_1");
		chest->TapBehavior = MakeDef<OnTapBehaviorDefinition>();
		chest->TapBehavior->_createOnTapRef = loot;
		// This range is where "You get 2-4 of these" comes from.
		chest->TapBehavior->CreationCount_Range = {2, 4};
		// With a single tap the text has no line about taps. A range such as 1-3 adds one.
		chest->NumTaps = {1, 1};
		return chest;
	}

	// While this is off, the button hides itself and the unlock dialog does not offer the list.
	static void SwitchOn() { HwServices::GetDB()->SetBool("lootBoxInfoEnabled", true); }
	// Presses a button of that type, and answers with the header and body of the dialog that it asks for.
	std::string Press(LootInfoType type) {
		button = engine::Instantiate("LootInfoButton", UIPanelManager::Instance()->HUDPanel->Object());
		button->Get<Component_Lumo_LootInfoButton>()->Type_ = type;
		journey.Run(0.1f);
		// Called directly and not by a tap, so that a hidden button can be asked as well.
		button->Get<Component_Lumo_LootInfoButton>()->ShowLootInfo();
		if (PopupManager::ModalDialogs.empty())
			return "none";
		// The cast is not checked at run time, so the dialog in front has to be one with a single
		// button.
		auto record = std::static_pointer_cast<ModalGeneric1ButtonDefinition>(PopupManager::ModalDialogs.front());
		// Emptied, so that the next press does not read this dialog again.
		PopupManager::ModalDialogs.clear();
		return Short(record->HeaderText + ": " + record->BodyText);
	}

	Journey journey{{.place = "Level_Home", .tips = false}};
	// Kept after the press, so that a test can ask whether the button stayed visible.
	Ref<engine::SceneObject> button;
};

TEST_F(LootInfoTest, TheChancesOfATableAddUpToAHundred) {
	Table("Inner", {{A, 0.5f}, {B, 0.5f}, {C, 1}});
	// In "Nested", B takes 20% and leaves 80%. "Inner" takes half of that, 40%, and A the other
	// 40%. Within "Inner", A gets half of the 40%, B half of the remaining 20%, and C the last
	// 10%. In "Sure", a chance of 1.5 counts as 100% and leaves nothing for the default. The last
	// case names a kind where a table could stand, and it counts as certain.
	const std::pair<LootTableRef, std::string> cases[] = {
		{Table("Nested", {{B, 0.2f}, {"Inner", 0.5f}, {A, 1}}), "20.0% B \n20.0% A \n10.0% B \n10.0% C (2)\n40.0% A "},
		{Table("Sure", {{A, 1.5f}, {B, 1}}), "100.0% A \n0.0% B "},
		{LootTableRef(C), "100.0% C (2)"},
	};
	for (auto &[table, lines] : cases)
		EXPECT_EQ(Short(LootInfo::GetObjectLootInfo(*Chest(table))), "You get 2-4 of these:\n" + lines);

	// A table that leads back to itself, or an entry that is neither table nor kind, yields no
	// list at all instead of a partial one.
	EXPECT_FALSE(LootInfo::GetObjectLootInfo(*Chest(Table("Circle", {{"Circle", 0.5f}, {A, 1}}))));
	EXPECT_FALSE(LootInfo::GetObjectLootInfo(*Chest(Table("Unknown", {{"No_Such_Kind", 0.5f}, {A, 1}}))));
	// A kind without loot yields an empty text, which is not the same as the missing one above.
	EXPECT_EQ(LootInfo::GetObjectLootInfo(*Kind(B)), "");
}

// Fills each source of loot at once, to fix the order of the sections: taps, the sure list, the
// main loot, then the two bonuses.
TEST_F(LootInfoTest, AChestListsItsTapsAndAllThreeBonuses) {
	Def<MatchObjectDefinition> chest = Chest(LootTableRef(A));
	chest->NumTaps = {1, 3};
	OnTapBehaviorDefinition &tap = *chest->TapBehavior;
	tap.BonusLootList = MakeDef<LootListDefinition>(LootListDefinition{{{C, 2}, {A, 1}}});
	tap._bonusLootRef = LootTableRef(B);
	// A range with equal ends is written as one number, "1", and not as "1-1".
	tap.BonusLootCount_Range = {1, 1};
	tap._bonusLoot_2Ref = LootTableRef(C);
	tap.BonusLoot_2_CountRange = {1, 2};
	// This chance appears in the text as 0.25, not as a percentage like those of the tables.
	tap.BonusLoot_2_Chance = 0.25f;
	EXPECT_EQ(Short(LootInfo::GetObjectLootInfo(*chest)),
			  "Can be tapped 1-3 times.\n"
			  "You always get:\nC (2x)\nA (1x)\n"
			  "You get 2-4 of these:\n100.0% A \n"
			  "You get 1 of these:\n100.0% B \n"
			  "With a probability of 0.25, also 1-2 of these:\n100.0% C (2)");
}

TEST_F(LootInfoTest, TheUnlockDialogOffersTheListWhereItIsSwitchedOn) {
	Def<MatchObjectDefinition> chest = Chest(Table("Halves", {{A, 0.5f}, {B, 0.5f}, {C, 1}}));
	// The price in gems is what makes a tap ask for payment, and so brings up the dialog.
	chest->TapBehavior->OnTapGemCost = 10;
	Ref<DrawnObject> locked = journey.Put(chest->PrefabName);
	// Closes the dialog again if it has no list to offer. Otherwise the dialog stays open, for the
	// test to go on with.
	auto offersList = [&] {
		chest->TapBehavior->TryCollectTapPayment(locked);
		journey.Run(0.5f);
		bool isOffered = IsShown("LootInfo");
		if (!isOffered)
			Tap("Close");
		journey.Run(0.5f);
		return isOffered;
	};
	EXPECT_FALSE(offersList());
	SwitchOn();
	// This category keeps the button out of the dialog even though the lists are switched on.
	chest->Categories = {CategoryID::HideLootInfoButtonInBuyConf};
	EXPECT_FALSE(offersList());
	chest->Categories = {};
	ASSERT_TRUE(offersList());
	TakePicture("loot-button");

	Tap("LootInfo");
	journey.Run(0.5f);
	TakePicture("loot-info");
	EXPECT_EQ(TextOf("Modals/Header"), chest->Name());
	// A has one half, B half of what is left, and the default C the remaining quarter.
	EXPECT_EQ(Short(TextOf("Modals/View")), "You get 2-4 of these:\n50.0% A \n25.0% B \n25.0% C (2)");
	// The question comes back after the list.
	Tap("Confirm");
	journey.Run(0.5f);
	EXPECT_TRUE(IsShown("ModalDialogConfirmPurchase"));
}

TEST_F(LootInfoTest, EachTypeOfButtonFindsItsSubjectOrShowsNothing) {
	// Nothing is switched on yet, so these types have no dialog to show, whatever they would be
	// about.
	for (LootInfoType type : {LootInfoType::VICTORY_CHEST_2, LootInfoType::GACHA_LARGE, LootInfoType::GENERIC})
		EXPECT_EQ(Press(type), "none") << engine::ToText(type);
	EXPECT_FALSE(button->IsActive());
	SwitchOn();

	Def<MatchObjectDefinition> chest = Chest(LootTableRef(A));
	// The second chest type reads slot 1, as the slots count from zero. The third type finds no
	// chest and shows nothing.
	VictoryChestManager::chestsInventory[1].m_chestPrefabName = chest->PrefabName;
	EXPECT_EQ(Press(LootInfoType::VICTORY_CHEST_2), chest->Name() + ": You get 2-4 of these:\n100.0% A ");
	EXPECT_EQ(Press(LootInfoType::VICTORY_CHEST_3), "none");

	HwGachaManager::gachaDefinition = std::make_shared<LiveEventGachaRO>();
	auto &tiers = HwGachaManager::gachaDefinition->GachaTierMap;
	// The weights 1 and 3 give A a quarter of a draw and C three quarters. The expected figures
	// are those of two draws: A is missed by 3/4 × 3/4, which leaves 43.75%, and C by 1/4 × 1/4,
	// which leaves 93.75%. Both are rounded to one decimal.
	tiers.Add("extra_large", {{{A, 1, 1}, {C, 3, 1}}, B, 50, 10, 20, 1, 3});
	tiers.Add("small", {{{A, 1, 1}}, B, 0, 1, 2, 1, 1});
	EXPECT_EQ(Press(LootInfoType::GACHA_EXTRA_LARGE),
			  "B: You always get:\n10-20 event points\nUp to 5 items. The chance that each is among them:\n"
			  "43.8% A \n93.8% C (2)");
	EXPECT_TRUE(button->IsActive());
	// A tier can be listed and its button hidden all the same. The medium tier is not listed at
	// all.
	Press(LootInfoType::GACHA_SMALL);
	EXPECT_FALSE(button->IsActive());
	EXPECT_EQ(Press(LootInfoType::GACHA_MEDIUM), "none");

	// The merchant and the egg bank keep their mystery items in separate lists. Both get the same
	// rows here, so one expected text serves for both.
	auto &mystery = Component_Lumo_TimedShopMenu::SlotMysteryMenuItemDefinitions;
	mystery.clear();
	HwEggBankItemDropManager::MysteryEggLoots.clear();
	for (auto [kind, weight, count] : {std::tuple{A, 1, RangeI(1, 1)}, {B, 1, {2, 5}}, {C, 2, {3, 3}}}) {
		Def<TimedShopMenu_ItemDefinition> row = mystery.emplace_back(MakeDef<TimedShopMenu_ItemDefinition>());
		row->Weight = weight;
		row->SaleLimitRange = count;
		row->ObjectDef = Kind(kind);
		HwEggBankItemDropManager::MysteryEggLoots.push_back({"", kind, weight, count});
	}
	// The weights 1, 1 and 2 add up to 4, hence 25%, 25% and 50%. Counts with equal ends are
	// written as one number.
	const std::string rows = "One of these is inside:\n25.0% A  (1x)\n25.0% B  (2-5x)\n50.0% C (2) (3x)";
	EXPECT_EQ(Press(LootInfoType::MIRT_MYSTERY_ITEM), "Mystery Item: " + rows);
	// The egg bank's dialog takes its header from this kind, so the name of B is expected there.
	MatchObjectDefinition::Definitions.Set("EggBankMystery", Kind(B));
	EXPECT_EQ(Press(LootInfoType::EGG_BANK_MYSTERY_ITEM), "B: " + rows);
}

} // namespace
