// Keys, keyholes, and the clouds that they lift.

#include "support/Journey.h"
#include "support/Lives.h"
#include "support/Tapping.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Engine.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "level/land/CloudDungeon.h"
#include "level/land/Component_FogArea.h"
#include "level/land/Component_KeyIndicator.h"
#include "level/land/Component_KeyObject.h"
#include "level/land/FogMap.h"
#include "level/land/KeyholeCheck.h"
#include "save/records/SaveData_Level.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using engine::Vec2;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

const Departure TO_THE_KEYHOLE{.place = "Level_Grasslands_8", .tips = false};

// Looked up at each call, because the cell belongs to the board of the running game and tests go
// through several.
Ref<Cell> Keyhole() {
	return CloudDungeon::FindKeyholeCellForFogId(FogGroupID::Key_A);
}

// Empty as soon as the group has no fog area left, which is how the tests notice that the clouds
// have gone.
Ref<Component_FogArea> Clouds() {
	const auto *area = Board::Instance()->m_fogMap->FogAreas.TryGetValue(FogGroupID::Key_A);
	return area ? *area : nullptr;
}

// The level has further keys and keyholes, all to the right of the first.
std::vector<Ref<DrawnObject>> Keys(bool silhouettes) {
	std::vector<Ref<DrawnObject>> keys = ThingsOf("Brass_Latchkey");
	// Half a unit of room to the right, so that a key standing straight above or below the keyhole
	// is kept.
	std::erase_if(keys, [](Ref<DrawnObject> key) { return key->X() > Keyhole()->Center().x + 0.5f; });
	// Key and silhouette share one prefab name. The silhouette is the one that carries the key
	// object component.
	std::erase_if(keys, [&](Ref<DrawnObject> key) { return bool(key->Get<Component_KeyObject>()) != silhouettes; });
	return keys;
}

std::vector<Ref<DrawnObject>> Indicators() {
	std::vector<Ref<DrawnObject>> all = ThingsOf("Key_Cloud_Dungeon");
	std::erase_if(all, [](Ref<DrawnObject> one) { return std::abs(one->X() - Keyhole()->Center().x) > 0.1f; });
	return all;
}

// How many keys, silhouettes and indicators there are.
std::array<size_t, 3> Census() {
	return {Keys(false).size(), Keys(true).size(), Indicators().size()};
}
// Opening takes away the silhouette and the indicator, while the key itself stays on the board.
constexpr std::array<size_t, 3> LOCKED{1, 1, 1}, OPEN{1, 0, 0};

// A thing is held a little above its foot.
Vec2 Grip(Ref<engine::SceneObject> object) {
	return OnScreen(object) + Vec2(0, 18);
}

void Carry(Ref<DrawnObject> thing, Ref<Cell> to) {
	// The view is centred halfway between thing and target, so that both ends of the drag are near
	// the middle of the screen.
	Vec2 middle = (thing->Position2D() + to->Center()) * 0.5f;
	CameraManager::Instance->CenterAt(middle.x, middle.y);
	Journey::Run(1);
	// The grips are places on the screen, so they are worked out only after the camera has come to
	// rest.
	DragFromTo(Grip(thing->Object()), Grip(to->Object()));
}

} // namespace

