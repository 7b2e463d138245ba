#include "compliance/identity/RUVService.h"

#include "analytics/IAnalyticsService.h"
#include "engine/text/Format.h"
#include "engine/web/Failures.h"
#include "engine/web/Web.h"
#include "foundation/text/HwJson.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"
#include "framework/web/HttpAdapter.h"
#include "platform/Deployment.h"
#include "save/SaveSwitches.h"

#include <nlohmann/json.hpp>

namespace {

constexpr const char *RUV_KEY = "olvet_ruv";
// Under this key lies the address that gave the id. It is empty for this machine's own service.
constexpr const char *SOURCE_KEY = "olvet_ruv_source";
// The mapping knows each kind of id by the number of its network.
constexpr int NETWORK_OF_USER_IDS = 50;
constexpr const char *NETWORK_OF_RUVS = "18";
constexpr float TIME_OUT_SECONDS = 15;

struct RUVRequestData {
	void Members(JsonMembers &json) {
		json("fromNetwork", FromNetwork);
		json("uids", UserIds);
	}

	int FromNetwork = NETWORK_OF_USER_IDS;
	std::vector<std::string> UserIds;
};

// This machine's own service has another port at each start.
std::string Source() {
	const std::string &address = Deployment::Get().id_mapping.address;
	return engine::Web::IsThisMachine(address) ? "" : address;
}

} // namespace

RUVService::RUVService() {
	logger = HwLogger::GetLogWriter<RUVService>();
}

RUVService::~RUVService() = default;

void RUVService::Awake() {
	httpAdapter = std::make_unique<HttpAdapterCorvaImpl>(std::make_shared<CoroutineContollerImpl>(), TIME_OUT_SECONDS);
}

std::string RUVService::StoredRUV() {
	return persistencyService->GetString(SOURCE_KEY) == Source() ? persistencyService->GetString(RUV_KEY) : "";
}

void RUVService::GetRUV(engine::Callback<const std::string &> success, engine::Callback<> fail) {
	if (std::string stored = StoredRUV(); !stored.empty()) {
		success(stored);
		return;
	}
	// The mapping has just forgotten this user, and a request would enter them again.
	if (SaveLoad::DISABLE_SAVE_FOR_SAVE_DELETION) {
		fail();
		return;
	}
	auto onReply = [this, success, fail](const HttpResult &result) {
		std::string reason = "The reply has no id for this user.";
		if (result.Error != HttpError::None) {
			logger->Warning(engine::Format("Request error: {0} Payload : {1}", engine::EnumName(result.Error),
										   result.ErrorPayload));
			reason = result.Reason;
		} else if (TakeReply(result.ResponseAsText)) {
			return success(StoredRUV());
		}
		engine::Web::LogFailure("IdMapping", "/ruvs/map", reason);
		fail();
	};
	httpAdapter->Post(Deployment::Get().id_mapping.address + "/ruvs/map",
					  HwJson::Serialize(RUVRequestData{.UserIds = {userService->GetUserID()}}), onReply, false,
					  {{"Content-Type", "application/json"}});
}

bool RUVService::TakeReply(const std::string &text) {
	// Looking into anything but an object finds nothing.
	const engine::Json reply = engine::TryReadJson(text);
	auto ids = reply.find(userService->GetUserID());
	if (ids == reply.end())
		return false;
	auto id = ids->find(NETWORK_OF_RUVS);
	std::string ruv = id != ids->end() && id->is_string() ? id->get<std::string>() : "";
	if (ruv.empty())
		return false;
	persistencyService->SetString(SOURCE_KEY, Source());
	persistencyService->SetString(RUV_KEY, ruv, true);
	analyticsService->TrackEvent("link_id", AnalyticsParameters{{"type", RUV_KEY}, {"linked_id", ruv}});
	return true;
}
