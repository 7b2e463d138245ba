#pragma once

#include "engine/core/Ref.h"
#include "engine/random/RandomStream.h"

#include <functional>
#include <string>
#include <vector>

class DrawnObject;
class LevelData;

namespace WholeGame {

// What sort of player a keeper is.
struct Habits {
	// They buy one of everything that is offered for money.
	bool pays = false;
	// Only sign-in and account answer, so the services' own complaints are no fault.
	bool isOffline = false;
	// The seconds of a visit on the camp's board, and of a day on an event's island.
	float secondsInCamp = 240;
	float secondsOnIsland = 600;
};

// Somebody who keeps a camp and comes back to it. A visit is a row of errands, each of which starts from whatever the
// screen shows, so that they can go on after a kill. All is done with fingers and the
// back key. The boards themselves are played by a Wayfarer, and what they meet goes into the notebook.
class Keeper {
public:
	struct Errand {
		const char *name;
		void (Keeper::*run)();
	};
	static const std::vector<Errand> ERRANDS;

	Keeper(Habits habits, uint64_t seed) : m_habits(habits), m_whim(seed) {}

	// From the first frame to a board or the map, by the sign-in button if that shows.
	void Arrive();
	// After the start: a level whose rewards they left for tomorrow still has them.
	static void CheckLeftLevel();
	// Answers tips and dialogs until the screen has asked for nothing for so long. One without a way out throws.
	void Settle(float seconds = 0);
	// Puts the day's figures into the notebook.
	void TakeStock();

	// Called at every look at the screen.
	std::function<void()> onGlance;
	// Thrown when they close the window over something that they leave for tomorrow.
	struct HasLeft {};
	bool mayLeave = true;

private:
	// Now and then they leave something for tomorrow, but not on their first day.
	bool PutsOff(const std::string &what);
	// What was put off must still be there.
	static void ExpectWaiting(const std::string &what, bool isThere);
	// Whether they close the window over what the screen gives, which they do once a day at most.
	bool WantsToLeave();

	// The screen, in Keeper.cpp
	bool AnswerOnce();
	bool AnswerCinematic();
	void AnswerDialog(const std::string &dialog);
	void TypeDragonName();
	// Taps it if it is within reach now or very soon.
	static bool Press(const std::string &name, float patience = 0);
	static bool TapKind(const std::string &kind);
	void PlayBoard(float seconds);

	// The road, in Keeper_Road.cpp
	void FindTheCamp();
	void WinALevel();
	void PlayTheEvent();
	void GoToMap();
	bool GoToCamp();
	engine::Def<LevelData> ChooseLevel();
	bool Enter(engine::Def<LevelData> level);
	void FinishLevel();
	void LeaveTakeHomeMenu(const std::string &levelID);
	bool TopplesTower();

	// The camp, in Keeper_Camp.cpp
	void TakeDailyChest();
	void TendVictoryChests();
	void HelpTheMerchant();
	void KeepTheCamp();
	void ReadDiscoveries();
	void MergeDragons();
	void TendEggBank();
	void Build();
	void Shop();
	std::vector<std::string> TemptingGoods(const std::string &tab);
	void BuyFrom(const std::string &tab, const std::vector<std::string> &kinds);

	// Money, in Keeper_Money.cpp
	void OpenRunningOffers();
	void LookAtOfferChests();
	void OpenBoughtChest(engine::Ref<DrawnObject> chest, const std::string &bundleID);
	void ShopForGems();
	void BuyLand();
	// Presses the price button of the dialog, unless they have tried that before.
	bool TakeOffer(const std::string &dialog);
	void AnswerPayWindow();

	Habits m_habits;
	engine::RandomStream m_whim;
	// The offers whose price they have pressed in this life.
	std::vector<std::string> m_pressed;
	std::string m_lastDialog;
};

} // namespace WholeGame
