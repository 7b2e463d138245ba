#pragma once

// The views of the competitions that still work. Nothing in the game opens them.

#include "engine/core/Component.h"

#include <string>

class Component_Lumo_DrawnObjectIcon;
namespace engine {
class Label;
class ScrollView;
class UISprite;
} // namespace engine

// A player's line on a leaderboard, and its view. Both are empty.
struct HwLeaderboardItemVO {};
class HwCompetitionLeaderboardItem_View : public engine::Component {
public:
	static void Describe(engine::Description<HwCompetitionLeaderboardItem_View> &d) {}
};

// The window of a leaderboard.
class HwCompetitionLeaderboardModal : public engine::Component {
public:
	// The one that was enabled last.
	static inline engine::Ref<HwCompetitionLeaderboardModal> Instance;

	void Show(const std::string &leaderboardKey);
	void Hide();
	static void CloseWindow();

	static void Describe(engine::Description<HwCompetitionLeaderboardModal> &d);

private:
	void OnEnable() override { Instance = this; }
};

// The prize of a leaderboard's tier. Its picture shows only while the list is scrolled to that tier.
class HwCompetitionLeaderboardRewardItem_View : public engine::Component {
public:
	void Init() { m_isInitialised = true; }

	static void Describe(engine::Description<HwCompetitionLeaderboardRewardItem_View> &d);

	int tier = 0;

private:
	void Start() override;
	void Update() override;

	engine::Ref<Component_Lumo_DrawnObjectIcon> m_icon;
	engine::Ref<engine::ScrollView> m_scrollView;
	bool m_isInitialised = false;
};

// One of the prizes that stood in a circle.
class Component_Lumo_StickyRewards_Item : public engine::Component {
public:
	void SetHighlight(bool isOn);
	void SetRewardIcon(const std::string &prefabName);

	static void Describe(engine::Description<Component_Lumo_StickyRewards_Item> &d);

private:
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_icon;
	engine::Ref<engine::SceneObject> m_highlight;
};

// A prize with its name and count, and after a competition's end with the tier that has won it.
class Component_Lumo_CompetitionWelcomeRewardItem : public engine::Component {
public:
	void Init(const std::string &prefabName, int count, bool isHighlighted);
	// The level 0 is the highest of five tiers.
	void InitForEventOver(const std::string &prefabName, int count, int position, int level);

	static void Describe(engine::Description<Component_Lumo_CompetitionWelcomeRewardItem> &d);

private:
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_icon;
	engine::Ref<engine::Label> m_description;
	engine::Ref<engine::Label> m_count;
	engine::Ref<engine::Label> m_header;
	engine::Ref<engine::UISprite> m_headerSprite;
	engine::Ref<engine::UISprite> m_headerArrow;
};

// Keeps the player's lives in a label.
class Currency_Lives : public engine::Component {
public:
	static void Describe(engine::Description<Currency_Lives> &d);

private:
	void Update() override;

	engine::Ref<engine::Label> m_label;
};
