// Where widgets lie, in what order they are drawn, and what of them is seen.

#include "WidgetFixture.h"

#include "engine/graphics/Graphics.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/widgets/Afterimage.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/TextureView.h"
#include "engine/widgets/UISprite.h"
#include "engine/widgets/lists/Grid.h"

#include <numeric>

using namespace engine;
using testing::ElementsAre;

namespace {

// Checks where widgets end up, both by asking them for numbers and by reading pixels from captured
// frames. The tests on this plain fixture read positions and sizes, running frames first where
// anchors have to follow a change. The tests on the picture fixture below build coloured squares,
// capture the screen and compare single pixels with the expected colour. Places are given in
// widget units from the middle of the screen with y upwards, and the sample points are chosen so
// that each falls into a region only one layer can colour.
class WidgetLayoutTest : public WidgetFixture {};

TEST_F(WidgetLayoutTest, AnchorsFollowTheScreenAndOtherWidgets) {
	Ref<Widget> corner = Add(root, {}, {100, 60});
	corner->Object()->Add<Anchor>()->SetSide(Side::TopRight, {-50, -30});
	Ref<Widget> backdrop = Add(root, {}, {10, 10});
	// Each edge is a fraction of the target plus an offset, in the order left, right, top, bottom.
	// From 0 - 5 to 1 + 5 the backdrop is 10 units larger than the screen both ways, so 1440
	// becomes 1450.
	backdrop->Object()->Add<Anchor>()->SetEdges({{0, -5}}, {{1, 5}}, {{1, 5}}, {{0, -5}});
	// Below a widget its edges count: here the right half, with the height left alone.
	Ref<Widget> half = Add(corner->Object(), {}, {10, 20});
	// The target is 100 wide, from -50 to 50. Half of it is 0 and the right edge less 4 is 46, so
	// the width is 46 and the middle lies at 23. The two empty edges keep the height at 20.
	half->Object()->Add<Anchor>()->SetEdges({{0.5f, 0}}, {{1, -4}}, std::nullopt, std::nullopt);

	struct Case {
		int width, height;
		Vec2 screen;
	};
	for (const Case &shape :
		 {Case{1920, 1080, {2560, 1440}}, Case{1024, 768, {1920, 1440}}, Case{2000, 1000, {2880, 1440}}}) {
		// The interface stays 1440 units high and its width follows the window's shape: 1024 by
		// 768 gives 1024 * 1440 / 768 = 1920. The top right corner's height is therefore 720 - 30
		// = 690 for all three shapes.
		Screen::SetSize(shape.width, shape.height);
		Engine::Steps(2);
		EXPECT_NEAR(corner->Object()->LocalPosition().x, shape.screen.x / 2 - 50, 0.01f);
		EXPECT_NEAR(corner->Object()->LocalPosition().y, 690, 0.01f);
		EXPECT_NEAR(backdrop->Width(), shape.screen.x + 10, 0.01f);
		EXPECT_NEAR(backdrop->Height(), 1450, 0.01f);
		EXPECT_NEAR(half->Width(), 46, 0.01f);
		EXPECT_EQ(half->Height(), 20);
		EXPECT_NEAR(half->Object()->LocalPosition().x, 23, 0.01f);
	}

	// What clings to something that is gone stays where it was.
	Ref<Anchor> follower = Add(root, {}, {10, 10})->Object()->Add<Anchor>();
	follower->SetTarget(corner->Object());
	follower->SetSide(Side::Center);
	Engine::Steps(1);
	// The position is copied before the target goes, so there is something to compare with
	// afterwards.
	Vec3 last = follower->Object()->Position();
	Destroy(corner->Object());
	Engine::Steps(2);
	EXPECT_EQ(follower->Object()->Position(), last);
	// A follower that had never been moved would also stay where it was. This shows that the
	// anchor did its work first.
	EXPECT_NE(last, Vec3());
}

TEST_F(WidgetLayoutTest, ATextKnowsItsSizeAtOnce) {
	Ref<Label> label = Add<Label>(root, {}, {400, 100});
	label->SetFontSize(40);
	label->SetText("龙龙龙龙龙");
	// Five square glyphs of 40 units make about 200. No frame runs in this test, so the size has
	// to be worked out when it is asked for.
	EXPECT_NEAR(label->PrintedSize().x, 200, 20);
	Bounds world = label->TextWorldBounds();
	// One world unit is 720 widget units, half the height of the screen.
	EXPECT_NEAR(world.Size().x * 720, label->PrintedSize().x, 0.01f);
	EXPECT_NEAR(world.Center().x, 0, 1e-5f);

	// Too long for its widget, it gets smaller, cuts off, or gives the widget its size.
	label->SetText("欢迎来到龙之家园，欢迎来到龙之家园，欢迎来到龙之家园，欢迎来到龙之家园");
	// 35 glyphs of 40 units need four lines in a width of 400, about 160 units high. That is more
	// than the 100 there are, so the font shrinks. With Clamp the font keeps its 40 and only the
	// two lines that fit remain.
	EXPECT_LT(label->FinalFontSize(), 40);
	EXPECT_LE(label->PrintedSize().y, 100);
	label->SetOverflow(Overflow::Clamp);
	EXPECT_EQ(label->LineCount(), 2);
	EXPECT_EQ(label->FinalFontSize(), 40);
	label->SetOverflow(Overflow::ResizeHeight);
	EXPECT_EQ(label->Width(), 400);
	EXPECT_GT(label->Height(), 150);
	label->SetOverflow(Overflow::ResizeFreely);
	// The colour tags are neither part of the plain text nor of the width, which is that of a
	// single glyph.
	label->SetText("[63020B]龙[-]");
	EXPECT_EQ(label->PlainText(), "龙");
	EXPECT_NEAR(label->Width(), 40, 4);
}

TEST_F(WidgetLayoutTest, GridsLeaveNoGapForWhatIsHidden) {
	Ref<SceneObject> object = SceneObject::Create("Grid", root);
	Ref<Grid> grid = object->Add<Grid>();
	grid->SetCellSize({100, 50});
	grid->SetPerLine(2);
	std::vector<Ref<Widget>> cells;
	for (int i = 0; i < 4; i++)
		cells.push_back(Add(object, {}, {80, 40}));
	cells[1]->Object()->SetActive(false);
	// The hidden cell is passed over when slots are given out: cell 2 moves up into the second
	// slot at 150, and cell 3 begins the next line at 50, -75. The size still covers two full
	// columns and two lines.
	grid->Reposition();
	EXPECT_EQ(cells[0]->Object()->LocalPosition(), Vec3(50, -25));
	EXPECT_EQ(cells[2]->Object()->LocalPosition(), Vec3(150, -25));
	EXPECT_EQ(cells[3]->Object()->LocalPosition(), Vec3(50, -75));
	EXPECT_EQ(grid->Size(), (Vec2{200, 100}));
}

// With pixels.
class WidgetPictureTest : public WidgetFixture {
protected:
	WidgetPictureTest() : WidgetFixture(true) {}

