// A press takes what is seen under it, however quick the hand is.

#include "app/Game.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "board/object/MasterObjectMover.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/files/Files.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Colliders.h"
#include "engine/input/Input.h"
#include "engine/input/TextCollider.h"
#include "support/Built.h"
#include "support/Dragons.h"
#include "support/Hand.h"
#include "support/Journey.h"
#include "support/Lawn.h"
#include "support/Tapping.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using engine::Vec2;

namespace {

// The pixels of the built atlases, which the outlines are held against.
class Drawings {
public:
	// From 0 to 255, at a point of the world. The picture stands upright, at its own size.
	int AlphaAt(const engine::SpriteRenderer &picture, Vec2 point) {
		const engine::Sprite &sprite = *picture.sprite;
		engine::Rect own = sprite.LocalRect(), part = sprite.TextureRect();
		// Taking the point into the picture's own space undoes the object's place, turn and scale,
		// so the fractions below fit the unscaled picture.
		Vec2 local = picture.Object()->ToLocal(engine::Vec3(point)).XY();
		float right = (local.x - own.x) / own.width, up = (local.y - own.y) / own.height;
		// Points on the edge count as outside too. This keeps the pixel that is read below within
		// the picture's part of the page.
		if (right <= 0 || right >= 1 || up <= 0 || up >= 1)
			return 0;
		const std::string &file = sprite.Source()->Name();
		// Many kinds share a page and each is asked about at many points, so a page is decoded
		// once and kept under its file name.
		if (!m_pages.contains(file))
			m_pages[file] = engine::Picture::Decode(engine::Files::Read(BuiltData() + "/" + file).value(), true);
		const engine::Picture &page = m_pages[file];
		// The part is given in fractions of the page. With a part that begins at 0.25 and is 0.5
		// wide, the middle of the picture lies at 0.25 + 0.5 * 0.5 = 0.5, or pixel 500 on a page
		// 1000 wide. Element 3 is the alpha.
		return page.At(int((part.x + right * part.width) * float(page.width)),
					   int((part.y + up * part.height) * float(page.height)))[3];
	}
	bool IsAnyNear(const engine::SpriteRenderer &picture, Vec2 point) {
		// 16 steps of 0.005 reach 0.08 units each way. That is the leeway an outline has beyond
		// the drawn pixels. The square has 33 x 33 points, so this is costly when nothing is
		// found.
		constexpr float STEP = 0.005f;
		constexpr int REACH = 16;
		for (int x = -REACH; x <= REACH; x++)
			for (int y = -REACH; y <= REACH; y++)
				if (AlphaAt(picture, point + Vec2(float(x), float(y)) * STEP) > 0)
					return true;
		return false;
	}

private:
	std::map<std::string, engine::Picture> m_pages;
};

// Feeds a whole drag. The frames run only inside between, so if it runs none, press, move and lift
// all reach the game in one frame.
void MouseDrag(const Hand &hand, Vec2 from, Vec2 to, const std::function<void()> &between) {
	using namespace engine;
	Input::FeedMouseMove(hand.Over(from.x, from.y));
	Input::FeedMouseButton(MouseButton::Left, true);
	Input::FeedMouseMove(hand.Over(to.x, to.y));
	between();
	Input::FeedMouseButton(MouseButton::Left, false);
}

} // namespace

