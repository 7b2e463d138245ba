#pragma once

#include "compliance/moderation/ModerationDialog.h"
#include "engine/core/Routine.h"

struct UserStateData;
namespace engine {
class Label;
}

// Tells the player of a warning or a ban, and leads to the help desk. Showing it acknowledges the incident.
class IncidentNotice : public ModerationDialog {
public:
	void OnActionButtonClicked();

	static void Describe(engine::Description<IncidentNotice> &d);

protected:
	void ShowIncident(const UserStateData &state, const std::string &screen);

private:
	engine::Ref<engine::Label> reportReasonLabel;
};

// The notice of a warning.
class Component_Lumo_ModalReportReceived : public IncidentNotice {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;

	static void Describe(engine::Description<Component_Lumo_ModalReportReceived> &d);
};

// The notice of a ban. It counts down by the server's time, and closes when the ban ends.
class Component_Lumo_ModalBanReceived : public IncidentNotice {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;

	static void Describe(engine::Description<Component_Lumo_ModalBanReceived> &d);

private:
	void OnDisable() override { m_countdown.Stop(); }
	engine::Routine CountDown();
	// False when the ban has ended.
	bool UpdateCountdownLabel();

	engine::Ref<engine::Label> countDownLabel;
	// In Unix seconds.
	int64_t expireTime = 0;
	engine::RoutineHandle m_countdown;
};