	// The white texture is multiplied by the color, so a square shows exactly that color. The view
	// is given the address of the fixture's own texture, not one for each square.
	Ref<TextureView> AddSquare(Ref<SceneObject> parent, Vec2 place, Vec2 size, Color color) {
		Ref<TextureView> square = Add<TextureView>(parent, place, size);
		square->SetTexture(&white);
		square->SetColor(color);
		return square;
	}
	// Turns a place counted from the middle with y upwards into a pixel counted from the upper
	// left corner with y downwards. {0, 52} is read 52 rows above the middle. Alpha is left out of
	// the comparison.
	static std::array<uint8_t, 3> At(const Picture &picture, Vec2 place) {
		auto pixel = picture.At(int(WIDTH / 2 + place.x), int(HEIGHT / 2 - place.y));
		return {pixel[0], pixel[1], pixel[2]};
	}

	Texture white{"White", Picture{1, 1, {255, 255, 255, 255}}};
	// The capitals are colors to give to widgets, with parts from 0 to 1. The small ones are the
	// bytes expected in the picture.
	static constexpr Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1};
	using Pixel = std::array<uint8_t, 3>;
	static constexpr Pixel red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, black{0, 0, 0};
};

TEST_F(WidgetPictureTest, LaterAndDeeperOnesLieAboveUnlessTheirDepthSaysOtherwise) {
	Ref<TextureView> first = AddSquare(root, {}, {200, 200}, RED);
	AddSquare(root, {50, 0}, {200, 200}, GREEN);
	Ref<TextureView> child = AddSquare(first->Object(), {}, {100, 100}, BLUE);
	// Every call captures anew, so a change has to show without a frame being stepped in between.
	auto seen = [&] { return At(Graphics::Capture(), {0, 0}); };
	// All three squares cover the middle. The green one comes after the red one and its child
	// among the siblings, so it is drawn last.
	EXPECT_EQ(seen(), green);
	// The depth lifts the child along with its parent, otherwise green would still cover the blue.
	first->SetDepth(1);
	EXPECT_EQ(seen(), blue);
	// A negative depth puts a child beneath its own parent.
	child->SetDepth(-1);
	EXPECT_EQ(seen(), red);
	first->SetDepth(0);
	// An index past the last sibling puts the red square at the end. With equal depths again,
	// order alone lays it over the green one, while its child stays below it at -1.
	first->Object()->SetSiblingIndex(9);
	EXPECT_EQ(seen(), red);

	// Another panel lies over all of it, and one inside has its place among the widgets.
	Ref<Panel> panel = AddPanel(root->Parent());
	// The child still has its depth of -1. That counts only within its new panel, which as a whole
	// lies above the old one.
	child->Object()->SetParent(panel->Object());
	EXPECT_EQ(seen(), blue);
	panel->SetDepth(-1);
	EXPECT_EQ(seen(), red);
	panel->Object()->SetParent(root);
	panel->SetDepth(0);
	EXPECT_EQ(seen(), blue);
	panel->Object()->SetSiblingIndex(0);
	EXPECT_EQ(seen(), red);
	// Without its panel a widget belongs to the next one above.
	DestroyNow(Ref<Component>(panel));
	child->SetDepth(5);
	child->Object()->SetParent(root);
	EXPECT_EQ(seen(), blue);
}