TEST(Key, AloneEntersItsKeyholeAndLiftsTheClouds) {
	Journey journey(TO_THE_KEYHOLE);
	journey.Run(6);
	TakePicture("keyhole");
	EXPECT_EQ(Census(), LOCKED);
	// A lantern is no key, and the keyhole must not take it.
	Carry(ThingsOf("Sun_Lantern_1").at(0), Keyhole());
	journey.Run(2);
	// Pillars are put down until no more fit. The keyhole has to be empty even then, so it does
	// not count as free ground.
	while (!Board::Instance()->BoardTooFullFor("Old_Pillar"))
		ASSERT_TRUE(Journey::Put("Old_Pillar"));
	journey.Run(2);
	EXPECT_FALSE(Keyhole()->Occupied());

	// Squares on the board and squares under the clouds together: with 60 and 20, the board must
	// have 80 once the clouds have gone.
	size_t squares = Board::Instance()->AllCells.size() + Clouds()->Fog.size();
	Carry(Keys(false).at(0), Keyhole());
	journey.Run(0.4f);
	TakePicture("unlocked");
	EXPECT_TRUE(journey.Wait([] { return !Clouds(); }, 10));
	EXPECT_EQ(Board::Instance()->AllCells.size(), squares);
	EXPECT_EQ(Census(), OPEN);
	EXPECT_TRUE(Keyhole()->IsUnlocked);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Key, TheIndicatorAndTheCloudsTellWhatIsWanted) {
	Journey journey(TO_THE_KEYHOLE);
	journey.Run(6);
	TapThing(Indicators().at(0));
	// A second tap straight after the first must leave the same message standing.
	TapThing(Indicators().at(0));
	journey.Run(0.5f);
	EXPECT_EQ(TextOf("Lumo_InWorld_KeyObject_Popup"), ScriptLocalization::Get("Key/Wanted"));
	TakePicture("key-wanted");
	journey.Run(5);
	EXPECT_FALSE(IsShown("Lumo_InWorld_KeyObject_Popup"));

	for (int i = 0; i < 2; i++) {
		TapThing(Clouds()->m_drawnObject);
		journey.Run(1);
		EXPECT_THAT(TextOnScreen(), HasSubstr(ScriptLocalization::Get("Key/HowTo")));
		TakePicture("cloud-lock");
		// The first round closes the window with its button, the second with the back key.
		i ? PressBack() : Tap("CloudLock/Confirm");
		journey.Run(1);
		EXPECT_FALSE(IsShown("CloudLock"));
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Key, IsRefusedUntilTheLandOfItsKeyholeLives) {
	Journey journey({.place = "Level_Home", .tips = false});
	journey.Run(2);
	// Kept from the start, so that the colour of the same indicator can be compared before and
	// after the healing.
	Ref<Component_KeyIndicator> indicator = Keyhole()->KeyObjectSilhoutte->KeyIndicator;
	EXPECT_EQ(indicator->spriteRenderer->color, indicator->deadColor);
	// The land under the keyhole is dead, so the key is turned away and a message says why.
	Carry(Keys(false).at(0), Keyhole());
	journey.Run(1);
	EXPECT_TRUE(IsShown("Lumo_InWorld_KeyObject_DeadInfo_Popup"));
	TakePicture("dead-keyhole");
	EXPECT_FALSE(Keyhole()->Occupied());

	Keyhole()->TryInstantHeal();
	// Time enough for the message to go and for the indicator to take its living colour.
	journey.Run(4);
	EXPECT_FALSE(IsShown("Lumo_InWorld_KeyObject_DeadInfo_Popup"));
	EXPECT_EQ(indicator->spriteRenderer->color, indicator->aliveColor);
	Carry(Keys(false).at(0), Keyhole());
	EXPECT_TRUE(journey.Wait([] { return !Clouds(); }, 10));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Key, OutlastsRestartsAtAnyMoment) {
	// Three games, one after the other, from the same save: a silhouette or indicator made anew at
	// each start would show in the census.
	for (int life = 0; life < 3; life++)
		Live([] {
			Journey journey(TO_THE_KEYHOLE);
			journey.Run(1);
			EXPECT_EQ(Census(), LOCKED);
			EXPECT_THAT(journey.Reports(), IsEmpty());
			engine::Engine::Pause(true);
		});
	// The key is held over its keyhole.
	std::string all = Live([] {
		Journey journey;
		journey.Run(1);
		Vec2 from = Grip(Keys(false).at(0)->Object());
		engine::Input::FeedTouch(1, engine::TouchPhase::Began, from);
		// The finger gets there after 6 of the 30 steps, being halfway at the third, and then
		// rests. It is never lifted, so the key stays in the hand.
		for (int step = 1; step <= 30; step++) {
			journey.Run(Journey::FRAME);
			Vec2 finger = engine::Lerp(from, Grip(Keyhole()->Object()), std::min(1.0f, float(step) / 6));
			engine::Input::FeedTouch(1, engine::TouchPhase::Moved, finger);
		}
		TakePicture("key-held");
		// The held key already occupies the square, but the lock has not turned yet. This is the
		// moment that gets saved.
		ASSERT_TRUE(Keyhole()->Occupied() && Keyhole()->IsLockedKeyhole());
		// The number of clouded squares is handed to the next game, which needs it to know when
		// half are gone.
		Tell(engine::ToText(Clouds()->Fog.size()));
		Game::Instance->SaveCurrentSceneAndPlayerData();
		engine::Engine::Pause(true);
	});
	// The clouds are half gone.
	Live([&] {
		Journey journey;
		// With 20 squares told, this stops at 10 or fewer, and the pause below saves the clouds
		// half lifted.
		ASSERT_TRUE(journey.Wait([&] { return Clouds()->Fog.size() <= std::stoul(all) / 2; }, 10));
		// Silhouette and indicator go at the turn of the key, before the clouds have finished.
		EXPECT_EQ(Census(), OPEN);
		EXPECT_THAT(journey.Reports(), IsEmpty());
		engine::Engine::Pause(true);
	});
	Journey journey;
	// Some cloud must be left here, or the wait below would prove nothing about going on with it.
	ASSERT_TRUE(Clouds());
	EXPECT_TRUE(journey.Wait([] { return !Clouds(); }, 10));
	EXPECT_EQ(Census(), OPEN);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Key, StaysTurnedAfterASaveInTheFrameOfTheTurn) {
	Live([] {
		Journey journey(TO_THE_KEYHOLE);
		journey.Run(1);
		// Turned without a key and saved before another frame runs, so the clouds have not begun
		// to lift.
		CloudDungeon::UnlockCloudDungeon(FogGroupID::Key_A);
		engine::Engine::Pause(true);
	});
	Journey journey;
	EXPECT_TRUE(journey.Wait([] { return !Clouds(); }, 10));
	EXPECT_EQ(Census(), OPEN);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Key, InTheSecondKeyholeOfAGroupOpensTheFirst) {
	Journey journey(TO_THE_KEYHOLE);
	journey.Run(1);
	// Any free living square will do, as long as it can be reached with a key.
	Ref<Cell> second = Board::Instance()->EmptyLivingCells.back();
	CloudDungeon::MakeCellKeyhole(MetaCell(second->m_xIndex, second->m_yIndex, 1, 1), FogGroupID::Key_A,
								  Keyhole()->KeyObjectDefinition);
	// The search by group must still find the first keyhole, since the checks below rely on it.
	ASSERT_NE(Keyhole(), second);
	Carry(Keys(false).at(0), second);
	EXPECT_TRUE(journey.Wait([] { return !Clouds(); }, 10));
	// The key went into the second, yet the first counts as unlocked too.
	EXPECT_TRUE(Keyhole()->IsUnlocked);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Key, DevelopersLearnOfASaveThatWouldLoseASilhouette) {
	Journey journey(TO_THE_KEYHOLE);
	journey.Run(1);
	std::shared_ptr<SaveData_Level> save = Journey::Current()->GetSaveDataObject();
	// An unchanged save gives no report, so those below come from the changes made to it.
	DEBUG_DumpKeyholeState(*save);
	EXPECT_THAT(journey.Reports(), IsEmpty());

	auto &objects = save->m_drawnObjectsData;
	// Found by number, because the silhouette has the same prefab name as the key.
	auto silhouette = std::ranges::find(objects, Keys(true).at(0)->GUID(), [](auto &saved) { return saved->m_guid; });
	ASSERT_NE(silhouette, objects.end());
	(*silhouette)->m_position.x += 100;
	DEBUG_DumpKeyholeState(*save);
	// First the silhouette is saved in the wrong place, then not at all. Each state brings one
	// report of its own, in this order.
	objects.erase(silhouette);
	DEBUG_DumpKeyholeState(*save);
	EXPECT_THAT(journey.Reports(),
				testing::ElementsAre(HasSubstr("does not match"), HasSubstr("is not saved to file")));
}
