// Every button of both HUDs has a place, and the places have room on every screen.

#include "support/Journey.h"

#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <gmock/gmock.h>

#include <set>

using engine::Ref;
using engine::SceneObject;
using engine::Widget;

namespace {

using Objects = std::vector<Ref<SceneObject>>;

// What stands in the corners without a place. Nothing may lie over these either.
const std::set<std::string> CORNERS = {"Points",      "Goals",      "Purse", "StarTally", "Exit",
									   "ExitToWorld", "ScrollLock", "Stars", "Camp"};
// The panels and menus with buttons that may pass over the places. Any other button on a HUD needs a place.
const std::set<std::string> PASSING = {"ToWinPanel", "GoalPanel", "FogPanel", "LandPanel",
									   "Win",        "TakeHome",  "LevelInfo"};

// An area of the screen, in pixels.
struct Area {
	std::string name;
	engine::Vec2 min, max;

	// Rounding and soft edges get a pixel.
	bool Holds(const Area &other) const {
		return other.min.x >= min.x - 1 && other.min.y >= min.y - 1 && other.max.x <= max.x + 1 &&
			   other.max.y <= max.y + 1;
	}
	bool Overlaps(const Area &other) const {
		return other.min.x < max.x - 1 && other.min.y < max.y - 1 && other.max.x > min.x + 1 && other.max.y > min.y + 1;
	}
};

Area AreaOf(Ref<Widget> widget) {
	Ref<engine::Camera> camera = engine::Scenes::Find("Interface/Camera")->Get<engine::Camera>();
	engine::Bounds bounds = widget->WorldBounds();
	return {widget->Object()->Parent()->Name() + "/" + widget->Name(), camera->WorldToScreen(bounds.min).XY(),
			camera->WorldToScreen(bounds.max).XY()};
}

bool IsPlace(const SceneObject &object) {
	return object.Name().starts_with("Place_");
}

Objects OnTheHud() {
	Objects all;
	for (const char *panel : {"Interface/HUD", "Interface/ObjectInfoBar"})
		for (size_t i = 0; i < engine::Scenes::Find(panel)->ChildCount(); i++)
			all.push_back(engine::Scenes::Find(panel)->Child(i));
	return all;
}

// All that is drawn or touched on and below the object, shown or not, but for what may pass over other places.
void AddAreas(Ref<SceneObject> object, std::vector<Area> &areas) {
	for (const char *word : {"Arrow", "Bubble", "Rays", "Popup"})
		if (engine::Contains(object->Name(), word))
			return;
	if (Ref<engine::Anchor> anchor = object->Get<engine::Anchor>())
		anchor->UpdateAnchors();
	// Labels don't count, for their boxes are wider than their words.
	if (object->Get<Widget>() && (object->Get<engine::UISprite>() || object->Get<engine::Button>()))
		areas.push_back(AreaOf(object->Get<Widget>()));
	for (size_t i = 0; i < object->ChildCount(); i++)
		AddAreas(object->Child(i), areas);
}

void CheckLayout(size_t placesExpected) {
	const Area screen = {"the screen", {}, {float(engine::Screen::Width()), float(engine::Screen::Height())}};
	std::vector<Area> places, corners;
	for (const Ref<SceneObject> &object : OnTheHud()) {
		if (IsPlace(*object)) {
			places.push_back(AreaOf(object->Get<Widget>()));
			std::vector<Area> inside;
			AddAreas(object, inside);
			for (const Area &part : inside)
				EXPECT_TRUE(places.back().Holds(part)) << part.name << " leaves " << object->Name();
		} else if (CORNERS.contains(object->Name())) {
			AddAreas(object, corners);
		} else if (!PASSING.contains(object->Name())) {
			EXPECT_FALSE(object->GetBelow<engine::Button>(true)) << object->Name() << " has a button and no place";
		}
	}
	EXPECT_EQ(places.size(), placesExpected);
	for (size_t i = 0; i < places.size(); i++) {
		EXPECT_TRUE(screen.Holds(places[i])) << places[i].name;
		for (size_t j = 0; j < i; j++)
			EXPECT_FALSE(places[i].Overlaps(places[j])) << places[i].name << " and " << places[j].name;
		for (const Area &corner : corners)
			EXPECT_FALSE(places[i].Overlaps(corner)) << places[i].name << " and " << corner.name;
	}
	for (const Area &corner : corners)
		EXPECT_TRUE(screen.Holds(corner)) << corner.name;
}

// Each place gets a plate with its name, as large as itself.
void FillPlaces() {
	for (const Ref<SceneObject> &place : OnTheHud()) {
		if (!IsPlace(*place))
			continue;
		Ref<SceneObject> plate = engine::Instantiate("BodyPanel", place);
		plate->Get<Widget>()->SetSize(place->Get<Widget>()->Size());
		Ref<engine::Label> name = engine::Instantiate("BodyText", plate)->Get<engine::Label>();
		name->SetSize(place->Get<Widget>()->Size() - engine::Vec2{16, 16});
		name->SetText(place->Name().substr(6));
	}
}

void CheckAllShapes(const std::string &hud, size_t places) {
	FillPlaces();
	Journey::Run(0.2f);
	TakePicture("places-" + hud);
	for (int width : {960, 1680, 1280}) {
		SCOPED_TRACE(hud + " at a width of " + std::to_string(width));
		engine::Screen::SetSize(width, 720);
		Journey::Run(0.2f);
		CheckLayout(places);
	}
}

} // namespace

TEST(HudPlaces, OfTheCampHoldTheirButtonsAtEveryShape) {
	Journey journey({.place = "Level_Home", .tips = false});
	Ref<InLevel_UIEventHandler> hud = InLevel_UIEventHandler::Instance();
	// In a home area the HUD rewrites the anchors of the gacha's button.
	hud->UpdateEventUIState(true);
	journey.Run(4);
	CheckAllShapes("camp", 19);
	EXPECT_THAT(journey.Reports(), testing::IsEmpty());
}

TEST(HudPlaces, OfTheMapHoldTheirButtonsAtEveryShape) {
	Journey journey({.place = "map", .tips = false});
	CheckAllShapes("map", 17);
	EXPECT_THAT(journey.Reports(), testing::IsEmpty());
}
