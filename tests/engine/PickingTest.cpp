// What a finger hits.

#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Colliders.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// Checks which colliders a point hits and in what order. Box stands up a named box collider, and
// HitsAt gives the names of what lies under a point, front to back. HitsAt also asks for the
// single hit each time, so the two ways of picking cannot disagree unnoticed.
class PickingTest : public testing::Test {
protected:
	PickingTest() { Engine::Start({.dataFolder = "", .picture = false, .sound = false}); }
	~PickingTest() override { Engine::Stop(); }

	static Ref<BoxCollider> Box(const char *name, Vec3 place) {
		Ref<SceneObject> object = SceneObject::Create(name);
		object->SetPosition(place);
		return object->Add<BoxCollider>();
	}
	static std::vector<std::string> HitsAt(Vec2 point) {
		std::vector<std::string> names;
		for (const Ref<Collider> &hit : Picking::AllHitsAt(point))
			names.push_back(hit->Name());
		Ref<Collider> first = Picking::HitAt(point);
		EXPECT_EQ(first ? first->Name() : "", names.empty() ? "" : names.front());
		return names;
	}
};

TEST_F(PickingTest, ShapesFollowTheirObject) {
	Ref<BoxCollider> box = Box("Box", {10, 0});
	box->SetSize({4, 1});
	box->SetOffset({2, 0});
	// The box spans x 10 to 14 and y -0.5 to 0.5, so this is its very corner, which belongs to it.
	EXPECT_TRUE(box->Contains({14, 0.5f}));
	EXPECT_FALSE(box->Contains({9.9f, 0}));
	// A quarter turn to the left, twice as large.
	box->Object()->SetLocalRotation(Quat::AboutZ(90));
	box->Object()->SetLocalScale({2, 2, 1});
	// Local x of 0 to 4 now runs upwards as y 0 to 8, and the height of 1 becomes x 9 to 11.
	EXPECT_TRUE(box->Contains({10.9f, 7.9f}));
	EXPECT_FALSE(box->Contains({14, 0.5f}));
	EXPECT_NEAR(box->WorldBounds().Size().y, 8, 1e-5);
	EXPECT_NEAR(box->WorldBounds().min.y, 0, 1e-5);
	// Turned around like a creature that looks the other way.
	box->Object()->SetLocalRotation(Quat::FromDegrees({0, 180, 0}));
	// The half turn sends local x to 10 - 2x, so the box now spans x 2 to 10.
	EXPECT_TRUE(box->Contains({2.1f, 0}));
	EXPECT_FALSE(box->Contains({10.1f, 0}));

	Ref<CircleCollider> circle = SceneObject::Create("Circle")->Add<CircleCollider>();
	circle->SetRadius(1);
	circle->Object()->SetLocalScale({3, -2, 1});
	// The larger scale without its sign counts, which makes the radius 3. This point is 2.97 away,
	// the next one 3.54.
	EXPECT_TRUE(circle->Contains({2, 2.2f}));
	EXPECT_FALSE(circle->Contains({2.5f, 2.5f}));
	EXPECT_EQ(circle->WorldBounds().Size(), Vec3(6, 6, 0));

	// A notch is no part of it.
	Ref<PolygonCollider> polygon = SceneObject::Create("Polygon")->Add<PolygonCollider>();
	EXPECT_FALSE(polygon->Contains({0, 0}));
	polygon->SetPoints({{0, 0}, {4, 0}, {4, 4}, {2, 1}, {0, 4}});
	EXPECT_TRUE(polygon->Contains({0.5f, 2}));
	EXPECT_TRUE(polygon->Contains({3.5f, 2}));
	// At height 2 the notch runs from x 1.33 to 2.67.
	EXPECT_FALSE(polygon->Contains({2, 2}));
}

TEST_F(PickingTest, TheNearestComesFirst) {
	Box("Far", {0, 0, 5});
	Ref<BoxCollider> low = Box("Low", {0, 0, 1});
	Ref<BoxCollider> plain = Box("Plain", {0, 0, 1});
	Ref<BoxCollider> high = Box("High", {0, 0, 1});
	Ref<BoxCollider> later = Box("Later", {0, 0, 1});
	low->Object()->Add<SpriteRenderer>()->SetSortingOrder(-1);
	high->Object()->Add<SpriteRenderer>()->SetSortingOrder(3);
	// Smaller z wins first, then the higher sorting order, then the later made. Boxes without a
	// renderer rank between orders -1 and 3, as if they had 0.
	EXPECT_THAT(HitsAt({0, 0}), ElementsAre("High", "Later", "Plain", "Low", "Far"));

	high->SetEnabled(false);
	later->Object()->SetActive(false);
	plain->Object()->SetLayer(1);
	DestroyNow(low->Object());
	EXPECT_THAT(HitsAt({0, 0}), ElementsAre("Plain", "Far"));
	// The 1 is a mask and no layer number: it passes over Plain on layer 1 and finds Far, which
	// kept its default layer.
	EXPECT_EQ(Picking::HitAt({0, 0}, 1)->Name(), "Far");
	EXPECT_THAT(HitsAt({0, 3}), ElementsAre());
}

} // namespace
