// The self-tests, the probes, and the tools for scenes.

#include "DevScene.h"
#include "board/object/DrawnObject.h"
#include "devtools/probes/DebugAutoTapper.h"
#include "devtools/probes/HwSyncObject_TestBehaviour.h"
#include "devtools/probes/LowFramerateSimulator.h"
#include "devtools/scene_tools/EditorRecords.h"
#include "devtools/scene_tools/Note.h"
#include "devtools/scene_tools/StagingTool_CenterOnGridScript.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Template.h"
#include "engine/graphics/Graphics.h"
#include "engine/random/Random.h"
#include "foundation/assets/PrefabNames.h"
#include "support/DialogFixture.h"
#include "support/Lawn.h"
#include "ui/hud/Component_Lumo_Button_ScrollLock.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <pugixml.hpp>

#include <sstream>

using namespace testing;
using engine::SceneObject;

namespace {

// Counts the shared generator's draws in one frame.
int DrawsInFrame(float seconds) {
	// The value drawn after the frame marks how far the sequence has come. Replaying from the same
	// seed until that value turns up gives the number of draws before it: if the frame drew twice,
	// the mark is the third value and two replayed ones miss it. This relies on the mark not
	// occurring earlier in the sequence. The generator is left reseeded, just past the mark.
	engine::Random::SetSeed(1);
	engine::Engine::Step(seconds);
	double next = engine::Random::Next();
	engine::Random::SetSeed(1);
	int draws = 0;
	while (engine::Random::Next() != next)
		draws++;
	return draws;
}

// The names keep the order in which the object lists its components, which the callers'
// ElementsAre depends on.
std::vector<std::string> ComponentsOf(engine::Ref<SceneObject> object) {
	std::vector<std::string> names;
	for (engine::Component *component : object->Components())
		names.emplace_back(component->Type().name);
	return names;
}

} // namespace

TEST(SelfTests, AllPass) {
	DevScene scene("Dev_SelfTests");
	TakePicture("self-tests");
	Texts lines = scene.log.Take();
	EXPECT_THAT(lines, Contains(HasSubstr("PASSED!")).Times(20));
	EXPECT_THAT(lines, Each(Not(HasSubstr("FAILED"))));
	EXPECT_THAT(lines, Contains(AllOf(HasSubstr("3.1415925"), HasSubstr("\\u3041"))).Times(2));

	// This check is expected to fail. It is called by itself because the scene's own run must show
	// no failure.
	HwSyncObject_TestBehaviour::Test_MiniJson::RunTest_IntKeys();
	EXPECT_THAT(scene.log.Take(), Contains("FAILED: MiniJSON does NOT support int keys."));
	EXPECT_EQ(HwSyncObject_TestBehaviour::Test_Boxing::RunTest_Boxing("text"), 4);
}

TEST(Probes, TheSlowDeviceWastesMoreOrLessUntilItIsNearItsTarget) {
	DevScene scene("Dev_Probes");
	engine::Ref<LowFramerateSimulator> simulator = engine::Scenes::FindFirst<LowFramerateSimulator>();
	// The cases count up from zero, whatever the frames since loading have left here.
	simulator->m_numWasterLoops = 0;
	// Each frame moves the count by 10000 at most: up when the frame was short, down when it was
	// long, and not at all at 0.051 seconds, which is close enough to the target. The first frame
	// would lower it, but it stops at zero.
	const std::pair<float, int> frames[] = {{0.2f, 0},          {1 / 60.0f, 10000}, {1 / 60.0f, 20000},
											{1 / 60.0f, 30000}, {0.051f, 30000},    {0.1f, 20000}};
	for (auto [seconds, loops] : frames) {
		// One loop draws twice. The count is adjusted before the waste of the same frame, so the
		// first short frame already draws 20000 times.
		EXPECT_EQ(DrawsInFrame(seconds), 2 * loops);
		EXPECT_EQ(TextOf("Loops/Value"), engine::ToText(loops));
	}
	// Two frames of 0.05 seconds fall short of 0.12 and three exceed it, so the spikes are three
	// frames apart. A spiking frame does its usual share and sixty more: 61 * 2 * 20000 draws
	// instead of 2 * 20000.
	simulator->m_lagSpikeEveryNSeconds = 0.12f;
	for (int times : {1, 1, 1, 61, 1, 1, 61})
		EXPECT_EQ(DrawsInFrame(0.05f), times * 2 * 20000);
	// Steps of 0.05 seconds are 20 frames a second. The sum of the rounded steps may show a little
	// less.
	scene.Run(0.5f, 0.05f);
	EXPECT_THAT(TextOf("Average/Value"), AnyOf("20.0", "19.9"));
}

