/*
 * Plays a finger by feeding touches to the engine's input and stepping the engine. The constructor
 * sets up the screen, the camera and a component that does a level's late work in each step. Cells
 * become screen points through that camera, and each press, move or lift runs its own frames. The
 * last point fed is kept, as the start of a slide and the place of a lift.
 */
#include "support/Hand.h"

#include "app/Game.h"
#include "board/object/MasterObjectMover.h"
#include "engine/core/Component.h"
#include "engine/core/Description.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "ui/sound/AudioManager.h"
#include "world/input/InputManager.h"

using engine::TouchPhase;
using engine::Vec2;

namespace {

// What the game does late in each frame of a level.
class FrameOfALevel : public engine::Component {
public:
	static void Describe(engine::Description<FrameOfALevel> &d) {}

private:
	void LateUpdate() override {
		InputManager::LateUpdate_PlayingState();
		CameraManager::Instance->LateUpdate_Custom();
		InputManager::FinalUpdate();
	}
};
REGISTER_COMPONENT(FrameOfALevel)

} // namespace

Hand::Hand(DrawnBoard &board, int framesPerSecond) : m_frame(1 / float(framesPerSecond)) {
	engine::Screen::SetSize(1280, 720);
	engine::Screen::SetDpi(160);
	engine::Ref<engine::SceneObject> object = engine::SceneObject::Create("Camera");
	object->SetPosition({board->CenterX(), board->CenterY(), -10});
	object->Add<engine::Camera>();
	camera = object->Add<CameraManager>();
	camera->bounds = board->m_bounds;
	camera->residualDragTime = CameraManager::s_residualDragTimesPerScene.at(SceneID::Scene_Level);
	if (!AudioManager::Exists())
		object->Add<AudioManager>();
	object->Add<FrameOfALevel>();
	Run(0.1f);
}

Hand::~Hand() {
	MasterObjectMover::Instance().SceneChangeCleanup();
	// The input outlives the hand, so its touches are cleared first and the input manager is
	// updated after that.
	engine::Input::Reset();
	InputManager::UpdateTouches();
}

void Hand::Run(float seconds) {
	engine::Engine::Step(m_frame);
	// The first step is unconditional, so Run(0) is one frame. Half a frame as the limit rounds to
	// whole frames: 0.07 seconds at 60 a second make 4.
	for (float left = seconds - m_frame; left > m_frame / 2; left -= m_frame)
		engine::Engine::Step(m_frame);
}

Vec2 Hand::Over(float x, float y) const {
	// The half leads from a cell's corner to its middle: (1, 0) becomes (1.5, 0.5) on the grid.
	return CameraManager::Camera()->WorldToScreen(engine::Vec3(Board::MapGridToWorld(x + 0.5f, y + 0.5f))).XY();
}

void Hand::PressAt(Vec2 screen, int finger) {
	m_place = screen;
	engine::Input::FeedTouch(finger, TouchPhase::Began, screen);
	Frame();
}

void Hand::MoveTo(Vec2 screen, int finger) {
	m_place = screen;
	engine::Input::FeedTouch(finger, TouchPhase::Moved, screen);
	Frame();
}

void Hand::SlideTo(Vec2 screen) {
	// Cut to whole steps: 30 frames a second give 7.5, so 7 moves, the last at 7/7 of the way.
	int steps = int(0.25f / m_frame);
	Vec2 from = m_place;
	for (int i = 1; i <= steps; i++)
		MoveTo(engine::Lerp(from, screen, float(i) / float(steps)));
}

void Hand::LiftFinger(int finger) {
	engine::Input::FeedTouch(finger, TouchPhase::Ended, m_place);
	// The board sees it lifted one frame later.
	Frame();
	Frame();
}

void Hand::Lift() {
	LiftFinger(1);
}

void Hand::Tap(float x, float y) {
	Press(x, y);
	Run(0.07f);
	Lift();
}

void Hand::Drag(float fromX, float fromY, float toX, float toY) {
	Press(fromX, fromY);
	Slide(toX, toY);
	Run(1);
	Lift();
	Run(2);
}
