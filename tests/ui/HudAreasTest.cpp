// What the HUD shows in the camp, in a level, in a challenge and in the level of a live event.

#include "support/Journey.h"
#include "support/services/LiveEvents.h"

#include "app/Game.h"
#include "economy/Currencies.h"
#include "economy/bundles/Component_Lumo_ManualTimedOffer.h"
#include "economy/shops/Component_Lumo_ShopButton.h"
#include "engine/core/Description.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/widgets/Label.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/collections/ObjectPool.h"
#include "foundation/values/HtmlColor.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "level/ChallengeExitDefinition.h"
#include "level/Component_Lumo_LevelTimer.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/HwGachaManager.h"
#include "liveops/event/ui/Component_Lumo_EventBar.h"
#include "liveops/event/ui/HUD_EventCountdown.h"
#include "support/players/Merger.h"
#include "support/services/Arrivals.h"
#include "support/services/Spy.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <gmock/gmock.h>

using engine::Color;
using engine::Ref;
using engine::SceneObject;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using Hud = InLevel_UIEventHandler;

namespace {

// Asks which parts of the HUD are active as the player moves between camp, level, challenge and
// live event. MakeEventLive and MakeChallenge turn one ordinary level into the special kinds by
// changing its data, and WholeHud or entering the level then sets the HUD up from that data.
// ShownParts turns the state of the HUD into a list of names, and Queue does the same for waiting
// dialogs. Further tests cover the colours of event backdrops, the server's clock and the banners
// for full stores.
constexpr const char *LEVEL = "Level_Grasslands_1";

// Sets the HUD up again, with all of the parts that depend on the area.
Ref<Hud> WholeHud() {
	// Changed data shows only after a new setup, so tests that alter a level they are already in
	// have to call this afterwards.
	Ref<Hud> hud = Hud::Instance();
	hud->CurrentLevelReady();
	return hud;
}

std::vector<std::string> ShownParts(const Hud &hud) {
	const std::pair<const char *, Ref<SceneObject>> parts[] = {
		{"to the map", hud.Obj_HomeArea_ExitToWorldButton},
		{"exit", hud.Obj_NormalLevel_ExitButton},
		{"shop", hud.UberShopButton->Object()},
		{"timed offer", hud.Component_Lumo_ManualTimedOffer_->Object()},
		{"event bar", hud.EventProgressBar->Object()},
		{"gacha", hud.GachaButton},
		{"countdown", hud.CountdownClock->Object()},
		{"clock", hud.LevelTimer->Object()},
		{"energy", hud.Obj_ChalicesEnergy},
		{"coins", hud.Obj_Bar_Coins},
		{"stone", hud.Obj_Bar_Stone},
		{"gems", hud.Obj_Bar_Premium},
		{"caption", hud.ScoreLabel->Object()},
		{"to win", hud.ToWinGoalStar}};
	// Names keep the order of the table, so two lists taken at different times can be compared
	// directly.
	std::vector<std::string> shown;
	for (auto &[name, object] : parts)
		if (object->IsActive())
			shown.push_back(name);
	return shown;
}

void MakeEventLive(const std::string &sprite, const std::string &shade) {
	HwLiveEventResponse data = TestEvent::Data();
	// Ties the event to the level that the tests play.
	data.CustomParameters->levelName = LEVEL;
	data.CustomParameters->gachaUnlockThreshold = 1;
	data.CustomParameters->eventBackdropSpriteName = sprite;
	data.CustomParameters->eventBackdropShade = shade;
	// The gacha has its own place beside the event and is filled before the event becomes current.
	HwGachaManager::gachaDefinition = data.GachaData;
	TestEvent::MakeCurrent(data);
}

void MakeChallenge() {
	// Changes the level's data in place, so the level remains a challenge for whoever reads it
	// afterwards.
	LevelData &level = *LevelDataManager::Get(LEVEL);
	level.IsChallenge = true;
	ChallengeLevelData stage;
	stage.Init(80, "Treasure_Chest", 10, ChallengeLevelDifficultyID::Level1, 80);
	level.ChallengeData = std::array{stage, stage, stage};
	level.ChallengeData_Version1 = stage;
}

std::vector<std::string> Queue() {
	// Every look at the queue lets half a second pass, so that dialogs just asked for or closed
	// have settled.
	Journey::Run(0.5f);
	std::vector<std::string> names;
	for (const auto &dialog : PopupManager::ModalDialogs)
		names.push_back(dialog->PrefabName);
	return names;
}

} // namespace

