#include "devtools/DevMessage.h"
#include "devtools/console/DevGui.h"
#include "engine/core/Description.h"
#include "ui/GuiManager.h"

#include <imgui.h>

// Shows the GuiManager's messages for developers, one after the other. The game itself puts none into that queue.
class DevMessageBox : public engine::Component {
public:
	// A template has nothing to set in it.
	static void Describe(engine::Description<DevMessageBox> &) {}

private:
	// The box is twice as large as the other tools.
	static constexpr float SCALE = 2;

	static bool HasMessage() { return GuiManager::s_errorsEnabled && !GuiManager::MessageQueue.empty(); }

	void Update() override {
		if (HasMessage())
			DevGui::Paint(OnGUI);
	}

	// A low screen cuts the box short, so that its lower button stays within reach.
	static void OnGUI() {
		if (!HasMessage())
			return;
		ImVec2 screen = ImGui::GetIO().DisplaySize;
		float corner = 100 * SCALE;
		DevGui::Begin("DevMessage", {corner, corner, std::min(500 * SCALE, screen.x - corner),
									 std::min(400 * SCALE, screen.y - corner)});
		ImGui::SetWindowFontScale(SCALE);
		bool isRead = ImGui::Button("Okay", {-1, 0});
		ImGui::BeginChild("Text", {0, -ImGui::GetFrameHeightWithSpacing()});
		ImGui::TextWrapped("%s", GuiManager::MessageQueue.front().Message().c_str());
		ImGui::EndChild();
		if (ImGui::Button("Disable Errors", {-1, 0}))
			GuiManager::s_errorsEnabled = false;
		ImGui::End();
		if (isRead)
			GuiManager::MessageQueue.pop_front();
	}
};
REGISTER_COMPONENT(DevMessageBox)
