#include "board/grid/Board.h"
#include "engine/core/Description.h"
#include "engine/graphics/SpriteRenderer.h"

#include <cmath>

// Shows one of several pictures, always the same one in the same square, so that a wide area of one kind doesn't look
// tiled.
class PictureByPlace final : public engine::Component {
public:
	static void Describe(engine::Description<PictureByPlace> &d) { d.Field("pictures", &PictureByPlace::m_pictures); }

private:
	void Start() override {
		engine::Vec2 grid = Board::MapWorldToGrid(Object()->Position().XY());
		// A thing may begin beside the board, where a column or a row is negative.
		int column = int(std::floor(grid.x)), row = int(std::floor(grid.y));
		uint32_t place = uint32_t(column) * 0x9e3779b1u ^ uint32_t(row) * 0x85ebca6bu;
		if (!m_pictures.empty())
			Get<engine::SpriteRenderer>()->sprite = m_pictures[(place ^ place >> 15) % m_pictures.size()];
	}

	std::vector<engine::Ref<engine::Sprite>> m_pictures;
};
REGISTER_COMPONENT(PictureByPlace)