TEST_F(WidgetPictureTest, PicturesOfTheWorldLieBetweenWidgets) {
	AddSquare(root, {}, {200, 200}, RED);
	Ref<TextureView> holder = AddSquare(root, {}, {100, 100}, GREEN);
	AddSquare(root, {20, 0}, {20, 20}, RED);

	Ref<SceneObject> object = SceneObject::Create("Egg", holder->Object());
	object->SetLayer(Layers::INTERFACE);
	auto sprite = Sprite::FromTexture("Egg", std::make_unique<Texture>("Egg", Picture{1, 1, {0, 0, 255, 255}}));
	sprite->pixelsPerUnit = 1;
	// One pixel at one pixel per unit is one unit wide, so the scale makes the egg 60 by 60, from
	// -30 to 30 around the middle.
	object->SetLocalScale({60, 60, 1});
	Ref<SpriteRenderer> egg = object->Add<SpriteRenderer>();
	egg->sprite = sprite.get();
	auto seen = [&](int queue) {
		egg->OwnMaterial()->SetQueue(queue);
		Picture picture = Graphics::Capture();
		// The four places are the egg over the holder, the small square over the egg, the holder
		// beside the egg, and the red background beside the holder.
		return std::vector{At(picture, {0, 0}), At(picture, {20, 0}), At(picture, {40, 0}), At(picture, {80, 0})};
	};
	// It fades with its dialog when it is told that it belongs there.
	egg->clipped = true;
	holder->SetAlpha(0.5f);
	// The queue decides what the sprite is drawn after. One more than the holder's puts it
	// directly above the holder and still below the small square that follows.
	egg->OwnMaterial()->SetQueue(holder->RenderQueue().value() + 1);
	EXPECT_NEAR(At(Graphics::Capture(), {0, 0})[2], 128, 1);
	holder->SetAlpha(1);
	egg->clipped = false;

	int queue = holder->RenderQueue().value();
	EXPECT_THAT(seen(queue + 1), ElementsAre(blue, red, green, red));
	EXPECT_THAT(seen(queue - 1), ElementsAre(green, red, green, red));
	holder->SetAlpha(0);
	// A holder that can't be seen still has a queue to stand next to. The egg isn't clipped any
	// more, so it stays fully blue while the holder's alpha is 0.
	EXPECT_THAT(seen(holder->RenderQueue().value() + 1), ElementsAre(blue, red, red, red));
}

