#pragma once

#include "engine/core/Component.h"

// Turns its object, in degrees per second.
class LoadingIndicator : public engine::Component {
public:
	static void Describe(engine::Description<LoadingIndicator> &d);

	float speed = 200;

private:
	void Update() override;
};

// Keeps its object when the scene changes.
class Component_SurvivesBetweenScenes : public engine::Component {
public:
	static void Describe(engine::Description<Component_SurvivesBetweenScenes> &d);

private:
	void Start() override;
};

// Marks the loading screen's object. It holds nothing and does nothing.
class Component_Lumo_Loading : public engine::Component {
public:
	static void Describe(engine::Description<Component_Lumo_Loading> &d);
};

// Marks a button that casts a spell. It holds nothing and does nothing.
class Component_SpellButtonData : public engine::Component {
public:
	static void Describe(engine::Description<Component_SpellButtonData> &d);
};

// Marks an object that is meant to change the game's speed. It only holds its setting.
class TimescaleOverride : public engine::Component {
public:
	static void Describe(engine::Description<TimescaleOverride> &d);

	bool ShouldLogTime = false;
};
