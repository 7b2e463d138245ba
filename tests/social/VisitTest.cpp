// A visit to another player's camp: what is seen there, and that none of it becomes the visitor's.

#include "Hub.h"
#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Button.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "level/Level.h"
#include "platform/BackendClient.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "social/ICloudService.h"
#include "social/gamebackend/HwSocialFriendsService.h"
#include "social/gameserver/HwNakamaFriendService.h"
#include "social/visit/HwCamp.h"
#include "social/visit/HwFlying.h"
#include "social/visit/HwFriendCamp.h"
#include "support/Built.h"
#include "support/Dragons.h"
#include "support/services/Arrivals.h"
#include "support/services/Backend.h"
#include "support/services/FullFriendService.h"
#include "support/services/LiveEvents.h"
#include "support/services/Visits.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/sound/MusicManager.h"
#include "world/camera/CameraManager.h"
#include "world/input/InputManager.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <filesystem>
#include <numeric>
#include <set>

using namespace testing;
using engine::SceneObject;
using engine::Vec3;

namespace {

constexpr const char *HOME = "Level_Home";
constexpr const char *CAMP_MESSAGE = "qdSocialGetPlayerCampData";

// The two records of a camp that a test makes up. It begins without fog or anything on it.
struct Saved {
	// The board data is optional, and a test may reset it to save a camp without any. The fog map
	// made here is a single square that belongs to no group.
	Saved() {
		level->m_boardData.emplace().m_fogMapData.m_fogGroupIDMap = {{FogGroupID::NONE}};
		level->m_cameraData.emplace();
		level->m_playTimeData.emplace();
	}

	// The list holds shared pointers, so the returned reference stays valid when later records
	// make the list grow. A test can go on changing the record through it.
	SaveData_DrawnObject &Put(const std::string &kind, Vec3 place = {7, 12, 12}) {
		return *level->m_drawnObjectsData.emplace_back(Record(kind, place));
	}
	// The dragon goes into the second record under its own guid, not among the level's things. Its
	// home and current place are both set to the camp, because dragons that are away are chosen
	// differently.
	SaveData_DrawnObject &Dragon(const std::string &kind = HATCHLING) {
		auto dragon = Record(kind, {7, 12, 11});
		dragon->m_exists_monsterData = true;
		dragon->m_monsterData.SetHomeAndCurrentIDsToBaseCamp();
		dragons->OwnedMonsters.Add(dragon->m_guid, dragon);
		return *dragon;
	}
	// Things and dragons draw on one counter, so a guid is unique across both records. The first
	// is 1, and lastGuid is also the number of records made so far.
	std::shared_ptr<SaveData_DrawnObject> Record(const std::string &kind, Vec3 place) {
		return std::make_shared<SaveData_DrawnObject>(SaveData_DrawnObject{
			.m_guid = ++lastGuid, .m_prefabName = kind, .m_exists_position = true, .m_position = place});
	}
	// This goes straight to the game, without a friend service or a backend. The camp shares the
	// two records with this struct, so a test can change them and visit again. A failed ASSERT
	// leaves just this function, not the test that called it.
	void Visit(std::shared_ptr<HwUserModel> host = std::make_shared<HwUserModel>()) const {
		Game::Instance->LoadFriendCamp(host, std::make_shared<HwFriendCamp>(level, dragons));
		ASSERT_TRUE(ArriveAtFriend());
	}

