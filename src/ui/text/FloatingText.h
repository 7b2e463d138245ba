#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "engine/text/EnumNames.h"
#include "foundation/values/Timer.h"

#include <array>
#include <string>

namespace engine {
class Template;
class Widget;
} // namespace engine

class DrawnObject;
class Localization_TextObjectToggler;
enum class CurrencyID;

// Whether a text is shown as it is, or names a term.
enum class TextTypeID { Text, LocKey };

// The colours of hints beside a board object.
enum class InfoTextColorID { Blue, Green, Red };
ENUM_NAMES(InfoTextColorID, Blue, Green, Red)

// Where a text stands beside an object.
enum class TextAppearLocationID { OverlapObject, Left, Right, Above, Below };

// Words that rise over the board and are gone after two seconds: points, coins, hints and cheers.
//
//	FloatingText::CreateEventCurrencyAtLocation(place, 5)->AddCompleteCallback(ShowProgress);
class FloatingText : public engine::Component {
public:
	using Text = engine::Ref<FloatingText>;

	static constexpr float k_pointsScale = 0.85f;
	static constexpr float k_secondsToLive = 2;
	static constexpr float k_fadeOverSeconds = 0.15f;
	static constexpr int k_maxPointsPossible = 525000;
	static constexpr float k_log3MaxPoints = 11.9889307f;
	static constexpr float k_maxScaleIncreasePointsText = 2;
	static constexpr int k_maxDragonPower = 4200;
	static constexpr float k_log3MaxDragonPower = 7.59398794f;
	static constexpr float k_maxScaleIncreaseDragonPower = 3;
	static constexpr std::array<const char *, 8> K_CELEBRATION_TEXT_KEYS = {
		"Misc/Combo_3B", "Misc/Combo_3C", "Misc/Combo_4B", "Misc/Combo_4C",
		"Misc/Combo_5B", "Misc/Combo_6B", "Misc/Combo_8A", "Misc/Combo_8C"};

	static Text CreateOverheadSpeech(const std::string &text, engine::Ref<engine::Template> textPrefab,
									 engine::Vec3 position, engine::Ref<engine::SceneObject> attachTo);
	static Text CreateChainText(const std::string &textLocKey, int chainCount,
								engine::Vec3 mostRecentMatchLeaderPosition);
	static Text CreateCelebrationText(engine::Vec3 positionOfThingToCelebrate);
	static Text CreateDragonPowerUp(engine::Ref<DrawnObject> dragonPowerOwner);
	static Text CreateDragonPowerUp(engine::Ref<DrawnObject> dragonPowerOwner, int overrideAmount);
	static Text CreateDragonPowerUpAtLocation(engine::Vec3 locationToShow, int deltaToShow);
	static Text CreateEventCurrencyAtLocation(engine::Vec3 locationToShow, int deltaToShow);
	static Text CreateCurrencyFloatingText(const std::string &text, CurrencyID currencyID, engine::Vec3 position,
										   int itemLevelForScale);
	static Text CreateBonusPointsText(const std::string &text, int points, engine::Ref<engine::Template> textPrefab,
									  engine::Vec3 position, int pointsItemLevel);
	// The points of a merge. There is no such text while points are muted.
	static Text CreateObjectMatchedPointsText(int points, engine::Ref<engine::Template> textPrefab,
											  engine::Ref<DrawnObject> overObject);
	static Text CreateDeathHealedPointsText(int points, engine::Ref<engine::Template> textPrefab,
											engine::Vec3 position);

	// Hints beside a board object, in one of three colours.
	static Text CreateInfoText(const std::string &text, InfoTextColorID infoColor, engine::Ref<DrawnObject> showOver,
							   TextAppearLocationID textAppearLocation = TextAppearLocationID::Above);
	static Text CreateInfoText(const std::string &text, InfoTextColorID infoColor, engine::Ref<DrawnObject> showOver,
							   bool parentToObject, bool moveX, bool moveY, bool rotate,
							   TextAppearLocationID textAppearLocation);
	static engine::Ref<engine::SceneObject> CreateTextObject(InfoTextColorID infoColor);
	static engine::Ref<Localization_TextObjectToggler> InitTextToggler(engine::Ref<engine::SceneObject> obj,
																	   const std::string &text);
	static engine::Vec3 GetPositionForText(engine::Ref<Localization_TextObjectToggler> textObjectToggler,
										   engine::Ref<DrawnObject> relativeToObj, TextAppearLocationID appearLocation);

	// Makes the text. All the operations above end here.
	static Text Create(const std::string &textOrLocKey, TextTypeID textType, engine::Ref<engine::Template> textPrefab,
					   engine::Vec3 position, float riseYDistance, float randomXMovement, float rotationRandomDegrees,
					   float growToScale);
	static Text FinishCreation(engine::Ref<engine::SceneObject> textObj, const std::string &textOrLocKey,
							   TextTypeID textType, engine::Vec3 position, float riseYDistance, float randomXMovement,
							   float rotationRandomDegrees, float growToScale, bool putBottomAtSpecifiedPosition);
	void Init(float riseYDistance, float randomXMovement, float rotationRandomDegrees, float growToScale);

	// Has the text fly to an element of the interface at the end of its life.
	Text FlyToUIElement(engine::Ref<engine::SceneObject> uiTarget, float time);
	// Draws the text in front of the widget.
	Text OverUI(engine::Ref<engine::Widget> value);
	Text AddCompleteCallback(engine::Callback<> callback);
	Text Reparent(engine::Ref<engine::SceneObject> parent);

	// What would end behind the upper bars, or beyond the view's sides, is moved to where it can be read.
	void KeepInSight();
	// Keeps texts of matched points away for that many seconds.
	static void MuteFor(int time);
	void DestroyFloatingText();

	static void Describe(engine::Description<FloatingText> &d);

private:
	void Update() override;
	void FlyOn();
	static bool IsMuted();

	static inline int64_t _muteUntil = 0;

	Timer m_lifetime;
	// How far it will extend from its first place to the sides and upwards.
	engine::Vec2 m_reach;
	bool m_startedScaleOut = false;
	bool m_initialized = false;
	engine::Ref<engine::SceneObject> _UITarget;
	float _additionalTravelTime = 0;
	engine::Callback<> _callback;
};
