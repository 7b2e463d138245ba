// The regional partner's box for feedback. It keeps each text that comes with the agreed token.

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "platform/local/LocalService.h"

using namespace LocalService;

namespace {

constexpr const char *TEXTS = "partner/feedback";

Reply TakeFeedback(Call &call) {
	if (!engine::SameDigest(call.Form("token"), engine::ToHex(engine::Md5(call.Setting("partner.feedback_seed")))))
		return Reply::Status(403);
	call.state.Put(TEXTS, std::to_string(call.state.Next(TEXTS)),
				   {{"uid", call.Form("uid")}, {"contents", call.Form("contents")}, {"at", call.now}});
	return Json{{"status", 1}};
}

const Entry FEEDBACK({.name = "partner", .routes = {{"POST", "/Public/uploadFeedbackImg", TakeFeedback}}});

} // namespace
