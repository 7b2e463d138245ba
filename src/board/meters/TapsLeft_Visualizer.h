#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

class DrawnObject;

// Shows on an object what its taps still hold: one picture for each tap left, on spots that the template sets.
class TapsLeft_Visualizer : public engine::Component {
public:
	void Init();
	void TapAmountChanged();
	void AddOrShowIcons(int targetNum);
	void AddOrShowIcon();
	void CreateIconInSlot(int slot);
	void EnableIconInSlot(int slot);
	void HideIcons(int targetNum);
	void HideIcon();
	void HideIconInSlot(int slot);
	int GetNumActiveIcons() const;
	void KillSelf(const std::string &message);

	static void Describe(engine::Description<TapsLeft_Visualizer> &d);

	int SlotCount = 0;
	std::vector<engine::Ref<engine::SceneObject>> Locators;
	std::vector<engine::Ref<DrawnObject>> CurrentIcons;
	std::vector<bool> DrawnIcons;

private:
	void Start() override;
	void OnDestroy() override;
	// A slot by chance if its icon is shown or hidden as asked, else the first that is; SlotCount when none is.
	int PickSlot(bool shown) const;

	engine::Ref<DrawnObject> m_drawnObject;
	std::string m_drawnIconPrefab;
	bool m_initialized = false;
};