TEST(Press, EveryKindIsHitWhereItIsSeenAndNowhereFarFromIt) {
	Journey journey({.tips = false});
	Drawings drawings;
	int kinds = 0;
	// Each kind is put 10 units further out than the last, so that none can be hit in place of
	// another.
	float sea = 100;
	for (const std::string &kind : MatchObjectDefinition::Definitions.Keys()) {
		// Out at sea. No frame runs, so nothing begins to move.
		Ref<engine::SceneObject> object =
			engine::InstantiateAt(engine::Resources::Get<engine::Template>(kind), {sea += 10, 0, 0});
		std::vector<Ref<engine::SpriteRenderer>> pictures = object->GetAllBelow<engine::SpriteRenderer>();
		Ref<engine::SpriteRenderer> picture = object->Get<engine::SpriteRenderer>();
		// Renderers without a picture are dropped, because AlphaAt follows the sprite without
		// asking.
		std::erase_if(pictures, [](auto other) { return !other->sprite; });
		if (!picture || !picture->sprite)
			continue;
		kinds++;
		int missed = 0, hitInVain = 0;
		engine::Bounds box = picture->WorldBounds();
		// The points lie 0.07 units apart and begin 0.2 outside the picture, so that a collider
		// that is too big shows up as well.
		for (float x = box.min.x - 0.2f; x < box.max.x + 0.2f; x += 0.07f)
			for (float y = box.min.y - 0.2f; y < box.max.y + 0.2f; y += 0.07f) {
				// A miss counts only where the picture is more than half opaque, and a hit is in
				// vain only where no picture has a pixel at the point or near it. Soft edges lie
				// between the two and may go either way.
				if (!engine::Picking::HitAt({x, y}))
					missed += drawings.AlphaAt(*picture, {x, y}) > 128;
				else
					hitInVain += std::ranges::none_of(pictures, [&](auto any) {
						// The point itself is asked first, which mostly spares the search around
						// it.
						return drawings.AlphaAt(*any, {x, y}) > 0 || drawings.IsAnyNear(*any, {x, y});
					});
			}
		EXPECT_EQ(missed, 0) << kind << " wants a SpriteCollider";
		EXPECT_EQ(hitInVain, 0) << kind << " wants a SpriteCollider, and no other";
	}
	// Kinds without a picture of their own were skipped. This keeps the test from passing when
	// nearly all of them were.
	EXPECT_GT(kinds, 50);
	// They go without a word, as when the player leaves a level.
	Game::IsChangingScenes = true;
}

TEST(Press, TheMiddleOfEachThingOfTheFirstLevelTakesIt) {
	Journey journey({.tips = false});
	journey.Run(3);
	// Without things on the level the loop below would check nothing and still pass.
	ASSERT_THAT(DrawnObject::GetAllDrawnObjects(), testing::SizeIs(testing::Gt(5u)));
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects()) {
		// The drawn centre is used, not the root, since the player aims at the picture.
		Vec2 pixel = CameraManager::Camera()->WorldToScreen(thing->DrawnCenter()).XY();
		EXPECT_EQ(Globals::GetObjectUnderScreenPoint(int(pixel.x), int(pixel.y)), thing) << thing->ToString();
	}
}

// From afar, the words of the signs over fog reach over some flowers beside it.
TEST(Press, AFlowerUnderTheWordsOfASignTakesIt) {
	Journey journey({.place = "Level_Grasslands_3", .tips = false});
	// The words cover the flowers only from afar, so the view is taken as wide as a level allows.
	CameraManager::Instance->SetZoom(CameraManager::k_zoomWidest_InLevel);
	journey.Run(0.5f);
	int covered = 0;
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects()) {
		if (thing->Object()->Name() != "Dreamflower_1")
			continue;
		Ref<engine::Collider> flower = thing->Get<engine::Collider>();
		engine::Bounds bounds = flower->WorldBounds();
		for (Ref<engine::TextCollider> words : engine::Scenes::FindAll<engine::TextCollider>())
			for (float x = bounds.min.x; x < bounds.max.x; x += 0.05f)
				for (float y = bounds.min.y; y < bounds.max.y; y += 0.05f)
					if (flower->Contains({x, y}) && words->Contains({x, y})) {
						covered++;
						// Both colliders contain this point, so both could be hit. The front of
						// the list is the one that gets the press, and it must be the flower.
						EXPECT_EQ(Globals::GetObjectsUnderWorldPoint(x, y).front(), thing);
					}
	}
	// If the signs or the flowers are moved one day, no point may be covered any more, and then
	// this test would prove nothing.
	EXPECT_GT(covered, 0);
}

TEST(Press, AQuickDragTakesWhatWasPressed) {
	// With 0 frames the press and the lift come in the same frame, and the thing must still be
	// carried along. The frames are slow ones, 30 a second.
	for (int framesHeld : {0, 1, 2, 3}) {
		SCOPED_TRACE(framesHeld);
		DrawnBoard board("a . . .\n"
						 "b . . .\n");
		Hand hand(board, 30);
		Vec2 view = hand.camera->Position2D();
		// The second press follows the first lift at once.
		for (float row : {0.0f, 1.0f})
			MouseDrag(hand, {0, row}, {2 + row, row}, [&] { board.Run(framesHeld, 1 / 30.0f); });
		hand.Run(2);
		// Row 0 is the lower line. There b goes to column 2, and a, in row 1, to column 3, so a
		// mix-up of the two drags would be seen.
		EXPECT_EQ(board.Text(), Drawing(". . . a\n"
										". . b .\n"));
		// The view has stayed where it was, so neither drag was taken for a pull at the land.
		EXPECT_EQ(hand.camera->Position2D(), view);
	}
}

