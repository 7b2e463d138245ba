#pragma once

#include "engine/core/Component.h"

#include <string>

namespace engine {
class Label;
class Slider;
} // namespace engine

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;
struct HwAlarmClock;

// Sells the alarm clock that an object on the board offers, and counts down with it. The HUD of a level holds it.
class Modal_TimedBonus : public engine::Component {
public:
	enum class BonusType { ALARM };
	using Alarm = engine::Def<const HwAlarmClock>;

	void Show(Alarm alarmClock, float timeRemaining);
	void Hide();
	// Fills in by how much the sleep will be shorter once that alarm is bought.
	static std::string TryDoStringSubstitutions(const std::string &text, BonusType type, Alarm alarm);

	void Event_CloseButtonPressed();
	void Event_PurchaseButtonPressed();
	static void Event_PurchaseSuccess(Alarm alarm);

	static void Describe(engine::Description<Modal_TimedBonus> &d);

private:
	void Update() override;
	void SetUpValuesForOffer();
	void ShowPriceAndTime();

	engine::Ref<Component_Lumo_UITransition> m_transition;
	engine::Ref<engine::Label> m_header;
	engine::Ref<engine::Label> m_body;
	engine::Ref<engine::Label> m_objectLevel;
	engine::Ref<engine::Label> m_timer;
	engine::Ref<engine::Label> m_buttonHeader;
	engine::Ref<engine::Label> m_price;
	engine::Ref<engine::Slider> m_progressMeter;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_bonusObjectIcon;
	engine::Ref<engine::SceneObject> m_discountBadge;
	engine::Ref<engine::Label> m_discountLabel;

	Alarm m_alarm;
	float m_totalSecondsStartedWith = 180;
	float m_timeLeftSeconds = 180;
};
