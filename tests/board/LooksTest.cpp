// What only changes a thing's pictures: blinks, hats, sparks, and the limits on idle effects.

#include "support/Journey.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/SpawnBehaviorDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Template.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/random/Random.h"
#include "engine/resources/Resources.h"
#include "engine/time/DateTime.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

#include <gmock/gmock.h>

#include <set>

using engine::Ref;
using engine::SceneObject;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Each test starts a Journey at some place, puts things on the board or instantiates templates,
// lets time run and then reads the looks off the scene objects: whether a child exists, is active
// or has enabled sprites. Complaints gather in the journey's reports, and asking for them empties
// the list, so each check sees what has come since the last one. Several tests set shared state
// such as the clock, the quality flag or a definition, and do so before the thing that should feel
// it is made.
constexpr float FRAME = Journey::FRAME;

// Wraps component lines in a template of its own and instantiates it. The counter runs on across
// tests, so a later call gets a new name instead of meeting an earlier template. The lines go
// below the header and must therefore be indented by a tab.
Ref<SceneObject> Make(const std::string &lines) {
	static int s_made = 0;
	std::string name = "Made" + std::to_string(s_made++);
	engine::Resources::Add("template", engine::TemplateFile("template " + name + "\n" + lines, "test").Read(name));
	return engine::Instantiate(name);
}

