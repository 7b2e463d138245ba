#pragma once

#include "engine/core/Vector.h"
#include "foundation/Singleton.h"

#include <deque>
#include <exception>
#include <string>
#include <string_view>

namespace engine {
class Camera;
class Label;
class Widget;
} // namespace engine

class DevMessage;

// What the whole game shares about the screen: the interface's root and camera, the way from pixels to the world and
// back, and number labels that count towards a new value.
class GuiManager : public Singleton<GuiManager> {
public:
	static constexpr engine::Vec3 k_Lumo_UIRootScale{0.001388889f, 0.001388889f, 1};
	static constexpr const char *k_SortingLayer_UI = "Screen UI";
	static constexpr const char *k_SortingLayer_Default = "Default";
	static constexpr int k_numUINumberSteps = 25;
	static constexpr int k_numUINumberStepsForNegativeDeltas = 2;

	static inline bool s_currentlyTickingBonusPoints = false;
	static std::deque<DevMessage> MessageQueue;
	static inline bool s_errorsEnabled = true;

	// Passes on to Globals::ReportError, which code that wants nothing else of the screen calls itself.
	static void ErrorMessage(std::string_view message, bool showTrace = true);
	// Records the exception. The message goes nowhere.
	static void ErrorMessage(const std::exception &e, std::string_view message = {});
	// Players are shown neither errors nor the messages of developers.
	static bool IsErrorPopupEnabled() { return false; }
	static void Message(std::string_view message) {}
	static void EnqueueMessage(const DevMessage &message) {}

	// The root and the camera of the interface. A scene without an interface has none, and the log says so.
	static engine::Ref<engine::SceneObject> UIRoot();
	static engine::Ref<engine::Camera> UICamera();
	static float DPI();
	static bool Aspect16x9();
	static bool Aspect4x3();

	// Screen points are pixels from the lower left corner.
	static engine::Vec3 GetScreenCenterInScreenSpace();
	static engine::Vec3 GetScreenCenterInWorldSpace();
	// The point of the board that lies under a thing of the interface, and where the effects camera shows that thing.
	static engine::Vec3 GetWorldPositionOfGUI(engine::Ref<engine::SceneObject> GuiObject);
	static engine::Vec3 GetUIParticleWorldSpacePositionOfGUI(engine::Ref<engine::SceneObject> GuiObject);
	static float GuiPixelsToScreenPixels(float guiPixels);
	static engine::Rect GetScreenSpaceRectByRatio(float ratioStartX, float ratioStartY, float ratioEndX,
												  float ratioEndY);
	static engine::Rect GetScreenSpaceRectOfSize(int pixelWidth, int pixelHeight);
	// The rectangle starts at the upper left corner, so its height is negative.
	static engine::Rect GetWorldSpaceRectOfScreenByRatio(float ratioStartX, float ratioStartY, float ratioEndX,
														 float ratioEndY);
	static void StretchBackdropSpriteAcrossScreen(engine::Ref<engine::Widget> backdrop,
												  engine::Ref<engine::SceneObject> transformToAnchorTo);

	// Takes the label's number one step towards the target. False when the label shows the target already, or no
	// number.
	bool UpdateUINumberIncrementally(engine::Ref<engine::Label> numberLabel, int targetAmount,
									 const std::string &nameOfLabelDebug);
	bool UpdateUINumberIncrementally(engine::Ref<engine::Label> numberLabel, int targetAmount,
									 const std::string &nameOfLabelDebug, int numberOfSteps);
	bool UpdateUINumberIncrementally(engine::Ref<engine::Label> numberLabel, int targetAmount,
									 const std::string &nameOfLabelDebug, bool decreaseStepsForNegativeDeltas);
	void SwapToBonusPointSoundAndVFX() { s_currentlyTickingBonusPoints = true; }

	static void Describe(engine::Description<GuiManager> &d);

private:
	static inline engine::Ref<engine::SceneObject> s_uiRoot;
	static inline engine::Ref<engine::Camera> m_uiCamera;
};
