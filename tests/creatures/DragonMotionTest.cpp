// A dragon shows what it is doing.

#include "app/Game.h"
#include "board/behaviours/LootOrb.h"
#include "engine/graphics/Puppet.h"
#include "engine/input/Input.h"
#include "engine/motion/Animator.h"
#include "support/Dragons.h"
#include "support/Lawn.h"
#include "support/Tapping.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

#include <set>

using engine::Animator;
using engine::Ref;
using engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Reads which clips the animators of dragons and grubbets are playing, and checks them against
// what the creature is doing. A body has one animator for its acts, and below it another for its
// wings, so a dragon can yawn while its wings beat wearily. The tests follow a single dragon from
// hatching to its last work, watch a fight, compare the beat of thirty dragons, and count the
// pieces that a puppet draws.
Ref<Animator> ActsOf(Ref<DrawnObject> dragon) {
	return dragon->Object()->Find("Body")->Get<Animator>();
}

Ref<Animator> WingsOf(Ref<DrawnObject> dragon) {
	return dragon->Object()->Find("Body/Lift")->Get<Animator>();
}

// The clips that it plays from the next frame on, up to that one.
std::vector<std::string> ClipsUntil(Ref<Monster> dragon, const std::string &last) {
	std::vector<std::string> clips;
	// One frame passes first, so that a clip which the last command has just ended isn't counted.
	Journey::Run(Journey::FRAME);
	Journey::Wait([&] {
		// A clip is noted only when it differs from the one before, so a long or looping clip
		// appears once.
		if (std::string clip = ActsOf(dragon)->CurrentClip(); clips.empty() || clips.back() != clip)
			clips.push_back(clip);
		return clips.back() == last;
	});
	return clips;
}