	std::shared_ptr<SaveData_Level> level = std::make_shared<SaveData_Level>();
	std::shared_ptr<SaveData_OwnedMonsters> dragons = std::make_shared<SaveData_OwnedMonsters>();
	uint64_t lastGuid = 0;
};

// The visit takes the whole way through the older friend service, so a test calls
// ChooseOlderFriendService first.
void VisitNeighbour(const char *tag) {
	OlderFriendService().VisitCamp(PlayerWithTag(tag), nullptr, nullptr);
	ASSERT_TRUE(ArriveAtFriend());
}

// The renderers of the visited camp that are seen, and whose pictures' names begin so.
std::vector<engine::Ref<engine::SpriteRenderer>> Pictures(std::string_view begin) {
	auto pictures = HwCamp::Instance->Object()->GetAllBelow<engine::SpriteRenderer>();
	// Renderers without a sprite are dropped before the name is read, as there would be nothing to
	// read it from.
	std::erase_if(pictures, [&](auto &one) {
		return !one->Enabled() || !one->sprite || !one->sprite->Name().starts_with(begin);
	});
	return pictures;
}

std::vector<engine::Ref<HwWanderer>> Wanderers() {
	return HwCamp::Instance->Object()->GetAllBelow<HwWanderer>();
}

// Each visible index must have its ground, since the result of Get is used unchecked. Elsewhere
// Get can give null.
size_t CountDeadSquares() {
	return size_t(std::ranges::count_if(HwCamp::Instance->visibleIndices,
										[](HwIndex index) { return HwCamp::Instance->ground.Get(index)->Dead(); }));
}

// What the player owns and knows, and the kinds of their dragons.
std::string Belongings() {
	// The result is one text, so that two moments, or two runs of the game, can be compared with a
	// single equality.
	std::string all = "power " + std::to_string(DrawnObject::GetCampDragonPower());
	for (CurrencyID currency : {CurrencyID::Emblems, CurrencyID::Stone, CurrencyID::Premium})
		all += ", " + std::to_string(Currencies::GetCurrencyAmount(currency));
	for (const auto &[guid, dragon] : OwnedMonsterManager::GetSaveData()->OwnedMonsters)
		all += ", " + dragon->m_prefabName;
	for (const auto &[name, kind] : MatchObjectDefinition::Definitions)
		if (kind->m_discoveryState != DiscoveryItemStateID::Undiscovered)
			all += ", knows " + name;
	return all;
}

// How many things of each kind would be saved with the camp, but for the ship that an entry may bring.
std::string CountKinds() {
	// The map is sorted by name, so equal counts give equal text in whatever order the things were
	// listed.
	std::map<std::string, int> counts;
	for (const engine::Ref<DrawnObject> &thing : DrawnObject::GetSaveList())
		counts[thing->Definition->PrefabName]++;
	counts.erase("Mirt_Ship");
	return engine::Json(counts).dump(0);
}

// The land, the fog and the things of the scene as they are drawn, a line each: picture, square, and whether it is
// grey.
std::string Scenery() {
	// The ship isn't shown, fruit hangs only on the owner's hedges, and the other two choose their pictures by chance.
	const std::set<std::string> unlike = {"Mirt_Ship", "Plum", "Grass_1", "Cracked_Boulder"};
	// A set sorts the lines and drops repeated ones, so the order of the scene's objects doesn't
	// matter. Two equal pictures on one square count as one line.
	std::set<std::string> lines;
	for (SceneObject *root : engine::Scenes::Roots())
		for (engine::Ref<engine::SpriteRenderer> one : root->GetAllBelow<engine::SpriteRenderer>()) {
			// A renderer that is off, has no sprite or lies on another layer gets an empty name.
			// That begins with none of the prefixes below, so it is left out.
			std::string name = one->sprite && one->Enabled() && one->Object()->Layer() == 0 ? one->sprite->Name() : "";
			auto *kind = MatchObjectDefinition::Definitions.TryGetValue(name);
			bool isThing = kind && (*kind)->Saves && !unlike.contains(name);
			if (!isThing && !name.starts_with("Ground_") && !name.starts_with("Fog_") && !name.starts_with("Loot_Orb"))
				continue;
			// A visitor sees the clouds that keys open as plain fog.
			name = engine::Replace(name, "Fog_Cloud_Dungeon", "Fog_Purple");
			// The conversion to int cuts off the fraction, and the added 0.2 makes up for small
			// errors: 6.9 becomes 7.1 and then 7, while 7.0 becomes 7.2 and stays 7.
			engine::Vec2 square = Board::MapWorldToGrid(one->Object()->Position().XY());
			lines.insert(engine::Format("{0} {1} {2} {3}\n", name, int(square.x + 0.2f), int(square.y + 0.2f),
										one->SharedMaterial() ? one->SharedMaterial()->Name() : ""));
		}
	return std::accumulate(lines.begin(), lines.end(), std::string());
}

} // namespace

