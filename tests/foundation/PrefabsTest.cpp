// Templates by name, pools, scene managers, listeners, and the report of a problem.

#include "FoundationTest.h"

#include "devtools/DevMessage.h"
#include "engine/core/Description.h"
#include "engine/graphics/Sprite.h"
#include "engine/log/CrashReporter.h"
#include "engine/text/Strings.h"
#include "foundation/Singleton.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/assets/PrefabRef.h"
#include "foundation/collections/EventBroadcaster.h"
#include "foundation/collections/ObjectPool.h"
#include "ui/GuiManager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Template;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

class KeeperForTest : public Singleton<KeeperForTest> {
public:
	static void Describe(engine::Description<KeeperForTest> &) {}
};
// The scenes below name this component in their text, so it has to be registered under its name.
REGISTER_COMPONENT(KeeperForTest)

struct PrefabsTest : FoundationTest {
	PrefabsTest() {
		// One template and three scenes: Camp and Level each have a keeper, under differently
		// named objects, and Sea has none. Each entry is stored under its own kind.
		engine::TemplateFile file("template Egg\n\tobject Shell\n"
								  "scene Camp\n\tobject Keeper\n\t\tKeeperForTest\n"
								  "scene Level\n\tobject Other\n\t\tKeeperForTest\nscene Sea\n\tobject Water\n",
								  "test.txt");
		for (auto &entry : file.Entries())
			engine::Resources::Add(entry.kind, file.Read(entry.name));
	}
	// The table is static, so prefabs left in it would be found by the next test.
	~PrefabsTest() override { PrefabDB::NameToPrefabMap.Clear(); }
};

TEST_F(PrefabsTest, AreFoundOnceAndKept) {
	EXPECT_TRUE(PrefabDB::PrefabExists("Egg"));
	// PrefabExists only looks: it finds the egg without putting it into the table, which GetPrefab
	// does.
	EXPECT_TRUE(PrefabDB::NameToPrefabMap.IsEmpty());
	Ref<Template> egg = PrefabDB::GetPrefab("Egg");
	ASSERT_TRUE(egg);
	EXPECT_EQ(PrefabDB::NameToPrefabMap["Egg"], egg);
	// From now on it comes out of the table.
	engine::Resources::Add("template", std::make_unique<Template>("Egg2"));
	// Another template is put under the old name. Getting Egg2 back for Egg proves that the table
	// is asked before the resources.
	PrefabDB::NameToPrefabMap.Set("Egg", PrefabDB::GetPrefab("Egg2"));
	EXPECT_EQ(PrefabDB::GetPrefab("Egg")->Name(), "Egg2");
	EXPECT_THAT(Reports(), ElementsAre());

	// A failed search isn't remembered, so asking twice reports twice. PrefabExists and an empty
	// PrefabRef stay silent, which leaves two reports for the four questions.
	PrefabRef unknown("../Egg");
	EXPECT_FALSE(unknown.Prefab());
	EXPECT_FALSE(unknown.Prefab());
	EXPECT_FALSE(PrefabDB::PrefabExists("../Egg"));
	EXPECT_FALSE(PrefabRef().Prefab());
	const char *report = "Error : Could not find a prefab to load with the name [../Egg]";
	EXPECT_THAT(Reports(), ElementsAre(report, report));
}

TEST_F(PrefabsTest, ComeBackInsideTheCallWhenBuiltIn) {
	int answers = 0;
	// The callback has run by the time the call returns, so the count can be checked on the next
	// line without a step.
	PrefabDB::GetPrefabAsync<Template>("Egg", [&](Ref<Template> egg) { answers += bool(egg); });
	EXPECT_EQ(answers, 1);
	EXPECT_TRUE(PrefabDB::NameToPrefabMap.ContainsKey("Egg"));
	// The callback still comes when a name is missing. It gets the one prefab that was found, so
	// answers goes from 1 to 2, and Stone is reported.
	PrefabDB::GetPrefabsAsync<Template>({"Egg", "Stone"}, [&](const auto &found) { answers += int(found.size()); });
	EXPECT_EQ(answers, 2);
	// A template called Egg exists, but no sprite does. The callback gets null and adds 1, and the
	// report reads as if the name were unknown.
	PrefabDB::GetPrefabAsync<engine::Sprite>("Egg", [&](Ref<engine::Sprite> none) { answers += !none; });
	EXPECT_EQ(answers, 3);
	EXPECT_THAT(Reports(),
				ElementsAre("Error : Could not find a prefab to load with the name [Stone] in a 'Resources' folder.",
							"Error : Could not find a prefab to load with the name [Egg] in a 'Resources' folder."));
	EXPECT_STREQ(PrefabDB::kPrefabNames_FallenStars[5], "Fallen_Star_0");
}

TEST_F(PrefabsTest, PoolsGrowWhenEmpty) {
	Ref<SceneObject> container = SceneObject::Create("Idle");
	// The pool fills the container with 16 objects before the first request.
	ObjectPool pool(container, PrefabDB::GetPrefab("Egg"), 16);
	EXPECT_EQ(container->ChildCount(), 16u);
	Ref<SceneObject> first = pool.Request();
	EXPECT_TRUE(first->IsActive());
	// The first request took one object and these 16 take the 15 that are left and one more, so
	// the pool has to make a seventeenth. Objects handed out remain children of the container,
	// which is why the count is 17 and not 1.
	for (int i = 1; i < 17; i++)
		EXPECT_FALSE(pool.Request() == first);
	EXPECT_EQ(container->ChildCount(), 17u);
	pool.Return(first);
	EXPECT_FALSE(first->IsActive());
	// All others are still out, so the one just returned has to come back instead of a new one.
	EXPECT_EQ(pool.Request(), first);
}