TEST(Press, AThingThatIsLetGoOverAButtonLands) {
	using namespace engine;
	Lawn lawn;
	Ref<DrawnObject> thing = Lawn::PutAt("Dreamflower_1", 5, 3);
	lawn.Run(1);
	Vec2 start = CameraManager::Camera()->WorldToScreen(thing->DrawnCenter()).XY();
	Input::FeedMouseMove(start);
	Input::FeedMouseButton(MouseButton::Left, true);
	// The finger rests at each of three places for 0.2 seconds. The drag thus begins on open
	// ground, before the finger gets to the button.
	for (Vec2 place : {start, start + Vec2{40, 0}, OnScreen(Shown("Exit"))}) {
		Input::FeedMouseMove(place);
		lawn.Run(0.2f);
	}
	// Being over the button doesn't take the thing from the hand. Only the lift does, and then the
	// thing must come to rest and not stay selected.
	EXPECT_TRUE(thing->Selected());
	Input::FeedMouseButton(MouseButton::Left, false);
	lawn.Run(1);
	EXPECT_TRUE(thing->Idle() && !thing->Selected());
}

// The button that closes the dialog lies over something to harvest.
TEST(Press, ADragonThatADialogTookFromTheHandGoesToNoWorkUnderThat) {
	using namespace engine;
	EmptyCamp camp;
	Ref<Monster> dragon = Hatch();
	Ref<DrawnObject> flower = PutAtRest("Dreamflower_3");
	// Called twice with true, it doesn't press again but moves the finger that is down, which is
	// how the drag is made.
	auto press = [](bool isDown, Vec2 place) {
		Input::FeedMouseMove(place);
		Input::FeedMouseButton(MouseButton::Left, isDown);
		Journey::Run(0.1f);
	};
	auto onScreen = [](Ref<DrawnObject> thing) {
		return CameraManager::Camera()->WorldToScreen(thing->DrawnCenter()).XY();
	};
	Vec2 start = onScreen(dragon), aside = start + Vec2(60, 0);
	press(true, start);
	press(true, aside);
	ASSERT_TRUE(MasterObjectMover::IsDraggingObject());
	// The dialog opens in the middle of the drag, so the lift that follows happens while it is
	// showing.
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("A gift", "Here it is."),
					   PopupAdditionMode::ENQUEUE);
	camp.Run(1);
	press(false, aside);
	Vec2 button = OnScreen(Shown("Modals/Confirm"));
	// The distance on the screen, turned into world units. If the flower is 200 pixels right of
	// the button at 100 pixels a unit, the camera goes 2 units right, and the flower then lies
	// under the button.
	Vec2 way = (onScreen(flower) - button) / CameraManager::Camera()->PixelsPerUnit();
	CameraManager::Instance->CenterAt(CameraManager::Instance->X() + way.x, CameraManager::Instance->Y() + way.y);
	press(true, button);
	press(false, button);
	camp.Run(0.3f);
	EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing() || dragon->Selected());
	// The click that closed the dialog came down over the flower. It must not count as dropping
	// the dragon there, which would send it to harvest.
	EXPECT_NE(dragon->MonsterState, MonsterStateID::Harvest);
}

// The seed S is of the recipe's merge category, so it counts as a third f beside the two real
// ones. The dragged f lands on the seed in the first drawing and on the other f in the second, and
// F must come out in that same square both times.
TEST(Press, AFlowerAndASeedMergeWhicheverLiesBelow) {
	const DrawnBoard::Tables tables = {.objects = "Prefab | Categories\n"
												  "S      | LifeFlowerSeeds\n",
									   .recipes = "Match Input Item | Default Output | Merge Category\n"
												  "f                | F              | LifeFlowerSeeds\n"};
	for (const char *drawing : {"f . S f\n", "f . f S\n"}) {
		DrawnBoard board(drawing, tables);
		Hand(board).Drag(0, 0, 2, 0);
		EXPECT_EQ(board.Text(), Drawing(". . F .")) << drawing;
	}
}
