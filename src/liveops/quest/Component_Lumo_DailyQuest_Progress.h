#pragma once

#include "engine/core/Component.h"

#include <string>
#include <tuple>

namespace engine {
class Label;
class UISprite;
} // namespace engine

class Component_Lumo_DrawnObjectIcon;
class DrawnObject;

// The small panel over the merchant's ship: what he asks for, how much of it he has, and a button that gives him more
// or collects his pay.
class Component_Lumo_DailyQuest_Progress : public engine::Component {
public:
	void SetItemIcon(const std::string &itemId);
	void ShowCheckmarkIcon();
	// The ship calls these three in every frame; they write only what has changed.
	void SetProgress(int current, int requested);
	void ToggleGiveButton(bool isShown);
	void ToggleCollectButton(bool isShown);
	void OnClickGiveNow();
	void OnClickCollect();

	static void Describe(engine::Description<Component_Lumo_DailyQuest_Progress> &d);

private:
	engine::Ref<engine::SceneObject> giveNowButton;
	engine::Ref<engine::SceneObject> collectButton;
	engine::Ref<engine::Label> progressLabel;
	engine::Ref<engine::UISprite> progressSprite;
	engine::Ref<Component_Lumo_DrawnObjectIcon> itemIcon;
	engine::Ref<engine::SceneObject> doneCheckmark;
	engine::Ref<engine::Label> pipCount;
	int initialProgressFillWidth = 0;
	engine::Ref<DrawnObject> requestedItemIcon;
	// What the bar says: its language, how much there is, and how much is asked for.
	std::tuple<std::string, int, int> m_shownProgress;
	int m_shownPip = -1;
};
