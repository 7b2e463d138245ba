#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

// Helps to stage a scene by hand: it moves its object to where a thing of that size would stand on the board. It is for
// the time before the scene plays, and removes itself at its first frame.
class StagingTool_CenterOnGridScript : public engine::Component {
public:
	void SnapToGameGrid();
	static engine::Vec2 MapWorldToGrid(float x, float y);
	static engine::Vec2 MapGridToWorld(float x, float y);

	static void Describe(engine::Description<StagingTool_CenterOnGridScript> &d);

	int m_tilesWide = 1;
	int m_tilesDeep = 1;

private:
	void Start() override { engine::Destroy(this); }
};
