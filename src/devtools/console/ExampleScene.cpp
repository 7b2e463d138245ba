/*
 * Draws a few lines of blue help text over the bottom 100 pixels of the screen. While showingText
 * is set, Update hands OnGUI to DevGui::Paint anew in each frame.
 */
#include "devtools/console/DevGui.h"
#include "engine/core/Description.h"
#include "engine/graphics/Screen.h"

#include <imgui.h>

// The help text at the foot of the scene "Dev_Console".
class ExampleScene : public engine::Component {
public:
	static void Describe(engine::Description<ExampleScene> &d) { d.Field("showingText", &ExampleScene::showingText); }

private:
	void Update() override {
		if (showingText)
			DevGui::Paint({this, &ExampleScene::OnGUI});
	}

	void OnGUI() {
		// The window takes no input, so clicks and keys pass through it to whatever else wants
		// them.
		DevGui::Begin("ExampleScene", {10, float(engine::Screen::Height()) - 100, float(engine::Screen::Width()), 100},
					  ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_NoInputs);
		ImGui::TextColored({0, 0, 1, 1},
						   "Press the back-quote key (`) to show and hide the console.\n"
						   "Type an object's name, a dot, a component and another dot to find its members.\n"
						   "For example: Capsule.ExampleObject.SetMaterial Green\n"
						   "This scene also sets up an alias named FastCube.");
		ImGui::End();
	}

	bool showingText = true;
};
REGISTER_COMPONENT(ExampleScene)
