#pragma once

#include "engine/core/Component.h"
#include "engine/text/EnumNames.h"
#include "foundation/values/Timer.h"

#include <vector>

class DrawnObject;
class ProjectileDefinition;

// Whether a launcher rests, makes its next shot, or holds one ready.
enum class ProjectileLauncherStateID { Off, Reloading, RoundChambered };
ENUM_NAMES(ProjectileLauncherStateID, Off, Reloading, RoundChambered)

// Where an object's shots come from: a creature's mouth. For as long as it has targets it makes a shot, holds it for a
// moment, fires it at one of them and reloads.
class Component_ProjectileLauncher : public engine::Component {
public:
	void Init(engine::Ref<DrawnObject> owner);
	void StartShootingAt(engine::Ref<DrawnObject> target);
	// The target may be gone already.
	void StopShootingAt(engine::Ref<DrawnObject> target);
	void StopShooting();

	bool HasTargets() const { return !m_targets.empty(); }
	ProjectileLauncherStateID State() const { return m_state; }

	static void Describe(engine::Description<Component_ProjectileLauncher> &d);

private:
	void Update() override;
	void Update_Reloading();
	void Update_RoundChambered();
	void TryChamberARound();
	void FireChamberedShot();
	void CheckForNoTargets();

	engine::Def<ProjectileDefinition> m_projectileDef;
	engine::Ref<DrawnObject> m_owner;
	ProjectileLauncherStateID m_state = ProjectileLauncherStateID::Off;
	std::vector<engine::Ref<DrawnObject>> m_targets;
	Timer m_shotTimer;
	Timer m_multiBulletTimer;
	int m_rapidFireBulletsLeft = 0;
	Timer m_reloadTimer;
	engine::Ref<DrawnObject> m_chamberedShot;
	bool m_inMiddleOfMultiShot = false;
};
