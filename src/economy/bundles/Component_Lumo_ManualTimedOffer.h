#pragma once

#include "engine/core/Component.h"

#include <memory>
#include <string>

enum class EnumTimerStatus;
struct BundleData;
namespace engine {
class Label;
}

// The camp's button for a timed bundle that is started by hand. The game binds no bundle to it, so it hides again in
// the frame in which the HUD shows it.
class Component_Lumo_ManualTimedOffer : public engine::Component {
public:
	// Starts both polls anew. They run on the HUD, for the button itself is mostly inactive.
	void Init();
	void CheckForActiveBundles();
	void OnButtonClicked();
	void TimerListener(const std::string &timerID, double duration, double remaining, EnumTimerStatus status);
	void StopTimerForCurrentBundle();

	static bool IsTimedBundleAvailable(const std::string &bundleId, const std::string &bundleUnlockLevel);
	static bool IsReadyToShowTimedBundlePopup();

	static void Describe(engine::Description<Component_Lumo_ManualTimedOffer> &d);

	engine::Ref<engine::Label> CountdownLabel;
	std::shared_ptr<BundleData> currentBundle;
	// While it is set, the bundle poll leaves the button alone.
	bool _bundleActive = false;

private:
	bool IsPurchasable() const;
	static engine::Routine PollToggle(engine::Ref<Component_Lumo_ManualTimedOffer> self);
	static engine::Routine PollBundles(engine::Ref<Component_Lumo_ManualTimedOffer> self);

	engine::RoutineHandle m_togglePoll;
	engine::RoutineHandle m_bundlePoll;
};
