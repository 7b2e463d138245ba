#pragma once

#include "engine/core/Component.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "ui/IListData.h"

class Component_Lumo_DrawnObjectIcon;
class DrawnObject;

// One of the six places in the egg bank's dialog. A tap reveals its egg, opens its decision, or tells what it has
// become.
class Component_EggBankItem : public engine::Component, public IListData {
public:
	// The item is an HwEggBankManager::Egg, which is none for an empty place.
	void SetData(const std::any &value) override;
	void OnClick();

	static void Describe(engine::Description<Component_EggBankItem> &d);

private:
	void UpdateTapLabelState();
	// Celebrates that the egg of `_iconName` has turned into this.
	void PlayReveal(engine::Ref<DrawnObject> icon);
	void Reveal();
	void Explain();

	engine::Ref<engine::SceneObject> TapLabel;
	engine::Ref<Component_Lumo_DrawnObjectIcon> ItemIcon;
	// Where the name of a revealed kind rises from.
	engine::Ref<engine::SceneObject> m_foundTextPlace;
	HwEggBankManager::Egg _data;
	// The kind that is shown now.
	std::string _iconName;
};
