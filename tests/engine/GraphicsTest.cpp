// Draws without a window and looks at the pixels.

#include "engine/graphics/Graphics.h"
#include "engine/core/Engine.h"
#include "engine/core/Layers.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SortingLayers.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/text/TextMesh.h"
#include "support/GraphicsCard.h"

#include <gmock/gmock.h>

#include <cmath>

using namespace engine;
using testing::ElementsAre;

namespace {

using Pixel = std::array<uint8_t, 4>;
constexpr Pixel BLACK{0, 0, 0, 255}, RED{255, 0, 0, 255}, GREEN{0, 255, 0, 255}, BLUE{0, 0, 255, 255},
	WHITE{255, 255, 255, 255};

// One world unit is 10 pixels, and the world's middle is the screen's.
class GraphicsTest : public testing::Test {
protected:
	GraphicsTest() {
		Engine::Start({.width = 160, .height = 100, .window = false, .sound = false});
		camera = AddCamera(0, 1u << Layers::WORLD);
	}
	// The engine stops in the destructor's body, before the members go, so the sprites that
	// renderers point to outlive it.
	~GraphicsTest() override { Engine::Stop(); }

	Ref<Camera> AddCamera(int order, uint32_t layers) {
		Ref<SceneObject> object = SceneObject::Create("Camera");
		object->SetPosition({0, 0, -10});
		Ref<Camera> added = object->Add<Camera>();
		added->order = order;
		added->layers = layers;
		return added;
	}

	// A sprite of the given pixels, one unit large for each.
	Ref<Sprite> MakeSprite(int width, int height, std::vector<Pixel> colors) {
		Picture picture{width, height, {}};
		for (const Pixel &color : colors)
			picture.pixels.insert(picture.pixels.end(), color.begin(), color.end());
		auto sprite = Sprite::FromTexture("Test", std::make_unique<Texture>("Test", picture));
		sprite->pixelsPerUnit = 1;
		// The vector owns the sprites and may grow freely: only the pointers move, and a Ref
		// handed out earlier still finds its sprite.
		sprites.push_back(std::move(sprite));
		return sprites.back().get();
	}

	// Each call makes a sprite with a texture of its own, which the tests that count draw calls
	// rely on. The square's middle is at the position.
	Ref<SpriteRenderer> AddSquare(Vec3 position, Pixel color, Vec2 size = {1, 1}) {
		Ref<SceneObject> object = SceneObject::Create("Square");
		object->SetPosition(position);
		object->SetLocalScale(Vec3(size, 1));
		Ref<SpriteRenderer> renderer = object->Add<SpriteRenderer>();
		renderer->sprite = MakeSprite(1, 1, {color});
		return renderer;
	}

	// The colour at a place in the world.
	static Pixel At(const Picture &picture, Vec2 place) {
		// Rows count from the top while the world's y points up, so y is taken away: in a picture
		// of 160 by 100, {2, 1} becomes column 80 + 20 = 100 and row 50 - 10 = 40. The factor 10
		// holds only for the size the fixture starts with.
		return picture.At(int(picture.width / 2 + place.x * 10), int(picture.height / 2 - place.y * 10));
	}

