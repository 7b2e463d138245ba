#pragma once

#include "engine/core/Component.h"

#include <string>

class Component_Lumo_DrawnObjectIcon;
namespace engine {
class Label;
class UISprite;
} // namespace engine

// The bubble in which the guide shows what wins the level, and how many of it.
class HwGoalSpeechBubble : public engine::Component {
public:
	// The picture is that of the current level's goal, whatever the name says.
	void SetInfo(const std::string &objPrefabName, int count);

	static void Describe(engine::Description<HwGoalSpeechBubble> &d);

	engine::Ref<Component_Lumo_DrawnObjectIcon> icon;
	engine::Ref<engine::Label> countLabel;
};

// The bubble for all else that the guide says: a sprite, a text, and a smaller line below them if there is one.
class HwGenericSpeechBubble : public engine::Component {
public:
	void SetInfo(const std::string &iconName, const std::string &text, const std::string &info);

	static void Describe(engine::Description<HwGenericSpeechBubble> &d);

	engine::Ref<engine::UISprite> iconSprite;
	engine::Ref<engine::Label> textLabel;
	engine::Ref<engine::Label> infoLabel;
};
