#pragma once

#include "foundation/Singleton.h"

struct SaveData_PlayerData;

// The clock of a challenge level. It runs while the level does, teaches the shop once when time runs low, and sells
// more time when it is up.
class HwChallengeLevelController : public Singleton<HwChallengeLevelController> {
public:
	enum class LevelState { Intro, Running, Paused, Finished, Disabled };
	enum class TutorialState { ShowingGameTip, ShowShopButton, ShopIsOpen, Disabled };

	// The gems that the first paid purchase of an attempt costs.
	static constexpr int FIRST_PRICE = 50;

	// The clock
	void Init(float totalTimeInSeconds);
	void StartTimer() { levelState = LevelState::Running; }
	void SetSavedData(float timeLeftInSeconds, int numPurchases);
	void SetPaused(bool isPaused);
	void Deactivate();
	void SetAsDisabled() { levelState = LevelState::Disabled; }
	bool IsTimeUp() const { return timeLeftInSeconds < 0.2f; }
	float TimeLeftInSeconds() const { return timeLeftInSeconds; }
	float TotalTimeTaken() const { return totalTimeInSeconds - timeLeftInSeconds; }
	engine::Routine ShowTimeUpBanner();

	// More time
	int NumPurchasesMade() const { return numPurchasesMade; }
	int GetTimeBoostCost() const;
	float GetTimeAwarded() const;
	void AwardMoreTime(float additionalTimeInSeconds);
	// The two answers to the offer of more time.
	void OnExtraTimePurchased();
	void OnExtraTimeCancelled();
	static void SetFreeTimeBoostUsed();

	// The shop's tutorial
	void ShowShopTutorial();
	void UpdateShopTutorial();

	static void OnLoad(const SaveData_PlayerData &data);
	static void OnSave(SaveData_PlayerData &data);

	static void Describe(engine::Description<HwChallengeLevelController> &d);

	// The first purchase of time is free, once in a player's life.
	static inline bool hasReceivedFreeTimeBoost = false;

	TutorialState ShopTutorialState = TutorialState::Disabled;
	LevelState levelState = LevelState::Intro;
	float totalTimeInSeconds = 0;
	// This is -1 before there is a value, and 0 when the time is up.
	float timeLeftInSeconds = -1;
	// Only the paid purchases of this attempt count.
	int numPurchasesMade = 0;

private:
	void Update() override;
	void RunDown();
	void ShowTime() const;
	void EndShopTutorialWhenDone();
};