TEST(Looks, The16thEffectOfASceneHitsItsLimitAndTheNextSceneCountsAnew) {
	Journey journey({.tips = false});
	std::vector<Ref<SceneObject>> effects;
	// Makes more effects, lets them run for a tenth of a second and counts the handles that still
	// point to a living object. The list keeps every effect made so far, so the result covers both
	// kinds and both scenes.
	auto aliveAfter = [&](const char *effect, int more) {
		for (int i = 0; i < more; i++)
			effects.push_back(engine::Instantiate(effect));
		journey.Run(0.1f);
		return std::ranges::count_if(effects, [](Ref<SceneObject> one) { return bool(one); });
	};
	EXPECT_EQ(aliveAfter("IdleSparks", 15), 15);
	// One that is gone still counts.
	engine::Destroy(effects.front());
	// Fourteen were still alive, but this is the 16th made, so the whole kind goes, and the next
	// one goes as well.
	EXPECT_EQ(aliveAfter("IdleSparks", 1), 0);
	EXPECT_EQ(aliveAfter("IdleSparks", 1), 0);
	// Chest sparks have another limit: sixteen may stay, and a 17th leaves the number at sixteen.
	// The idle sparks add nothing here, as none is left.
	EXPECT_EQ(aliveAfter("ChestSparks", 16), 16);
	EXPECT_EQ(aliveAfter("ChestSparks", 1), 16);

	journey.Enter("Level_Start_2");
	// The chest sparks of the old scene are gone, or the sum would be above 15. One chest spark
	// more then makes 16.
	EXPECT_EQ(aliveAfter("IdleSparks", 15), 15);
	EXPECT_EQ(aliveAfter("ChestSparks", 1), 16);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Looks, The16thOrbBringsAllOrbsToRest) {
	Journey journey({.place = "Level_Home", .tips = false});
	std::vector<Ref<DrawnObject>> orbs;
	// An orb counts as floating when it is away from its original local transform at the end of
	// the six seconds.
	auto floatingAfter = [&](int more) {
		for (int i = 0; i < more; i++)
			orbs.push_back(journey.Put("Loot_Orb_1_Root"));
		journey.Run(6);
		return std::ranges::count_if(orbs, [](Ref<DrawnObject> orb) { return !orb->AtOriginalLocalTransform(); });
	};
	// Leaves room for one orb that is just at its original transform when the count is taken.
	EXPECT_GE(floatingAfter(15), 14);
	EXPECT_EQ(floatingAfter(1), 0);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Looks, SparksShowOnlyOnLivingThingsAndNeverOnLowQuality) {
	Journey journey({.place = "Level_Home", .tips = false});
	Ref<DrawnObject> lantern = journey.Put("Sun_Lantern_4");
	journey.Run(1);
	Ref<SceneObject> sparks = lantern->Object()->Find("Sparks");
	EXPECT_TRUE(sparks->IsActive());
	// The events are fired by hand, without a death component, so just the answer of the listeners
	// is tried.
	lantern->OnDeathComponentAdded.Fire(lantern, nullptr);
	EXPECT_FALSE(sparks->IsActive());
	lantern->OnDeathComponentRemoved.Fire(lantern);
	EXPECT_TRUE(sparks->IsActive());

	// The flag is set before the second lantern is put down, and its sparks are looked at without
	// running a frame.
	Game::IsOnLowQuality = true;
	EXPECT_FALSE(journey.Put("Sun_Lantern_4")->Object()->Find("Sparks")->IsActive());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Looks, AThingFromASaveIsNotGreetedAgain) {
	Journey journey({.place = "Level_Home", .tips = false});
	Ref<DrawnObject> statue = journey.Put("Wyrm_Statue_4");
	journey.Run(3 * FRAME);
	EXPECT_TRUE(statue->Object()->Find("Greeting"));
	// The number is noted before leaving, because it also finds the statue that the save brings
	// back.
	uint64_t guid = statue->GUID();
	journey.LeaveForMap();
	journey.Enter("Level_Home");
	journey.Run(2 * FRAME);
	EXPECT_FALSE(DrawnObject::TryGetFromGuidMap(guid)->Object()->Find("Greeting"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Looks, TheHatIsForThingsMadeInTheDevicesDecember) {
	Journey journey({.place = "Level_Home", .tips = false});
	// The device is eight hours ahead of UTC. 15:00 on 30 November is still 23:00 there, 16:00 is
	// midnight and so 1 December, and 16:00 on 31 December is already January.
	engine::Clock::SetLocalOffsetMinutes(8 * 60);
	auto hatAt = [&](engine::DateTime utc) {
		engine::Clock::SetUtcTicks(utc.Ticks());
		Ref<DrawnObject> statue = journey.Put("Wyrm_Statue_2");
		journey.Run(2);
		return statue->Object()->Find("Hat");
	};
	// This hat is looked at again after the clock has moved into December, which shows that the
	// time of making decides and not the present time.
	Ref<SceneObject> november = hatAt({2026, 11, 30, 15, 0, 0});
	EXPECT_TRUE(hatAt({2026, 11, 30, 16, 0, 0})->IsActive());
	TakePicture("hat");
	EXPECT_FALSE(november->IsActive());
	EXPECT_FALSE(hatAt({2026, 12, 31, 16, 0, 0})->IsActive());
}

TEST(Looks, EyesOpenOnTheThirdFrameAndThenShutForAFifthOfASecond) {
	Journey journey({.place = "map", .tips = false});
	Ref<engine::SpriteRenderer> eyes = engine::Instantiate("ShutEyes")->Get<engine::SpriteRenderer>();
	// Steps single frames while the eyes stay in the given state and returns how many it took. The
	// limit of 1000 ends the loop if they never change.
	auto framesWhile = [&](bool isShut) {
		int frames = 0;
		for (; eyes->Enabled() == isShut && frames < 1000; frames++)
			engine::Engine::Step(FRAME);
		return float(frames);
	};
	EXPECT_EQ(framesWhile(true), 3);
	std::set<int> pauses;
	for (int blink = 0; blink < 40; blink++) {
		float open = framesWhile(false) * FRAME;
		// A pause falls in one of three bands: under a quarter of a second, 3 to 5 seconds, or 10
		// to 12. The extra 0.05 allows for measuring in whole frames.
		EXPECT_TRUE(open < 0.25f || (open >= 3 && open < 5.05f) || (open >= 10 && open < 12.05f)) << open;
		// Sorts the pause into band 0, 1 or 2; a pause of 4 seconds gives 1. Forty blinks must
		// have shown all three.
		pauses.insert(open < 1 ? 0 : open < 6 ? 1 : 2);
		EXPECT_NEAR(framesWhile(true) * FRAME, 0.2f, 1.1f * FRAME);
	}
	EXPECT_EQ(pauses.size(), 3u);
}

// How many of its sprites can be seen.
ptrdiff_t SpritesOf(Ref<SceneObject> object) {
	// A missing child counts as no sprites, so callers may pass on what Find gives them.
	if (!object)
		return 0;
	return std::ranges::count_if(object->GetAllBelow<engine::SpriteRenderer>(),
								 [](Ref<engine::SpriteRenderer> sprite) { return sprite->Enabled(); });
}

TEST(Looks, SporesCountTheSpawnsThatAreLeft) {
	Journey journey({.place = "Level_Home", .tips = false});
	Ref<DrawnObject> puffball = journey.Put("Puffball_2");
	journey.Run(1);
	// Three spores are the most that show: 5 charges and 3 charges look alike, and below that each
	// charge has one spore. The field is written directly, and two frames let the picture follow.
	for (auto [charges, spores] : {std::pair{5, 3}, {3, 3}, {2, 2}, {1, 1}, {0, 0}}) {
		puffball->m_spawnChargesLeft = charges;
		journey.Run(2 * FRAME);
		EXPECT_EQ(SpritesOf(puffball->Object()->Find("Spores")), spores) << charges;
	}
	// One that is used up comes back from the save without a complaint.
	journey.LeaveForMap();
	journey.Enter("Level_Home");
	journey.Run(1);
	EXPECT_THAT(journey.Reports(), IsEmpty());

	// The definition is changed before the next puffball is put down. With -1 there is no number
	// to show, so the spores are gone and a report says why.
	MatchObjectDefinition::Definitions["Puffball_2"]->SpawnDefinition->SpawnCycleCharges = -1;
	Ref<DrawnObject> endless = journey.Put("Puffball_2");
	journey.Run(1);
	EXPECT_FALSE(endless->Object()->Find("Spores"));
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("infinite spawns, definition=Puffball_2")));
}

