#pragma once

#include "engine/core/Component.h"
#include "foundation/values/Timer.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <vector>

class ChallengeExitDefinition;
class Component_Lumo_DrawnObjectIcon;
class TapDelay;
namespace engine {
class Label;
class Widget;
} // namespace engine

// Tells what a challenge asks the player to make, and in what time.
class Component_Lumo_ModalChallengeIntro : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void Hide();
	// Runs the record's close action, only the first time.
	void NotifyClose();

	static void Describe(engine::Description<Component_Lumo_ModalChallengeIntro> &d);

private:
	void Start() override;

	engine::Ref<engine::Label> Title;
	engine::Ref<engine::Label> Make;
	engine::Ref<engine::Label> TimeLimit;
	engine::Ref<Component_Lumo_DrawnObjectIcon> ItemTarget;
	engine::Ref<engine::Label> ItemTargetCount;
	std::shared_ptr<ModalDialogDefinition> m_definition;
};

// Counts three, two, one before the clock starts. It waits while a tip shows.
class Component_Lumo_ModalChallengeCountdown : public engine::Component {
public:
	static void Describe(engine::Description<Component_Lumo_ModalChallengeCountdown> &d);

private:
	void Start() override;
	void Update() override;
	void ShowCount();

	engine::Ref<engine::Label> CountdownText;
	engine::Ref<engine::Widget> m_widget;
	Timer m_timer{1.0f};
	int m_count = 3;
	bool m_madeVisible = false;
};

// Offers more time for gems, and the first time for nothing. It comes by itself when the time is up.
class Component_Lumo_ModalBuyTime : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void OnConfirm();
	void OnCancel();
	void Hide();

	static void Describe(engine::Description<Component_Lumo_ModalBuyTime> &d);

private:
	void Start() override;
	void LateUpdate() override;

	engine::Ref<engine::Label> TimeAddedLabel;
	engine::Ref<engine::Label> GemCostLabel;
	engine::Ref<engine::SceneObject> SpecialFreeBadge;
	// Says what declining leads to.
	engine::Ref<engine::Label> m_hint;
	engine::Ref<TapDelay> m_priceDelay;
	// The record is let go with the first answer, so that there is no second one.
	std::shared_ptr<ModalDialogDefinition> m_definition;
};

// Asks a player who wants to leave whether the shop or more time would help.
class Modal_ChallengeExit : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void OnShopClicked();
	void OnBuyTimeClicked();
	void OnExitAnywayClicked();
	void OnCancelClicked();

	static void Describe(engine::Description<Modal_ChallengeExit> &d);

private:
	std::shared_ptr<ChallengeExitDefinition> m_definition;
};

// Leads the player to the shop, the first time that the clock runs low.
class Modal_ChallengeShopTutorial : public engine::Component {
public:
	void OnShopClicked();

	static void Describe(engine::Description<Modal_ChallengeShopTutorial> &d);
};

// Once welcomed the player to a competition. Those are gone, and so it only complains when something still makes one.
class Component_Lumo_ModalChallengeWelcome : public engine::Component {
public:
	static void Describe(engine::Description<Component_Lumo_ModalChallengeWelcome> &d);

private:
	void Awake() override;

	engine::Ref<engine::Label> Description;
	std::vector<engine::Ref<Component_Lumo_DrawnObjectIcon>> rewardItems;
};
