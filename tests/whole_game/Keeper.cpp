// The keeper's errands, and their answers to whatever the screen asks.

#include "whole_game/Keeper.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "foundation/QDConsts.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "liveops/quest/DailyQuestManager.h"
#include "support/Journey.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "support/players/Reach.h"
#include "support/players/Wayfarer.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/tips/TomeTip.h"
#include "whole_game/Notebook.h"
#include "world/cinematics/HwCinematicController.h"
#include "world/input/BoardInputBlocker.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <algorithm>
#include <iostream>

using engine::Ref;

namespace WholeGame {

namespace {

constexpr float GLANCE = 0.4f, LONG_FRAME = 0.1f;
// For one call of Settle, however quiet the screen is between the answers.
constexpr int MOST_ANSWERS = 60;
constexpr const char *GIFT = "ModalCRMRedeemItems";

// The buttons that take what a dialog gives, and then those that only close it.
const char *const ANSWERS[] = {"ModalSetDragonName/Confirm",
							   "ModalChallengeIntro/Start",
							   "ModalChallengeVictory/Okay",
							   "Redeem",
							   "PassCollect/Okay",
							   "Buttons/Collect",
							   "Question/LetGo",
							   "Rate/Later",
							   "Close",
							   "Okay",
							   "Modals/Confirm"};

// The name of the dialog on the screen; empty without one.
std::string OpenDialog() {
	// Modal dialogs take precedence over counted popups, and those over the panels below. The
	// answer is a name that AnswerDialog compares and notes.
	if (!PopupManager::ModalDialogs.empty())
		return PopupManager::ModalDialogs.front()->PrefabName;
	if (ModalDialogCounter::AreAnyPopupsShowing())
		for (Ref<ModalDialogCounter> counter : engine::Scenes::FindAll<ModalDialogCounter>())
			if (counter->IsActiveAndEnabled())
				return counter->Object()->Name();
	// These take the board's taps without being counted as dialogs.
	for (const char *panel : {"Victory", "LandPanel", "GemStore"})
		if (IsShown(panel))
			return panel;
	return "";
}

std::string PutOff(const std::string &what) {
	return "put off/" + what;
}

// The order matters: without an instance the rest isn't asked.
bool IsOnBoardOrMap() {
	return Game::Instance && !Game::IsChangingScenes && (Game::GameState == GameStateID::InLevel || Game::InWorld());
}

} // namespace

const std::vector<Keeper::Errand> Keeper::ERRANDS = {
	{"finding the camp", &Keeper::FindTheCamp},
	{"a level", &Keeper::WinALevel},
	{"the event", &Keeper::PlayTheEvent},
	{"the daily chest", &Keeper::TakeDailyChest},
	{"the chest room", &Keeper::TendVictoryChests},
	{"offers", &Keeper::OpenRunningOffers},
	{"the gem store", &Keeper::ShopForGems},
	{"golden land", &Keeper::BuyLand},
	{"building", &Keeper::Build},
	{"the shop", &Keeper::Shop},
	{"the camp", &Keeper::KeepTheCamp},
	{"the quest", &Keeper::HelpTheMerchant},
	{"the dragon book", &Keeper::MergeDragons},
	{"discoveries", &Keeper::ReadDiscoveries},
	{"the egg bank", &Keeper::TendEggBank},
};

// ---- Tomorrow ----

bool Keeper::PutsOff(const std::string &what) {
	// The note holds the day on which something was put off. Asked again on that day, the answer
	// stays yes without another draw. On a later day there is a new draw, about one chance in
	// four, and a no empties the note, so that nobody expects the thing to wait any longer.
	int64_t today = Notebook::Number("day");
	if (Notebook::Number(PutOff(what)) == today)
		return true;
	bool isLater = today > 1 && m_whim.Range(0, 4) == 0;
	if (isLater) {
		// The game saves when its window is minimised. Without that a kill would undo also what has earned the reward.
		engine::Engine::Pause(true);
		engine::Engine::Pause(false);
	}
	Notebook::Write(PutOff(what), isLater ? std::to_string(today) : "");
	if (isLater)
		Notebook::Count("put off");
	return isLater;
}

// Without a note nothing is expected. The note is emptied after a fault, so that the same loss
// isn't reported at each visit.
void Keeper::ExpectWaiting(const std::string &what, bool isThere) {
	if (isThere || Notebook::Text(PutOff(what)).empty())
		return;
	Notebook::Fault("It was put off and is gone: " + what);
	Notebook::Write(PutOff(what), "");
}

bool Keeper::WantsToLeave() {
	int64_t today = Notebook::Number("day");
	// The draw comes last, so the random stream moves on only when leaving is possible at all.
	// About one draw in six says yes.
	if (!mayLeave || today == 1 || Notebook::Number("left on day") == today || m_whim.Range(0, 6) > 0)
		return false;
	// Noted before the window closes, or the next life could leave again on the same day.
	Notebook::Write("left on day", today);
	return true;
}

// ---- The screen ----

void Keeper::Arrive() {
	bool hasArrived = Journey::Wait(
		[] {
			// Tried at each look until the first scene has loaded, since the button may show late
			// or not at all.
			if (!Game::Instance || !Game::Instance->didFirstSceneLoad)
				Press("Panel/Login");
			return IsOnBoardOrMap();
		},
		180);
	if (!hasArrived)
		throw std::runtime_error("The game arrives nowhere, and shows:\n" + TextOnScreen());
}

void Keeper::Settle(float seconds) {
	int answers = 0;
	// Quiet time is measured in glances. For 1 second the looks come at 0, 0.4, 0.8 and 1.2, and
	// the last one returns. For 0 seconds the first look that finds nothing to answer is enough.
	for (float quiet = 0;; quiet += GLANCE) {
		// An answer may have led to another scene, so this is asked at each look and not just at
		// the start.
		if (!IsOnBoardOrMap())
			Arrive();
		if (onGlance)
			onGlance();
		if (AnswerOnce()) {
			// The loop adds a glance before the next look, which makes this 0: the quiet starts
			// over after each answer.
			quiet = -GLANCE;
			if (++answers > MOST_ANSWERS)
				throw std::runtime_error("No way out of \"" + OpenDialog() + "\":\n" + TextOnScreen());
		} else if (quiet >= seconds) {
			return;
		}
		Journey::Run(GLANCE, LONG_FRAME);
	}
}

// True means that the screen wanted something, even if all one could do was wait, and makes Settle
// look again. The order is that of what covers what: the pay window first, then cinematics, tips
// and dialogs, and last whatever else holds up the map or the board.
bool Keeper::AnswerOnce() {
	if (Billing::Instance->PackBeingPaid()) {
		AnswerPayWindow();
		return true;
	}
	if (AnswerCinematic())
		return true;
	std::string dialog = OpenDialog();
	// The game counts only a level's tips as showing.
	bool showsTip = TomeTip::AnyTutorialShowing() || (Game::InWorld() && IsShown("Controls"));
	// A tip without a button in reach counts as answered if no dialog is open. With a dialog open,
	// the dialog gets its turn instead.
	if (showsTip && (Press("Controls/Next") || Press("Controls/Done") || dialog.empty()))
		return true;
	if (!dialog.empty()) {
		AnswerDialog(dialog);
		return true;
	}
	if (Game::InWorld())
		return TopplesTower();
	if (!BoardInputBlocker::Active())
		return false;
	Merger::ReadTips();
	return true;
}

bool Keeper::AnswerCinematic() {
	Ref<HwCinematicController> cinematics = Game::InWorld()
												? WorldMap_UIEventHandler::Instance()->HwCinematicController_
												: InLevel_UIEventHandler::Instance()->HwCinematicController_;
	// Asked again after the press, which may have ended the takeover. Other cinematics are waited
	// out, and each look at one counts towards MOST_ANSWERS.
	if (cinematics->IsInTakeover())
		Press("Takeover/OK");
	return cinematics->IsInTakeover() || cinematics->IsInCinematic();
}

void Keeper::AnswerDialog(const std::string &dialog) {
	// A dialog may still be opening or about to give way to another. If the name has changed after
	// a glance, the next look deals with the new one.
	Journey::Run(GLANCE, LONG_FRAME);
	if (OpenDialog() != dialog)
		return;
	if (std::getenv("DIARY"))
		std::cout << "  dialog " << dialog << std::endl;
	Notebook::Meet(dialog);
	// When an offer is taken, m_lastDialog keeps the name of the dialog before it.
	if (m_habits.pays && TakeOffer(dialog))
		return;
	// An event's last offers ask before they go, and both cost gems.
	std::string before = std::exchange(m_lastDialog, dialog);
	// Judged by the dialog before this one: the green button is pressed if that one belonged to an
	// event.
	if (before.starts_with("ModalDialog_LiveEvent_") && Press("Buttons/Green"))
		return;
	// The extra spin is for those who pay, and it needs the gems for the first price. Once the
	// collect button shows, the general answers below take over.
	if (dialog == "ModalDialog_LiveEvent_DoubleItems" && m_habits.pays && !IsShown("Buttons/Collect") &&
		Currencies::CanAfford(CurrencyID::Premium, QDConsts::EVENT_DOUBLE_SPIN_COSTS[0])) {
		Tap("Modals/Spin");
		return Journey::Run(2, LONG_FRAME);
	}
	// The note holds the number of this life. TakeStock lets it pass while that number is current,
	// and in a later life finds a fault if the note is still there. A gift that has been noted is
	// not left a second time.
	if (dialog == GIFT && Notebook::Text(PutOff(GIFT)).empty() && WantsToLeave()) {
		Notebook::Write(PutOff(GIFT), Notebook::Number("lives"));
		throw HasLeft();
	}
	// The dialog is on the screen, so what was put off has come back. This must follow the test
	// above, which relies on the note.
	Notebook::Write(PutOff(dialog), "");
	if (dialog == "ModalSetDragonName")
		TypeDragonName();
	// The search stops at the first button that could be pressed, so the order of ANSWERS decides
	// between several.
	if (std::ranges::any_of(ANSWERS, [](const char *button) { return Press(button); }))
		return;
	// The victory panel isn't counted as a popup, so it gets a tap on the screen. The back key is
	// kept for popups that are counted, and not used while a tip shows.
	if (dialog == "Victory")
		TapAt({20, 300});
	else if (ModalDialogCounter::AreAnyPopupsShowing() && !TomeTip::AnyTutorialShowing())
		PressBack();
}

// In place of the name that stands there.
void Keeper::TypeDragonName() {
	// Even steps press the key and odd ones let it go: 48 steps make 24 backspaces, and a longer
	// name would keep its beginning.
	constexpr int LONGEST = 24;
	for (int key = 0; key < 2 * LONGEST; key++) {
		engine::Input::FeedKey(engine::Key::Backspace, key % 2 == 0);
		Journey::Run(Journey::FRAME);
	}
	const char *const names[] = {"Ember", "Juniper", "Moss", "Pebble"};
	// The upper bound of Range is exclusive, so four names give 0 to 3.
	engine::Input::FeedText(names[m_whim.Range(0, int(std::size(names)))]);
	Journey::Run(Journey::FRAME);
}

// True says that the tap was made, and not what came of it. With no patience there is a single
// look, which suits the rows of guesses in AnswerDialog.
bool Keeper::Press(const std::string &name, float patience) {
	for (; patience > 0 && !WithinReach(name); patience -= LONG_FRAME)
		Journey::Run(LONG_FRAME, LONG_FRAME);
	Ref<engine::SceneObject> button = WithinReach(name);
	// A button that slides in is tapped when it has moved less than 2 since the frame before. At x
	// = 300, 340 and 341 the tap goes to 341. If it gets out of reach first, there is no tap.
	for (engine::Vec2 last; button && IsWithinReach(button); Journey::Run(Journey::FRAME))
		if (engine::Distance(std::exchange(last, OnScreen(button)), OnScreen(button)) < 2) {
			if (std::getenv("DIARY"))
				std::cout << "  tap " << name << " at " << int(last.x) << "," << int(last.y) << std::endl;
			TapAt(last);
			return true;
		}
	return false;
}

// Goes on to the next thing of the kind when a tap isn't accepted.
bool Keeper::TapKind(const std::string &kind) {
	for (Ref<DrawnObject> thing : ThingsOf(kind))
		if (!thing->Dead() && Moves::Tap(thing))
			return true;
	return false;
}

void Keeper::PlayBoard(float seconds) {
	// The player's seed is drawn from the keeper's own stream, so it follows from the keeper's
	// seed.
	Wayfarer player(Wayfarer::Manner::Careful, uint64_t(m_whim.Range(1, 1'000'000)));
	const DailyQuestManager &quests = *Game::Instance->DailyQuestManager_;
	// What an open quest asks for is named as spared, so that it is left for the merchant.
	if (Game::InHomeCampArea() && quests.HasQuest() && !quests.IsCompleted())
		player.spared = quests.GetRequestItemPrefab();
	player.answerScreen = [&] {
		if (std::getenv("DIARY"))
			std::cout << std::exchange(player.diary, "");
		// HasLeft can be thrown from in here, and then passes through the player's game to whoever
		// runs the errand.
		Settle();
	};
	// Play takes the time at which to stop and not a duration.
	player.Play(Journey::Current()->PlayerTime().Time() + seconds);
}

void Keeper::TakeStock() {
	if (Game::InHomeCampArea())
		ExpectWaiting(GIFT, Notebook::Number(PutOff(GIFT)) == Notebook::Number("lives"));
	// Home areas, event levels and tests are left out, so the two numbers add up to the ordinary
	// levels.
	int won = 0, unwon = 0, discovered = 0, fogs = 0;
	for (const auto &[id, level] : LevelDataManager::LevelData)
		if (!level->IsAHomeArea && !level->IsEventLevel() && !level->IsTest)
			(level->EverCompleted() ? won : unwon)++;
	for (const auto &[name, kind] : MatchObjectDefinition::Definitions)
		if (kind->HasChain && !kind->IsPrediscovered && kind->m_discoveryState != DiscoveryItemStateID::Undiscovered) {
			discovered++;
			Notebook::Meet(name);
		}
	for (const std::string &tip : TomeTip::TipsShownBefore)
		Notebook::Meet("tip " + tip);
	std::map<std::string, int> figures = {{"levels", won},
										  {"levels left", unwon},
										  {"stars", LevelDataManager::TotalStarsEarned()},
										  {"kinds", discovered},
										  {"coins", Currencies::Emblems()},
										  {"stone", Currencies::Stone()},
										  {"gems", Currencies::Premium()}};
	// These need the camp's board. Elsewhere their notes keep what the last visit to the camp has
	// written.
	if (Game::InHomeCampArea()) {
		figures["power"] = DrawnObject::TotalDragonPower;
		figures["land"] = Board::Instance()->GetHealedCellCount();
		figures["goals"] = Journey::Current()->Data->GoalsCompleteInAllChains();
		figures["free squares"] = int(Board::Instance()->EmptyLivingCells.size());
		std::string goals;
		for (engine::Def<Goal> goal : GoalManager::StarGoals()) {
			goals += "[" + goal->Text() + " " + goal->CountLabelText() + "] ";
			// Each call in the camp adds one for a goal that is still open, so a high count shows
			// a goal that the player is stuck on.
			if (!goal->Complete())
				Notebook::Count("visits with an open goal/" + goal->LocalID);
		}
		Notebook::Write("open goals", goals);
		for (engine::Def<Goal> goal : GoalManager::AllGoals)
			if (goal->LevelID == Journey::Place() && goal->IsFogGoal() && goal->Complete() &&
				goal->GoalType == GameActionTypeID::DragonPower) {
				// Counts the fogs of this place that dragon power has lifted. Fogs with other
				// kinds of goals are left out.
				fogs++;
				Notebook::Meet("land of " + goal->LocalID);
			}
		figures["fogs"] = fogs;
		// A kind that was gone before this life has no list, and its last count would stay.
		for (const auto &[kind, unused] : Notebook::All("things/"))
			Notebook::Write("things/" + kind, "");
		for (const auto &[kind, things] : DrawnObject::DrawnObjectLists) {
			// The first thing speaks for its whole list. Kinds that take no square are noted as 0,
			// and dead things aren't counted: 5 in the list with 2 dead make 3.
			bool isOnLand = !things.empty() && things.front()->RequiresCellPlacement();
			Notebook::Write("things/" + kind->PrefabName,
							isOnLand ? std::ranges::count(things, false, &DrawnObject::Dead) : 0);
			// What belongs to no chain isn't discovered.
			if (!kind->HasChain && isOnLand)
				Notebook::Meet(kind->PrefabName);
		}
	}
	for (const auto &[name, figure] : figures)
		Notebook::Write("stock/" + name, figure);
}

} // namespace WholeGame
