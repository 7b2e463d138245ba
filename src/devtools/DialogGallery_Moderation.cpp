// The gallery's dialogs about blocking, reporting, bans and warnings.

#include "devtools/DialogGallery.h"
#include "framework/HwUtils.h"
#include "social/HwUserModel.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"

// Makes up a player and a penalty, then shows the dialog whose name matches exactly.
// DialogGallery::Show calls it for each choice, so other names must pass through without effect.
void DialogGallery::ShowModeration(const std::string &name) const {
	auto player = std::make_shared<HwUserModel>();
	player->Name = m_isLong ? "[Wandering] Warden of the Mists" : "Ivy";
	// m_isLong changes more than the length here: it also decides between a ban that ends and a
	// permanent one.
	UserStateData state{.expireTimestamp = TimeUtils::GetEpochTimestamp() + 93784,
						.reasonId = m_isLong ? "inappropriate_name" : "other",
						.state = m_isLong ? PictoloomServiceConsts::State::BANNED
										  : PictoloomServiceConsts::State::BANNED_PERMANENTLY};
	// All six records are built at each call, even if none is shown, so their constructors must
	// not open anything themselves.
	const std::pair<const char *, ModalDialogDefinition::Shared> dialogs[] = {
		{"Block or report", std::make_shared<ModalBlockOrReportDefinition>(player, nullptr)},
		{"Block", std::make_shared<ModalBlockUnBlockDefinition>(m_isLong, player, nullptr)},
		{"Report", std::make_shared<ModalReportDefinition>(player)},
		{"Report sent", ModalDialogDefinition::Create("Modal_ReportOkay")},
		{"Ban", std::make_shared<ModalBanReceivedDefinition>(state)},
		{"Warning", std::make_shared<ModalReportReceivedDefinition>(state)},
	};
	for (const auto &[choice, record] : dialogs)
		if (name == choice)
			PopupManager::Show(record, PopupAdditionMode::ENQUEUE);
}