TEST(Probes, TheKeyAndTheButtonLoadTheScenesInTurn) {
	DevScene scene("Dev_Probes");
	engine::Scenes::FindFirst<LowFramerateSimulator>()->m_targetFPS = 30;
	EXPECT_EQ(TextOf("Next"), "pictures");
	PressKey(engine::Key('n'));
	EXPECT_EQ(engine::Scenes::Current(), "perftest_pictures");
	EXPECT_EQ(TextOf("Load/Name"), "Time to load pictures:");
	// Loading takes real time, so just the form of the value can be checked.
	EXPECT_THAT(TextOf("Load/Value"), MatchesRegex("[0-9]+ ms"));
	scene.Run(1);
	TakePicture("probes");
	// The first tap leaves the pictures that the key has loaded, and the second comes back to
	// them.
	for (const char *next : {"perftest_empty", "perftest_pictures"}) {
		Tap("Next");
		scene.Run(0.1f);
		EXPECT_EQ(engine::Scenes::Current(), next);
	}
	EXPECT_THAT(scene.Reports(), IsEmpty());
}

TEST(Probes, TheAutoTapperUsesUpAnObjectsTaps) {
	Lawn lawn;
	engine::Ref<DrawnObject> thing = Lawn::PutAt("Lamplighter_Chest", 5, 3);
	lawn.Run(1);
	// More than one tap must be left, or a single tap would pass for a tapper that goes on.
	ASSERT_GT(thing->m_tapsLeft, 1);
	thing->Object()->Add<DebugAutoTapper>()->On = true;
	// The last tap may destroy the object, so the reference is tested before the count is read.
	EXPECT_TRUE(lawn.Wait([&] { return !thing || thing->m_tapsLeft == 0; }, 10));
	EXPECT_THAT(lawn.Reports(), IsEmpty());

	// Without a DrawnObject beside it the tapper reports the lack and removes itself, which
	// empties this reference.
	engine::Ref<DebugAutoTapper> astray = SceneObject::Create("Astray")->Add<DebugAutoTapper>();
	lawn.Run(0.1f);
	EXPECT_FALSE(astray);
	EXPECT_THAT(lawn.Reports(), ElementsAre(HasSubstr("The DebugAutoTapper needs")));
}

