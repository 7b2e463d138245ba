#pragma once

#include "engine/core/Component.h"

#include <string>

// Opens one map with the real kinds and pictures, without a game around it: for a quick look at a board, and for trying
// out what happens on it.
class BoardPreview : public engine::Component {
public:
	// The map's name, from the command line.
	static std::string Map;
	// Reads the texts and the kinds, as the loading screen would have done.
	static void LoadKinds();

	static void Describe(engine::Description<BoardPreview> &d);

private:
	void Start() override;
	void LateUpdate() override;
};
