/*
 * Holds the frame rate near a target by drawing random numbers that nobody uses. Each update
 * measures the last frame, moves the number of loops one step up or down, wastes the time and
 * shows the figures. The change shows only in a later frame's time, so the rate closes in on the
 * target over many frames.
 */
#include "devtools/probes/LowFramerateSimulator.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/widgets/Label.h"
#include "foundation/Globals.h"
#include "foundation/values/Chance.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

// A spike wastes so many frames' worth of time on top of its own.
constexpr int SPIKE_FRAMES = 60;

} // namespace

void LowFramerateSimulator::Update() {
	float frameTime = engine::Clock::RealDelta();
	// A frame without a length would make the rate below a division by zero.
	if (frameTime <= 0)
		return;
	Measure(frameTime);
	// With a target of 5, a rate of 5.1 is 2 percent off and changes nothing. A rate of 6 is 20
	// percent off and adds 10000 loops. The count stops at zero, where a device that is too slow
	// can't be helped.
	if (std::abs(1 - m_currentFrameRate / m_targetFPS) > K_ALLOWED_VARIANCE)
		m_numWasterLoops = std::max(0, m_numWasterLoops + (m_currentFrameRate > m_targetFPS ? 1 : -1) * K_LOOP_DELTA);

	// The timer starts with 0, so the first update with spikes sets it, as does any later change
	// of the interval.
	if (UseLagSpikes() && m_spikeTimer.OriginalTime() != m_lagSpikeEveryNSeconds)
		m_spikeTimer.Set(m_lagSpikeEveryNSeconds);
	else if (UseLagSpikes())
		m_spikeTimer.Update(frameTime);
	WasteTime(1);
	if (UseLagSpikes() && m_spikeTimer.Done()) {
		WasteTime(SPIKE_FRAMES);
		m_spikeTimer.Reset();
	}
	ShowFigures();
}

void LowFramerateSimulator::Measure(float frameTime) {
	if (m_recentFrameTimes.size() == K_LIST_SIZE)
		m_recentFrameTimes.pop_front();
	m_recentFrameTimes.push_back(frameTime);
	m_currentFrameRate = 1 / frameTime;
	// This divides frames by their total time: ten frames of 0.2 seconds give 10 / 2 = 5.
	m_averageFrameRate =
		float(m_recentFrameTimes.size()) / std::accumulate(m_recentFrameTimes.begin(), m_recentFrameTimes.end(), 0.0f);
}

// Each draw moves the shared generator on, so no optimiser can leave it out.
void LowFramerateSimulator::WasteTime(int times) const {
	// The product is taken in 64 bits, as a spike multiplies the loops by 60, and 40 million of
	// them would overflow an int.
	for (int64_t loop = 0; loop < int64_t(times) * m_numWasterLoops; loop++) {
		Globals::RandomFloat();
		Globals::RandomFloat();
	}
}

void LowFramerateSimulator::ShowFigures() const {
	if (m_labelTarget)
		m_labelTarget->SetText(engine::ToText(m_targetFPS));
	if (m_labelFPSAvg)
		m_labelFPSAvg->SetText(Globals::TruncateFloatString(engine::ToText(m_averageFrameRate), 1));
	if (m_labelTimeWasterLoops)
		m_labelTimeWasterLoops->SetText(engine::ToText(m_numWasterLoops));
}

void LowFramerateSimulator::Describe(engine::Description<LowFramerateSimulator> &d) {
	d.Field("m_targetFPS", &LowFramerateSimulator::m_targetFPS);
	d.Field("m_lagSpikeEveryNSeconds", &LowFramerateSimulator::m_lagSpikeEveryNSeconds);
	d.Field("m_labelTarget", &LowFramerateSimulator::m_labelTarget);
	d.Field("m_labelFPSAvg", &LowFramerateSimulator::m_labelFPSAvg);
	d.Field("m_labelTimeWasterLoops", &LowFramerateSimulator::m_labelTimeWasterLoops);
}
REGISTER_COMPONENT(LowFramerateSimulator)
