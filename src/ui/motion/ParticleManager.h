/*
 * Declares a static registry of looping effects, addressed by a string key, and three components
 * that an effect can carry to remove itself, take a sorting layer or stop with its board object.
 * An effect started for a target is found again by template name and ID, since the two form its
 * key. The components' public fields are settings, while the private ones are filled in and
 * changed as they run.
 */
#pragma once

#include "engine/core/Vector.h"
#include "foundation/Singleton.h"
#include "foundation/collections/UberDictionary.h"

#include <string>
#include <vector>

namespace engine {
class ParticleSystem;
}

class DrawnObject;

// Effects that go on until somebody ends them. They are known by a key, so nobody keeps them, and none runs twice.
class ParticleManager : public Singleton<ParticleManager> {
public:
	using Object = engine::Ref<engine::SceneObject>;

	// Takes the board object's GUID as the ID; the removal that takes a DrawnObject does the same.
	static Object AddLoopedParticlesTo(const std::string &templateName, engine::Ref<DrawnObject> target);
	static Object AddLoopedParticlesTo(const std::string &templateName, Object target,
									   const std::string &uniqueObjectID);
	static Object AddLoopedParticlesTo(const std::string &templateName, Object target, engine::Vec3 position,
									   const std::string &uniqueObjectID);
	// Files the effect under exactly this key, so it is ended with the overload that takes a key.
	static Object AddLoopedParticlesAt(const std::string &templateName, engine::Vec3 position, const std::string &key);
	// The ID comes first: template "Glow" with ID "7" gives "7Glow".
	static std::string GetKey(const std::string &templateName, const std::string &uniqueObjectID) {
		return uniqueObjectID + templateName;
	}
	// An effect added to a target needs the full result of GetKey here, not just its ID.
	static void RemoveLoopedParticlesFrom(const std::string &templateName, const std::string &key,
										  bool showErrorsIfParticlesNotThere);
	static void RemoveLoopedParticlesFrom(const std::string &templateName, engine::Ref<DrawnObject> fromTarget,
										  bool showErrorsIfParticlesNotThere);
	static void RemoveLoopedParticlesFrom(const std::string &templateName, Object fromTarget,
										  const std::string &uniqueObjectID, bool showErrorsIfParticlesNotThere);
	static void SceneChangeCleanup();

	static void Describe(engine::Description<ParticleManager> &d);

	static UberDictionary<std::string, Object> AttachedParticles;
};

// Takes an effect away once it is over.
class Component_ParticleAutoKill : public engine::Component {
public:
	static void Describe(engine::Description<Component_ParticleAutoKill> &d);

	bool m_useTimeout = false;
	// Counted down in place, and only while m_useTimeout is set.
	float m_timeToLive = 10;
	bool m_RemoveImmediatelyInUI = false;

private:
	void Start() override;
	void Update() override;

	std::vector<engine::Ref<engine::ParticleSystem>> m_particleSystems;
	// Stays false until an Update looks for a UIRoot, which it does only if
	// m_RemoveImmediatelyInUI is set.
	bool m_checkedForInUIYet = false;
};

// Puts all of an effect on one sorting layer.
class Component_ParticleSortingLayer : public engine::Component {
public:
	static void Describe(engine::Description<Component_ParticleSortingLayer> &d);

	std::string m_sortingLayerName = "Default";
	int m_orderInLayer = 0;

private:
	void Start() override;
};

// Lets an effect run out when its board object dies.
class Component_ParticleStopDeath : public engine::Component {
public:
	static void Describe(engine::Description<Component_ParticleStopDeath> &d);

private:
	void Start() override;
	void Update() override;

	// Turns true once and never back, so the system is told to stop at most once.
	bool m_stopped = false;
	engine::Ref<DrawnObject> owner;
};