TEST(Visit, ShowsTheNeighboursCampsAndLeadsHome) {
	ChooseOlderFriendService();
	EmptyCamp journey;
	Hatch();
	journey.Run(1);
	std::string before = Belongings();

	VisitNeighbour(FERN);
	journey.Run(0.5f);
	TakePicture("visit-small");
	// Name and power are joined without a space, so "Fern Hollow120" is the name followed by a
	// power of 120.
	EXPECT_EQ(TextOf("Host/Name") + TextOf("Power/Value") + " " + TextOf("Stars/Value") + " " + TextOf("Score/Value"),
			  "Fern Hollow120 14 8400");
	EXPECT_THAT(Wanderers(), SizeIs(8));
	Tap("Leave");
	journey.Arrive();
	EXPECT_EQ(journey.Place(), HOME);

	VisitNeighbour(EMBER);
	journey.Run(0.5f);
	TakePicture("visit-large");
	const engine::Bounds &bounds = CameraManager::Instance->bounds;
	EXPECT_LT(Distance(bounds.Center().XY(), {15.297f, 15.852f}), 0.002f);
	EXPECT_LT(Distance(bounds.Size().XY(), {65.576f, 31.705f}), 0.002f);
	// ChooseDragons gives 20 dragons for the larger flocks tested at the end of this file, and a
	// large camp shows as many.
	EXPECT_THAT(Wanderers(), SizeIs(20));
	EXPECT_GT(CountDeadSquares(), 30u);
	EXPECT_THAT(Pictures("Fog_Gold"), SizeIs(17));
	// Every fogged square needs exactly one fog picture, so a missing or doubled one shows up
	// here.
	EXPECT_EQ(Pictures("Fog_").size(), HwCamp::Instance->foggedIndices.size());
	EXPECT_THAT(Pictures("Loot_Orb"), SizeIs(3));
	EXPECT_THAT(Pictures("Dragon_Moon_0"), SizeIs(1)) << "It lies in an orb.";

	// A drag that begins on a thing moves the view, by as much as the finger.
	engine::Ref<SceneObject> monument = Pictures("Monument_4").at(0)->Object();
	Vec3 place = monument->Position();
	engine::Vec2 from = OnScreen(monument);
	// The finger goes 300 pixels to the left. The monument keeps its place in the world and must
	// appear about 300 pixels further left on the screen, give or take 90.
	DragFromTo(from, from - engine::Vec2{300, 60});
	EXPECT_EQ(monument->Position(), place);
	EXPECT_NEAR(OnScreen(monument).x, from.x - 300, 90);
	journey.Run(6);
	TakePicture("visit-large-later");
	EXPECT_TRUE(MusicManager::Instance()->CurrentMusicTrack);

	// The first visit ended by the Leave button, this one ends by the back key. Both must lead
	// home, and what the player owns is compared after the two visits together.
	PressBack();
	journey.Run(0.1f);
	journey.Arrive();
	EXPECT_EQ(journey.Place(), HOME);
	EXPECT_EQ(Belongings(), before);
	EXPECT_TRUE(InputManager::allowDrag);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Visit, ShowsEachCampThatIsWritten) {
	ChooseOlderFriendService();
	EmptyCamp journey;
	// The name of each text file is the tag of a neighbour, so a camp added to the folder is
	// tested without a change here.
	for (const auto &file : std::filesystem::directory_iterator(Checkout() + "/data/camps")) {
		if (file.path().extension() != ".txt")
			continue;
		const std::string tag = file.path().stem();
		VisitNeighbour(tag.c_str());
		journey.Run(0.5f);
		TakePicture("visit-" + tag);
		Tap("Leave");
		journey.Arrive();
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Visit, ShowsWhatAnotherDeviceHasStored) {
	std::string told = LiveOn("a", [] {
		FullFriendService &friends = FullFriendService::Hire();
		Journey journey({.tips = false});
		journey.Enter(HOME);
		friends.NameCamp("Ann's Nook");
		journey.Put("Elder_Tree_2");
		Board::Instance()->GetCell(14, 13)->TryInstantHeal();
		Hatch();
		journey.Run(0.2f);
		// The upload below reads the level back from its save file, so the game must be saved
		// before that.
		Game::Instance->SaveCurrentSceneAndPlayerData();
		std::string scenery = Scenery();
		CameraManager::Instance->InitFromSaveData({{7.1f, 12.3f, -10}, 8.1f});
		TakePicture("visit-as-the-host-sees-it");
		auto upload = HwServices::GetCloudService()->Upload(
			ICloudService::Texts{{HOME, CloudText(*Level::LoadSaveFileWithID(HOME))},
								 {HwSaveLoad::MONSTERS, CloudText(*OwnedMonsterManager::GetSaveData())}});
		ASSERT_TRUE(journey.Wait([&] { return upload.Done(); }) && upload.Result());
		// The tag and the scenery are told as one string without a separator. The guest cuts it
		// after TAG_LENGTH characters, so the tag must be exactly ten long.
		Tell(friends.GetMyUserModel()->Tag + scenery);
	});
	LiveOn("b", [&] {
		constexpr size_t TAG_LENGTH = 10;
		FullFriendService &friends = FullFriendService::Hire();
		EmptyCamp journey;
		friends.VisitCamp(friends.Find(told.substr(0, TAG_LENGTH)), nullptr, nullptr);
		ASSERT_TRUE(ArriveAtFriend());
		journey.Run(0.2f);
		TakePicture("visit-as-the-guest-sees-it");
		// These pictures are asked for by name first, because two empty sceneries would also be
		// equal.
		EXPECT_THAT(Scenery(), AllOf(HasSubstr("Elder_Tree_2"), HasSubstr("Fog_Gold"), HasSubstr("Ground_Sand")));
		EXPECT_EQ(Scenery(), told.substr(TAG_LENGTH));
		EXPECT_THAT(Wanderers(), SizeIs(1));
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
}

TEST(Visit, ACampThatCannotBeReadLeavesThePlayerInTheHub) {
	ChooseOlderFriendService();
	EmptyCamp journey;
	OlderFriendService();
	Hatch("Dragon_Crimson_3_Root");
	journey.LeaveForMap();
	journey.Enter(HOME);
	Tap("OpenHub");
	Tap("FindButton");
	ASSERT_TRUE(Hub::Comes("Suggested"));
	// The made-up answer serves a single request: the second visit to the same neighbour below
	// gets the real camp and arrives.
	Backend::FixData(CAMP_MESSAGE, R"({"responseData": {"playerHomeSaveData": "?!", "playerMonstersSaveData": "?!"}})");
	Tap(Hub::PartOf("Fern Hollow", "Stranger/Visit"));
	EXPECT_EQ(Hub::Dismiss(), ScriptLocalization::Dialogs::Friend_NoCamp_Error());
	EXPECT_THAT(journey.Reports(), Contains(HasSubstr("Failed to load friend camp: data is invalid")));
	Tap("FindButton");
	ASSERT_TRUE(Hub::Comes("Suggested"));
	Tap(Hub::PartOf("Fern Hollow", "Stranger/Visit"));
	EXPECT_TRUE(ArriveAtFriend());
}

TEST(Visit, NothingInItActsForTheVisitor) {
	EmptyCamp journey;
	Hatch();
	journey.Run(1);
	std::string before = Belongings();
	Saved camp;
	for (const auto &[name, kind] : MatchObjectDefinition::Definitions) {
		int count = int(camp.lastGuid);
		// The kinds stand in rows of 32, taken from the guids used so far. Kind number 33 has
		// count 32 and begins the second row at x -10 and y 30 - 1.7 = 28.3.
		float y = 30 - 1.7f * float(count / 32);
		camp.Put(name, {-10 + 1.4f * float(count % 32), y, y}).m_customLootData.m_lootPrefabNames = {HATCHLING};
	}
	camp.Dragon("Dragon_Sun_4_Root");
	Game::Instance->LoadFriendCamp(std::make_shared<HwUserModel>(),
								   std::make_shared<HwFriendCamp>(camp.level, camp.dragons));
	ASSERT_TRUE(ArriveAtFriend());
	// A save in the frame of the arrival would begin the life of every new board object.
	DrawnObject::InitializeNewborns();
	// The game is sent away and brought back, and then two days are skipped. Anything that saves,
	// earns or grows by the clock has its chance to act before the checks.
	engine::Engine::Pause(true);
	engine::Engine::Pause(false);
	ForgetArrivals();
	journey.SkipTime(2 * 24 * 3600);
	journey.Run(5);
	CameraManager::Instance->SetZoom(12);
	CameraManager::Instance->CenterAt(10, 21);
	TakePicture("visit-every-kind");

	// A visited camp is made of pictures alone. Not one board object may exist, neither in the
	// list of things nor in the scene, although every kind was in the save.
	EXPECT_THAT(DrawnObject::GetAllDrawnObjects(), IsEmpty());
	EXPECT_FALSE(engine::Scenes::FindFirst<DrawnObject>());
	EXPECT_THAT(Pictures("Mirt_Ship"), IsEmpty());
	EXPECT_FALSE(Game::Instance->CurrentLevel);
	std::vector<std::string> buttons;
	for (engine::Ref<engine::Button> button : Shown("Interface")->GetAllBelow<engine::Button>())
		buttons.push_back(button->Name());
	// No other button may exist in the interface, so one that acts on the visitor's own camp would
	// fail this.
	EXPECT_THAT(buttons, UnorderedElementsAre("AddFriend", "Leave", "Report"));
	EXPECT_EQ(Belongings(), before);

	Tap("Leave");
	journey.Arrive();
	EXPECT_EQ(Belongings(), before);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Visit, TheVisitorsLiveEventStaysAtHomeAlsoWhenItEnds) {
	EventJourney journey({.place = HOME, .data = TestEvent::DataForCamp()});
	Saved camp;
	camp.Put(TestEvent::LAMP_25);
	camp.Visit();
	journey.Run(0.5f);
	std::string screen = TextOnScreen();
	// The two skips add up, so the full length of a round passes after the first minute. Each
	// happens while the game is paused, and the return has to cope with it without changing the
	// text on the screen.
	for (int64_t seconds : {int64_t(60), TestEvent::ROUND_SECONDS}) {
		engine::Engine::Pause(true);
		journey.SkipTime(double(seconds));
		engine::Engine::Pause(false);
		journey.Run(4, 0.1f);
		EXPECT_EQ(TextOnScreen(), screen);
		ASSERT_EQ(Game::GameState, GameStateID::InFriendCamp);
	}
	Tap("Leave");
	journey.Arrive();
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Visit, ClosedOrKilledThereLeavesTheOwnCampAsItWas) {
	for (bool isClosed : {false, true}) {
		std::string left = Live([=] {
			ChooseOlderFriendService();
			EmptyCamp journey;
			Hatch("Dragon_Grass_2_Root");
			journey.Put("Wyrm_Statue_3");
			journey.Run(1);
			std::shared_ptr<HwUserModel> host = PlayerWithTag(EMBER);
			// The state is told before the visit begins, so it is what the next run must find
			// again.
			Tell(CountKinds() + Belongings());
			OlderFriendService().VisitCamp(host, nullptr, nullptr);
			ASSERT_TRUE(ArriveAtFriend());
			journey.Run(0.2f);
			// With false, the run ends in the visited camp without stopping the engine, as when
			// the game is killed. With true, it is shut down in order.
			if (isClosed)
				engine::Engine::Stop();
		});
		EXPECT_EQ(Live([] {
					  Journey journey({.place = HOME, .tips = false});
					  journey.Run(0.2f);
					  Tell(CountKinds() + Belongings());
				  }),
				  left);
	}
}

TEST(Visit, OnlyAStrangerCanBeAddedAndOnlyAFriendReported) {
	ChooseOlderFriendService();
	EmptyCamp journey;
	std::shared_ptr<HwUserModel> host = PlayerWithTag(FERN);
	// The brackets look like colour markup, and the name must still be given back exactly as it
	// was written.
	host->CampName = "[ff0000]Fern[-] (2)";
	// The temporary record is gone after this line. The camp lives on because the visit holds
	// shared pointers to both of its parts.
	Saved().Visit(host);
	EXPECT_EQ(TextOf("Host/Name"), host->CampName);
	Tap("Report");
	journey.Run(0.5f);
	EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());

	Backend::FixError("qdSocialSendFriendRequest", "ERROR_BUSY");
	Tap("AddFriend");
	ASSERT_TRUE(journey.Wait(ModalDialogCounter::AreAnyPopupsShowing));
	journey.Run(0.5f);
	TakePicture("visit-error");
	PressBack();
	journey.Run(1);
	ASSERT_EQ(Game::GameState, GameStateID::InFriendCamp) << "The key was the dialog's.";
	EXPECT_FALSE(IsShown("RequestSent"));
	// The error was set for one request, so asking again succeeds. The count below is 2: the
	// refused request and this one.
	Tap("AddFriend");
	EXPECT_THAT(ArrivedAt(Backend::SERVICE), Not(IsEmpty()));
	journey.Run(0.5f);
	TakePicture("visit-request-sent");
	EXPECT_TRUE(IsShown("RequestSent"));
	EXPECT_FALSE(IsShown("AddFriend"));
	EXPECT_THAT(Backend::Requests("qdSocialSendFriendRequest"), SizeIs(2));

	// The same player is visited again, now as a friend. Neither adding nor its confirmation is
	// shown, and Report, which did nothing for a stranger, opens a dialog.
	Saved().Visit(std::make_shared<HwUserModel::Friend>(*host));
	EXPECT_FALSE(IsShown("AddFriend") || IsShown("RequestSent"));
	Tap("Report");
	EXPECT_TRUE(journey.Wait(ModalDialogCounter::AreAnyPopupsShowing, 2));
	journey.Run(0.5f);
	TakePicture("visit-report");
}

TEST(Visit, TheGameServersServiceOpensDocumentsAndOldRecords) {
	EmptyCamp journey;
	ASSERT_TRUE(journey.Wait(BackendClient::IsAuthenticated));
	auto host = std::make_shared<HwUserModel>();
	host->TarnquillId = "20000000000000000000000000000001";
	auto visit = [&] {
		std::string outcome;
		// The cast to a reference throws if another friend service is in use, so this test doesn't
		// choose the older one.
		dynamic_cast<HwNakamaFriendService &>(*HwServices::GetFriendService())
			.VisitCampGS(host, [&] { outcome = "success"; }, [&] { outcome = "error"; });
		journey.Wait([&] { return !outcome.empty(); });
		// An outcome that is an error, or still empty after the wait, gives false without waiting
		// for an arrival.
		return outcome == "success" && ArriveAtFriend();
	};
	auto answerWith = [](const std::string &home, const std::string &dragons) {
		engine::Json files = {{"playerHomeSaveData", home}, {"playerMonstersSaveData", dragons}};
		Backend::FixData(CAMP_MESSAGE, engine::Json{{"responseData", files}}.dump());
	};
	ASSERT_TRUE(visit());
	EXPECT_THAT(Pictures("MonsterHouse_3"), SizeIs(1));

	Saved old;
	old.Put("Old_Pillar");
	old.Dragon();
	std::string home = CloudText(*old.level, true), dragons = CloudText(*old.dragons, true);
	answerWith(home, dragons);
	ASSERT_TRUE(visit());
	EXPECT_THAT(Pictures("Old_Pillar"), SizeIs(1));
	EXPECT_THAT(Wanderers(), SizeIs(1));
	EXPECT_THAT(journey.Reports(), IsEmpty());

	const std::string invalid = "Failed to load friend camp: data is invalid";
	// The third text is the same level written without the flag that marks the old form above. The
	// fourth is the valid text cut after 24 characters; for it the wording isn't fixed, and some
	// report is enough.
	for (auto [camp, report] : {std::pair<std::string, std::string>{"no Base64!", invalid},
								{"", invalid},
								{CloudText(*old.level), invalid},
								{home.substr(0, 24), ""}}) {
		answerWith(camp, dragons);
		EXPECT_FALSE(visit()) << camp;
		EXPECT_THAT(journey.Reports(), Contains(HasSubstr(report))) << camp;
	}
}

TEST(Visit, TheGameBackendTakesACampFromTheCloudCopy) {
	// A run of its own stores the setting, so that the run below finds it from its start.
	Live([] {
		Journey journey;
		HwServices::GetDB()->SetBool("is_cloud_sync_enabled", true, true);
	});
	ChooseOlderFriendService();
	EmptyCamp journey;
	Hatch();
	journey.Put("Old_Pillar");
	journey.Run(1);
	journey.LeaveForMap();
	// The upload goes on after the camp is left. Visiting before the backend has stored the level
	// would find no copy of it.
	ASSERT_TRUE(journey.Wait([] { return Backend::Stored().find(HOME) != std::string::npos; }));
	// The player visits themselves, so the camp shown can be compared with what was just put into
	// it.
	OlderFriendService().VisitCamp(OlderFriendService().GetMyUserModel(), nullptr, nullptr);
	ASSERT_TRUE(ArriveAtFriend());
	EXPECT_THAT(Wanderers(), SizeIs(1));
	EXPECT_THAT(Pictures("Old_Pillar"), Not(IsEmpty()));
}

TEST(Visit, ALateOrSecondAnswerTakesNobodyAnywhere) {
	ChooseOlderFriendService();
	EmptyCamp journey;
	std::shared_ptr<HwUserModel> host = PlayerWithTag(FERN);
	int visits = 0;
	auto ask = [&] { OlderFriendService().VisitCamp(host, [&] { visits++; }, nullptr); };
	ask();
	ask();
	ASSERT_TRUE(ArriveAtFriend());
	// The second answer is given time to come in before the visits are counted.
	ArrivedAt(Backend::SERVICE);
	EXPECT_EQ(visits, 1);

	Backend::HoldAnswer(CAMP_MESSAGE);
	ask();
	// The player moves on once the answer is known to be held. It is released in the other level,
	// where it must neither move the player nor tell success.
	ASSERT_TRUE(journey.Wait([] { return LoopbackServer::HeldAnswers() > 0; }));
	journey.Enter("Level_Start_2");
	LoopbackServer::ReleaseAnswers();
	ArrivedAt(Backend::SERVICE);
	journey.Run(0.5f);
	EXPECT_EQ(journey.Place(), "Level_Start_2");
	EXPECT_EQ(visits, 1);
}

TEST(Visit, TrustsNothingInTheSave) {
	EmptyCamp journey;
	Saved camp;
	auto dead = [](int x, int y, int level) {
		return SaveData_Cell{
			.m_xIndex = x, .m_yIndex = y, .m_exists_deathComponent = true, .m_deathSaveData = {level, 0, 0, 500, 1}};
	};
	// Six records may give one dead square. Two lie far outside at x -1 and 4000, one has the
	// level 77, and the square at 12, 13 comes twice with different levels.
	camp.level->m_boardData->m_cellsData = {dead(-1, 4, 1),  dead(4000, 4, 1), dead(12, 12, 77),
											dead(12, 13, 2), dead(12, 13, 3),  dead(0, 0, 1)};
	// The rows have two, no and one entries, so the map isn't a rectangle. The empty row must not
	// end the reading: three fog pictures are expected, two purple and one gold.
	camp.level->m_boardData->m_fogMapData.m_fogGroupIDMap = {{FogGroupID::Z3, FogGroupID::Z}, {}, {FogGroupID::A}};
	for (const char *name : {"", "No_Such_Kind", "GameInterface", "Cell_Grass_1", "Mirt_Ship", "Loot_Orb_1_Root"})
		camp.Put(name);
	camp.Put("Loot_Orb_2_Root").m_customLootData.m_lootPrefabNames = {"No_Such_Kind", "Plum"};
	// NAN fails every comparison, so a check that asks whether a value is too small or too large
	// doesn't notice it.
	camp.Put("Old_Pillar", {NAN, 1, 1});
	camp.Put("Wyrm_Statue_3").m_wasDeadWhenSaved = true;
	camp.Put("Wyrm_Statue_3");
	camp.Dragon("No_Such_Kind");
	// An old record can hold what is no number, and reading it makes that 0.
	HwBinaryWriter writer;
	camp.Record("Old_Pillar", {1234.5f, 1, 1})->Write(writer);
	// 1234.5 is a mark whose four bytes are found in the written record and replaced. The length 4
	// must be given, as the strings begin with a zero byte, which would end them at once.
	std::string bytes =
		engine::Replace(writer.Bytes(), std::string("\x00\x50\x9a\x44", 4), std::string("\x00\x00\x80\x7f", 4));
	HwBinaryReader reader(bytes);
	camp.Put("").Read(reader);
	// Reading the damaged record is reported. The check at the end expects nothing further from
	// the visits themselves.
	EXPECT_THAT(journey.Reports(), Not(IsEmpty()));
	std::string before = Belongings();

	camp.Visit();
	journey.Run(2);
	EXPECT_EQ(CountDeadSquares(), 1u);
	EXPECT_THAT(Pictures("Fog_Purple"), SizeIs(2));
	EXPECT_THAT(Pictures("Fog_Gold"), SizeIs(1));
	auto statues = Pictures("Wyrm_Statue_3");
	ASSERT_THAT(statues, SizeIs(2));
	EXPECT_NE(statues[0]->SharedMaterial(), statues[1]->SharedMaterial()) << "The dead one keeps its look.";
	// Besides the visible squares there is room for three pictures of fog and two statues. None of
	// the other records, nor the dragon of an unknown kind, may leave an object behind.
	EXPECT_EQ(HwCamp::Instance->Object()->ChildCount(), HwCamp::Instance->visibleIndices.size() + 3 + 2);
	EXPECT_FALSE(HwCamp::Instance->ground.Get({34, 5}));

	// One saved square of the third premium land brings all of it.
	camp.level->m_boardData->m_cellsData.push_back({.m_xIndex = 38, .m_yIndex = 10});
	camp.Visit();
	EXPECT_TRUE(HwCamp::Instance->ground.Get({34, 5}));

	Saved clouded;
	// Fog covers 50 by 50 squares, so the dragon has nowhere to go. After seven seconds it must
	// still stand exactly where Dragon put it.
	clouded.level->m_boardData->m_fogMapData.m_fogGroupIDMap.assign(50, std::vector(50, FogGroupID::A));
	clouded.Dragon();
	clouded.Visit();
	journey.Run(7);
	EXPECT_EQ(Wanderers().at(0)->Object()->Position(), Vec3(7, 12, 11));

	Saved bare;
	bare.level->m_boardData.reset();
	bare.Visit();
	EXPECT_THAT(HwCamp::Instance->foggedIndices, IsEmpty());
	EXPECT_EQ(Belongings(), before);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(VisitedDragons, TheRareOnesOfALargeFlockComeFirst) {
	Journey journey;
	constexpr const char *GRAND = "Dragon_Moon_4_Root", *YOUNG = "Dragon_Moon_1_Root";
	MatchObjectDefinition::Definitions[GRAND]->ItemLevel = 5;
	Saved camp;
	auto chosen = [&] {
		std::vector<std::string> kinds;
		std::vector<uint64_t> guids;
		for (const auto &dragon : HwCamp::ChooseDragons(*camp.dragons)) {
			kinds.push_back(dragon->m_prefabName);
			guids.push_back(dragon->m_guid);
		}
		return std::pair(kinds, guids);
	};
	auto first = [](uint64_t count) {
		std::vector<uint64_t> guids(count);
		std::iota(guids.begin(), guids.end(), 1);
		return guids;
	};
	// Guids 1 to 35 are hatchlings and 36 to 40 are GRAND. At 40 dragons the list's order still
	// holds, so guids 1 to 20 are chosen and no GRAND is among them.
	for (int i = 0; i < 40; i++)
		camp.Dragon(i < 35 ? HATCHLING : GRAND);
	EXPECT_EQ(chosen().second, first(20));

	for (const char *kind : {GRAND, GRAND, GRAND, YOUNG, YOUNG})
		camp.Dragon(kind);
	auto [kinds, guids] = chosen();
	ASSERT_THAT(kinds, SizeIs(20));
	// Of 45 dragons, eight are GRAND and two YOUNG. Six GRAND and both YOUNG come first, then
	// twelve hatchlings, the last eleven of which are guids 1 to 11 in order.
	EXPECT_THAT(std::vector(kinds.begin(), kinds.begin() + 9),
				ElementsAre(GRAND, GRAND, GRAND, GRAND, GRAND, GRAND, YOUNG, YOUNG, HATCHLING));
	EXPECT_EQ(std::vector(guids.begin() + 9, guids.end()), first(11));

	// Those who are away come only as the first of the list.
	for (const auto &[guid, dragon] : camp.dragons->OwnedMonsters)
		dragon->m_monsterData.m_currentLevelID = "Level_Start_2";
	EXPECT_EQ(chosen().second, first(20));
}

TEST(VisitedDragons, WanderBetweenCornersAndBob) {
	Journey journey;
	engine::Ref<SceneObject> walker = SceneObject::Create("Walker");
	engine::Ref<HwWanderer> wanderer = walker->Add<HwWanderer>();
	wanderer->Init(2, 0.65f, {1, 1}, [] { return HwDestination{{2, 0, 0}}; });
	wanderer->StartWandering();
	auto step = [](int frames) {
		while (frames-- > 0)
			engine::Engine::Step(0.125f);
	};
	// The walker may rest before it sets out, so up to 20 frames are stepped until it first moves.
	// That frame counts as the first of the walk.
	for (int frame = 0; frame < 20 && walker->Position().x == 0; frame++)
		step(1);
	step(12);
	// Thirteen frames of 0.125 seconds at 2 * 0.65 = 1.3 a second make 2.1125, just past the goal
	// at 2. The next frame puts the walker exactly on it.
	EXPECT_NEAR(walker->Position().x, 2.1125f, 1e-4f);
	step(1);
	EXPECT_EQ(walker->Position(), Vec3(2, 0, 0));

	Saved camp;
	camp.Dragon();
	camp.Visit();
	engine::Ref<SceneObject> root = Wanderers().at(0)->Object(), body = root->GetBelow<HwFlying>()->Object();
	float lowest = body->LocalPosition().y, highest = lowest;
	Vec3 last = root->Position();
	// This tells whether the dragon stood still since the last call. It also keeps the greatest
	// height, so it must be called in each frame of the wait; the lowest is taken once, at the
	// start.
	auto rests = [&] {
		highest = std::max(highest, body->LocalPosition().y);
		return std::exchange(last, root->Position()) == last;
	};
	ASSERT_TRUE(journey.Wait([&] { return !rests(); }));
	journey.Run(Journey::FRAME);
	ASSERT_TRUE(journey.Wait(rests));
	// The place of rest must lie on whole coordinates of the grid, which here are the corners
	// between squares.
	engine::Vec2 square = Board::MapWorldToGrid(last.XY());
	EXPECT_LT(Distance(square, {std::round(square.x), std::round(square.y)}), 0.001f);
	EXPECT_NEAR(highest - lowest, 0.22f, 0.005f);
	EXPECT_TRUE(root->Find("PosAnimTarget/Dragon/Body/Lift")->Get<engine::Animator>()->IsPlaying());
}
