#pragma once

#include "foundation/values/Ranges.h"

#include <optional>
#include <string>

struct SaveData_Timer;

// A countdown in seconds. It has no clock of its own: its owner tells it in Update how much time has passed, scaled or
// not. With a range, each reset draws a new duration.
class Timer {
public:
	static constexpr float k_defaultTimerTime = 1;

	Timer() = default;
	explicit Timer(float seconds) : m_timeLeft(seconds), m_originalTime(seconds) {}
	Timer(float hours, float minutes, float seconds) : Timer(GetSeconds(hours, minutes, seconds)) {}
	Timer(float min, float max) : Timer(RangeF(min, max)) {}
	explicit Timer(const RangeF &lifeRange);
	explicit Timer(const SaveData_Timer &data);

	float OriginalTime() const { return m_originalTime; }
	float Time() const { return m_timeLeft; }
	float TimeLeft() const { return m_timeLeft; }
	bool Done() const { return m_timeLeft <= 0; }
	bool Going() const { return m_timeLeft > 0; }
	float PercentElapsed() const { return (m_originalTime - m_timeLeft) / m_originalTime; }
	float PercentLeft() const { return m_timeLeft / m_originalTime; }

	void Update(float deltaTime) { m_timeLeft -= deltaTime; }
	// With clamp the time left stays between 0 and the duration.
	void Update(float deltaTime, bool clamp);
	void AddTime(float deltaTime) { m_timeLeft += deltaTime; }
	void Set(float newLifetime) { m_timeLeft = m_originalTime = newLifetime; }
	// Starts with a duration drawn from that range. The range from which a reset draws stays.
	void Set(const RangeF &newLifetimeRange);
	void SetOriginalTime(float newLifetime);
	void Reset();
	void ResetToPercent(float percentLeft) { m_timeLeft = m_originalTime * percentLeft; }
	void Invert() { m_timeLeft = m_originalTime - m_timeLeft; }
	void TimeTravelTo(float updatedTime) { m_timeLeft = updatedTime; }

	void InitFromSaveData(const SaveData_Timer &data);
	SaveData_Timer GetSaveDataObject() const;

	std::string ToString() const;
	// The time left as players read it: "1h 2m 5s". With fewer sections the last one counts one more.
	std::string GetDisplayString(int numberOfSignificantSections = 3) const {
		return GetDisplayString(m_timeLeft, false, numberOfSignificantSections);
	}
	static std::string GetDisplayString(float totalSeconds, bool addLeadingZeros, int numberOfSignificantSections = 3);
	static float GetSeconds(float hours, float minutes, float seconds) { return minutes * 60 + hours * 3600 + seconds; }

private:
	float m_timeLeft = k_defaultTimerTime;
	float m_originalTime = k_defaultTimerTime;
	std::optional<RangeF> m_timeRange;
};