TEST_F(WidgetPictureTest, FadesAndClipsWithAllThatIsAbove) {
	Ref<TextureView> back = AddSquare(root, {}, {400, 400}, RED);
	Ref<Panel> panel = AddPanel(back->Object());
	panel->SetClips(true);
	panel->SetWindow({}, {100, 100});
	Ref<TextureView> inner = AddSquare(panel->Object(), {}, {200, 200}, GREEN);
	auto seen = [&] {
		Picture picture = Graphics::Capture();
		// The window reaches 50 units from the middle, so 48 lies just inside and 52 just outside,
		// once to the right and once above.
		return std::vector{At(picture, {0, 0}), At(picture, {48, 0}), At(picture, {52, 0}), At(picture, {0, 52})};
	};
	EXPECT_THAT(seen(), ElementsAre(green, green, red, red));
	// As a scroll view does it.
	panel->Object()->SetLocalPosition({0, 30});
	// The offset takes back the panel's own movement. The window stays where it was on the screen
	// while the content moves up by 30, and the inner square, now from -70 to 130, still fills it.
	panel->SetClipOffset({0, -30});
	EXPECT_THAT(seen(), ElementsAre(green, green, red, red));
	EXPECT_TRUE(panel->Shows(inner->WorldBounds()));
	inner->Object()->SetLocalPosition({0, 400});
	// With the panel's 30 the square now spans 330 to 530 in height, well above the window's edge
	// at 50.
	EXPECT_FALSE(panel->Shows(inner->WorldBounds()));
	EXPECT_THAT(seen(), ElementsAre(red, red, red, red));

	inner->Object()->SetLocalPosition({});
	back->SetAlpha(0.5f);
	panel->SetAlpha(0.5f);
	// Alphas multiply down the tree: 0.5 of the square behind times 0.5 of the panel.
	EXPECT_FLOAT_EQ(inner->FinalAlpha(), 0.25f);
	Picture picture = Graphics::Capture();
	// Green is 255 * 0.25 = 64. Red is first drawn at 128 over black, and the green on top leaves
	// three quarters of it, 96.
	EXPECT_NEAR(At(picture, {0, 0})[1], 64, 1);
	EXPECT_NEAR(At(picture, {0, 0})[0], 96, 2);
	back->SetAlpha(0);
	EXPECT_THAT(seen(), ElementsAre(black, black, black, black));
}

// In a small window a dialog's text is 20 pixels high, and its last line lies at any part of a pixel.
TEST_F(WidgetPictureTest, TheLastLineInAWindowKeepsItsTails) {
	Ref<Panel> panel = AddPanel(root);
	Ref<Label> label = Add<Label>(panel->Object(), {}, {200, 10});
	label->SetFontSize(20.25f);
	label->SetOverflow(Overflow::ResizeHeight);
	label->SetText("gypsy");
	// Adds up all bytes of the picture. If clipping cut off even a faint row of the tails, the sum
	// with clipping would differ from the one without. The start value is 64 bits wide because its
	// type is the one the sum is kept in.
	auto ink = [&](bool clips) {
		panel->SetClips(clips);
		Engine::Steps(3);
		Picture picture = Graphics::Capture();
		return std::accumulate(picture.pixels.begin(), picture.pixels.end(), int64_t(0));
	};
	for (float y : {0.0f, 0.2f, 0.4f, 0.6f, 0.8f}) {
		label->Object()->SetLocalPosition({0, y});
		// The window is exactly as large as the label and moves with it, so the text's lower edge
		// meets the window's edge at each fraction of a pixel.
		panel->SetWindow({0, y}, label->Size());
		EXPECT_EQ(ink(true), ink(false)) << y;
	}
}

// Most of a panel is drawn from what it drew last, so whatever changes has to be noticed wherever it is.
TEST_F(WidgetPictureTest, ChangesAreSeenInALargePanel) {
	Ref<TextureView> dialog = AddSquare(root, {}, {600, 600}, GREEN);
	std::vector<Ref<TextureView>> squares;
	for (int i = 0; i < 400; i++)
		squares.push_back(AddSquare(dialog->Object(), {float(i % 20) * 20, float(i / 20) * 10}, {20, 10}, RED));
	// Looks at the place a square was given at first, not at where it is now. Square 390 belongs
	// to column 10 and row 19, at {200, 190}.
	auto seen = [&](int i) { return At(Graphics::Capture(), {float(i % 20) * 20, float(i / 20) * 10}); };
	// Frames without a change bring the panel to rest, so that the next change meets one that is
	// already drawn and not one still being built.
	auto settle = [] { Engine::Steps(3); };
	settle();
	squares[390]->SetColor(BLUE);
	EXPECT_EQ(seen(390), blue);
	EXPECT_EQ(seen(10), red);
	settle();
	squares[200]->Object()->SetActive(false);
	EXPECT_EQ(seen(200), green);
	EXPECT_EQ(seen(390), blue);
	settle();
	squares[390]->Object()->SetLocalPosition({-100, 0});
	// The square has left its first place, so the dialog shows through there.
	EXPECT_EQ(seen(390), green);
	settle();
	dialog->SetAlpha(0);
	// Square 399 lies at {380, 190}, beyond the dialog's edge at 300. Nothing is behind it, so it
	// gives way to black and not to green.
	EXPECT_EQ(seen(399), black);
	dialog->SetAlpha(1);
	EXPECT_EQ(seen(399), red);
	settle();
	root->SetLocalPosition({0, -300});
	EXPECT_EQ(seen(399), black);
	settle();
	squares[1]->SetTexture(nullptr);
	root->SetLocalPosition({});
	// Without a texture the square draws nothing, and the dialog behind it is seen at {20, 0}.
	EXPECT_EQ(seen(1), green);
}

