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

// Marks the loading screen's object. Nothing reads the mark.
class Component_Lumo_Loading : public engine::Component {
public:
	// A template has nothing to set in it.
	static void Describe(engine::Description<Component_Lumo_Loading> &) {}
};

// Marks the button of a spell. The game has no spells, so nothing reads the mark.
class Component_SpellButtonData : public engine::Component {
public:
	// A template has nothing to set in it.
	static void Describe(engine::Description<Component_SpellButtonData> &) {}
};

// Only holds a developer's wish to have the time in the log. Nothing in the game fulfils it.
class TimescaleOverride : public engine::Component {
public:
	static void Describe(engine::Description<TimescaleOverride> &d);

	bool ShouldLogTime = false;
};
