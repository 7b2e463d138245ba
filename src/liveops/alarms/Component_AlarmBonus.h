#pragma once

#include "engine/core/Component.h"

#include <cstdint>
#include <string>

class Component_ProgressMeter;
class Component_ProgressMeterRider;
class DrawnObject;
struct HwAlarmClock;
struct SaveData_DrawnObject;

// The offer of an alarm clock on the board. It binds itself to an alarm when it lands on a square, counts down by the
// clock of the device, and goes when its time is up or its alarm has been bought.
class Component_AlarmBonus : public engine::Component {
public:
	void Init(engine::Def<const HwAlarmClock> alarm);
	void InitFromSave(const SaveData_DrawnObject &data);
	// Empty until it is bound.
	std::string AlarmID() const;
	bool isOnCell() const;
	// In seconds.
	float GetTimeRemaining() const;
	void UpdateMeterProgress(float secondsRemaining);

	static void Describe(engine::Description<Component_AlarmBonus> &d);

	// None until it is bound.
	engine::Def<const HwAlarmClock> alarmClock;
	// In ticks of UTC.
	int64_t startingTime = 0;

private:
	void Awake() override;
	void Update() override;
	void Land();

	engine::Ref<DrawnObject> m_drawnObject;
	engine::Ref<Component_ProgressMeter> m_meter;
	engine::Ref<Component_ProgressMeterRider> m_rider;
	float m_lastTimeShown = -1;
	bool m_hasLanded = false;
};

// The clock that three bought alarms merge into. It halves the dragons' sleep, once it stands on the player's board.
class Component_AlarmBonus_Merged : public engine::Component {
public:
	static void Describe(engine::Description<Component_AlarmBonus_Merged> &d);

private:
	void Start() override;
};