TEST(SceneTools, TheScreenshotRunHidesWhatDistractsAndBringsItBack) {
	Journey journey({.place = "Level_Start_2", .tips = false, .isDrawn = true});
	journey.Run(1);
	engine::Ref<InLevel_UIEventHandler> hud = InLevel_UIEventHandler::Instance();
	// The button is shown by hand, so that hiding it and bringing it back can both be seen.
	hud->ScrollLockButton->Object()->SetActive(true);
	// The discovery button is asked for its own flag, the other two for whether they are active
	// together with their parents.
	auto shown = [&] {
		return std::tuple(hud->ScoreLabel->Object()->IsActive(), hud->ScrollLockButton->Object()->IsActive(),
						  hud->DiscoveryHudButtonObj->IsActiveSelf(), engine::Clock::TimeScale());
	};
	auto before = shown();
	EXPECT_THAT(before, FieldsAre(true, true, _, 1));
	// Creating the prefab is enough to start the run.
	engine::Ref<SceneObject> run = engine::Instantiate(PrefabDB::kPrefabName_ScreenshotSetCapture);
	std::string file = engine::Files::DataFolder() + "/screenshot-set.png";
	// The file appears while the screen is still cleared and the clock stands, so the hidden state
	// is checked right here, before another frame runs.
	ASSERT_TRUE(journey.Wait([&] { return engine::Files::Exists(file); }));
	EXPECT_THAT(shown(), FieldsAre(false, false, false, 0));
	TakePicture("screenshot-run");
	journey.Run(0.1f);
	EXPECT_EQ(shown(), before);
	// The run's component has removed itself, while its object stays behind empty.
	EXPECT_THAT(ComponentsOf(run), IsEmpty());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_F(DialogFixture, TheStagingToolSnapsToMiddlesAndCorners) {
	// An odd width puts the middle of a square under the object, an even one a corner, so the same
	// start gives two results. The third case mirrors the second through the origin.
	const struct {
		engine::Vec2 from;
		int wide;
		engine::Vec2 to;
	} cases[] = {{{3, 2}, 1, {3.458f, 1.825f}}, {{3, 2}, 2, {2.857f, 1.694f}}, {{-3, -2}, 2, {-2.857f, -1.694f}}};
	for (auto [from, wide, to] : cases) {
		engine::Ref<SceneObject> object = SceneObject::Create("Staged");
		object->SetPosition({from.x, from.y, 7});
		engine::Ref<StagingTool_CenterOnGridScript> tool = object->Add<StagingTool_CenterOnGridScript>();
		tool->m_tilesWide = wide;
		tool->SnapToGameGrid();
		Run(0.1f);
		// The depth of 7 must come through unchanged, since snapping concerns the plane alone.
		EXPECT_THAT(object->Position(), FieldsAre(FloatNear(to.x, 0.001f), FloatNear(to.y, 0.001f), 7));
		EXPECT_FALSE(tool);
	}
}

TEST_F(DialogFixture, ANoteComesBackFromItsXml) {
	engine::Ref<Note> note = SceneObject::Create("Gate")->Add<Note>(), copy = SceneObject::Create("Other")->Add<Note>();
	// The text holds the mark that ends a CDATA section, a tag, and blanks at both ends, each of
	// which careless writing or reading would lose or break.
	note->text = " Mind ]]> the <gap> ";
	note->tags = {"art", "later"};
	note->expanded = false;
	note->scrollPos = {1, 2.5f};
	note->managerScrollPos = {3, 4};
	pugi::xml_document written, read;
	// The height is overwritten with something that is no number. The copy must then keep the 60
	// it had before reading.
	note->GetNode(written).attribute("height") = "tall";
	std::ostringstream xml;
	written.save(xml);
	EXPECT_THAT(xml.str(),
				HasSubstr(R"( expanded="False" height="tall" icon="" lockHeight="False" managerHeight="45")"));

	ASSERT_TRUE(read.load_string(xml.str().c_str()));
	copy->height = 60;
	copy->SetNode(read.child("Note"));
	EXPECT_EQ(std::tie(copy->text, copy->tags, copy->expanded, copy->scrollPos, copy->managerScrollPos),
			  std::tie(note->text, note->tags, note->expanded, note->scrollPos, note->managerScrollPos));
	EXPECT_EQ(copy->tagsStr, "art; later");
	EXPECT_EQ(copy->height, 60);
	// The identity stays with each note and isn't taken from the XML.
	EXPECT_NE(copy->instanceID(), note->instanceID());
	// An empty attribute gives one empty tag, not an empty list.
	read.child("Note").attribute("tags") = "";
	copy->SetNode(read.child("Note"));
	EXPECT_THAT(copy->tags, ElementsAre(""));
}

TEST_F(DialogFixture, WhatIsMeantForAnEditorLeavesAPlayingScene) {
	// The first disabler is given the object whose Note it removes. The second has no list, and so
	// causes the complaint expected at the end.
	AddTemplates("template Leftovers\n"
				 "\tEditorComponentDisabler\n\t\tm_componentsToDisable: Noted\n"
				 "\tnew EditorComponentDisabler\n"
				 "\tHideInHierarchy\n\t\tsprites: Sprites\n"
				 "\tHwEventCorvaDebug\n\tKeyObjectDebugTool\n"
				 "\tobject Noted\n\t\tNote\n"
				 "\tobject Sprites\n"
				 "\tobject Chooser\n\t\tUIDebugChooseProfile\n"
				 "\tobject Switcher\n\t\tUIDebugPictoloom\n"
				 "\tobject Tester\n\t\tUIDebugLevelTestTool\n");
	// It has to stand before the template is instantiated, because the tools act and report during
	// that call.
	Errors errors;
	engine::Ref<SceneObject> leftovers = engine::Instantiate("Leftovers");
	// The level tester's object is gone and the other two are inactive as soon as the call
	// returns. The components are compared after a short run, once their removal has taken effect.
	EXPECT_FALSE(leftovers->Find("Tester"));
	EXPECT_FALSE(leftovers->Find("Chooser")->IsActive() || leftovers->Find("Switcher")->IsActive());
	Run(0.1f);
	EXPECT_THAT(ComponentsOf(leftovers), ElementsAre("HideInHierarchy", "KeyObjectDebugTool"));
	EXPECT_THAT(ComponentsOf(leftovers->Find("Noted")), IsEmpty());
	EXPECT_THAT(ComponentsOf(leftovers->Find("Sprites")), ElementsAre("HiddenInHierarchy"));
	EXPECT_THAT(errors.All(), ElementsAre("disabling profile switcher",
										  EndsWith("EditorComponentDisabler had no component to disable.")));
}
