#include "level/land/Sea.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/maps/MapData.h"
#include "liveops/quest/DailyQuestManager.h"

#include <algorithm>
#include <cmath>

using engine::Color;
using engine::Ref;
using engine::Vec2;

namespace {

// The same place always looks the same, and takes nothing from the game's random numbers.
class Chance {
public:
	Chance(int x, int y, uint32_t what) : m_state(uint32_t(x) * 0x9e3779b1u ^ uint32_t(y) * 0x85ebca6bu ^ what) {}

	// Draws a number in [0, 1).
	float Next() {
		m_state = (m_state ^ m_state >> 16) * 0x7feb352du;
		m_state = (m_state ^ m_state >> 15) * 0x846ca68bu;
		m_state ^= m_state >> 16;
		return float(m_state >> 8) / float(1 << 24);
	}

private:
	uint32_t m_state;
};

// Calls it for each field of a lattice that lies in the area.
template <class F>
void ForEachField(const engine::Bounds &area, Vec2 size, F &&call) {
	for (int y = int(std::floor(area.min.y / size.y)); float(y) * size.y < area.max.y; y++)
		for (int x = int(std::floor(area.min.x / size.x)); float(x) * size.x < area.max.x; x++)
			call(x, y);
}

void DrawSprite(engine::DrawList &list, const Ref<engine::Sprite> &sprite, Vec2 place, float scale, Color color) {
	engine::Rect rect = sprite->LocalRect();
	Vec2 corner = place + Vec2{rect.x, rect.y} * scale, width{rect.width * scale, 0}, height{0, rect.height * scale};
	list.Quad(*sprite->Source(), {corner, corner + width, corner + width + height, corner + height},
			  sprite->TextureRect(), color);
}

// Land stands so much above the water.
constexpr float ABOVE_WATER = 0.5f;

// Where the middle of a square meets the water.
Vec2 FootOf(int x, int y) {
	return Board::MapGridToWorld(float(x) + 0.5f, float(y) + 0.5f) - Vec2{0, ABOVE_WATER};
}

// Whether bars or buttons would lie over the place as the level opens.
bool IsBehindHud(Vec2 place) {
	Ref<Level> level = Game::Instance ? Game::Instance->CurrentLevel : nullptr;
	if (!level || !level->Data || !level->Data->HasStartCameraVars())
		return false;
	// These are counted from the middle of the view, in halves of its height. A narrow window sees farther up and down,
	// and in a wide one the buttons stand farther out.
	constexpr float WIDEST = 2.3f, HIGHEST = 1.4f, LOWEST_BAR = 0.6f;
	constexpr float FIRST_BUTTON = 1, LOWEST_UPPER_BUTTON = 0.3f, HIGHEST_LOWER_BUTTON = -0.6f;
	engine::Vec3 start = *level->Data->StartCameraVars;
	Vec2 fromMiddle = (place - start.XY()) / start.z;
	float aside = std::abs(fromMiddle.x), up = fromMiddle.y;
	if (aside > WIDEST || std::abs(up) > HIGHEST)
		return false;
	return up > LOWEST_BAR || (aside > FIRST_BUTTON && (up > LOWEST_UPPER_BUTTON || up < HIGHEST_LOWER_BUTTON));
}

} // namespace

// The sights lie in a light haze, so that nobody takes them for something to play with.
const Sea::Colors Sea::k_day = {
	.lights = {{0.66f, 0.92f, 0.94f, 0.4f}, {0.29f, 0.65f, 0.8f, 0.4f}},
	.wave = {0.85f, 0.97f, 0.98f, 0.6f},
	.shallows = {{0.51f, 0.83f, 0.91f}, {0.64f, 0.9f, 0.94f}},
	.foam = {0.93f, 0.99f, 1},
	.sights = {1, 1, 1, 0.75f},
};
const Sea::Colors Sea::k_night = {
	.lights = {{0.42f, 0.5f, 0.9f, 0.2f}, {0.1f, 0.11f, 0.35f, 0.3f}},
	.wave = {0.62f, 0.69f, 1, 0.45f},
	.shallows = {{0.24f, 0.32f, 0.65f}, {0.3f, 0.45f, 0.76f}},
	.foam = {0.62f, 0.86f, 0.98f},
	.sights = {0.42f, 0.5f, 0.85f, 0.9f},
};

bool Sea::IsNight() const {
	return m_backdrop && m_backdrop->sprite && m_backdrop->sprite->Name().ends_with("_Night");
}

