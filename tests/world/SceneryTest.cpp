// The long map from end to end: its places, its layers of sea and clouds, and the room that the panel leaves.

#include "OnTheMap.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Screen.h"
#include "engine/text/Format.h"
#include "engine/widgets/Widget.h"
#include "level/land/Component_FilledWithDeath.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/ParallaxLayer.h"
#include "world/map/WorldMap_PlaceZ.h"

#include <gmock/gmock.h>

using namespace OnTheMap;
using engine::Ref;
using engine::SceneObject;
using engine::Vec3;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// The parameter is the width of a window that is 720 high.
class LongMap : public testing::TestWithParam<int> {
protected:
	static void TakePictures(const char *name) {
		// The picture check is part of the loop's condition, so without pictures the camera
		// doesn't move at all. With them it makes ten stops, from x 0 to 76.5, and LookAt holds
		// those beyond the map's bounds at the edge.
		for (int i = 0; ArePicturesWanted() && i < 10; i++) {
			LookAt(float(i) * 8.5f);
			TakePicture(engine::Format("{0}-{1}", name, i));
		}
	}

	Journey journey{{.place = "map", .width = GetParam(), .tips = false}};
};
// At a height of 720 these widths make windows of 4:3, 16:9 and 7:3, so each LongMap test runs
// from narrow to very wide.
INSTANTIATE_TEST_SUITE_P(Windows, LongMap, testing::Values(960, 1280, 1680));

