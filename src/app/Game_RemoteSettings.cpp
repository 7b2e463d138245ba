// The settings that the makers keep for the game at its backend.

#include "ads_crm/crm/HypeConstants.h"
#include "ads_crm/crm/ICRMService.h"
#include "app/Game.h"
#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "foundation/QDConsts.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "sync/backend/CommonGBSModule.h"
#include "sync/backend/GameBackend.h"

namespace {

constexpr const char *APPLICATION_ID = "brightmarrowa";

void onUpdateRemoteApplicationSettingsError(const GameBackendServiceException &error) {
	// A failure is only logged. The stored limit and the switch for the attributes keep their
	// former values.
	engine::Log::Warning(std::string("The remote application settings could not be had: ") + error.what());
}

} // namespace

void Game::updateRemoteApplicationSettings() {
	// Without a backend module nothing is asked, and the settings stay as they were. Otherwise the
	// answer comes to one of the two handlers.
	if (std::shared_ptr<CommonGBSModule> backend = GameBackend::CommonModule())
		backend->GetApplicationSettings(APPLICATION_ID, {this, &Game::onUpdateRemoteApplicationSettingsSuccess},
										&onUpdateRemoteApplicationSettingsError);
}

void Game::onUpdateRemoteApplicationSettingsSuccess(const RemoteAppSettings &settings) {
	const std::map<std::string, std::string> &values = settings.DataMap;
	// A missing limit leaves the stored one alone, but a text that isn't a number is stored as 0.
	if (auto limit = values.find(HypeConstants::HYPE_POPUP_MAX_SHOW_COUNT); limit != values.end())
		HwServices::GetDB()->SetInt(limit->first, engine::ParseInt(limit->second).value_or(0));
	auto enabled = values.find(QDConsts::CRM_SERVER_ATTRIBUTES_ENABLED);
	// Here a missing entry means off. " True " counts as true, since blanks and case are ignored;
	// "1" doesn't.
	QDConsts::crmUseServerAttributes =
		enabled != values.end() && engine::EqualsIgnoreCase(engine::Trim(enabled->second), "true");
	// Passed on at once, so the service and the flag in QDConsts agree.
	HwServices::GetCRMService()->SetUserAttributesEnabled(QDConsts::crmUseServerAttributes);
}
