#pragma once

#include "engine/core/Component.h"

class Component_ProgressMeter;
class DrawnObject;

// Counts the work that dragons put into an object, and shows a bar while it comes in. The count is not saved.
class WorkableOn : public engine::Component {
public:
	void Init(float workNeededToFinish);
	void AddWorkProgress(float progress);
	void UpdateProgressMeter();
	float PercentDone() const { return WorkProgress / TotalWorkNeededToFinish; }
	bool Done() const { return WorkProgress >= TotalWorkNeededToFinish; }

	static void Describe(engine::Description<WorkableOn> &d);

	float WorkProgress = 0;
	float TotalWorkNeededToFinish = 1;

private:
	void Update() override;

	engine::Ref<DrawnObject> m_owner;
	engine::Ref<Component_ProgressMeter> m_progressMeter;
	int m_updatesSinceLastProgress = 0;
};
