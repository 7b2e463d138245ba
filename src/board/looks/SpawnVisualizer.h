#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

class DrawnObject;
namespace engine {
class SpriteRenderer;
}

// Shows how many spawns an object has left, with one sprite for each. It is a direct child of a board object whose
// spawns come to an end, and goes with the last of them.
class SpawnVisualizer : public engine::Component {
public:
	static void Describe(engine::Description<SpawnVisualizer> &d);

private:
	void Start() override;
	void Update() override;
	void AlignToSpawnCount();
	// The message is reported unless it is empty.
	void KillSelf(const std::string &message = "");

	std::vector<engine::Ref<engine::SpriteRenderer>> m_visualizers;
	engine::Ref<DrawnObject> m_drawnObject;
	int m_visualsEnabled = 0;
};
