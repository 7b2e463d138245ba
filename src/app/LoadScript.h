#pragma once

#include "foundation/ids/LoadScriptID.h"

#include <vector>

// One share of the loading bar.
class LoadScript {
public:
	static std::vector<LoadScript> Scripts;
	static inline float TotalLoadWeight = 0;

	// Sets how much of that share is done, from 0 to 1, and moves the bar.
	static void IncLoadProgress(LoadScriptID scriptID, float percentOfScriptLoaded);
	static void CleanUpAfterLoad();

	float CurrentContributionToBarFill() const { return m_percentComplete * m_loadBarAmount; }

	LoadScriptID m_scriptID = LoadScriptID::NONE;
	float m_loadWeight = 0;
	float m_loadBarAmount = 0;
	float m_percentComplete = 0;

private:
	static void InitLoadScriptObjects();
	static float GetTotalLoadProgress();
	static void FinishLoadProgress();

	static inline bool m_initialized = false;
};

inline std::vector<LoadScript> LoadScript::Scripts;