// Patches of light lie over each other nearly everywhere, and have no sharp edges. So they are painted once, in a small
// picture that covers the whole area.
void Sea::PaintLights(const Colors &colors) {
	// With other numbers than powers of two a software renderer would have to compile a shader for it first.
	constexpr int COLUMNS = 256, ROWS = 128;
	constexpr Vec2 BETWEEN_LIGHTS = {8, 5}, LARGEST = {8.4f, 5.2f};
	// How strong a patch is on the way from its middle to its edge.
	constexpr Vec2 FADING[] = {{0, 1}, {0.4f, 0.6f}, {0.75f, 0.14f}, {1, 0}};

	std::vector<Color> light(COLUMNS * ROWS, Color{0, 0, 0, 0});
	Vec2 pixel = {m_lightArea.Size().x / COLUMNS, m_lightArea.Size().y / ROWS};
	engine::Bounds around = m_lightArea;
	around.Grow(m_lightArea.min - engine::Vec3(LARGEST));
	around.Grow(m_lightArea.max + engine::Vec3(LARGEST));
	ForEachField(around, BETWEEN_LIGHTS, [&](int x, int y) {
		Chance chance(x, y, 1);
		Vec2 place = {(float(x) + chance.Next()) * BETWEEN_LIGHTS.x, (float(y) + chance.Next()) * BETWEEN_LIGHTS.y};
		Color color = colors.lights[chance.Next() < 0.5f ? 0 : 1];
		Vec2 reach = LARGEST * ((0.7f + 0.5f * chance.Next()) / 1.2f);
		// The picture's first row is the uppermost.
		Vec2 middle = {(place.x - m_lightArea.min.x) / pixel.x - 0.5f, (m_lightArea.max.y - place.y) / pixel.y - 0.5f};
		Vec2 radius = {reach.x / pixel.x, reach.y / pixel.y};
		for (int row = std::max(int(middle.y - radius.y), 0); row < std::min(int(middle.y + radius.y) + 1, ROWS); row++)
			for (int column = std::max(int(middle.x - radius.x), 0);
				 column < std::min(int(middle.x + radius.x) + 1, COLUMNS); column++) {
				float away = std::hypot((float(column) - middle.x) / radius.x, (float(row) - middle.y) / radius.y);
				if (away >= 1)
					continue;
				const Vec2 *next = std::ranges::upper_bound(FADING, away, {}, &Vec2::x), *last = next - 1;
				float strength = engine::Lerp(last->y, next->y, (away - last->x) / (next->x - last->x));
				Color &below = light[size_t(row * COLUMNS + column)];
				below = engine::Lerp(below, {color.r, color.g, color.b, 1}, strength * color.a);
			}
	});
	engine::Picture picture{COLUMNS, ROWS, {}};
	for (const Color &color : light)
		for (float channel : {color.r, color.g, color.b, color.a})
			picture.pixels.push_back(uint8_t(std::lround(channel * 255)));
	m_lights = std::make_unique<engine::Texture>("Light on the sea", std::move(picture));
	m_lightColors = &colors;
}

void Sea::DrawLights(engine::DrawList &list, const Colors &colors) {
	if (m_lightColors != &colors)
		PaintLights(colors);
	Vec2 low = list.View().min.XY(), high = list.View().max.XY();
	engine::Vec3 size = m_lightArea.Size();
	list.Quad(*m_lights, {low, {high.x, low.y}, high, {low.x, high.y}},
			  {(low.x - m_lightArea.min.x) / size.x, (m_lightArea.max.y - low.y) / size.y, (high.x - low.x) / size.x,
			   (low.y - high.y) / size.y},
			  {});
}

void Sea::DrawWaves(engine::DrawList &list, const Colors &colors) const {
	constexpr Vec2 BETWEEN_WAVES = {2.1f, 1.3f};
	ForEachField(list.View(), BETWEEN_WAVES, [&](int x, int y) {
		Chance chance(x, y, 2);
		Vec2 place = {(float(x) + chance.Next()) * BETWEEN_WAVES.x, (float(y) + chance.Next()) * BETWEEN_WAVES.y};
		// Each rises and sinks in its own time.
		double turn = engine::Clock::Now() * (0.5 + 0.5 * chance.Next()) + 6.3 * chance.Next();
		float height = float(std::sin(turn));
		if (height > 0)
			DrawSprite(list, m_wave, place + Vec2{0, 0.06f * height}, 0.5f + 0.5f * chance.Next(),
					   {colors.wave.r, colors.wave.g, colors.wave.b, colors.wave.a * height});
	});
}