// An icon switches all of a thing's sprites on once it is laid out.
TEST(Looks, AnIconShowsNoShutEyesNoSporesAndNoOlderArt) {
	Journey journey({.place = "Level_Home", .tips = false});
	for (const char *kind : {"Dragon_IVRO_Dialog", "Puffball_2", "Egg_Chest"}) {
		PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
							   "", "", "", true, MatchObjectDefinition::Definitions[kind], false, nullptr, nullptr),
						   PopupAdditionMode::REPLACE);
		// A few frames are needed until the icon is laid out, which is when its sprites are
		// switched on.
		journey.Run(6 * FRAME);
		Ref<SceneObject> icon = Shown(std::string("Modals/") + kind);
		// The first blink may come at once.
		journey.Wait([&] { return SpritesOf(icon) == 1; }, 0.25f);
		// One sprite is the art itself. Shut eyes, spores or older art left on would make the
		// count higher.
		EXPECT_EQ(SpritesOf(icon), 1) << kind;
	}
	// The chest was the last kind in the loop, so its popup is the one still shown.
	EXPECT_TRUE(Shown("Modals/Egg_Chest/Art")->Get<engine::SpriteRenderer>()->Enabled());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Looks, BouldersDifferWithoutADrawOfTheGamesGenerator) {
	Journey journey({.place = "map", .tips = false});
	std::set<std::string> looks;
	// Queues one known number in the game's generator. Had a boulder drawn from there, the number
	// would be used up and the last check would get another.
	engine::Random::SetNextDraws({0.125});
	for (int i = 0; i < 20; i++)
		looks.insert(Make("\tSpriteRenderer\n\tComponent_RandomizedSprite\n\t\tspriteRenderer: .\n"
						  "\t\tsprites: Cracked_Boulder, Cracked_Boulder_Mossy\n")
						 ->Get<engine::SpriteRenderer>()
						 ->sprite->Name());
	EXPECT_EQ(looks.size(), 2u);
	EXPECT_EQ(engine::Random::Next(), 0.125);
}

TEST(Looks, ATimerEndsItsObject) {
	Journey journey({.place = "map", .tips = false});
	Ref<SceneObject> popup = Make("\tComponent_AutoKillTimer\n\t\tSecondsLeftToLive: 2\n");
	// The object has 2 seconds: it must still be there after 1.9 and be gone after 2.1.
	journey.Run(1.9f);
	EXPECT_TRUE(popup);
	journey.Run(0.2f);
	EXPECT_FALSE(popup);
}

TEST(Looks, AMistakeInATemplateIsReportedOnce) {
	Journey journey({.tips = false});
	// Each case is the body of a template with one thing missing or misplaced, and a part of the
	// report that it must cause.
	const std::pair<const char *, const char *> cases[] = {
		{"\tCriticalMassRemoval\n", "without having a removal type set on it."},
		{"\tCriticalMassRemoval\n\t\tm_removalType: ChestParticles\n", "Needed m_objectToRemoveForOptimization"},
		{"\tCriticalMassRemoval\n\t\tm_removalType: OrbFloatingAnim\n", "Needed m_componentToRemoveForOptimization"},
		{"\tRemoveParticlesOnLoadFromSave\n", "did not have ParticlesToRemove"},
		{"\tRemoveParticlesOnLoadFromSave\n\t\tParticlesToRemove: .\n", "did not have DrawnObject Owner"},
		{"\tComponent_Blinker\n", "Blinker Component needs to be attached"},
		{"\tSpawnVisualizer\n", "was not a direct child of a DrawnObject"},
		{"\tobject Art\n\t\tLockedChestTestGraphicSwap\n", "Could not get new chest art!"},
	};
	for (auto [lines, report] : cases) {
		Make(lines);
		// Long enough for many frames, so a component that complained on each of them would give
		// more than the one report allowed below.
		journey.Run(0.3f);
		EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr(report)));
	}
}

} // namespace
