#pragma once

// Two buttons that lead out of the game, each after a question. Both hide at their first frame, and no code shows them
// again.

#include "foundation/Singleton.h"

#include <string>

// Opens the page on which players talk about the game.
class Discuss_Button : public Singleton<Discuss_Button> {
public:
	void Event_Pressed();
	void Discuss_Confirmed();

	static void Describe(engine::Description<Discuss_Button> &d);

	engine::Ref<engine::SceneObject> ButtonContainerObj;

private:
	void Start() override;
};

// Opens the social network's search for the game's hashtag.
class Twitter_Button : public Singleton<Twitter_Button> {
public:
	static constexpr const char *k_TWITTER = "Twitter";
	// The hashtag with its sign. It is a setting of the deployment.
	static std::string k_HASHTAG();

	void Event_Pressed();
	void Twitter_Confirmed();

	static void Describe(engine::Description<Twitter_Button> &d);

	engine::Ref<engine::SceneObject> ButtonContainerObj;

private:
	void Start() override;
};
