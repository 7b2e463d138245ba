#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/widgets/Label.h"
#include "platform/ScreenshotTool.h"
#include "ui/hud/Component_Lumo_Button_ScrollLock.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/hud/buttons/LinkButtons.h"

using engine::Ref;

// Takes the pictures for a store's page. It stops the game's time, hides the parts of the HUD that would only distract,
// lets the screenshot tool work, puts everything back and removes itself.
class ScreenshotSetCapture : public engine::Component {
public:
	// A template has nothing to set in it.
	static void Describe(engine::Description<ScreenshotSetCapture> &) {}

private:
	void Start() override;
	void Update() override;
	void Hide(Ref<engine::SceneObject> part);

	int step = 0;
	std::vector<Ref<engine::SceneObject>> m_unhide;
};

void ScreenshotSetCapture::Start() {
	engine::Clock::SetTimeScale(0);
	if (InLevel_UIEventHandler::Exists()) {
		Ref<InLevel_UIEventHandler> hud = InLevel_UIEventHandler::Instance();
		Hide(hud->DiscoveryHudButtonObj);
		Hide(hud->ScoreLabel->Object()->Parent());
		Hide(hud->ScrollLockButton->Object());
	}
	if (Discuss_Button::Exists())
		Hide(Discuss_Button::Instance()->ButtonContainerObj);
}

void ScreenshotSetCapture::Hide(Ref<engine::SceneObject> part) {
	if (!part || !part->IsActiveSelf())
		return;
	part->SetActive(false);
	m_unhide.push_back(part);
}

void ScreenshotSetCapture::Update() {
	if (ScreenshotTool::IsBusy())
		return;
	if (step++ == 0)
		return ScreenshotTool::TakeSet();
	engine::Clock::SetTimeScale(1);
	for (Ref<engine::SceneObject> part : m_unhide)
		if (part)
			part->SetActive(true);
	engine::Destroy(this);
}

REGISTER_COMPONENT(ScreenshotSetCapture)
