/*
 * Plays the camp at random, mostly through buttons and board taps. RunErrand draws a row of
 * ERRANDS by its weight, runs it and then closes the dialogs it left open. The errands are short
 * chains of TapAny, Press and Agree, which as a rule go on only if the step before found its
 * target, so an errand with nothing to do changes little. The choices are drawn from m_whim, so
 * one draw more or less shifts those that follow. A Journey must be running.
 */
#include "whole_game/Busybody.h"

#include "app/Game.h"
#include "board/behaviours/DirectUpgradeObject.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "level/Level.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "support/Journey.h"
#include "support/Shops.h"
#include "support/players/Moves.h"
#include "support/players/Reach.h"
#include "support/players/Wayfarer.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/PopupManager.h"
#include "whole_game/Figures.h"
#include "whole_game/Notebook.h"

#include <algorithm>
#include <iostream>

using engine::Ref;

namespace WholeGame {

const Busybody::Errand Busybody::ERRANDS[] = {
	{"playing", 10, &Busybody::Play},
	{"opening something locked", 4, &Busybody::OpenLocked},
	{"a shrine", 3, &Busybody::UpgradeShrine},
	{"a speed-up", 4, &Busybody::SpeedUp},
	{"skipping a goal", 3, &Busybody::SkipGoal},
	{"energy", 4, &Busybody::RefillEnergy},
	{"the shop", 6, &Busybody::Shop},
	{"the chest room", 5, &Busybody::TendVictoryChests},
	{"the daily chest", 2, &Busybody::TakeDailyChest},
	{"the merchant", 3, &Busybody::HelpTheMerchant},
	{"the egg bank", 2, &Busybody::OpenEggBank},
	{"a discovery", 2, &Busybody::ReadDiscoveries},
	{"the dragon book", 3, &Busybody::MergeDragons},
	{"a sale", 3, &Busybody::SellSomething},
	{"another window", 3, &Busybody::PutWindowAside},
	{"the map", 1, &Busybody::LookAtMap},
};

void Busybody::Furnish() {
	Currencies::SetPremium(100'000);
	// All that can be used up soon is.
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		thing->m_harvestChargesLeft = std::min(thing->m_harvestChargesLeft, 1);
	for (const char *kind : {"Quiet_Shrine_1", "Quiet_Shrine_2", "MonsterHouse_1", "MonsterHouse_1"})
		Journey::Put(kind);
	// The counter stands last in the condition, so only kinds that pass the other tests use up one
	// of the eight places.
	int chests = 0;
	for (const auto &[name, kind] : MatchObjectDefinition::Definitions)
		if (kind->OnTapGemCost() > 0 && name.find("Chest") != name.npos && kind->Saves && chests++ < 8)
			Journey::Put(name);
}

void Busybody::RunErrand() {
	int all = 0;
	for (const Errand &errand : ERRANDS)
		all += errand.share;
	// The weights add up to 58 and Range leaves out its upper end, so choice is 0 to 57 and the
	// walk below stops inside the table. With 12, "playing" takes off 10, and the 2 left are fewer
	// than the 4 of "opening something locked", which is run.
	int choice = m_whim.Range(0, all);
	const Errand *errand = ERRANDS;
	for (; choice >= errand->share; errand++)
		choice -= errand->share;
	// Noted before the errand runs, so that the notebook names it even if the life ends halfway.
	Notebook::Write("doing", errand->name);
	if (std::getenv("DIARY"))
		std::cout << "  " << errand->name << std::endl;
	(this->*errand->run)();
	CloseAll();
}

void Busybody::Moment(float most) {
	Journey::Run(m_whim.Range(0.05f, most));
}

// True means only that a tap was made and a Moment has passed, not that the button did anything.
// If several widgets of that name are within reach, one is drawn. If none is, no time passes and
// nothing is drawn from m_whim.
bool Busybody::Press(const std::string &name) {
	std::vector<Ref<engine::SceneObject>> found = ShownAs(name);
	std::erase_if(found, [](Ref<engine::SceneObject> widget) { return !IsWithinReach(widget); });
	if (found.empty())
		return false;
	if (std::getenv("DIARY"))
		std::cout << "    tap " << name << std::endl;
	TapAt(OnScreen(AnyOf(found)));
	Moment();
	return true;
}

// To whatever is asked now. A button that doesn't answer at once is pressed again.
void Busybody::Agree() {
	for (const char *button : {"Modals/Confirm", "Buttons/Green", "Buttons/Buy", "Buttons/Collect", "Modals/Okay"})
		if (Press(button)) {
			// After a press that worked the button may be gone, and then this does nothing. If the
			// next dialog has a button of the same name, that one is pressed.
			Press(button);
			return;
		}
}

void Busybody::CloseAll() {
	// Six tries are the limit, so a dialog that can't be closed doesn't hold up the errands, but
	// something may still be open afterwards.
	for (int tries = 0; tries < 6 && (!PopupManager::ModalDialogs.empty() || IsShown("UberShop") ||
									  ModalDialogCounter::AreAnyPopupsShowing());
		 tries++) {
		if (!Press("Close"))
			PressBack();
		Journey::Run(0.3f);
	}
}

// The condition is asked only about things that are neither dead nor dying. It is a plain function
// pointer, so a lambda given here can't capture anything.
bool Busybody::TapAny(bool (*isMeant)(const DrawnObject &thing)) {
	std::vector<Ref<DrawnObject>> things = DrawnObject::GetAllDrawnObjects();
	std::erase_if(things,
				  [&](Ref<DrawnObject> thing) { return thing->Dead() || thing->IsDying() || !isMeant(*thing); });
	return !things.empty() && Moves::Tap(AnyOf(things));
}

// ---- The errands ----

void Busybody::Play() {
	Wayfarer player(Wayfarer::Manner::Careless, uint64_t(m_whim.Range(1, 1'000'000)));
	player.Play(Journey::Current()->PlayerTime().Time() + m_whim.Range(1.0f, 10.0f));
}

void Busybody::OpenLocked() {
	if (TapAny([](const DrawnObject &thing) { return thing.OnTapRequiresPayment(); }))
		Agree();
}

void Busybody::UpgradeShrine() {
	if (TapAny([](const DrawnObject &thing) { return bool(thing.Get<DirectUpgradeObject>()); }) &&
		Press("Lumo_InWorld_DirectUpgrade/Button"))
		Agree();
}

// Of a building site, or of the dragons' sleep.
void Busybody::SpeedUp() {
	auto takesTime = [](const DrawnObject &thing) {
		return thing.Constructible || (thing.m_homeComponent && !thing.Home()->Sleepers.empty());
	};
	if (TapAny(takesTime) && Press("SpeedUp"))
		Agree();
}

void Busybody::SkipGoal() {
	const char *const goals[] = {"Goal1/Full", "Goal2/Full", "Goal3/Full", "Goal1", "Goal2", "Goal3"};
	if (Press(AnyOf(goals)))
		Press("Skip/Buy");
	Press("GoalPanel/Next");
}

// Range leaves out the cap, so energy that was full ends up below it and there is something to
// refill.
void Busybody::RefillEnergy() {
	// They have been out in some levels.
	if (Currencies::IsFull(CurrencyID::Energy))
		Currencies::SetEnergy(m_whim.Range(0, Currencies::CurrencyCaps[CurrencyID::Energy]));
	if (Press("Purse/Energy") && Press("Buttons/Refill"))
		Agree();
}

void Busybody::Shop() {
	const char *const tabs[] = {"Merchant", "Eggs", "Chests", "Build"};
	if (!Press("Place_Shop/Shop"))
		return;
	// Zero to three rounds. One whose tab or cards can't be found is used up too.
	for (int purchases = m_whim.Range(0, 4); purchases > 0; purchases--) {
		if (!Press(std::string("Tabs/") + AnyOf(tabs)) || !IsShown("Cards"))
			continue;
		std::vector<std::string> kinds = CardsShown();
		if (!kinds.empty() && Press("Card_" + AnyOf(kinds)))
			Agree();
	}
}

void Busybody::TendVictoryChests() {
	if (VictoryChestManager::IsThereFreeSpace())
		VictoryChestManager::AddNewChestToInventory("Treasure_Chest");
	const char *const slots[] = {"Slot1", "Slot2", "Slot3"};
	const char *const buttons[] = {"Unlock", "Buy", "Skip", "Collect"};
	if (!Press("VictoryChests/Face"))
		return;
	// A button that its slot doesn't show costs one of the one to five presses. After about half
	// of the taps nobody agrees, so the next press may meet an open dialog.
	for (int presses = m_whim.Range(1, 6); presses > 0; presses--)
		if (Press(AnyOf(slots) + std::string("/") + AnyOf(buttons)) && m_whim.Range(0, 2) == 0)
			Agree();
}

void Busybody::TakeDailyChest() {
	if (m_whim.Range(0, 3) == 0)
		Journey::SkipTime(23 * 3600);
	Moment();
	TapAny([](const DrawnObject &thing) { return thing.Definition->PrefabName == "Daily_Chest_Plinth"; });
}

void Busybody::HelpTheMerchant() {
	if (TapAny([](const DrawnObject &thing) { return thing.Definition->PrefabName == "Mirt_Ship"; }) &&
		!Press("DailyQuest/Give"))
		Press("DailyQuest/Collect");
}

void Busybody::OpenEggBank() {
	// Each round adds an egg with a chance of two in three, until the bank is full or the draw
	// says stop.
	while (!HwEggBankManager::IsFull() && m_whim.Range(0, 3) > 0)
		HwEggBankManager::AddEgg(true);
	if (!Press("Place_EggBank/EggBank"))
		return;
	for (size_t egg = 0; egg < size_t(HwEggBankManager::MaxEggs) && IsShown("EggBankDialog/Eggs"); egg++)
		TapAt(OnScreen(Shown("EggBankDialog/Eggs")->Child(egg)));
	Moment();
	if (Press("Choice2/Touch"))
		Press("DecisionEgg/Okay");
	if (Press("EggBankDialog/Open"))
		Agree();
}

void Busybody::ReadDiscoveries() {
	if (!Press("Place_SharedSpot/Discovery"))
		return;
	for (Ref<engine::SceneObject> caption : ShownAs("TapToUnlock"))
		TapAt(OnScreen(caption));
	Moment();
}

void Busybody::MergeDragons() {
	if (!Press("Place_DragonBook/DragonBook"))
		return;
	std::vector<Ref<engine::SceneObject>> marks = ShownAs("Mergeable");
	// Only the first mark is followed. It is scrolled into view before the tap, because a tap goes
	// to a place on the screen.
	if (marks.empty() || !ScrollTo(marks[0]))
		return;
	TapAt(OnScreen(marks[0]));
	Moment();
	std::vector<Ref<engine::SceneObject>> buttons = ShownAs("Cards/Merge");
	if (!buttons.empty() && ScrollTo(buttons[0]) && Press("Cards/Merge"))
		Agree();
}

void Busybody::SellSomething() {
	if (TapAny([](const DrawnObject &thing) { return thing.IsInASellableState(false); }) && Press("InfoBar/Sell"))
		Agree();
}

// Which saves the camp.
void Busybody::PutWindowAside() {
	engine::Engine::Pause(true);
	engine::Engine::Pause(false);
}

void Busybody::LookAtMap() {
	Game::Instance->Request_LoadWorldMap();
	// Both are asked, for the place alone doesn't say that the change of scenes is over.
	Journey::Wait([] { return Journey::Place() == "map" && !Game::IsChangingScenes; });
	if (m_whim.Range(0, 2) == 0)
		RefillEnergy();
	CloseAll();
	Game::Instance->LoadLevel(PlaceOfPlay());
	Journey::Wait([] { return Journey::Place() == PlaceOfPlay() && !Game::IsChangingScenes; });
}

} // namespace WholeGame
