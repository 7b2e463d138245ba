/*
 * Sends a record as the body of one POST, in a routine that the scene adapter runs, and reports
 * the outcome through one of two callbacks. The record becomes text before the routine starts, so
 * the caller may drop it right after the call. Event and attribution posts differ just in their
 * address.
 */
#include "analytics/client/HTTPAdapter.h"

#include "analytics/client/Event.h"
#include "analytics/client/SceneAdapter.h"
#include "engine/web/Web.h"
#include "framework/HwLogger.h"

namespace Zv::HTTPAdapter {

namespace {

// A request that lasts no longer than the routine that waits for it.
struct Request {
	// Stopping the routine destroys its locals, and so this cancels a request that is still under
	// way.
	~Request() { reply->Cancel(); }
	std::shared_ptr<engine::WebReply> reply;
};

// The makers' server wants the type of a form, though a record is JSON.
engine::Routine Post(std::string address, std::string body, engine::Callback<> onSuccess,
					 engine::Callback<> onFailure) {
	Request request{engine::Web::Send({.url = address,
									   .method = "POST",
									   .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
									   .body = body})};
	co_await request.reply;
	const engine::WebReply &reply = *request.reply;
	// A reply that succeeded with another body, such as "ok" followed by a line break, counts as a
	// failure too.
	if (reply.Succeeded() && reply.Body() == "ok") {
		onSuccess();
		co_return;
	}
	HwLogger::GetLogWriter("HTTPAdapter")
		.Warning("[Zv, HTTP] There was an error sending event, event will be buffered in local storage. Details: " +
				 reply.Error() + " Code: " + std::to_string(reply.Status()));
	onFailure();
}

} // namespace

engine::RoutineHandle SendEvent(SceneAdapter &adapter, const ZvConfig &config, const Event &record,
								engine::Callback<> onSuccess, engine::Callback<> onFailure) {
	return adapter.StartRoutine(Post(config.AnalyticsEndpoint(), record.ToJson(), onSuccess, onFailure));
}

engine::RoutineHandle SendAttribution(SceneAdapter &adapter, const ZvConfig &config, const Event &record,
									  engine::Callback<> onSuccess, engine::Callback<> onFailure) {
	return adapter.StartRoutine(Post(config.AttributionEndPoint(), record.ToJson(), onSuccess, onFailure));
}

} // namespace Zv::HTTPAdapter