TEST_F(PrefabsTest, ASceneHasItsOwnManager) {
	auto load = [](const char *scene) {
		engine::Scenes::Load(scene);
		engine::Engine::Steps(2);
	};
	load("Camp");
	EXPECT_EQ(KeeperForTest::Instance()->Name(), "Keeper");
	load("Level");
	EXPECT_EQ(KeeperForTest::Instance()->Name(), "Other");
	load("Sea");
	// Exists asks quietly, while Instance reports when there is none. The empty check between the
	// two shows which of them made the report.
	EXPECT_FALSE(KeeperForTest::Exists());
	EXPECT_THAT(Reports(), ElementsAre());
	EXPECT_FALSE(KeeperForTest::Instance());
	EXPECT_THAT(Reports(), ElementsAre("An instance of KeeperForTest is needed in the scene, but there is none."));
}

struct Store : IListenable<std::string> {
	EventBroadcaster<std::string> broadcaster;
	EventBroadcaster<std::string> &Broadcaster() override { return broadcaster; }
};

struct Ear : engine::Referable {
	std::string heard;
	std::function<void()> act = [] {};
	// The cast throws unless the data is exactly an int, so these listeners can only be fired with
	// ints. The text is noted before act runs, so an ear that removes itself has already heard
	// this round.
	void Hear(const std::string &key, const std::any &data) {
		heard += key + std::to_string(std::any_cast<int>(data));
		act();
	}
};

TEST_F(PrefabsTest, ListenersMayLeaveWhileTheirKeyFires) {
	using namespace ListenableExtensions;
	Store store;
	Ear ears[4];
	// Each ear is added twice but later hears each firing once: a second listener equal to the
	// first doesn't count.
	for (Ear &ear : ears) {
		AddListener(store, "gems", {&ear, &Ear::Hear});
		AddListener(store, "gems", {&ear, &Ear::Hear});
	}
	// The second ear removes itself and the third while the key is firing. The third hasn't had
	// its turn yet and must not be called any more, so it hears nothing, while the fourth must not
	// be skipped.
	ears[1].act = [&] {
		RemoveListener(store, "gems", {&ears[1], &Ear::Hear});
		RemoveListener(store, "gems", {&ears[2], &Ear::Hear});
	};
	FireListeners(store, "gems", 5);
	// Nobody listens to this key, so 6 turns up in no ear.
	FireListeners(store, "eggs", 6);
	FireListeners(store, "gems", 7);
	EXPECT_EQ(ears[0].heard + " " + ears[1].heard + " " + ears[2].heard + " " + ears[3].heard,
			  "gems5gems7 gems5  gems5gems7");
	ResetListeners(store);
	FireListeners(store, "gems", 8);
	EXPECT_EQ(ears[0].heard, "gems5gems7");
}

// Inlining would merge this function into the test, and its name could no longer stand at the top
// of the stack. The same holds for the two below.
[[gnu::noinline]] void BreakTheEgg() {
	GuiManager::ErrorMessage("x");
}
[[gnu::noinline]] void ThrowTheEgg() {
	throw engine::Exception("broken");
}
[[gnu::noinline]] void MissTheEgg() {
	GuiManager::ErrorMessage(std::out_of_range("missing"));
}

TEST_F(PrefabsTest, ReportsNameTheirCaller) {
	BreakTheEgg();
	// The newest record is the last one, so it is looked at before the next report is made.
	const auto &record = engine::CrashReporter::Records().back();
	EXPECT_EQ(record.name + " " + record.reason, "Error x");
	EXPECT_THAT(record.stack, StartsWith("(anonymous namespace)::BreakTheEgg()\n"));
	try {
		ThrowTheEgg();
	} catch (const std::exception &e) {
		// The second text appears neither in the record nor in the log line checked at the end.
		GuiManager::ErrorMessage(e, "goes nowhere");
	}
	const auto &thrown = engine::CrashReporter::Records().back();
	EXPECT_EQ(thrown.name + " " + thrown.reason, "Exception broken");
	// The stack names the function that threw, not the test that caught and reported it:
	// engine::Exception brings its stack along.
	EXPECT_THAT(thrown.stack, StartsWith("(anonymous namespace)::ThrowTheEgg()\n"));
	// Others carry no stack, so it is that of the report.
	MissTheEgg();
	const auto &missed = engine::CrashReporter::Records().back();
	EXPECT_EQ(missed.name + " " + missed.reason, "out_of_range missing");
	EXPECT_THAT(missed.stack, StartsWith("(anonymous namespace)::MissTheEgg()\n"));
	EXPECT_THAT(Reports(), ElementsAre("Error : x", "Exception: broken", "out_of_range: missing"));
}

TEST_F(PrefabsTest, DevelopersReadWhatWentWrongAndWhere) {
	engine::Exception broken("broken");
	EXPECT_EQ(DevMessage("note").Message(), "note");
	// Without further text the message is the bare reason. With text, as in the next line, the
	// kind of exception goes in front and the text follows after an empty line.
	EXPECT_EQ(DevMessage(broken, "", false).Message(), "broken");
	EXPECT_EQ(DevMessage(broken, "the egg", false), DevMessage("Exception: broken\n\nthe egg"));
	// With true the stack is added behind the text, so the name of this test must be found in it.
	std::string traced = DevMessage("note", true).Message();
	EXPECT_TRUE(traced.starts_with("note") && engine::Contains(traced, "DevelopersReadWhatWentWrongAndWhere"))
		<< traced;
}

} // namespace
