#pragma once

// The main state of a level.
enum class LevelStateID { NONE, Playing, Complete, Defeat, Resetting };

// Steps of a win, in order.
enum class LevelCompleteStateID {
	NONE,
	PauseBeforeHealDeadLand,
	HealDeadLand,
	BringDeadThingsToLife,
	CreateLifeOnEmptyTiles,
	UnSummon,
	LevelWinBanner,
	PauseBeforeLevelStatsScreen,
	StarTally,
	TimeTally,
	PointsTally,
	BringHomeMenu,
	ReturnToWorldMap
};

// The star that slams in next.
enum class StarTallyStateID { NONE, Star1, Star2, Star3 };

// What the score on the screen of a win does now.
enum class PointsTallyStateID {
	NONE,
	SpeedBonusTickUp,
	SpeedBonusQualityStamp,
	PlayerScoreTickUp,
	PlayerScoreQualityStamp,
	NewHighScoreRecord,
	WaitForContinueTap
};

// How good a score is.
enum class WinStampTierID { NONE, Good, Great, Epic };

// Steps of a defeat.
enum class LevelDefeatedStateID { NONE, SummonOnslaught, ShowDefeatHeadline, CameraFade, ReturnToWorldMap };

// Steps of a reset.
enum class ResettingStateID { NONE, StartReset, PauseBeforeExit, ResetAndExit };

// Whether a reset counts as a success.
enum class SpecialStateID { NONE, ResetIsASuccess };
