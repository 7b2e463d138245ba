#pragma once

#include "engine/core/Component.h"
#include "foundation/values/Timer.h"

#include <string>

class BuildMenu_ItemDefinition;
class Component_ProgressMeter;
class DrawnObject;
class MatchObjectDefinition;
struct SaveData_Constructible;

// A building site. Dragons build it over time, or the player finishes it for gems; then it becomes the building.
class Component_Constructible : public engine::Component {
public:
	void Init(engine::Def<BuildMenu_ItemDefinition> buildMenuItem);
	void AddProgress(float secondsOfWork);
	void Event_SpeedUpClicked();
	void Event_SpeedUpConfirmed();
	SaveData_Constructible GetSaveDataObject() const;
	void InitFromSaveData(const SaveData_Constructible &data);

	static void Describe(engine::Description<Component_Constructible> &d);

	engine::Ref<DrawnObject> m_foundation;
	engine::Def<MatchObjectDefinition> m_targetDefinition;
	Timer m_timeLeft;
	bool Done = false;
	engine::Ref<Component_ProgressMeter> m_progressMeter;
	int m_updatesSinceLastProgress = 0;
	bool m_spedUp = false;
	int m_speedUpCost = 99;

private:
	void Awake() override;
	void Update() override;
	bool IsUnderConstruction() const;
	void Finish();
	void AddBar();
	void FillBar();
	void RemoveBar();

	// A target that this version of the game doesn't know is kept for one that does.
	std::string m_savedTargetName;
};