TEST(HudAreas, TheCampAndALevelShowTheirPartsAndAWinLeavesTheGems) {
	Journey journey({.place = "Level_Home", .tips = false});
	EXPECT_THAT(ShownParts(*WholeHud()),
				UnorderedElementsAre("to the map", "shop", "energy", "coins", "stone", "gems", "caption"));

	journey.Enter(LEVEL);
	Ref<Hud> hud = WholeHud();
	journey.Run(0.2f);
	EXPECT_THAT(ShownParts(*hud),
				UnorderedElementsAre("exit", "energy", "coins", "stone", "gems", "caption", "to win"));
	EXPECT_TRUE(hud->didShowIvroHudQuestDialog);
	EXPECT_FLOAT_EQ(Shown("Points/Backdrop")->Get<engine::Widget>()->Alpha(), 46 / 255.0f);

	// Both buttons are switched on by hand, so that the win really has something to hide.
	hud->UberShopButton->Object()->SetActive(true);
	hud->DiscoveryHudButtonObj->SetActive(true);
	Game::Instance->LevelCompleted();
	journey.Run(1);
	// The sign for winning may stay or go; the gems must stay, which the next line asks for by
	// itself.
	EXPECT_THAT(ShownParts(*hud), testing::IsSubsetOf({"gems", "to win"}));
	EXPECT_TRUE(hud->Obj_Bar_Premium->IsActive());
	EXPECT_FALSE(hud->DiscoveryHudButtonObj->IsActive());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(HudAreas, StarsAndTheBookShowInTheCampAloneOnceTheyAreEarned) {
	Journey journey({.place = "Level_Home", .tips = false});
	// Parts that are not active are left out of the text, so "32 meters" alone also says that
	// neither stars nor book are shown.
	auto shown = [] {
		Ref<Hud> hud = Hud::Instance();
		return std::string(hud->StarTally_Obj->IsActive() ? hud->StarTally_Label->Text() + " stars, " : "") +
			   (hud->Obj_DragonBookButton->IsActive() ? "book, " : "") +
			   std::to_string(hud->progressBarPool->objectsFree.size()) + " meters";
	};
	EXPECT_EQ(shown(), "32 meters");

	journey.Put("Dragon_Crimson_3_Root");
	// Stars are counted from the best results of the levels; two on a single level give "2 stars".
	LevelDataManager::Get("Level_Start_1")->MaxStarsAchieved = 2;
	journey.Run(1);
	journey.Enter(LEVEL);
	// Both are earned by now, but a level does not show them, and it gets by with half the meters.
	EXPECT_EQ(shown(), "16 meters");
	journey.LeaveForMap();
	journey.Enter("Level_Home");
	EXPECT_EQ(shown(), "2 stars, book, 32 meters");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(HudAreas, TheClockIsInDoubtAfterAPauseUntilTheServerHasAnswered) {
	Journey journey({.place = "Level_Home", .tips = false});
	ITimerService &timers = *HwServices::GetTimerService();
	// Cleared first, so that the doubt found below can only come from the pause.
	timers.MarkRemoteTimeClear();
	engine::Engine::Pause(true);
	EXPECT_TRUE(timers.IsRemoteTimeDirty());
	engine::Engine::Pause(false);
	ArrivedAt("time");
	EXPECT_TRUE(journey.Wait([&] { return !timers.IsRemoteTimeDirty(); }));
}

TEST(HudAreas, AnEventTakesEnergyCaptionAndBackdropUntilItEnds) {
	Journey journey({.place = LEVEL, .tips = false});
	Ref<Hud> hud = WholeHud();
	engine::SpriteRenderer &backdrop = *hud->backgroundRenderer;
	// Sprite, material and list of parts are kept from before the event, because all three have to
	// come back when it ends.
	Ref<engine::Sprite> sea = backdrop.sprite;
	Ref<engine::Material> plain = backdrop.SharedMaterial();
	std::vector<std::string> ordinary = ShownParts(*hud);

	MakeEventLive("UI_Backdrop", "#f80");
	// Nobody sets the HUD up again here: it has to notice the event by itself within two seconds.
	ASSERT_TRUE(journey.Wait([&] { return backdrop.sprite != sea; }, 2));
	TakePicture("event-mode");
	EXPECT_THAT(ShownParts(*hud),
				UnorderedElementsAre("exit", "event bar", "gacha", "countdown", "coins", "stone", "gems"));
	EXPECT_EQ(backdrop.color, Color::FromHex(0xff8800));
	EXPECT_NE(backdrop.SharedMaterial(), plain);

	// An event that ends when it starts is over at once, and the HUD has about a second to notice.
	HwEventManager::eventDefinition->eventEnd = HwEventManager::eventDefinition->eventStart;
	journey.Run(1.1f);
	EXPECT_EQ(ShownParts(*hud), ordinary);
	EXPECT_EQ(backdrop.sprite, sea);
	EXPECT_EQ(backdrop.color, Color());
	EXPECT_EQ(backdrop.SharedMaterial(), plain);

	// A shade that is no colour tints nothing.
	MakeEventLive("", "#murky");
	journey.Run(1.1f);
	// Makes sure that the event is on; otherwise the untinted backdrop below would prove nothing.
	EXPECT_TRUE(hud->_isEvent);
	EXPECT_EQ(backdrop.color, Color());
	EXPECT_EQ(backdrop.SharedMaterial(), plain);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(HudAreas, ShadesAreHtmlColors) {
	// Short forms double their digits: "#f803" becomes ff 88 00 33, and 0x33 is 51 of 255, an
	// alpha of 0.2. "#-12345" has as many characters as a valid colour, so it has to fail because
	// of its sign and not its length.
	const std::pair<const char *, std::optional<Color>> cases[] = {{"#1A2b3C", Color::FromHex(0x1a2b3c)},
																   {"#1a2b3c33", Color::FromHex(0x1a2b3c, 0.2f)},
																   {"#f803", Color::FromHex(0xff8800, 0.2f)},
																   {"Teal", Color::FromHex(0x008080)},
																   {"1a2b3c", {}},
																   {"#12345", {}},
																   {"#12345g", {}},
																   {"#-12345", {}},
																   {"#", {}},
																   {"", {}}};
	for (auto &[text, color] : cases)
		EXPECT_EQ(ParseHtmlColor(text), color) << text;
}

TEST(HudAreas, AChallengeBeginsWithItsIntroAndAsksBeforeItIsLeft) {
	// Hired before the journey begins, so that it hears the reports from the start.
	Spy &spy = Spy::Hire();
	Journey journey({.place = LEVEL, .tips = false});
	// In an ordinary level there is no time to buy, so nothing joins the queue.
	Hud::Instance()->ShowBuyTimePopup();
	EXPECT_THAT(Queue(), IsEmpty());

	MakeChallenge();
	// Reset, so that the check below shows that setting up a challenge leaves it alone.
	Hud::Instance()->didShowIvroHudQuestDialog = false;
	Ref<Hud> hud = WholeHud();
	EXPECT_THAT(ShownParts(*hud),
				UnorderedElementsAre("exit", "shop", "clock", "energy", "coins", "stone", "gems", "caption", "to win"));
	EXPECT_FALSE(hud->didShowIvroHudQuestDialog);
	EXPECT_EQ(HwChallengeLevelController::Instance()->totalTimeInSeconds, 100);
	EXPECT_THAT(Queue(), ElementsAre("ModalChallengeIntro"));
	PressBack();
	EXPECT_THAT(Queue(), ElementsAre("ModalChallengeCountdown"));

	hud->LevelOptionsButtonClicked();
	ASSERT_THAT(Queue(), ElementsAre("ModalChallengeExit"));
	// The cast reaches the handlers behind the dialog's buttons, which are then called without a
	// tap.
	auto exit = std::dynamic_pointer_cast<ChallengeExitDefinition>(PopupManager::ModalDialogs.front());
	exit->OnTimeClicked();
	// The offer goes ahead of the question, which stays in the queue behind it.
	EXPECT_THAT(Queue(), ElementsAre("ModalBuyTime", "ModalChallengeExit"));
	EXPECT_FALSE(IsShown("LevelOptions"));
	exit->OnExitClicked();
	journey.Run(0.5f);
	EXPECT_TRUE(IsShown("LevelOptions"));

	std::vector<std::string> steps;
	// Other reports are skipped; the order of the steps matters.
	for (auto &[name, report] : spy.heard)
		if (name == "challenge_funnel")
			steps.push_back(report["step"]);
	EXPECT_THAT(steps, ElementsAre("start", "stuck", "add_time"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(HudAreas, TheCountdownOfAChallengeWaitsForTheLevelsTip) {
	Journey journey;
	Merger::ReadTips();
	MakeChallenge();
	// The level borrows a tip from another one, so that there is something to wait for.
	LevelDataManager::Get(LEVEL)->LevelStartTipID = LevelDataManager::Get("Level_Start_2")->LevelStartTipID;
	journey.Enter(LEVEL);
	ASSERT_THAT(Queue(), ElementsAre("ModalChallengeIntro"));
	PressBack();
	// The intro is gone but the tip is still unread, so nothing may be queued yet.
	EXPECT_THAT(Queue(), IsEmpty());
	Merger::ReadTips();
	EXPECT_THAT(Queue(), ElementsAre("ModalChallengeCountdown"));
}

TEST(HudAreas, FullStoresShowTheirBannersInTheCampForAWhile) {
	Journey journey({.place = "Level_Home", .tips = false});
	// Shows first that an ordinary purse brings up no banner.
	journey.Run(4);
	EXPECT_FALSE(IsShown("SpendCoins"));
	for (CurrencyID currency : {CurrencyID::Emblems, CurrencyID::Stone})
		Currencies::Credit(currency, 1000000);
	Currencies::UpdateShopBanners();
	journey.Run(1);
	TakePicture("spend-banners");
	EXPECT_TRUE(IsShown("SpendCoins") && IsShown("SpendStone"));
	// The banners go by themselves within six seconds, without a tap.
	EXPECT_TRUE(journey.Wait([] { return !IsShown("SpendCoins") && !IsShown("SpendStone"); }, 6));
}
