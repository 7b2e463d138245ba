/*
 * Makes a text object from a template, fits its place to the camera's view and animates it until
 * it removes itself. Creation keeps a fixed order: the words first, then measuring and placing,
 * then Init, which shrinks the object to nothing and starts its tweens. From there Update counts
 * the lifetime down and takes the flight, the flattening and the end from the time left. The
 * methods that return the text adjust one that is already made, so they can be chained.
 */
#include "ui/text/FloatingText.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/text/TextMesh.h"
#include "engine/time/DateTime.h"
#include "engine/widgets/Widget.h"
#include "foundation/DEBUG.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/values/Chance.h"
#include "ui/GuiManager.h"
#include "ui/motion/RenderQueues.h"
#include "ui/motion/Tween.h"
#include "ui/text/Localization_TextObjectToggler.h"

#include <algorithm>
#include <cmath>

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;

namespace {

constexpr float DEGREE = 3.14159265f / 180;
constexpr float GROW_SECONDS = 0.5f;
// The share of the way to its target that a flying text covers in a second, in steps of a frame.
constexpr float FLIGHT_SPEED = 10;
// The share of the view that lies behind the bars at the upper edge.
constexpr float SHARE_OF_BARS = 0.12f;
// What begins farther than this beyond the view, in world units, belongs to something that nobody sees.
constexpr float NEAR_VIEW = 1;

int64_t LocalSeconds() {
	return (engine::Clock::UtcTicks() + engine::Clock::LocalOffsetTicks(engine::Clock::UtcTicks())) /
		   engine::TimeSpan::TICKS_PER_SECOND;
}

// A TextMesh on the object itself goes first, and a toggler is looked for only without one. False
// means that nothing was written.
bool SetAnyText(Ref<SceneObject> object, const std::string &text) {
	if (Ref<engine::TextMesh> mesh = object->Get<engine::TextMesh>()) {
		mesh->SetText(text);
		return true;
	}
	Ref<Localization_TextObjectToggler> toggler = object->GetBelow<Localization_TextObjectToggler>();
	if (toggler)
		toggler->SetText(text);
	return bool(toggler);
}

bool SetTerm(Ref<SceneObject> object, const std::string &key) {
	Ref<Localization_TextObjectToggler> toggler = object->GetBelow<Localization_TextObjectToggler>();
	if (toggler)
		toggler->SetText_ByLocKey(key);
	return bool(toggler);
}

} // namespace

FloatingText::Text FloatingText::Create(const std::string &textOrLocKey, TextTypeID textType,
										Ref<engine::Template> textPrefab, Vec3 position, float riseYDistance,
										float randomXMovement, float rotationRandomDegrees, float growToScale) {
	Ref<SceneObject> textObj = textPrefab ? Globals::CreateFromPrefabAt(textPrefab, position) : nullptr;
	return FinishCreation(textObj, textOrLocKey, textType, position, riseYDistance, randomXMovement,
						  rotationRandomDegrees, growToScale, true);
}

// Gives null when there is no object or nothing on it takes the words; in the second case it
// destroys the object too.
FloatingText::Text FloatingText::FinishCreation(Ref<SceneObject> textObj, const std::string &textOrLocKey,
												TextTypeID textType, Vec3 position, float riseYDistance,
												float randomXMovement, float rotationRandomDegrees, float growToScale,
												bool putBottomAtSpecifiedPosition) {
	if (!textObj) {
		Globals::ReportError("Could not instantiate Text from FloatingText::Create(): " + textOrLocKey);
		return nullptr;
	}
	bool isTerm = textType == TextTypeID::LocKey;
	if (isTerm ? !SetTerm(textObj, textOrLocKey) : !SetAnyText(textObj, textOrLocKey)) {
		Globals::ReportError(
			isTerm ? "Could not get a Localization_TextObjectToggler component in FloatingText::Create(): " +
						 textOrLocKey + ". It needs one."
				   : "Could not get a text component in FloatingText::Create(): " + textOrLocKey + ". It needs one.");
		engine::Destroy(textObj);
		return nullptr;
	}
	// The height depends on the words, so they are set before. A text 1 unit high that is asked
	// for at y 3 goes to 3.5.
	if (putBottomAtSpecifiedPosition) {
		Ref<engine::Renderer> renderer = textObj->Get<engine::Renderer>();
		engine::Bounds bounds = renderer ? renderer->WorldBounds() : Globals::GetTotalBounds(textObj);
		position.y += bounds.Size().y / 2;
	}
	textObj->SetPosition(position);
	// Measured before Init, which sets the scale to 0 and would leave no size to measure.
	Vec3 half = Globals::GetTotalBounds(textObj).Size() * (growToScale / 2);

	Text text = textObj->Add<FloatingText>();
	// A turned text lifts one end, which the sine adds. One that is 2 wide and 1 high, grows to
	// scale 1, rises by 1 and turns by up to 30 degrees reaches 1 sideways and 0.5 + 1 + 0.5 = 2
	// upwards.
	text->m_reach = {half.x, half.y + riseYDistance + half.x * std::sin(rotationRandomDegrees * DEGREE)};
	text->KeepInSight();
	text->Init(riseYDistance, randomXMovement, rotationRandomDegrees, growToScale);
	return text;
}

