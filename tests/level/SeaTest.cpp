/*
 * Draws a level, takes one picture of it and looks at the water beside cells that have no
 * neighbour at x - 1 or at y - 1. Eight points along each such side go through the main camera to
 * a pixel, which must hold enough red. The camera has to stay put between the capture and the
 * sampling, or the pixels would no longer match the places.
 */
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Texture.h"
#include "support/Journey.h"
#include "world/camera/CameraManager.h"

#include <gtest/gtest.h>

using engine::Vec2;

// The shallows are laid square by square. Right before their outer edge no darker water may show.
TEST(Sea, IsShallowAllAlongTheShore) {
	Journey journey({.place = "Level_Start_1", .tips = false, .isDrawn = true});
	journey.Run(1);
	CameraManager::Instance->SetZoom(4);
	engine::Picture picture = engine::Graphics::Capture();
	const Vec2 right = Board::MapGridToWorld(1, 0), back = Board::MapGridToWorld(0, 1);
	const struct {
		int x, y;
		Vec2 along, away;
	} SIDES[] = {{0, -1, right, Vec2{right.y, -right.x}.Normalized()},
				 {-1, 0, back, Vec2{-back.y, back.x}.Normalized()}};
	int places = 0;
	for (const engine::Ref<Cell> &cell : Board::Instance()->AllCells)
		for (const auto &side : SIDES) {
			if (Board::Instance()->GetCell(cell->XIndex() + side.x, cell->YIndex() + side.y))
				continue;
			for (float part = 0; part < 1; part += 0.125f) {
				constexpr Vec2 TO_WATER = {0, -0.5f};
				Vec2 place = Board::MapGridToWorld(float(cell->XIndex()), float(cell->YIndex())) + side.along * part +
							 TO_WATER + side.away * 0.375f;
				// Screen y and picture rows run in opposite directions, so the row is counted back
				// from height - 1.
				Vec2 pixel = engine::Camera::Main()->WorldToScreen(engine::Vec3(place)).XY();
				auto [red, green, blue, alpha] = picture.At(int(pixel.x), picture.height - 1 - int(pixel.y));
				// In a corner this is land again.
				if (blue < 200)
					continue;
				places++;
				EXPECT_GE(red, 160) << "beside " << cell->XIndex() << ", " << cell->YIndex() << " at " << part;
			}
		}
	// Without this floor the test would pass even if the filter on blue dropped every sample.
	EXPECT_GT(places, 80);
}
