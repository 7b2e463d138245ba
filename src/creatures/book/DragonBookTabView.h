#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Color.h"
#include "engine/core/Component.h"

#include <string>

namespace engine {
class Label;
class UISprite;
} // namespace engine

class Component_Lumo_DrawnObjectIcon;

// The ribbon of one breed in the dragon book. It shows what it is told, and passes a tap on.
class DragonBookTabView : public engine::Component {
public:
	enum class State { Focused, Unfocused, Undiscovered };
	using TapCallback = engine::Callback<engine::Ref<DragonBookTabView>>;

	static constexpr engine::Color focusedDPColor{0, 0.41f, 0, 1};
	static constexpr engine::Color unfocusedDPColor{0.56f, 0.92f, 0.59f, 1};

	void Init(const std::string &breedId, TapCallback onTap);
	void OnTap() { tapCallback(this); }
	// The id of the breed that the ribbon stands for.
	const std::string &id() const { return m_id; }
	State state() const { return m_state; }

	void SetState(State newState);
	void SetIcon(const std::string &name);
	void SetBorder(const std::string &name);
	void SetEventBadge(bool isShown);
	void SetNewBadge(bool isShown);
	void SetIsMergeable(bool isShown);
	void SetBreed(const std::string &localizedBreed, engine::Color color);
	void SetItemCount(int count);
	void SetDragonPower(int power);

	static void Describe(engine::Description<DragonBookTabView> &d);

private:
	void Awake() override;
	void OnEnable() override;
	bool ShouldLoadIcon() const;
	void LoadIcon(const std::string &prefabName);

	engine::Ref<engine::SceneObject> activeContainer;
	engine::Ref<engine::SceneObject> inactiveContainer;
	engine::Ref<engine::SceneObject> undiscoveredContainer;
	engine::Ref<engine::SceneObject> newBadge;
	engine::Ref<engine::SceneObject> eventBadge;
	engine::Ref<engine::SceneObject> dpContainer;
	engine::Ref<engine::SceneObject> mergeIndicator;
	engine::Ref<engine::UISprite> border;
	engine::Ref<engine::UISprite> background;
	engine::Ref<Component_Lumo_DrawnObjectIcon> icon;
	engine::Ref<engine::Label> breedName;
	engine::Ref<engine::Label> dpAmount;
	engine::Ref<engine::Label> itemCount;

	std::string iconName;
	TapCallback tapCallback;
	std::string m_id;
	// A tab that is still being filled draws no egg that it may have to hide.
	State m_state = State::Undiscovered;
};
