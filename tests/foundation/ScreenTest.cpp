// The interface's place on the screen and in the world, and labels that count.

#include "FoundationTest.h"

#include "engine/core/Template.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/widgets/Label.h"
#include "ui/GuiManager.h"
#include "world/camera/CameraManager.h"

using engine::Rect;
using engine::Ref;
using engine::SceneObject;
using engine::Vec3;
using testing::ElementsAre;

namespace {

// The two cameras see different layers at different scales. The world camera stands away from the
// origin, so a mix-up of the two spaces can't give the right numbers by chance.
constexpr const char *SCENES = R"(
scene Level
	object Board
		position: 5, 2, -10
		Camera
			size: 3
			layers: World
	object Interface
		UIRoot
		object Eye
			Camera
				size: 1
				layers: Interface
				order: 1
		object Button
			position: 300, -200
			Label
		object Backdrop
			Widget
scene Empty
	object Nothing
)";

struct ScreenTest : FoundationTest {
	ScreenTest() {
		engine::TemplateFile file(SCENES, "test.txt");
		for (auto &entry : file.Entries())
			engine::Resources::Add(entry.kind, file.Read(entry.name));
		// The expected numbers below rest on this size: twice as wide as high, with its centre at
		// 720, 360.
		engine::Screen::SetSize(1440, 720);
		Load("Level");
	}
	static void Load(const char *scene) {
		engine::Scenes::Load(scene);
		engine::Engine::Steps(2);
	}
};

// Depth isn't compared.
void ExpectNear(Vec3 a, Vec3 b) {
	EXPECT_NEAR(a.x, b.x, 0.01);
	EXPECT_NEAR(a.y, b.y, 0.01);
}

TEST_F(ScreenTest, FindsTheWorldUnderTheInterface) {
	Ref<SceneObject> button = engine::Scenes::Find("Interface/Button");
	// 1440 units are 720 pixels high.
	Vec3 pixel(720 + 150, 360 - 100);
	// The button is at 300, -200 and two units make a pixel, so it is 150 pixels right of the
	// centre and 100 below it. Screen y grows upwards, hence the minus.
	ExpectNear(GuiManager::UICamera()->WorldToScreen(button->Position()), pixel);
	// The converted place must appear through the world camera at the pixel where the interface
	// camera shows the button.
	ExpectNear(CameraManager::Camera()->WorldToScreen(GuiManager::GetWorldPositionOfGUI(button)), pixel);
	ExpectNear(GuiManager::GetScreenCenterInWorldSpace(), {5, 2});

	// The last two ratios are the far edges, not a size: the width is (0.5 - 0.25) * 1440 = 360.
	// The height, (0.999 - 0.1) * 720 = 647.28, becomes whole.
	EXPECT_EQ(GuiManager::GetScreenSpaceRectByRatio(0.25f, 0.1f, 0.5f, 0.999f), (Rect{360, 72, 360, 647}));
	// The left edge is (1440 - 401) / 2 = 519.5, cut to 519. A height above that of the screen is
	// kept, but its edge stops at 0 instead of going to -140.
	EXPECT_EQ(GuiManager::GetScreenSpaceRectOfSize(401, 1000), (Rect{519, 0, 401, 1000}));
	// A camera of size 3 sees 3 units up and down and, at this shape, 6 to each side. The
	// rectangle starts at the upper left, so its height is negative.
	Rect world = GuiManager::GetWorldSpaceRectOfScreenByRatio(0, 0, 1, 1);
	ExpectNear({world.x, world.y}, {5 - 6, 2 + 3});
	ExpectNear({world.width, world.height}, {12, -6});

	Ref<engine::Widget> backdrop = engine::Scenes::Find("Interface/Backdrop")->Get<engine::Widget>();
	button->Get<engine::Widget>()->SetSize({400, 100});
	GuiManager::StretchBackdropSpriteAcrossScreen(backdrop, button);
	// The backdrop ends up 10 units larger than the button's 400 by 100 in each direction.
	EXPECT_NEAR(backdrop->Width(), 410, 0.1);
	EXPECT_NEAR(backdrop->Height(), 110, 0.1);
}

TEST_F(ScreenTest, FollowsSceneChanges) {
	Ref<SceneObject> root = GuiManager::UIRoot();
	Ref<engine::Camera> camera = GuiManager::UICamera();
	// The same scene again brings new objects, so what was found in the first one must not be
	// handed out any more.
	Load("Level");
	EXPECT_TRUE(GuiManager::UIRoot() && GuiManager::UICamera());
	EXPECT_FALSE(GuiManager::UIRoot() == root || GuiManager::UICamera() == camera);
	EXPECT_THAT(Reports(), ElementsAre());
	Load("Empty");
	// One question makes two reports, since the camera is looked for under a root that is missing
	// too.
	EXPECT_FALSE(GuiManager::UICamera());
	EXPECT_THAT(Reports(),
				ElementsAre("An instance of UIRoot is needed in the scene, but there is none.",
							"An instance of Camera under UIRoot is needed in the scene, but there is none."));
}

TEST_F(ScreenTest, LabelsCountTowardsTheirTarget) {
	Ref<GuiManager> manager = SceneObject::Create("Manager")->Add<GuiManager>();
	Ref<engine::Label> label = engine::Scenes::Find("Interface/Button")->Get<engine::Label>();
	// What is shown on the way from one number to another.
	auto count = [&](const char *from, int to, auto... how) {
		// Each turn is one update, and the loop ends when an update returns false. The limit stops
		// a count that never arrives. The optional last argument sets how large the steps are.
		std::vector<std::string> shown;
		label->SetText(from);
		while (shown.size() < 1000 && manager->UpdateUINumberIncrementally(label, to, "Points", how...))
			shown.push_back(label->Text());
		return shown;
	};
	std::vector<std::string> up = count("0", 1000);
	// By default a step is a 25th of the way, here 40. The update that reaches the target still
	// returns true, so the target is the last text shown.
	EXPECT_EQ(up.front() + " " + up.back(), "40 1,000");
	// Each step is the rest divided by 2, cut to a whole number but at least 1: 125 - 62 = 63,
	// then 63 - 31 = 32, and at the end 1 - 1 = 0.
	EXPECT_THAT(count("1,000", 0, 2), ElementsAre("500", "250", "125", "63", "32", "16", "8", "4", "2", "1", "0"));
	// True halves the distance like the 2 above; false takes the 25th part, 1000 - 40 = 960.
	EXPECT_EQ(count("1,000", 0, true).front(), "500");
	EXPECT_EQ(count("1,000", 0, false).front(), "960");
	// A 25th of 1 is cut to 0, so only the least step of 1 gets the label to its target.
	EXPECT_THAT(count("3", 4), ElementsAre("4"));
	EXPECT_THAT(Reports(), ElementsAre());
	// A text that is no number stops the count at the first update, so nothing is shown and the
	// report comes once.
	EXPECT_THAT(count("many", 4, true), ElementsAre());
	EXPECT_THAT(Reports(), ElementsAre("Error : Error trying to convert Points number label to an int: many"));
}

} // namespace
