#pragma once

#include "app/foundation/SmallValues.h"
#include "app/foundation/Timer.h"
#include "engine/core/Component.h"
#include "engine/motion/Easing.h"

#include <optional>

class DrawnObject;

// The idle motion of a board object: it bobs, sways and trembles while nothing else moves it, and begins again once it
// has come to rest.
class Component_BaseAnimTween : public engine::Component {
public:
	static constexpr int k_replayAnimFrameTimeout = 5;

	void CacheOwnerAndDoSetupIfNeeded();
	void StartAnim();
	void StopAnim();
	void StopJitter();
	void EnableAnim() { m_enabled = true; }
	void DisableAnim();
	// Whether the object stands exactly at rest.
	bool IsAnimationStopped() const;
	// Where the bob takes it.
	std::optional<UberBounds> GetMovementBounds();

	static void Describe(engine::Description<Component_BaseAnimTween> &d);

	// The wait before each start; at 0 it is always 3 s.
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
	engine::Vec2 m_jitterAmount;
	engine::Vec2 m_jitterDelayRange;
	bool m_pullOverallMovementScaleFactorFromRoot = false;
	engine::Ref<DrawnObject> m_owner;

private:
	void Awake() override;
	void Update() override;
	void Update_Jitter();

	Timer m_delayTimer;
	std::optional<Timer> m_jitterTimer;
	bool m_jitterReady = false;
	bool m_enabled = true;
	bool m_setupComplete = false;
	int m_numFramesWithNoAnim = 0;
};

// The same for any other scene object, without the rest.
class Component_GameObjBaseAnimTween : public engine::Component {
public:
	void StartAnim();
	void StopAnim();
	void EnableAnim() { m_enabled = true; }
	void DisableAnim();
	UberBounds GetMovementBounds() const;

	static void Describe(engine::Description<Component_GameObjBaseAnimTween> &d);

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

private:
	void Update() override;
	void SetUpIfNeeded();

	std::optional<Timer> m_delayTimer;
	bool m_enabled = true;
	bool m_animationPlaying = false;
	bool m_setupComplete = false;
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
