#pragma once

#include "economy/shops/ShopLine.h"

class CatalogueRow;
class Component_GameObjBaseAnimTween;

// A line of the shop or the build menu, whose row may be behind a lock. Locked, it shows a black shape and the stars
// that it takes. With enough stars the first tap unlocks it, and only the next one buys.
class CatalogueLine : public ShopLine {
public:
	void UpdateInfo() override;
	void UpdateLockedState();
	void UpdateLockedGraphics();
	void UpdateCost();
	virtual const CatalogueRow &Row() const = 0;

	static void Describe(engine::Description<CatalogueLine> &d);

	// A line of a row with a limit can sell out. It stays so for the rest of its life.
	bool IsSoldOut = false;

protected:
	void Press() override;
	virtual void PlayUnlockFanfare() const = 0;
	// The kind's template is at hand, so that its picture can be shown.
	void ShowIcons();

private:
	void Unlock();

	engine::Ref<engine::SceneObject> m_unlockedContainer;
	engine::Ref<engine::SceneObject> m_lockedContainer;
	engine::Ref<engine::SceneObject> m_tapToUnlock;
	engine::Ref<engine::Label> m_labelUnlockStars;
	engine::Ref<engine::Label> m_labelUnlockText;
	engine::Ref<Component_GameObjBaseAnimTween> m_lockPulse;
	bool m_hasIcons = false;
};
