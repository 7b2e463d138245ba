/*
 * Turns a dragon's state into a body clip, a wing clip and a wing speed. Start attaches to the
 * creature and lets it hover. From then on Update asks Watch for the activity, starts one-time
 * clips when it changes or when a trick is due, and ends in Show, which looks the activity up in
 * k_clips. PlayOnce comes before Show within a frame, so Keep leaves the new clip alone.
 */
#include "creatures/looks/DragonMotion.h"

#include "creatures/Component_ProjectileLauncher.h"
#include "creatures/dragons/Monster.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/motion/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "foundation/SceneHelpers.h"

#include <array>

namespace {

// How often a dragon of each level beats its wings in a second. Elders beat like the last one.
constexpr std::array k_beatsASecond = {3.9f, 2.7f, 1.8f, 1.2f};
// Faster wings would only flicker.
constexpr float k_mostBeatsASecond = 8;

struct Clips {
	std::string act;
	// How the wings beat; empty for the breed's own manner.
	std::string wings;
	// Multiplies the dragon's own beat. Show passes over it for Held.
	float haste;
};

// The clips of each activity, in the order of DragonMotion::Doing.
const Clips k_clips[] = {
	{"Rest", "", 1},        {"Fly", "", 1.25f},        {"Rush", "Hard", 1.7f},
	{"Tug", "Hard", 1.2f},  {"Hammer", "Eager", 1.2f}, {"Carry", "Hard", 1.5f},
	{"Aim", "Eager", 1.2f}, {"Held", "Dangle", 1},     {"Tired", "Weary", 0.55f},
};
// Legs kick alike in every size.
constexpr float k_kicksASecond = 1.8f;

} // namespace

void DragonMotion::Start() {
	m_dragon = Attach() ? Get<Monster>() : nullptr;
	// Hovering comes first: its random Advance then falls on the resting clip, and the hatching
	// clip replaces that one afterwards.
	Hover();
	if (m_dragon && !m_creature->LoadedFromSave && !m_creature->CreatedDuringFreshMapLoad)
		Hatch();
}

void DragonMotion::Hover() {
	// Level 0 counts as 1 and level 6 as 4, so the index stays within the table.
	size_t size = size_t(std::clamp(m_level, 1, int(k_beatsASecond.size())));
	m_beatsASecond = k_beatsASecond[size - 1] * m_tempo * Whim(0.92f, 1.08f);
	m_secondsToTrick = Whim(3, 12);
	Show(Doing::Resting);
	m_wings->Advance(Whim(0, 8));
	m_acts->Advance(Whim(0, 5));
}

void DragonMotion::Hatch() {
	PlayOnce("Hatch");
	// The levels between come from a merge of dragons.
	if (m_level != 1 && m_level <= int(k_beatsASecond.size()))
		return;
	// Reached at level 1 and above level 4.
	if (engine::Ref<engine::SceneObject> bits = Globals::CreateFromPrefabAt("ParticleRoot_Hatch", Object()->Position()))
		bits->Get<engine::ParticleSystem>()->sprites = {m_shell};
}

void DragonMotion::Update() {
	Doing doing = m_dragon ? Watch() : Doing::Resting;
	if (doing != m_doing) {
		// A newborn is tossed about, and shakes itself all the same.
		if (m_acts->CurrentClip() != "Hatch" || (doing != Doing::Resting && doing != Doing::Flying))
			CutShort();
		// CutShort has already run, so it can't release this clip. A dragon snatched up while it
		// aims doesn't spit.
		if (m_doing == Doing::Aiming && doing != Doing::Held)
			PlayOnce("Spit");
		// The first yawn is due within a second, whatever was left of the wait for a trick.
		if (doing == Doing::Tired)
			m_secondsToTrick = Whim(0.3f, 1);
		m_doing = doing;
	}
	// A clip that plays once doesn't loop, so the wait stands still until the activity's own clip
	// is back.
	if (m_dragon && (doing == Doing::Resting || doing == Doing::Tired) && m_acts->IsLooping()) {
		m_secondsToTrick -= engine::Clock::Delta();
		if (m_secondsToTrick <= 0) {
			PlayOnce(doing == Doing::Tired ? "Yawn" : m_trick);
			m_secondsToTrick = Whim(5, 14);
		}
	}
	Show(doing);
}

DragonMotion::Doing DragonMotion::Watch() {
	// Asked before the returns below. Otherwise m_lastPlace would go stale, and all the way made
	// meanwhile would count as one sudden step.
	bool travels = WatchTravel();
	const Monster &dragon = *m_dragon;
	if (IsHeld())
		return Doing::Held;
	if (dragon.m_carryObject)
		return Doing::Carrying;
	if (dragon.BeingSubState_UseObjectState == BeingSubState_UseObjectStateID::UsingObject && !dragon.InAHome())
		return dragon.MonsterState == MonsterStateID::Harvest ? Doing::Harvesting : Doing::Building;
	if (dragon.m_projectileLauncher &&
		dragon.m_projectileLauncher->State() == ProjectileLauncherStateID::RoundChambered)
		return Doing::Aiming;
	if (travels && dragon.AutonomyLevel == AutonomyLevelID::UserDirected)
		return Doing::Rushing;
	// Stands between rushing and flying: a tired dragon that the player sent still rushes, while
	// one on its own way looks tired.
	if (!dragon.HasWorkCapacityAvailable())
		return Doing::Tired;
	return travels ? Doing::Flying : Doing::Resting;
}

void DragonMotion::Show(Doing doing) {
	const Clips &clips = k_clips[int(doing)];
	Keep(clips.act);
	const std::string &wings = clips.wings.empty() ? m_manner : clips.wings;
	if (m_wings->CurrentClip() != wings)
		m_wings->Play(wings);
	// A beat of 3.9 at haste 1.7 gives 6.63. With a tempo of 1.3 it would be 8.62 and is held at
	// 8.
	m_wings->speed = doing == Doing::Held ? k_kicksASecond : std::min(m_beatsASecond * clips.haste, k_mostBeatsASecond);
}

void DragonMotion::Describe(engine::Description<DragonMotion> &d) {
	d.Base<CreatureMotion>();
	d.Field("level", &DragonMotion::m_level);
	d.Field("manner", &DragonMotion::m_manner);
	d.Field("trick", &DragonMotion::m_trick);
	d.Field("tempo", &DragonMotion::m_tempo);
	d.Field("shell", &DragonMotion::m_shell);
	d.Field("wings", &DragonMotion::m_wings);
}
REGISTER_COMPONENT(DragonMotion)
