#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

class HwGenericSpeechBubble;
class HwGoalSpeechBubble;
namespace engine {
class Animator;
class AudioClip;
class UISprite;
} // namespace engine

// The portrait of the guide, who takes part in what happens, and says in a bubble what is next. While the portrait is
// switched off, as it is in levels, it shows nothing.
class HwIvroHud : public engine::Component {
public:
	enum class Expression { Normal, Happy, Excited, Worried, Surprised, Impressed };

	// How long a bubble and a face show, in seconds.
	static constexpr float K_GOAL_DURATION = 5;
	static constexpr float K_EXPRESSION_DURATION_MIN = 2;
	static constexpr float K_EXPRESSION_DURATION_MAX = 5;

	// What is asked for while another face shows is dropped.
	void SetExpression(Expression expression);
	void SetExpression(Expression expression, float chance);
	void PlayRandomSound(Expression expression) const;

	// Shows for a few seconds what wins the level.
	void ShowGoalBubble(const std::string &goalPrefabName, int count);
	void ShowGenericBubble(const std::string &spriteName, const std::string &text, const std::string &info);
	void HideGenericBubble();
	bool IsGenericBubbleShowing() const;
	void OnTapGoalBubble();
	void OnTapIvroWorldMap() { HideGenericBubble(); }

	static void Describe(engine::Description<HwIvroHud> &d);

	engine::Ref<engine::UISprite> faceSprite;
	engine::Ref<engine::SceneObject> eyelids;
	engine::Ref<engine::Animator> animator;
	engine::Ref<HwGoalSpeechBubble> goalBubble;
	engine::Ref<HwGenericSpeechBubble> genericBubble;
	bool isAnimating = false;

private:
	using Clips = std::vector<engine::Ref<engine::AudioClip>>;
	struct Face {
		const char *spriteName;
		Clips HwIvroHud::*clips;
	};
	// None for a value that is no expression.
	static const Face *FaceOf(Expression expression);

	void Awake() override;
	void OnDisable() override;
	engine::Routine ShowExpression(Expression expression, float seconds);
	void ShowFace(Expression expression);
	bool MaySpeak() const;

	Clips happyClips;
	Clips attentionCLips;
	Clips worriedClips;
	Clips surprisedClips;
	Clips impressedClips;
};