void Sea::DrawMoths(engine::DrawList &list) const {
	constexpr Vec2 BETWEEN_MOTHS = {2.6f, 2.2f};
	constexpr engine::Vec3 REACH = {1, 1};
	engine::Bounds around = list.View();
	around.Grow(around.min - REACH);
	around.Grow(around.max + REACH);
	ForEachField(around, BETWEEN_MOTHS, [&](int x, int y) {
		Chance chance(x, y, 3);
		Vec2 place = {(float(x) + chance.Next()) * BETWEEN_MOTHS.x, (float(y) + chance.Next()) * BETWEEN_MOTHS.y};
		// Each flies a slow figure of eight, and glows up and fades on the way.
		double pace = 0.2 + 0.2 * chance.Next();
		double turn = engine::Clock::Now() * pace + 63 * chance.Next();
		place += Vec2{0.6f * float(std::sin(turn)), 0.25f * float(std::sin(2 * turn))};
		if (float glow = float(std::sin(1.7 * turn)) + 0.3f; glow > 0)
			DrawSprite(list, m_moth, place, 1, {1, 1, 1, std::min(glow, 1.0f)});
	});
}

// The shallows of a square reach out over the water. On its other sides they end where those of its neighbours, or
// land, cover them.
void Sea::LayShallows(const std::function<bool(int, int)> &isLand) {
	constexpr float SCALES[] = {1.3f, 1};
	// From the middle of a square, in squares. Land lies askew, so the straight part of a shore begins and ends a
	// quarter of a square beside it. Among land a hair over the half is enough to leave no gap.
	constexpr float WHOLE = 2, BESIDE_WATER = 0.78f, AMONG_LAND = 0.502f;
	engine::Rect rect = m_shallows->LocalRect(), part = m_shallows->TextureRect();
	auto corner = [&](float scale, float right, float up) {
		return engine::DrawVertex{
			Board::MapWorldToGrid(Vec2{rect.x + rect.width * right, rect.y + rect.height * up} * scale),
			{part.x + part.width * right, part.y + part.height * up},
			{}};
	};
	for (auto [x, y] : m_shoreline) {
		bool left = isLand(x - 1, y), right = isLand(x + 1, y), below = isLand(x, y - 1), above = isLand(x, y + 1);
		bool hasWater = !left || !right || !below || !above;
		auto reach = [&](bool land) { return !land ? WHOLE : hasWater ? BESIDE_WATER : AMONG_LAND; };
		engine::Rect area{-reach(left), -reach(below), reach(left) + reach(right), reach(below) + reach(above)};
		// Among land the inner ring covers the outer one.
		for (int ring = hasWater ? 0 : 1; ring < 2; ring++) {
			float scale = SCALES[ring];
			for (engine::DrawList::Corners &quad : engine::DrawList::CutOut(
					 area, {corner(scale, 0, 0), corner(scale, 1, 0), corner(scale, 1, 1), corner(scale, 0, 1)})) {
				for (engine::DrawVertex &vertex : quad.at)
					vertex.position = FootOf(x, y) + Board::MapGridToWorld(vertex.position);
				m_rings[ring].push_back(quad);
			}
		}
	}
}

void Sea::DrawShore(engine::DrawList &list, const Colors &colors) {
	// All of one ring first, so that no square's ring lies over its neighbour's.
	for (int ring : {0, 1})
		for (engine::DrawList::Corners &quad : m_rings[ring]) {
			for (engine::DrawVertex &vertex : quad.at)
				vertex.color = colors.shallows[ring];
			list.Quad(*m_shallows->Source(), quad.at);
		}
	for (auto [x, y] : m_shoreline)
		if (m_hasGround(x, y))
			DrawSprite(list, m_foam, FootOf(x, y), 1, colors.foam);
}

