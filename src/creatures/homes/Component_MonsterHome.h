#pragma once

#include "creatures/homes/HomeEnterReasonID.h"
#include "engine/core/Component.h"
#include "foundation/values/Timer.h"
#include "save/TimeStamp.h"

#include <array>
#include <optional>
#include <vector>

namespace engine {
class Label;
class ParticleSystem;
} // namespace engine

class Component_ProgressMeter;
class Component_ProgressMeterRider;
class DrawnObject;
class Monster;
struct SaveData_MonsterHome;

// A home of dragons. Tired ones queue up in it and sleep one after the other, by the wall clock, so that their sleep
// goes on while the game is closed. Rested ones relax in it while the board is crowded.
//
// It takes any number of both. A dragon inside is switched off, and is in exactly one of the two lists.
class Component_MonsterHome : public engine::Component {
public:
	using Dragons = std::vector<engine::Ref<Monster>>;
	using Homes = std::vector<engine::Ref<Component_MonsterHome>>;

	// Where a dragon goes from the door.
	enum class ExitHomeMovementTypeID { OverlapHome, SwoopNearby, SwoopToAnywhere };

	// The first two are shared among all dragons.
	static constexpr int k_BONUS_WORK_CAPACITY_WHEN_PAYING_TO_WAKE = 100;
	static constexpr int k_NEW_PLAYER_BONUS_OVERALL_WORK_CAPACITY = 35;
	static constexpr int k_NEW_PLAYER_BONUS_ENDS_AT_DRAGON_POWER = 10;
	static constexpr int k_BONUS_WORK_CAPACITY_CAP_PER_DRAGON = 15;

	// The one home that shows its sleep control.
	static inline engine::Ref<Component_MonsterHome> FocusedHome;

	static Homes GetAllMonsterHomes();
	engine::Ref<DrawnObject> HomeObject() const { return m_drawnObject; }
	void SetFocused() { FocusedHome = this; }

	// One dragon's sleep, as the alarm clocks have shortened it.
	float SleepSeconds() const;
	int SoftCapacity() const;
	bool HasSleepSpace() const { return int(Sleepers.size()) < SoftCapacity(); }
	float GetSleepSecondsLeftForAllOccupants() const;
	// These two give the extra actions of a dragon that wakes.
	static int GetNewPlayerBonusEnergyForSingleDragon();
	static int CalculateBonusWorkCapacityPerDragonForPurchaseWakeAll(int forNumDragons);

	// ---- In and out ----

	void EnterHome(engine::Ref<Monster> dragon, HomeEnterReasonID reason, bool loadedFromSave);
	// The caller takes the dragon off its list.
	void ExitHome(engine::Ref<Monster> dragon, ExitHomeMovementTypeID movement, bool setToWander);
	void ForceDragonOutOfHome(engine::Ref<Monster> dragon, ExitHomeMovementTypeID movement, bool setToWander);
	void Tapped() { EjectARelaxer(); }
	void EjectARelaxer();
	// All come out as tired as they went in. The answer is how many.
	int EjectAllMonstersWithoutRest();

	// ---- Waking ----

	// Wakes dragons from the front of the queue. The next sleeper takes over the time that is left.
	Dragons Wake_N_Sleepers(int numToWake, int bonusEnergy);
	int WakeAllSleepers();
	// Wakes all sleepers at once. The dragons that relax come out too.
	void ForceWakeAllDragons();
	static void AwakeAllDragons();
	// Wakes those whose time has passed while the game was away.
	void CheckForAppointmentProgress();
	void UnSuspended() { CheckForAppointmentProgress(); }
	static void Application_UnSuspended();

	// ---- Waking for gems ----

	int GetSpeedUpCost() const;
	void Event_SpeedUpClicked();
	void Event_SpeedUpConfirmed();
	void SpedUp_WakeAllDragons();

	// ---- Waking for a video ----

	static void UpdateMonsterHomeRewardedVideoOverlay();
	static engine::Ref<Component_MonsterHome> GetRewardedVideoCandidateHome(const Homes &homes);
	static void ShowRewardedVideoOverlay(engine::Ref<Component_MonsterHome> home);
	// The sleeper that a video would wake, or none.
	engine::Ref<Monster> GetBestMonster() const;
	void ForceWakeUpDragon(engine::Ref<Monster> dragon);

	// ---- Saving ----

	SaveData_MonsterHome GetSaveDataObject() const;
	// The lists stay empty: each dragon that is restored afterwards finds its home and enters it.
	void InitFromSaveData(const SaveData_MonsterHome &data);

	static void Describe(engine::Description<Component_MonsterHome> &d);

	// The dragons inside. Both lists are in the order in which the dragons came.
	Dragons Sleepers;
	Dragons Relaxers;
	engine::Ref<Monster> currentSleeper;
	// When the current sleeper wakes. It stays after the last one has left.
	std::optional<TimeStamp> sleepAppointmentFinishTime;

private:
	void Awake() override;
	void Start() override;
	void Update() override;
	void OnDestroy() override;

	int SecondsLeft() const { return sleepAppointmentFinishTime ? sleepAppointmentFinishTime->SecondsLeft() : 0; }
	void UpdateSleepers();
	void UpdateRelaxers();
	void SetNextSleeper();
	void SleeperDone();
	void Wake(engine::Ref<Monster> dragon, int bonusEnergy);
	int EmptyTheQueue(int bonusEnergy);
	void PlayDoorSound(bool isEntering);
	void ShowSleepTips() const;

	void UpdateParticles();
	void UpdateProgressMeterPresence();
	void UpdateProgressMeter();
	void CreateSleepControl();
	void UpdateSleepControl();
	engine::Ref<engine::Label> ProgressBar_Header() const;
	engine::Ref<engine::Label> ProgressBar_Time() const;

	engine::Ref<engine::SceneObject> m_doorLocator;
	engine::Ref<engine::SceneObject> m_chimneyLocator;
	engine::Ref<DrawnObject> m_drawnObject;

	// The dots behind the meter's header.
	static constexpr std::array<const char *, 4> k_ellipses = {"", ".", "..", "..."};
	Timer m_ellipsisTimer{1.4f};
	int m_ellispisCount = 0;
	engine::Ref<Component_ProgressMeter> m_progressMeter;
	engine::Ref<Component_ProgressMeterRider> m_progressMeterRider;

	float m_speedUpCostPerMinute = 0.5f;
	// The price that the dialog has named.
	int m_agreedUponSpeedUpCost = 1;

	engine::Ref<engine::ParticleSystem> m_zzzParticles;
	engine::Ref<engine::ParticleSystem> m_chimneySmoke;
	bool m_playedEnterExitSoundThisFrame = false;
	engine::Ref<engine::SceneObject> m_sleepControl;
};
