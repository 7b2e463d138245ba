// Stands creatures side by side and stops their clips at chosen moments. With PICTURES this shows every breed, and a
// strip of each clip.

#include "board/object/DrawnObject.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Joints.h"
#include "engine/graphics/Puppet.h"
#include "engine/motion/Animator.h"
#include "foundation/SceneHelpers.h"
#include "support/Journey.h"

#include <gmock/gmock.h>

#include <map>

using namespace engine;
using testing::IsEmpty;

namespace {

class Poses : public testing::Test {
protected:
	// A page holds 8 x 5 = 40 creatures, and each takes a square of 2.5 units.
	static constexpr int COLUMNS = 8, ROWS = 5;
	static constexpr float CELL = 2.5f;
	// Far from the board.
	static constexpr Vec2 MIDDLE{500, 500};

	Poses() {
		Ref<SceneObject> eye = SceneObject::Create("Eye");
		eye->SetPosition(Vec3(MIDDLE, -10));
		Ref<Camera> camera = eye->Add<Camera>();
		camera->order = 100;
		// Half of the 12.5 units that five rows need. At 1920 x 1200 the view is then 20 units
		// wide, just enough for eight columns.
		camera->orthographicSize = ROWS * CELL / 2;
		camera->background = {0.64f, 0.82f, 0.41f, 1};
		// Switched off and on after its settings are made, so that what happens on enabling finds
		// them in place of the defaults.
		camera->SetEnabled(false);
		camera->SetEnabled(true);
	}

	// A creature without its rules, in the next cell.
	Ref<Puppet> Stand(const std::string &kind) {
		// The page is turned before the cell is worked out, since turning empties the list and the
		// next creature starts again at the top left.
		if (m_stood.size() == COLUMNS * ROWS)
			TurnPage();
		int column = int(m_stood.size()) % COLUMNS, row = int(m_stood.size()) / COLUMNS;
		// The first cell lies at (-3.6, 1.6) x 2.5 = (-9, 4) from the middle, the last at (8.5,
		// -6). Rows go downwards, so the row is subtracted.
		Vec2 place = MIDDLE + Vec2(column - (COLUMNS - 1) / 2.0f - 0.1f, (ROWS - 1) / 2.0f - row - 0.4f) * CELL;
		Ref<SceneObject> root = m_stood.emplace_back(Globals::CreateFromPrefabAt(kind, Vec3(place)));
		Ref<Puppet> puppet = root->GetBelow<Puppet>();
		// Only the puppet stays on. The other components of this object would move the creature or
		// change its look.
		for (Component *component : puppet->Object()->Components())
			component->SetEnabled(component == puppet.Get());
		for (Ref<Animator> animator : root->GetAllBelow<Animator>()) {
			animator->restsWith = nullptr;
			// At speed 0 a clip moves only when a test advances it, and without a blend the new
			// pose is not mixed with the old one.
			animator->speed = animator->blend = 0;
		}
		return puppet;
	}

	void TurnPage() {
		TakePicture(std::string(testing::UnitTest::GetInstance()->current_test_info()->name()) + "-" +
					std::to_string(++m_page));
		// Takes the list away before anything is destroyed, so the page is already empty for the
		// next creature.
		for (Ref<SceneObject> root : std::exchange(m_stood, {})) {
			// DestroyNow bypasses the game's own way of removing an object, so the mark is set by
			// hand. The tests expect no reports.
			root->GetBelow<DrawnObject>()->m_destroyedProperly = true;
			DestroyNow(root);
		}
	}

