#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

namespace engine {
class Label;
}

class Component_Lumo_UITransition;

// Tells the players of one segment that something special is coming. The camp's HUD holds it.
class Modal_Hype : public engine::Component {
public:
	// Shows nothing to other players, nor once it has been shown as often as the remote settings allow.
	void Show(const std::vector<std::string> &segments);
	void Hide();
	void SetTitle(const std::string &text);
	void SetDesc(const std::string &text);
	void SetConfirm(const std::string &text);

	static void Describe(engine::Description<Modal_Hype> &d);

private:
	engine::Ref<Component_Lumo_UITransition> transition;
	engine::Ref<engine::Label> titleLabel;
	engine::Ref<engine::Label> descLabel;
	engine::Ref<engine::Label> confirmLabel;
};