void FloatingText::Init(float riseYDistance, float randomXMovement, float rotationRandomDegrees, float growToScale) {
	m_lifetime = Timer(k_secondsToLive);
	Object()->SetLocalRotation(engine::Quat::AboutZ(Globals::Random(-rotationRandomDegrees, rotationRandomDegrees)) *
							   Object()->LocalRotation());
	Object()->SetLocalScale({0, 0, 1});
	Tween::ScaleTo(Object(), "Floating Text - Scale Up", GROW_SECONDS, growToScale, growToScale,
				   engine::LoopType::None);
	Tween::MoveBy(Object(), "Floating Text - Rise", k_secondsToLive, Globals::Random(-randomXMovement, randomXMovement),
				  riseYDistance, engine::LoopType::None, engine::EaseType::OutQuint);
	m_initialized = true;
}

void FloatingText::Update() {
	if (!m_initialized) {
		Globals::ReportError("Somehow floating text was made without being initialized.");
		engine::Destroy(this);
		return;
	}
	m_lifetime.Update(engine::Clock::Delta());
	if (m_lifetime.TimeLeft() <= _additionalTravelTime && _UITarget)
		FlyOn();
	// The flag starts the tween once, not again in each frame that is left. It ends at width 1 and
	// height 0, so the text is pressed flat.
	if (m_lifetime.TimeLeft() <= k_fadeOverSeconds && !m_startedScaleOut) {
		m_startedScaleOut = true;
		Tween::ScaleTo(Object(), "Floating Text - Scale Out", k_fadeOverSeconds, 1, 0, engine::LoopType::None);
	}
	if (m_lifetime.Done())
		DestroyFloatingText();
}

void FloatingText::FlyOn() {
	Vec3 place = Object()->Position();
	Vec3 way = GuiManager::GetWorldPositionOfGUI(_UITarget) - place;
	// A frame of 0.02 seconds covers 0.2 of the way that is left, so the flight slows down near
	// its target. From 0.1 seconds on the share stays 1, and a long frame can't overshoot.
	float share = std::min(FLIGHT_SPEED * engine::Clock::Delta(), 1.0f);
	Object()->SetPosition({place.x + way.x * share, place.y + way.y * share, 0});
}

void FloatingText::DestroyFloatingText() {
	if (DEBUG::PrintObjectDestruction)
		Globals::LogCorvaMessage("Destroying Floating Text: " + Name());
	// The member is emptied before the call, so the same callback can't run a second time from
	// here.
	std::exchange(_callback, nullptr)();
	engine::Tweens::Stop(Object());
	engine::Destroy(Object());
	Object()->SetActive(false);
}

void FloatingText::KeepInSight() {
	Ref<engine::Camera> camera = engine::Camera::Main();
	engine::Bounds view = camera ? camera->View() : engine::Bounds();
	Vec3 place = Object()->Position();
	if (!engine::Bounds::Around(view.Center(), view.Size() + Vec3(2 * NEAR_VIEW, 2 * NEAR_VIEW)).Contains(place.XY()))
		return;
	// In a view 10 high with its upper edge at 5, a reach of 2 lets the text start no higher than
	// 5 - 1.2 - 2 = 1.8.
	place.y = std::min(place.y, view.max.y - SHARE_OF_BARS * view.Size().y - m_reach.y);
	// Not below 0, because clamp needs its lower bound not to exceed the upper one. A text wider
	// than the view is centred.
	float freeHalf = std::max(view.Size().x / 2 - m_reach.x, 0.0f);
	place.x = std::clamp(place.x, view.Center().x - freeHalf, view.Center().x + freeHalf);
	Object()->SetPosition(place);
}

// ---- Afterwards ----

FloatingText::Text FloatingText::FlyToUIElement(Ref<SceneObject> uiTarget, float time) {
	_UITarget = uiTarget;
	_additionalTravelTime = time;
	// With a time of 0.5 set right after creation, the text lives 2.5 seconds. Its flight begins
	// when 0.5 are left, just as the rise of 2 seconds ends.
	m_lifetime.AddTime(time);
	return this;
}

FloatingText::Text FloatingText::OverUI(Ref<engine::Widget> value) {
	Globals::SetLayerOnAll(Object(), value->Object()->Layer());
	Object()->SetLocalPosition({});
	Object()->Add<Component_RenderQueueModifier>()->Init(value, RenderQueueModifierID::FRONT);
	return this;
}

FloatingText::Text FloatingText::AddCompleteCallback(engine::Callback<> callback) {
	_callback = std::move(callback);
	return this;
}

FloatingText::Text FloatingText::Reparent(Ref<SceneObject> parent) {
	Object()->SetParent(parent);
	Object()->SetLocalPosition({});
	return this;
}

// The last call counts, even if it ends sooner, and 0 lifts the mute. Fractions of a second are
// cut off, so 3 seconds asked for at 100.9 end at 103.
void FloatingText::MuteFor(int time) {
	_muteUntil = LocalSeconds() + time;
}

bool FloatingText::IsMuted() {
	return LocalSeconds() < _muteUntil;
}

// A template has nothing to set in it.
void FloatingText::Describe(engine::Description<FloatingText> &d) {}
REGISTER_COMPONENT(FloatingText)
