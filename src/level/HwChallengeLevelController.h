#pragma once

#include "engine/text/EnumNames.h"
#include "foundation/Singleton.h"

struct SaveData_PlayerData;

// The clock of a challenge level, and the time that the player buys.
class HwChallengeLevelController : public Singleton<HwChallengeLevelController> {
public:
	enum class LevelState { Intro, Running, Paused, Finished, Disabled };
	enum class TutorialState { ShowingGameTip, ShowShopButton, ShopIsOpen, Disabled };

	void Init(float totalTimeInSeconds);
	void StartTimer() { levelState = LevelState::Running; }
	void SetSavedData(float timeLeftInSeconds, int numPurchases);
	void SetPaused(bool isPaused);
	void Deactivate();
	// The two answers to the offer of more time.
	void OnExtraTimePurchased();
	void OnExtraTimeCancelled();
	void SetAsDisabled() { levelState = LevelState::Disabled; }
	bool IsTimeUp() const { return timeLeftInSeconds < 0.2f; }
	float TimeLeftInSeconds() const { return timeLeftInSeconds; }
	int NumPurchasesMade() const { return numPurchasesMade; }
	float TotalTimeTaken() const { return totalTimeInSeconds - timeLeftInSeconds; }
	static void OnLoad(const SaveData_PlayerData &data);
	static void OnSave(SaveData_PlayerData &data);

	static void Describe(engine::Description<HwChallengeLevelController> &d);

	// The first purchase of time is free, once in a player's life.
	static inline bool hasReceivedFreeTimeBoost = false;

	TutorialState ShopTutorialState = TutorialState::Disabled;
	LevelState levelState = LevelState::Intro;
	float totalTimeInSeconds = 0;
	// -1 before there is a value.
	float timeLeftInSeconds = -1;
	int numPurchasesMade = 0;
};
ENUM_NAMES(HwChallengeLevelController::LevelState, Intro, Running, Paused, Finished, Disabled)
ENUM_NAMES(HwChallengeLevelController::TutorialState, ShowingGameTip, ShowShopButton, ShopIsOpen, Disabled)
