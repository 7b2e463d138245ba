#pragma once

#include "creatures/book/DragonBook.h"
#include "engine/core/Callback.h"
#include "engine/core/Component.h"

namespace engine {
class Label;
}

class Component_Lumo_DrawnObjectIcon;

// The card of one egg or dragon in the dragon book. It shows what it is told, and passes its three buttons on.
class DragonBookItemView : public engine::Component {
public:
	using CardCallback = engine::Callback<engine::Ref<DragonBookItemView>>;

	// A dragon's picture grows with its level.
	static constexpr float k_LEVEL_1_SCALE = 0.6f;
	static constexpr float k_LEVEL_2_SCALE = 0.8f;
	static constexpr float k_LEVEL_3_SCALE = 1;
	static constexpr float k_LEVEL_4_SCALE = 1.2f;

	void Init(uint64_t guid, CardCallback onInfo, CardCallback onMerge, CardCallback onRename);
	void OnInfo() { infoCallback(this); }
	void OnMerge() { mergeCallback(this); }
	void OnRename() { renameCallback(this); }
	// The GUID of its board object.
	uint64_t id() const { return m_id; }

	void SetRarityFrame(RarityID rarity);
	// The picture is made when the card first comes on screen, for a breed may have hundreds of cards.
	void SetIcon(const std::string &name, DragonBookItem::Type type);
	void SetTexts(const std::string &name, int level, int dragonPower, int mergeCount);
	void SetName(const std::string &name);
	void SetLevelVisibility(bool isShown);
	void SetRenameVisibility(bool isShown);
	void SetDragonPowerVisibility(bool isShown);
	// The button takes the place of the power.
	void SetMergeButtonVisibility(bool isShown);

	static void Describe(engine::Description<DragonBookItemView> &d);

	RarityID breedRarity = RarityID::NONE;
	engine::Ref<engine::SceneObject> frameGold;
	engine::Ref<engine::SceneObject> frameSilver;

private:
	void Awake() override;
	void Update() override;
	void LoadIcon();
	void SetDragonScaleBasedOnLevel(int visibleLevel);

	engine::Ref<engine::Label> nameLabel;
	engine::Ref<engine::Label> levelLabel;
	engine::Ref<engine::Label> dragonPowerLabel;
	engine::Ref<engine::SceneObject> mergeButton;
	engine::Ref<engine::Label> mergeButtonLabel;
	engine::Ref<engine::SceneObject> levelContainer;
	engine::Ref<engine::SceneObject> renameContainer;
	engine::Ref<engine::SceneObject> dragonPowerContainer;
	engine::Ref<Component_Lumo_DrawnObjectIcon> icon;

	CardCallback infoCallback;
	CardCallback mergeCallback;
	CardCallback renameCallback;
	std::string iconName;
	DragonBookItem::Type m_iconType = DragonBookItem::Type::Egg;
	bool _iconLoaded = false;
	// The screen's two edges, in the world of the interface. A card draws its picture once it is between them.
	float _leftEdge = 0;
	float _rightEdge = 0;
	uint64_t m_id = 0;
};
