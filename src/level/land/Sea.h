#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "foundation/values/SmallValues.h"

#include <functional>
#include <memory>
#include <vector>

class MapData;

// The water around the land of a level: light and waves without an end, shallows along the shore, and farther out
// islets and boats. It is only there to be looked at. Over a backdrop whose name ends in "_Night" it lies in moonlight,
// and glowmoths drift over it.
class Sea final : public engine::Renderer {
public:
	// The sea has no limits, so it is always in view.
	engine::Bounds LocalBounds() const override { return {}; }

	// Finds out where the land ends, and what has room around it. The function says whether a square has ground that
	// can be seen. A board's land the sea finds by itself.
	void Surround(const MapData &map, engine::Bounds area, std::function<bool(int, int)> hasGround);

	static void Describe(engine::Description<Sea> &d);

private:
	// Something to look at, far out.
	struct Sight {
		engine::Vec2 place;
		engine::Ref<engine::Sprite> picture;
	};

	struct Colors {
		engine::Color lights[2], wave, shallows[2], foam, sights;
	};
	static const Colors k_day, k_night;

	void DrawQuads(engine::DrawList &list) override;
	bool IsNight() const;
	void PaintLights(const Colors &colors);
	void DrawLights(engine::DrawList &list, const Colors &colors);
	void DrawWaves(engine::DrawList &list, const Colors &colors) const;
	void LayShallows(const std::function<bool(int, int)> &isLand);
	void DrawShore(engine::DrawList &list, const Colors &colors);
	void DrawMoths(engine::DrawList &list) const;

	engine::Ref<engine::Sprite> m_wave;
	engine::Ref<engine::Sprite> m_shallows;
	engine::Ref<engine::Sprite> m_foam;
	engine::Ref<engine::Sprite> m_moth;
	// Pictures of the sights, the largest first.
	std::vector<engine::Ref<engine::Sprite>> m_pictures;
	// The sights are drawn as far from their places as this object is from the sea.
	engine::Ref<engine::SceneObject> m_sightsLayer;
	// The picture behind the level, which says whether it is night. It may be absent.
	engine::Ref<engine::SpriteRenderer> m_backdrop;

	// Says whether a square has ground that can be seen. None until the sea knows its land.
	std::function<bool(int, int)> m_hasGround;
	// The squares of land beside water or fog, and the two rings of their shallows, the outer one first.
	std::vector<IntCoordinate2D> m_shoreline;
	std::vector<engine::DrawList::Corners> m_rings[2];
	// The light on the water, the area that it covers, and the colours that it was painted with.
	std::unique_ptr<engine::Texture> m_lights;
	engine::Bounds m_lightArea;
	const Colors *m_lightColors = nullptr;
	std::vector<Sight> m_sights;
};