TEST_P(LongMap, ThePanelNeverCoversTheIslandItTellsOf) {
	TakePictures("new");
	WinAllBefore("");
	journey.LeaveForMap();
	TakePictures("finished");
	ASSERT_TRUE(Place("Level_Isles_2"));
	for (const Ref<WorldMapLocation> &place : Map().worldMapLocations) {
		SCOPED_TRACE(place->m_levelID);
		// LookAt clamps to the camera's bounds, so an island near either end of the map stands off
		// centre. That is why both of its edges are checked below.
		LookAt(place->m_originalPosition.x);
		Tap(place->Object()->Find("Touch/Island"));
		journey.Run(2);
		ASSERT_TRUE(Hud().LevelInfoPanelScript->IsShowingFor(place->ActiveLevelID()));
		if (place->IsCamp() || place->IsSecret() || place->HasChallengeLevel())
			TakePicture("panel-" + place->m_levelID);
		Ref<engine::Widget> panel = Hud().LevelInfoPanelScript->Get<engine::Widget>();
		// The panel's left edge is taken as a quarter of the widget's width left of its object: an
		// object at 1000 with a width of 800 gives 800. The island's right edge must lie before
		// that, and its left edge inside the window.
		float panelLeft = OnScreen(panel->Object()).x - float(panel->Width()) / 4;
		engine::Bounds island = place->Object()->Find("Island")->Get<engine::Renderer>()->WorldBounds();
		EXPECT_LT(engine::Camera::Main()->WorldToScreen(island.max).x, panelLeft);
		EXPECT_GT(engine::Camera::Main()->WorldToScreen(island.min).x, 0);
		// Closed before the next round, so that the next island is tapped on a map without a
		// panel.
		Tap("LevelInfo/Close");
		journey.Run(0.3f);
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(MapPlaces, OpenWhereverTheirIslandIsTappedAndLetTheMapBeDragged) {
	Journey journey({.place = "map", .tips = false});
	WinAllBefore("");
	journey.LeaveForMap();
	Component_Lumo_LevelInfoPanel &panel = *Hud().LevelInfoPanelScript;
	auto pixel = [](Vec3 place) { return engine::Camera::Main()->WorldToScreen(place).XY(); };
	// Gives the level whose panel the tap opened, or an empty string if none did. Hiding the panel
	// and waiting 0.7 seconds starts each tap afresh; otherwise a quick second tap on the same
	// island would enter its level.
	auto tap = [&](Vec3 place) {
		LookAt(place.x);
		// The pixel is worked out only after LookAt has moved the camera, since the same place
		// lies elsewhere on the screen before.
		TapAt(pixel(place));
		std::string opened = panel.GetCurrentLevelID();
		panel.Transitioner->Hide();
		journey.Run(0.7f);
		return opened;
	};
	constexpr Vec3 WEST{-1.4f, -0.1f}, EAST{1.4f, -0.1f}, NAME{0.8f, -0.3f}, STARS{-0.3f, -0.62f}, LANDMARK{0.8f, 0.9f};
	for (const char *level : {"Level_Start_2", "Level_Home", "Level_Grove_7"})
		for (Vec3 point : {WEST, EAST, NAME, STARS, LANDMARK})
			EXPECT_EQ(tap(Place(level)->m_originalPosition + point), level) << point.x;
	EXPECT_EQ(tap(Place("Level_Secret_1")->m_originalPosition + Vec3(-0.5f, -0.2f)), "Level_Secret_1");

	// Where two islands overlap, the nearer sign counts.
	Vec3 place = Place("Level_Start_2")->m_originalPosition;
	// The two signs are now 2 apart, with the middle at 1. A tap at 0.7 is 0.7 from the first and
	// 1.3 from the second; a tap at 1.3 is the other way round.
	Place("Level_Start_3")->Object()->SetPosition(place + Vec3(2, 0));
	EXPECT_EQ(tap(place + Vec3(0.7f, 0)), "Level_Start_2");
	EXPECT_EQ(tap(place + Vec3(1.3f, 0)), "Level_Start_3");

	LookAt(place.x + 3);
	float before = CameraManager::Instance->X();
	// The drag begins on an island, so it also shows that dragging doesn't count as a tap there.
	// Pulling the map 240 to the right takes the camera to the left.
	DragFromTo(pixel(place), pixel(place) + engine::Vec2(240, 0));
	journey.Run(0.5f);
	EXPECT_LT(CameraManager::Instance->X(), before - 1.5f);
	EXPECT_EQ(panel.GetCurrentLevelID(), "");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_P(LongMap, SeaAndCloudsShowNoGapAndNoJump) {
	constexpr float STEP = 0.25f, PIECE = ParallaxLayer::k_wrapBuffer;
	Ref<CameraManager> camera = CameraManager::Instance;
	for (const char *name : {"Land/FarSea", "Land/Clouds"}) {
		Ref<SceneObject> layer = engine::Scenes::Find(name);
		LookAt(camera->bounds.min.x);
		while (camera->X() + STEP < camera->bounds.max.x) {
			// The bounds before the step are matched by index with those after it, so the children
			// must keep their order and number.
			std::vector<engine::Bounds> before;
			for (size_t i = 0; i < layer->ChildCount(); i++)
				before.push_back(engine::WorldBoundsBelow(*layer->Child(i)));
			camera->CenterAt(camera->X() + STEP, 0);
			journey.Run(Journey::FRAME);
			engine::Bounds view = engine::Camera::Main()->View();
			auto isSeen = [&](engine::Bounds b) { return b.max.x > view.min.x && b.min.x < view.max.x; };
			float covered = 0;
			for (size_t i = 0; i < layer->ChildCount(); i++) {
				engine::Bounds now = engine::WorldBoundsBelow(*layer->Child(i));
				// A step moves the camera by 0.25, so a child that has moved more than half a
				// piece was put round to the other end. That may happen only while both its old
				// and its new place are out of view.
				if (std::abs(now.Center().x - before[i].Center().x) > PIECE / 2)
					ASSERT_FALSE(isSeen(before[i]) || isSeen(now)) << name << " at " << camera->X();
				float x = layer->Child(i)->Position().x;
				// Adds the part of the view that this child fills. With a view from 10 to 30 and
				// pieces 20 wide, one centred at 15 gives 15 and one at 35 gives 5, together the
				// full 20. Children out of view add 0.
				covered += std::max(0.0f, std::min(x + PIECE / 2, view.max.x) - std::max(x - PIECE / 2, view.min.x));
			}
			ASSERT_NEAR(covered, view.max.x - view.min.x, 0.01f) << name << " at " << camera->X();
		}
	}
}

TEST(Scenery, TheRoadRunsToTheRightAndATrophyLeavesItsIsland) {
	Journey journey({.place = "map", .tips = false});
	WinAllBefore("Level_Grasslands_4");
	journey.LeaveForMap();
	// The comparison holds both ways: what a place unlocks lies to its right, except a camp, which
	// must not.
	for (const Ref<WorldMapLocation> &place : Map().worldMapLocations)
		for (const Ref<WorldMapLocation> &next : place->m_unlockList)
			EXPECT_EQ(next->m_originalPosition.x > place->m_originalPosition.x, !next->IsCamp()) << next->m_levelID;
	Ref<WorldMapLocation> challenge = Place("Level_Grasslands_4");
	EXPECT_TRUE(IsShown("Level_Grasslands_4/ChallengeTrophy_0"));
	EXPECT_FALSE(challenge->MainIcon->IsActive());
	EXPECT_TRUE(challenge->Island->IsActive());
	EXPECT_TRUE(Place("Level_Grasslands_5")->Island->Get<Component_FilledWithDeath>());
	LookAt(29);
	TakePicture("challenge");

	WinAllBefore("");
	EXPECT_EQ(LevelDataManager::TotalLevelStarsEarned, LevelDataManager::TotalLevelStarsPossible);
}

// A layer at the origin of the map's own, with children at these places beside it.
Ref<ParallaxLayer> MakeLayer(std::vector<Vec3> children) {
	Ref<SceneObject> object = SceneObject::Create("Layer");
	for (Vec3 place : children)
		SceneObject::Create("Child", object)->SetLocalPosition(place);
	// The fields are set after the component is added and still count: the next test takes the
	// origin away even later, and the layer reports it as missing.
	Ref<ParallaxLayer> layer = object->Add<ParallaxLayer>();
	layer->m_cameraOriginPoint = engine::Scenes::Find("Land/Origin");
	layer->m_wrapX = true;
	return layer;
}

TEST(Parallax, LayersFollowTheCameraOrRunAgainstIt) {
	Journey journey({.place = "map", .tips = false});
	float origin = engine::Scenes::Find("Land/Origin")->Position().x;
	Ref<ParallaxLayer> empty = MakeLayer({}), lost = MakeLayer({});
	lost->m_cameraOriginPoint = nullptr;
	LookAt(origin + 8);
	// The camera is 8 past the origin. The sea has gone a quarter of that way with it, the clouds
	// a quarter against it: for an origin of 10 they stand at 12 and 8.
	EXPECT_NEAR(engine::Scenes::Find("Land/FarSea")->Position().x, origin + 2, 0.001f);
	EXPECT_NEAR(engine::Scenes::Find("Land/Clouds")->Position().x, origin - 2, 0.001f);
	// A layer without children switches its wrapping off, and one without an origin removes
	// itself, which empties the Ref.
	EXPECT_FALSE(empty->m_wrapX);
	EXPECT_FALSE(lost);
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("Parallax Layer's Origin Point is not set. (Layer)")));
}

TEST(Parallax, ChildrenComeRoundByWholeBoxesWhileTheRegionAllows) {
	Journey journey({.place = "map", .tips = false});
	LookAt(30);
	// The box is 32 wide and 12 high, so it reaches from 14 to 46, and from 15.41 to 27.41.
	struct {
		// From 13 one box of 32 leads to 45. From -26 it takes two, by way of 6 to 38, and from a
		// height of 2 two boxes of 12 lead to 26.
		Vec3 from, to;
		// The region judges where the child would land, not where it is. Landing on its border is
		// refused: 45 with a right limit of 45, and 15 with a left limit of 15. With limits of 20
		// and 46 the child at 13 may go to 45.
		float regionLeft = -100, regionRight = 100;
	} cases[] = {{{13, 20, 0}, {45, 20, 0}},         {{-26, 20, 0}, {38, 20, 0}},
				 {{47, 28, 0}, {15, 16, 0}},         {{30, 2, 0}, {30, 26, 0}},
				 {{13, 20, 0}, {13, 20, 0}, 0, 45},  {{13, 20, 0}, {45, 20, 0}, 20, 46},
				 {{47, 20, 0}, {47, 20, 0}, 15, 100}};
	for (auto &c : cases) {
		Ref<ParallaxLayer> layer = MakeLayer({{0, 20, 0}, {20, 20, 0}});
		layer->m_wrapY = layer->m_limitWrappingToRegionX = true;
		layer->m_wrapLimitLeft = c.regionLeft;
		layer->m_wrapLimitRight = c.regionRight;
		// One frame passes with the children where they were made; the next, after the move, has
		// to bring the child round.
		journey.Run(Journey::FRAME);
		layer->Object()->Child(0)->SetPosition(c.from);
		journey.Run(Journey::FRAME);
		EXPECT_LT(engine::Distance(layer->Object()->Child(0)->Position().XY(), c.to.XY()), 0.001f) << c.from.x;
	}
}

TEST(Parallax, DepthByHeightIsAnAidThatTheGameSwitchesOff) {
	Journey journey({.place = "map", .tips = false});
	Ref<WorldMap_PlaceZ> aid = SceneObject::Create("Tree")->Add<WorldMap_PlaceZ>();
	aid->Object()->SetPosition({3, 32, 9});
	journey.Run(0.1f);
	// The component has switched itself off and left the depth at 9. Calling PlaceByHeight by hand
	// works all the same.
	EXPECT_FALSE(aid->Enabled());
	EXPECT_EQ(aid->Z(), 9);
	aid->PlaceByHeight();
	EXPECT_FLOAT_EQ(aid->Z(), 2);
	aid->InvertSort = true;
	aid->AdditionalZPush = 0.25f;
	aid->PlaceByHeight();
	EXPECT_FLOAT_EQ(aid->Z(), -0.75f);
}

} // namespace