TEST_F(WidgetPictureTest, ClosedDialogsFadeAwayUnderTheNextOne) {
	Ref<TextureView> dialog = AddSquare(root, {}, {200, 200}, RED);
	AddSquare(dialog->Object(), {}, {100, 100}, GREEN);
	Engine::Steps(2);
	LeaveAfterimage(dialog->Object(), 1);
	// The dialog is gone before the picture is taken, so what is seen afterwards can only be its
	// afterimage.
	DestroyNow(dialog->Object());
	Engine::Step(0.5f);
	Picture picture = Graphics::Capture();
	// After half of its one second the image has half its strength: 255 * 0.5 = 128.
	EXPECT_NEAR(At(picture, {80, 0})[0], 128, 2);
	EXPECT_NEAR(At(picture, {0, 0})[1], 128, 2);
	AddSquare(root, {}, {10, 10}, BLUE);
	EXPECT_EQ(At(Graphics::Capture(), {0, 0}), blue);
	// 0.5 and 0.6 make 1.1 seconds, past the end of the fading.
	Engine::Step(0.6f);
	EXPECT_EQ(At(Graphics::Capture(), {80, 0}), black);
}

TEST_F(WidgetPictureTest, SpritesKeepTheirBordersAndFill) {
	// A red frame, 10 pixels wide, around a green middle.
	Picture frame{30, 30, {}};
	for (int i = 0; i < 900; i++) {
		// i / 30 is the row and i % 30 the column. Rows and columns 10 to 19 are the middle.
		bool middle = i / 30 >= 10 && i / 30 < 20 && i % 30 >= 10 && i % 30 < 20;
		for (int value : {middle ? 0 : 255, middle ? 255 : 0, 0, 255})
			frame.pixels.push_back(uint8_t(value));
	}
	auto sprite = Sprite::FromTexture("Frame", std::make_unique<Texture>("Frame", frame));
	sprite->pixelsPerUnit = UNITS_IN_WORLD_UNIT;
	sprite->border = {10, 10, 10, 10};
	Ref<UISprite> widget = Add<UISprite>(root, {}, {200, 100});
	widget->SetSprite(sprite.get());
	auto seen = [&] {
		Picture picture = Graphics::Capture();
		// The border stays 10 units wide on a widget of 200, so -80 is already green. Stretched as
		// a whole, the frame would be red as far as -33.
		return std::vector{At(picture, {-95, 0}), At(picture, {-80, 0}), At(picture, {40, 0}), At(picture, {-20, 45})};
	};
	EXPECT_THAT(seen(), ElementsAre(red, green, green, red));
	widget->SetKind(SpriteFill::Filled);
	widget->SetFillAmount(0.5f);
	// Filling starts at the left and keeps the borders. The right half, with 40 in it, is empty.
	EXPECT_THAT(seen(), ElementsAre(red, green, black, red));
	widget->SetDirection(FillDirection::Left);
	EXPECT_THAT(seen(), ElementsAre(black, black, green, black));
	// A quarter turn from the top covers the upper right.
	widget->SetDirection(FillDirection::Clockwise);
	widget->SetFillAmount(0.25f);
	Picture picture = Graphics::Capture();
	EXPECT_THAT((std::vector{At(picture, {8, 8}), At(picture, {8, -8}), At(picture, {-8, 8})}),
				ElementsAre(green, black, black));
	widget->MakePixelPerfect();
	// With as many pixels to a world unit as there are widget units, one pixel of the sprite is
	// one unit.
	EXPECT_EQ(widget->Size(), (Vec2{30, 30}));
}

} // namespace