	// Declared first, so the game is running before the constructor makes the camera, and outlives
	// the list of creatures.
	Journey m_journey{{.place = "Level_Start_2", .width = 1920, .height = 1200, .tips = false}};
	std::vector<Ref<SceneObject>> m_stood;
	int m_page = 0;
};

TEST_F(Poses, EveryPieceOfEveryCreatureHangsOnItsJoint) {
	std::vector<std::string> pictures = Resources::Names("joints");
	std::ranges::sort(pictures);
	// Guards against a list that is empty or cut short, with which the loop would pass without
	// testing much.
	ASSERT_THAT(pictures, testing::IsSupersetOf({"Dragon_Crimson_1", "Dragon_Moon_4", "Grubbet_4"}));
	for (const std::string &picture : pictures)
		for (float turn : {0.0f, 180.0f}) {
			SCOPED_TRACE(picture);
			Ref<Puppet> puppet = Stand(picture + "_Root");
			Ref<SceneObject> body = puppet->Object();
			// The game must see the creature's bounds just as the puppet draws them.
			EXPECT_EQ(body->Get<DrawnObject>()->Renderer()->WorldBounds(), puppet->WorldBounds());
			for (const Joints::Piece &piece : Resources::Get<Joints>(picture)->pieces) {
				const SceneObject *found = nullptr;
				// The visit goes on while the function returns true. At the wanted name it stores
				// the object and returns false, which ends the search.
				body->Visit(
					[&](const SceneObject &object) { return object.Name() != piece.name || !(found = &object); });
				ASSERT_TRUE(found) << piece.name;
				// The first frame of a clip is already shown.
				EXPECT_LT(Distance(body->ToLocal(found->Position()).XY(), piece.joint), 0.25f) << piece.name;
			}
			// Turned only after the measuring, for the picture: each creature stands there once
			// from either side.
			body->SetLocalRotation(Quat::FromDegrees({0, turn, 0}));
		}
	// Stand turns a page only when it needs room for one more, so the last page is left to this
	// call.
	TurnPage();
	EXPECT_THAT(m_journey.Reports(), IsEmpty());
}

TEST_F(Poses, EveryClipFitsItsCreatureAndLoopsWithoutAJump) {
	// Names a creature that has the clip. Clips not listed here are shown by Dragon_Crimson_2, and
	// those of Grubbet by Grubbet_3.
	const std::map<std::string, std::string> actors = {
		{"Sway", "Dragon_Grass_3"},    {"Sniff", "Dragon_Grass_2"},       {"Whir", "Dragon_Rock_2"},
		{"Sink", "Dragon_Rock_2"},     {"Hammer", "Dragon_Rock_3"},       {"Dart", "Dragon_Sharp_3"},
		{"Watch", "Dragon_Sharp_3"},   {"Flutter", "Dragon_Butterfly_3"}, {"Loop", "Dragon_Butterfly_2"},
		{"Glide", "Dragon_Pegasus_4"}, {"Preen", "Dragon_Pegasus_3"},     {"Swim", "Dragon_Moon_4"},
		{"Nod", "Dragon_Moon_2"},      {"Hatch", "Dragon_Crimson_1"},     {"Eager", "Dragon_Crimson_4"},
		{"Rush", "Dragon_Crimson_3"}};
	for (std::string name : {"Dragon_Wings", "Dragon_Acts", "Grubbet"}) {
		Ref<Animation> animation = Resources::Get<Animation>(name);
		for (const Animation::Clip &clip : animation->clips) {
			// In a looping clip the last key must repeat the first, or the piece would jump when
			// the clip starts over. Clips that play once are let through.
			for (const Animation::Track &track : clip.tracks)
				EXPECT_TRUE(!clip.loop || track.keys.front().numbers == track.keys.back().numbers)
					<< name << ":" << track.line;
			std::string actor = name == "Grubbet"            ? "Grubbet_3"
								: actors.contains(clip.name) ? actors.at(clip.name)
															 : "Dragon_Crimson_2";
			// Eight moments fill one row of the page, so each clip can be read as a strip from
			// left to right.
			for (int frame = 0; frame < COLUMNS; frame++)
				for (Ref<Animator> animator : Stand(actor + "_Root")->Object()->GetAllBelow<Animator>())
					if (animator->CurrentAnimation() == animation) {
						// The moments run from 0.4 / 8.6, about 5% of the clip, to 7.4 / 8.6,
						// about 86%, so the strip doesn't reach the point where a loop starts
						// over.
						animator->Play(clip.name);
						// The step is uneven, or each beat of a long clip would be met at the same moment.
						animator->Advance(clip.length * (float(frame) + 0.4f) / (COLUMNS + 0.6f));
					}
		}
	}
	TurnPage();
	EXPECT_THAT(m_journey.Reports(), IsEmpty());
}

} // namespace