	std::vector<std::unique_ptr<Sprite>> sprites;
	Ref<Camera> camera;
};

TEST_F(GraphicsTest, ShowsSpritesAsTheyStand) {
	Ref<SpriteRenderer> renderer = AddSquare({2, 1, 0}, RED);
	// The colours run row by row from the top left. The sprite covers x 1 to 3 and y 0 to 2, and
	// each probe lies 0.2 units inside a corner.
	renderer->sprite = MakeSprite(2, 2, {RED, GREEN, BLUE, WHITE});
	auto corners = [&] {
		Picture picture = Graphics::Capture();
		return std::vector<Pixel>{At(picture, {1.2f, 1.8f}), At(picture, {2.8f, 1.8f}), At(picture, {1.2f, 0.2f}),
								  At(picture, {2.8f, 0.2f})};
	};
	EXPECT_THAT(corners(), ElementsAre(RED, GREEN, BLUE, WHITE));
	renderer->flipX = true;
	EXPECT_THAT(corners(), ElementsAre(GREEN, RED, WHITE, BLUE));
	renderer->flipX = false;
	// A positive angle turns against the clock: green goes from the top right to the top left, and
	// red from there to the bottom left.
	renderer->Object()->SetRotation(Quat::AboutZ(90));
	EXPECT_THAT(corners(), ElementsAre(GREEN, WHITE, RED, BLUE));
	renderer->color = {1, 1, 1, 0.5f};
	EXPECT_NEAR(corners()[0][1], 128, 1);
	renderer->Object()->SetActive(false);
	EXPECT_THAT(corners(), ElementsAre(BLACK, BLACK, BLACK, BLACK));
}

TEST_F(GraphicsTest, ChangesColoursByMaterial) {
	// In the middle cases hue is added in degrees, while saturation and value are factors. {200,
	// 120, 40} has hue 30, saturation 0.8 and value 200, which become 150, 0.4 and 160: the
	// largest channel is 160, the smallest 160 * 0.6 = 96, and blue lies halfway at 128.
	const struct {
		float hue, saturation, value;
		Pixel from, to;
	} CASES[] = {
		{0, 1, 1, {200, 120, 40, 255}, {200, 120, 40, 255}},
		// Python's colorsys gives these.
		{120, 0.5f, 0.8f, {255, 0, 0, 255}, {102, 204, 102, 255}},
		{120, 0.5f, 0.8f, {200, 120, 40, 255}, {96, 160, 128, 255}},
		{120, 0.5f, 0.8f, {30, 60, 90, 255}, {72, 48, 60, 255}},
		{120, 0.5f, 0.8f, {128, 128, 128, 255}, {102, 102, 102, 255}},
		{-60, 1, 1, {0, 255, 0, 255}, {255, 255, 0, 255}},
		// Everything bleaches at 10, and is black below 0.
		{0, 1, 10, {255, 0, 0, 255}, WHITE},
		{0, 1, 10, {10, 10, 30, 255}, WHITE},
		{0, 0, -1, {255, 200, 0, 255}, BLACK},
	};
	Ref<SpriteRenderer> renderer = AddSquare({}, RED);
	Ref<Material> material = renderer->OwnMaterial();
	for (const auto &c : CASES) {
		renderer->sprite = MakeSprite(1, 1, {c.from});
		material->Set("_Hue", c.hue);
		material->Set("_Saturation", c.saturation);
		material->Set("_Value", c.value);
		Pixel shown = At(Graphics::Capture(), {});
		for (int channel = 0; channel < 3; channel++)
			EXPECT_NEAR(shown[channel], c.to[channel], 2)
				<< "channel " << channel << " of hue " << c.hue << " value " << c.value;
	}
}

TEST_F(GraphicsTest, SharesMaterialsUntilOneIsChanged) {
	Ref<SpriteRenderer> one = AddSquare({-2, 0, 0}, RED), other = AddSquare({2, 0, 0}, RED);
	std::unique_ptr<Material> shared = Material::Default()->Copy();
	one->SetSharedMaterial(shared.get());
	other->SetSharedMaterial(shared.get());
	shared->Set("_Hue", 120);
	Picture picture = Graphics::Capture();
	EXPECT_EQ(At(picture, {-2, 0}), GREEN);
	EXPECT_EQ(At(picture, {2, 0}), GREEN);
	// Asking for its own material parts this renderer from the shared one: red turned by 240
	// degrees is blue here, while the other square stays green.
	other->OwnMaterial()->Set("_Hue", 240);
	picture = Graphics::Capture();
	EXPECT_EQ(At(picture, {-2, 0}), GREEN);
	EXPECT_EQ(At(picture, {2, 0}), BLUE);
	// Whoever used a material that is gone looks as if there had been none.
	shared.reset();
	EXPECT_EQ(At(Graphics::Capture(), {-2, 0}), RED);
}

TEST_F(GraphicsTest, DrawsInOrder) {
	// Two squares at one place; the second of each pair must be seen, whichever was made first.
	struct Place {
		float z = 0;
		int order = 0;
		const char *layer = "Default";
		int queue = RenderQueue::DEFAULT;
	};
	// What decides, from weak to strong, is z, order, layer and queue: z -1 is nearer than z 1,
	// yet loses to a higher order, and order 9 loses to a higher layer. The last pair is apart:
	// the layer "Screen UI" lies over even queue 4000.
	const std::pair<Place, Place> PAIRS[] = {
		{{}, {}},
		{{.z = 1}, {.z = -1}},
		{{.z = 0.51f}, {.z = 0.5f}},
		{{.z = -1, .order = -3}, {.z = 1}},
		{{.z = -1, .order = 9}, {.layer = "Flying Objects"}},
		{{.order = 9, .layer = "Flying Objects"}, {.z = 1, .queue = 3001}},
		{{.queue = 4000}, {.z = 1, .layer = "Screen UI"}},
	};
	// Every field is written each time, so nothing is left over from the pair before. The queue
	// belongs to the material, so each square needs its own.
	auto apply = [](Ref<SpriteRenderer> renderer, const Place &place) {
		renderer->Object()->SetPosition({0, 0, place.z});
		renderer->SetSortingOrder(place.order);
		renderer->SetSortingLayerName(place.layer);
		renderer->OwnMaterial()->SetQueue(place.queue);
	};
	Ref<SpriteRenderer> red = AddSquare({}, RED), green = AddSquare({}, GREEN);
	for (size_t i = 0; i < std::size(PAIRS); i++) {
		apply(red, PAIRS[i].first);
		apply(green, PAIRS[i].second);
		EXPECT_EQ(At(Graphics::Capture(), {}), GREEN) << "pair " << i;
		// The first pair is equal in everything, so the square made later wins; changed round it
		// would be the same scene with green on top again.
		if (i == 0)
			continue;
		apply(red, PAIRS[i].second);
		apply(green, PAIRS[i].first);
		EXPECT_EQ(At(Graphics::Capture(), {}), RED) << "pair " << i;
	}
}

TEST_F(GraphicsTest, ClipsWhatWantsIt) {
	Ref<SceneObject> frame = SceneObject::Create("Frame");
	frame->Add<ClipMask>()->size = {4, 2};
	Ref<SpriteRenderer> renderer = AddSquare({}, RED, {10, 6});
	renderer->Object()->SetParent(frame);
	auto seen = [&] {
		Picture picture = Graphics::Capture();
		int count = 0;
		for (int y = 0; y < picture.height; y++)
			for (int x = 0; x < picture.width; x++)
				count += picture.At(x, y) == RED;
		return count;
	};
	EXPECT_EQ(seen(), 100 * 60);
	renderer->clipped = true;
	EXPECT_EQ(seen(), 40 * 20);
	// A turned one shows the same window, for it covers all of it.
	renderer->Object()->SetRotation(Quat::AboutZ(45));
	EXPECT_EQ(seen(), 40 * 20);
	EXPECT_EQ(At(Graphics::Capture(), {1.9f, 0.9f}), RED);
	// The square moves along as the frame's child. The window now spans x 18 to 22, while the view
	// ends at 8.
	frame->SetPosition({20, 0, 0});
	EXPECT_EQ(seen(), 0);
}

struct CardName {
	CardName() { PretendGraphicsCard(); }
};
// Bases are built in the order they are named, so CardName must stay first: the card is pretended
// before GraphicsTest starts the engine.
class GraphicsCardTest : CardName, public GraphicsTest {};

TEST_F(GraphicsCardTest, ManyTexturesAndLooksNeedFewCalls) {
	for (int i = 0; i < 64; i++) {
		Ref<SpriteRenderer> renderer = AddSquare({float(i % 8) - 4, float(i / 8) - 4, 0}, i % 2 ? RED : GREEN);
		// At turn i there are already i + 1 sprites, so the first eight exist when they are
		// needed. In the end 64 squares use eight textures and 64 materials, and still fit into
		// one call.
		renderer->sprite = sprites[size_t(i) % 8].get();
		renderer->OwnMaterial()->Set("_Hue", float(i));
	}
	Engine::Step(0.1f);
	EXPECT_EQ(Graphics::LastFrame().quads, 64);
	EXPECT_EQ(Graphics::LastFrame().drawCalls, 1);
}

TEST_F(GraphicsCardTest, DrawsSixteenTexturesInACall) {
	auto colorOf = [](int i) { return Pixel{uint8_t(i * 10), 40, 200, 255}; };
	auto placeOf = [](int i) { return Vec2(float(i % 5) - 2, float(i / 5) - 2); };
	for (int i = 0; i < 25; i++)
		AddSquare(Vec3(placeOf(i)), colorOf(i));
	Picture picture = Graphics::Capture();
	// 25 squares have 25 textures; with 16 to a call that makes one call of 16 and one of 9.
	EXPECT_EQ(Graphics::LastFrame().drawCalls, 2);
	for (int i = 0; i < 25; i++)
		EXPECT_EQ(At(picture, placeOf(i)), colorOf(i)) << i;
}

// A pixel costs the software renderer as much as its call's textures and looks ask for, whichever of them it has.
TEST_F(GraphicsTest, SoftwareGetsATextureACallAndNewColoursApart) {
	for (int i = 0; i < 8; i++) {
		Ref<SpriteRenderer> square = AddSquare({float(i) * 0.5f, 0, 0}, RED);
		// The square's own sprite is replaced, so there are two textures, and the hue changes at
		// other places than the texture does: 0-1, 2-3, 4-5 and 6-7 each share texture and look,
		// which makes four calls.
		square->sprite = sprites[i < 4 ? 0 : 4].get();
		if (i >= 2 && i < 6)
			square->OwnMaterial()->Set("_Hue", 120);
	}
	Picture picture = Graphics::Capture();
	EXPECT_EQ(Graphics::LastFrame().drawCalls, 4);
	// Each lies over the right half of the one before.
	std::vector<Pixel> seen;
	// The probe is 0.3 units left of square i's middle, where square i lies over the one before
	// and the next one has not begun yet.
	for (int i = 0; i < 8; i++)
		seen.push_back(At(picture, {float(i) * 0.5f - 0.3f, 0}));
	EXPECT_THAT(seen, ElementsAre(RED, RED, GREEN, GREEN, GREEN, GREEN, RED, RED));
}

TEST_F(GraphicsTest, CamerasSeeTheirLayersAndMeasureTheScreen) {
	Ref<Camera> interface = AddCamera(1, 1u << Layers::INTERFACE);
	// The size is half the height of the view, so 100 pixels show 2 units.
	interface->orthographicSize = 1;
	AddSquare({}, RED, {20, 20});
	Ref<SpriteRenderer> button = AddSquare({0.5f, 0.5f, 0}, GREEN);
	button->Object()->SetLayer(Layers::INTERFACE);
	Picture picture = Graphics::Capture();
	// The interface's unit is 50 pixels.
	EXPECT_EQ(picture.At(100, 30), GREEN);
	// The button spans columns 80 to 130 and rows 0 to 50, so row 70 shows the world's square
	// below it.
	EXPECT_EQ(picture.At(100, 70), RED);
	EXPECT_EQ(Camera::Main(), camera);

	// Screen places count from the bottom left, unlike a picture's rows: 80 + 10 = 90, 50 + 20 =
	// 70, and z is the distance from the camera.
	EXPECT_EQ(camera->WorldToScreen({1, 2, 0}), Vec3(90, 70, 10));
	EXPECT_EQ(camera->ScreenToWorld({90, 70, 10}), Vec3(1, 2, 0));
	int heard = 0;
	ListenerHandle listener = Screen::Resized().Add([&] { heard++; });
	Screen::SetSize(400, 200);
	Screen::Resized().Remove(listener);
	EXPECT_EQ(heard, 1);
	EXPECT_FLOAT_EQ(camera->Aspect(), 2);
	// The view stays 10 units high, so a unit is now 20 pixels: 200 + 20 = 220 and 100 + 40 = 140.
	EXPECT_EQ(camera->WorldToScreen({1, 2, 0}), Vec3(220, 140, 10));
	picture = Graphics::Capture();
	EXPECT_EQ(picture.width, 400);
	EXPECT_EQ(picture.At(250, 50), GREEN);
	camera->Object()->SetActive(false);
	EXPECT_FALSE(Camera::Main());
}

TEST_F(GraphicsTest, KnowsTheBoundsOfWhatIsSeen) {
	Ref<SceneObject> root = SceneObject::Create("Root");
	EXPECT_TRUE(WorldBoundsBelow(*root).IsEmpty());
	Ref<SpriteRenderer> near = AddSquare({1, 1, 0}, RED, {2, 2}), far = AddSquare({5, 1, 0}, RED);
	near->Object()->SetParent(root);
	far->Object()->SetParent(root);
	// The squares span x 0 to 2 and 4.5 to 5.5, and the box holds both. Inactive ones count only
	// when the second argument asks for them.
	EXPECT_EQ(WorldBoundsBelow(*root), (Bounds{{0, 0, 0}, {5.5f, 2, 0}}));
	far->Object()->SetActive(false);
	EXPECT_EQ(WorldBoundsBelow(*root), (Bounds{{0, 0, 0}, {2, 2, 0}}));
	EXPECT_EQ(WorldBoundsBelow(*root, true), (Bounds{{0, 0, 0}, {5.5f, 2, 0}}));
	EXPECT_EQ(far->WorldBounds(), (Bounds{{4.5f, 0.5f, 0}, {5.5f, 1.5f, 0}}));
}

TEST_F(GraphicsTest, TextIsSeenWhereItsBoundsAre) {
	Ref<SceneObject> object = SceneObject::Create("Text");
	object->SetPosition({-1, 2, 0});
	Ref<TextMesh> text = object->Add<TextMesh>();
	text->SetStyle({.size = 2, .outline = 0.3f, .outlineColor = Color::FromHex(0xff0000)});
	text->SetText("龙 Dragon");
	Bounds bounds = text->WorldBounds();
	EXPECT_NEAR(bounds.Center().x, -1, 0.01f);
	EXPECT_NEAR(bounds.Center().y, 2, 0.01f);
	EXPECT_NEAR(bounds.Size().y, 2.4f, 0.01f);
	Picture picture = Graphics::Capture();
	int white = 0, red = 0, outside = 0;
	Bounds grown{bounds.min - Vec3(0.45f, 0.45f), bounds.max + Vec3(0.45f, 0.45f)};
	for (int y = 0; y < picture.height; y++)
		for (int x = 0; x < picture.width; x++) {
			white += picture.At(x, y) == WHITE;
			red += picture.At(x, y) == RED;
			// Picture rows run down and screen places up: 99.5 - y turns row 0 into 99.5 and row
			// 99 into 0.5, the middle of each row.
			outside += picture.At(x, y) != BLACK &&
					   !grown.Contains(camera->ScreenToWorld({float(x), 99.5f - float(y), 0}).XY());
		}
	EXPECT_GT(white, 100);
	EXPECT_GT(red, 100);
	EXPECT_EQ(outside, 0);
}

TEST_F(GraphicsTest, FindsSpritesAndMaterialsByName) {
	std::string folder = testing::TempDir() + "graphics-data";
	Picture page{4, 2, {}};
	for (const Pixel &pixel : {RED, RED, GREEN, GREEN, RED, RED, GREEN, GREEN})
		page.pixels.insert(page.pixels.end(), pixel.begin(), pixel.end());
	Files::Write(folder + "/atlases/Things_0.png", page.ToPng());
	// Apple's 1 0 2 reads as origin {1, 0} in pixels and 2 pixels a unit: the left edge is at -1 /
	// 2 = -0.5, and 2 by 2 pixels are one unit large. The quotes keep a name with spaces together.
	// Leaf's last four numbers are its border.
	Files::Write(folder + "/atlases/Things.atlas", "page Things_0.png 4 2\n"
												   "sprite Apple 0 0 2 2 1 0 2\n"
												   "sprite \"Leaf - 1\" 2 0 2 2 1 1 1 1 0 1 0\n");
	Files::Write(folder + "/blue.txt", "_Hue: 240\nqueue: 3005\n");
	Files::Write(folder + "/index.txt", "sprites\tThings\tatlases/Things.atlas\nmaterial\tBlue\tblue.txt\n");
	Resources::Open(folder);

	Ref<Sprite> apple = Resources::Get<Sprite>("Apple"), leaf = Resources::Get<Sprite>("Leaf - 1");
	ASSERT_TRUE(apple && leaf);
	EXPECT_EQ(apple->Source(), leaf->Source());
	EXPECT_EQ(apple->LocalRect(), (Rect{-0.5f, 0, 1, 1}));
	EXPECT_EQ(leaf->border, (Sprite::Border{1, 0, 1, 0}));
	Ref<Material> blue = Resources::Get<Material>("Blue");
	ASSERT_TRUE(blue);
	EXPECT_TRUE(blue->Has("_Hue"));
	EXPECT_FALSE(blue->Has("_Value"));
	EXPECT_EQ(blue->Queue(), 3005);

	Ref<SpriteRenderer> renderer = AddSquare({}, WHITE, {4, 4});
	renderer->sprite = apple;
	EXPECT_EQ(At(Graphics::Capture(), {0, 2}), RED);
	renderer->SetSharedMaterial(blue);
	EXPECT_EQ(At(Graphics::Capture(), {0, 2}), BLUE);
	Files::Delete(folder);
}

} // namespace