TEST(DragonMotion, FollowsADragonFromTheEggToItsLastAction) {
	EmptyCamp camp;
	// The dragon then moves only when the test tells it to.
	Game::CampAutonomyOn = false;
	Ref<DrawnObject> flower = PutAtRest("Dreamflower_3");
	Ref<Monster> dragon = Hatch("Dragon_Moon_1_Root");
	dragon->SetRootPosition(flower->Position2D() + Vec2(3, 0));
	CameraManager::Instance->CenterOn(flower);
	camp.Run(0.25f);
	TakePicture("hatching");
	EXPECT_THAT(ClipsUntil(dragon, "Nod"), ElementsAre("Hatch", "Rest", "Nod"));
	EXPECT_EQ(WingsOf(dragon)->CurrentClip(), "Swim");

	// A trick gives way at once.
	Vec2 finger = OnScreen(dragon->Object());
	engine::Input::FeedTouch(1, engine::TouchPhase::Began, finger);
	camp.Run(0.1f);
	finger.x += 60;
	engine::Input::FeedTouch(1, engine::TouchPhase::Moved, finger);
	camp.Run(0.3f);
	EXPECT_EQ(ActsOf(dragon)->CurrentClip(), "Held");
	TakePicture("held");
	engine::Input::FeedTouch(1, engine::TouchPhase::Ended, finger);
	camp.Run(1);
	EXPECT_EQ(ActsOf(dragon)->CurrentClip(), "Rest");
	dragon->Deselect();

	// Work for one more action, so the harvest that follows leaves it tired.
	dragon->m_workCapacityLeft = 1;
	Monster::TrySendDragonToInteractWithTarget_FromDoubleTap(flower);
	std::vector<std::string> clips = ClipsUntil(dragon, "Carry");
	// It may rest for a moment between two acts, and how often is of no interest here.
	std::erase(clips, "Rest");
	EXPECT_THAT(clips, ElementsAre("Rush", "Tug", "Carry"));
	camp.Run(1);
	TakePicture("carrying");
	EXPECT_THAT(ClipsUntil(dragon, "Yawn"), ElementsAre("Carry", "Tired", "Yawn"));

	// Out of its home again, it is as tired as before.
	dragon->SetActiveState(false);
	// Coming back must not play the hatching again; the list may hold nothing but "Tired".
	dragon->SetActiveState(true);
	EXPECT_THAT(ClipsUntil(dragon, "Tired"), ElementsAre("Tired"));
	EXPECT_EQ(WingsOf(dragon)->CurrentClip(), "Weary");
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(DragonMotion, BothSidesOfAFightShowIt) {
	Lawn journey;
	Ref<DrawnObject> grubbet = DrawnObject::Create("Grubbet_4_Root");
	Ref<Monster> dragon = Hatch("Dragon_Crimson_2_Root");
	grubbet->SetRootPosition(dragon->Position2D() - Vec2(2, 0));
	CameraManager::Instance->CenterOn(dragon);
	std::set<std::string> seen;
	journey.Wait([&] {
		// The reference turns empty when the grubbet is beaten, which ends the wait.
		if (!grubbet)
			return true;
		// The prefix keeps clips of the two apart that share a name. Each is pictured the first
		// time it is seen.
		for (std::string clip : {ActsOf(dragon)->CurrentClip(), "grubbet " + ActsOf(grubbet)->CurrentClip()})
			if (seen.insert(clip).second)
				TakePicture("fight " + clip);
		return false;
	});
	EXPECT_THAT(seen, testing::IsSupersetOf({"Aim", "Spit", "grubbet Flinch", "grubbet Inch", "grubbet Cackle"}));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(DragonMotion, NoTwoBeatInStepAndNoneHatchesTwice) {
	EmptyCamp camp;
	std::vector<Ref<Monster>> dragons;
	for (const char *breed : {"Crimson", "Grass", "Rock", "Sharp", "Butterfly", "Pegasus", "Moon"})
		for (const char *level : {"1", "2", "3", "4"})
			dragons.push_back(Hatch(std::string("Dragon_") + breed + "_" + level + "_Root"));
	dragons.push_back(Hatch("Dragon_Crimson_Elder_7_Root"));
	Ref<Monster> twin = Hatch();
	// This dragon stays in its orb, so it isn't among the 30 counted below: seven breeds of four
	// levels, the elder and the twin.
	LootOrb::Create(std::string("Dragon_Butterfly_3_Root"));
	Game::CampAutonomyOn = false;
	camp.Run(1);
	// Both are Crimson hatchlings, so the difference can't come from breed or level. The two lines
	// below compare levels 1 and 4, where the bigger one beats more slowly.
	EXPECT_NE(WingsOf(twin)->speed, WingsOf(dragons[0])->speed);
	EXPECT_NEAR(WingsOf(dragons[0])->speed, 4, 0.5);
	EXPECT_NEAR(WingsOf(dragons[3])->speed, 1.25, 0.2);
	// All have done their trick by now, so a wrong name of one would have been reported.
	camp.Run(16);
	TakePicture("thirty-dragons");

	camp.LeaveForMap();
	camp.Enter("Level_Home");
	ASSERT_EQ(Monster::Monsters.size(), 30);
	for (Ref<Monster> dragon : Monster::Monsters)
		EXPECT_NE(ActsOf(dragon)->CurrentClip(), "Hatch");
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(DragonMotion, APuppetDrawsThePiecesThatAreShown) {
	EmptyCamp camp;
	Ref<Monster> dragon = Hatch();
	Ref<engine::SceneObject> head = dragon->Object()->Find("Body/Lift/Neck/Head");
	// Draws the dragon alone into a fresh list that takes in what lies around its place, moved
	// aside by the given step, and counts the quads.
	auto quads = [&](Vec2 aside = {}) {
		engine::DrawList list;
		list.Reset(~0u, engine::Bounds::Around(engine::Vec3(dragon->Position2D() + aside), {8, 8}), 100);
		dragon->Renderer()->Draw(list);
		return list.QuadCount();
	};
	size_t atRest = quads();
	EXPECT_GT(atRest, 10);
	// The lids have their renderer switched off and the cheeks are inactive as a whole; either way
	// a piece isn't drawn, and each adds one quad once shown.
	head->Find("Lids")->Get<engine::Renderer>()->SetEnabled(true);
	head->Find("Cheeks")->SetActive(true);
	EXPECT_EQ(quads(), atRest + 2);
	// Twenty to the side, the dragon is outside the bounds and draws nothing.
	EXPECT_EQ(quads({20, 0}), 0);
}

} // namespace
