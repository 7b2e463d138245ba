#pragma once

#include "engine/core/Component.h"
#include "engine/core/Routine.h"

namespace engine {
class Collider;
class SpriteRenderer;
} // namespace engine

class Component_Lumo_DailyQuest_Progress;
class DailyQuestManager;
class DrawnObject;

// The merchant's ship. It is seen and can be tapped while he has a quest; in between only its whirlpool marks the
// place. A picture of it, as in a tip, always shows the ship and knows nothing of the quest.
class Component_DailyQuest_Ship : public engine::Component {
public:
	// The ship grows out of its whirlpool, and then the merchant introduces himself.
	void SpawnAnimation();
	void SetShipVisibility(bool visible);
	void CreatePopup();

	static void Describe(engine::Description<Component_DailyQuest_Ship> &d);

	engine::Ref<Component_Lumo_DailyQuest_Progress> progressPopup;

private:
	void Awake() override;
	void Start() override;
	void Update() override;
	void OnDestroy() override;
	bool IsVisible() const;
	// Shows the ship and lets it be tapped, or leaves only its whirlpool.
	void ShowMoored(bool isMoored);
	void ShowProgress(const DailyQuestManager &quests);
	void DestroyPopup();
	engine::Routine Arrive();

	engine::Ref<engine::SceneObject> newQuestIndicator;
	engine::Ref<DrawnObject> drawnObject;
	engine::Ref<engine::SpriteRenderer> shipRenderer;
	engine::Ref<engine::Collider> shipCollider;
	engine::Ref<engine::SceneObject> mirt;
	engine::Ref<engine::SceneObject> vortexOff;
	engine::Ref<engine::SceneObject> vortexOn;
	bool checkedForDupes = false;
	engine::RoutineHandle m_arrival;
};
