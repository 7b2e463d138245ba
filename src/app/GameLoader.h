#pragma once

#include "engine/core/Component.h"
#include "foundation/values/Timer.h"

#include <array>
#include <string>

class HwStartupLoggingUI;
namespace engine {
class Label;
class Slider;
} // namespace engine

// The loading screen: a bar that fills with the staged load, and a text that changes while the player waits.
class GameLoader : public engine::Component {
public:
	// The live loader, none once the first playable scene has taken over.
	static inline engine::Ref<GameLoader> Instance;
	static constexpr float m_aspectCutoffFor16x9 = 1.6777778f;
	// "LoadText/Load_0" and so on.
	static constexpr int s_loadingTexts = 24;

	// Which of the two layouts fits the screen.
	static bool UseAspect16x9();
	static bool UseAspect4x3() { return !UseAspect16x9(); }

	// The progress goes from 0 to 1.
	void SetLoadProgressTo(float progress);
	// Shows the text, unless an override stands.
	void SetLoadingText(const std::string &text);
	// Stands until an empty one clears it.
	void SetLoadingTextOverride(const std::string &text);

	static void Describe(engine::Description<GameLoader> &d);

	engine::Ref<HwStartupLoggingUI> HwStartupLoggingUI_;

private:
	void Awake() override;
	void Start() override;
	void Update() override;
	void OnDestroy() override;
	void LoadLevelOrWorld();

	engine::Ref<engine::Label> m_debugLoadText;
	engine::Ref<engine::Slider> m_loadProgressBar;
	engine::Ref<engine::SceneObject> m_progressBarContainer;
	engine::Ref<engine::Label> m_loadingText;
	bool m_loadTriggered = false;
	Timer m_loadingTextTimer{3.2f};
	std::string m_loadingTextOverride;
	bool didSendIndicatorEvent = false;
	std::string _waitingForServicesString = "...";
};
