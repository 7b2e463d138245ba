#pragma once

#include "engine/core/Component.h"
#include "foundation/values/Timer.h"

#include <deque>

namespace engine {
class Label;
}

// Shows how the game feels on a slow device. It wastes processor time in every frame, a little more or less each time,
// until the frame rate is near its target. It goes by unscaled time, which a stopped game has too.
class LowFramerateSimulator : public engine::Component {
public:
	static constexpr size_t K_LIST_SIZE = 10;
	static constexpr int K_LOOP_DELTA = 10000;
	static constexpr float K_ALLOWED_VARIANCE = 0.03f;

	float TargetFrameTime() const { return 1 / m_targetFPS; }
	bool UseLagSpikes() const { return m_lagSpikeEveryNSeconds > 0; }

	static void Describe(engine::Description<LowFramerateSimulator> &d);

	float m_targetFPS = 5;
	float m_lagSpikeEveryNSeconds = 0;
	int m_numWasterLoops = 0;

private:
	void Update() override;
	void Measure(float frameTime);
	void WasteTime(int times) const;
	void ShowFigures() const;

	engine::Ref<engine::Label> m_labelTarget;
	engine::Ref<engine::Label> m_labelFPSAvg;
	engine::Ref<engine::Label> m_labelTimeWasterLoops;
	std::deque<float> m_recentFrameTimes;
	float m_currentFrameRate = 60;
	float m_averageFrameRate = 60;
	Timer m_spikeTimer{0};
};