void Sea::Surround(const MapData &map, engine::Bounds area, std::function<bool(int, int)> hasGround) {
	m_hasGround = std::move(hasGround);
	auto isInMap = [&](int x, int y) { return x >= 0 && y >= 0 && x < map.m_widthInCells && y < map.m_heightInCells; };
	// Fog that has lifted from land leaves no shore.
	auto isFogged = [&](int x, int y) { return isInMap(x, y) && map.Fog[size_t(x)][size_t(y)] && !m_hasGround(x, y); };
	auto isLand = [&](int x, int y) {
		return (isInMap(x, y) && map.Ground[size_t(x)][size_t(y)]) || m_hasGround(x, y);
	};
	for (int x = 0; x < map.m_widthInCells; x++)
		for (int y = 0; y < map.m_heightInCells; y++)
			for (auto [nextX, nextY] : {std::pair{x, y}, {x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}})
				if (isLand(x, y) && (!isLand(nextX, nextY) || isFogged(nextX, nextY))) {
					m_shoreline.push_back({x, y});
					break;
				}
	LayShallows(isLand);

	// The sea reaches as far as the view can be moved.
	constexpr engine::Vec3 HALF_OF_THE_WIDEST_VIEW = {28, 12};
	area.Grow(area.min - HALF_OF_THE_WIDEST_VIEW);
	area.Grow(area.max + HALF_OF_THE_WIDEST_VIEW);
	// The light goes on for the widest windows of all, and while the view springs back from a wild swipe.
	constexpr engine::Vec3 BEYOND = {16, 10};
	m_lightArea = area;
	m_lightArea.Grow(area.min - BEYOND);
	m_lightArea.Grow(area.max + BEYOND);
	constexpr Vec2 BETWEEN_SIGHTS = {5, 3};
	ForEachField(area, BETWEEN_SIGHTS, [&](int x, int y) {
		Chance chance(x, y, uint32_t(map.m_widthInCells * 1313 + map.m_heightInCells));
		Vec2 place = {(float(x) + 0.2f + 0.6f * chance.Next()) * BETWEEN_SIGHTS.x,
					  (float(y) + 0.2f + 0.6f * chance.Next()) * BETWEEN_SIGHTS.y};
		// The merchant's ship needs open water.
		constexpr float MOORING = 4;
		if (Game::InHomeCampArea() && engine::Distance(place, DailyQuestManager::k_MirtSpawnPoint.XY()) < MOORING)
			return;
		if (IsBehindHud(place))
			return;
		float toLand = INFINITY;
		Vec2 grid = Board::MapWorldToGrid(place);
		constexpr int FAR = 4;
		for (int landX = int(grid.x) - FAR; landX <= int(grid.x) + FAR; landX++)
			for (int landY = int(grid.y) - FAR; landY <= int(grid.y) + FAR; landY++)
				if (isLand(landX, landY) || isFogged(landX, landY))
					toLand = std::min(toLand, engine::Distance(FootOf(landX, landY), place));
		// The last one grows only where nothing else has room.
		size_t choice = size_t(chance.Next() * float(m_pictures.size() - 1));
		constexpr float ROOM = 1.5f;
		while (choice < m_pictures.size() && m_pictures[choice]->LocalRect().width / 2 + ROOM > toLand)
			choice++;
		if (choice < m_pictures.size() && chance.Next() < 0.45f)
			m_sights.push_back({place, m_pictures[choice]});
	});
	// What lies nearer is drawn over what lies farther.
	std::ranges::sort(m_sights, std::greater(), [](const Sight &sight) { return sight.place.y; });
}

void Sea::DrawQuads(engine::DrawList &list) {
	bool isNight = IsNight();
	const Colors &colors = isNight ? k_night : k_day;
	if (Ref<Board> board = !m_hasGround && Board::Exists() ? Board::Instance() : nullptr; board && board->m_mapData)
		Surround(*board->m_mapData, board->m_bounds, [board](int x, int y) { return bool(board->GetCell(x, y)); });
	if (m_hasGround)
		DrawLights(list, colors);
	DrawWaves(list, colors);
	DrawShore(list, colors);
	Vec2 shift = m_sightsLayer ? m_sightsLayer->LocalPosition().XY() : Vec2{};
	for (const Sight &sight : m_sights)
		DrawSprite(list, sight.picture, sight.place + shift, 1, colors.sights);
	if (isNight)
		DrawMoths(list);
}

void Sea::Describe(engine::Description<Sea> &d) {
	d.Base<Renderer>();
	d.Field("wave", &Sea::m_wave);
	d.Field("shallows", &Sea::m_shallows);
	d.Field("foam", &Sea::m_foam);
	d.Field("moth", &Sea::m_moth);
	d.Field("backdrop", &Sea::m_backdrop);
	d.Field("sights", &Sea::m_pictures);
	d.Field("sightsLayer", &Sea::m_sightsLayer);
}
REGISTER_COMPONENT(Sea)
