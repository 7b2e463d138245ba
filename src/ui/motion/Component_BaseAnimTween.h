#pragma once

#include "engine/core/Component.h"
#include "engine/motion/Easing.h"
#include "foundation/values/SmallValues.h"
#include "foundation/values/Timer.h"

#include <optional>

class DrawnObject;

// What the idle motions below share: a bob, a sway and a pulse.
class Component_IdleTween : public engine::Component {
public:
	virtual void StopAnim() = 0;
	void EnableAnim() { m_enabled = true; }
	void DisableAnim();

	static void Describe(engine::Description<Component_IdleTween> &d);

	// The longest wait before each start. At 0 a board object always waits 3 s.
	float m_randomAnimDelayMax = 0;
	float m_animTimePos = 0;
	float m_TweenPosY = 0;
	float m_TweenPosX = 0;
	engine::EaseType m_PosEase = engine::EaseType::InOutQuad;
	float m_animTimeRot = 0;
	float m_TweenRot = 0;
	engine::LoopType m_RotLoop = engine::LoopType::PingPong;
	engine::EaseType m_RotEase = engine::EaseType::InOutQuad;
	float m_animTimeScale = 0;
	float m_TweenScale = 0;
	bool m_pullOverallMovementScaleFactorFromRoot = false;

protected:
	// Prepares the motion once. True for the first call.
	bool SetUp();
	// Starts the three movements on the target. The bob may be as long as the root is large.
	template <class T>
	void Play(engine::Ref<T> target, engine::Ref<engine::SceneObject> root) const;
	// The area between a place and the end of the bob that begins there.
	UberBounds BoundsOfBob(engine::Vec3 from) const;

	bool m_enabled = true;

private:
	bool m_setupComplete = false;
};

// The idle motion of a board object: it bobs, sways and trembles while nothing else moves it, and begins again once it
// has come to rest.
class Component_BaseAnimTween : public Component_IdleTween {
public:
	static constexpr int k_replayAnimFrameTimeout = 5;

	void CacheOwnerAndDoSetupIfNeeded();
	void StartAnim();
	void StopAnim() override;
	void StopJitter();
	// Whether the object stands exactly at rest.
	bool IsAnimationStopped() const;
	// The area in which the bob moves the object.
	std::optional<UberBounds> GetMovementBounds();

	static void Describe(engine::Description<Component_BaseAnimTween> &d);

	engine::Vec2 m_jitterAmount;
	engine::Vec2 m_jitterDelayRange;
	engine::Ref<DrawnObject> m_owner;

private:
	void Awake() override;
	void Update() override;
	void Update_Jitter();

	Timer m_delayTimer;
	std::optional<Timer> m_jitterTimer;
	bool m_jitterReady = false;
	int m_numFramesWithNoAnim = 0;
};

// The idle motion of any other scene object. It starts once and goes on, whatever else moves the object.
class Component_GameObjBaseAnimTween : public Component_IdleTween {
public:
	void StartAnim();
	void StopAnim() override;
	UberBounds GetMovementBounds() const;

	static void Describe(engine::Description<Component_GameObjBaseAnimTween> &d);

private:
	void Update() override;
	void SetUpIfNeeded();

	std::optional<Timer> m_delayTimer;
	bool m_animationPlaying = false;
};

// Keeps what a Component_BaseAnimTween moves within the bob's own reach, whatever else is added to it.
class Component_LocalPositionFixer : public engine::Component {
public:
	static void Describe(engine::Description<Component_LocalPositionFixer> &d);

private:
	void Start() override;
	void LateUpdate() override;

	engine::Ref<engine::SceneObject> m_localPositionAnimTarget;
	engine::Ref<Component_BaseAnimTween> m_baseTween;
	engine::Ref<DrawnObject> m_owner;
	int m_frameDelay = 5;
	std::optional<UberBounds> m_allowedTweenMovementBounds;
};
