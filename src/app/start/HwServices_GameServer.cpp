/*
 * Makes the shared game server session on first use and ties work to its sign-in. NakamaSession()
 * creates the object and adds OnNakamaAuthenticate to its OnAuthenticate event in the same step,
 * so the handler is added once. A sign-in then starts the child question as a coroutine, uploads
 * the camp if it has unsaved changes, and passes the account's id on.
 */
#include "app/start/HwServices_GameServer.h"

#include "app/Game.h"
#include "engine/files/Preferences.h"
#include "engine/log/Log.h"
#include "foundation/text/HwJson.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "framework/SceneAttachment.h"
#include "framework/user/IUserService.h"
#include "play_events/IdLinkEvent.h"
#include "social/gameserver/HwNakamaCloudService.h"
#include "social/gameserver/HwNakamaSessionApi.h"
#include "social/gameserver/Payload.h"

namespace HwServices {

namespace {

// The session is taken by value: the coroutine's frame holds its own shared_ptr, which keeps the
// session alive while the call is awaited.
engine::Routine RequestChildLock(std::shared_ptr<HwNakamaSessionApi> session) {
	// These two codes alone change the stored preference: 1 stores 1 and -3 stores 0. With another
	// code, such as 0, the earlier value stays.
	constexpr int IS_CHILD = 1, IS_NO_CHILD = -3;
	// The mode is read once in a run. With that done now, the answer counts from the next start on, however soon it
	// comes.
	BrightmarrowAppConfig::CHILD_MODE_ON();
	// A failure while asking ends here in the log, and the preference keeps its earlier value.
	try {
		Response response;
		co_await session->Call("is_child", Request::Of("tarnquill_id", GetUserService()->GetUserID()), response);
		if (response.status_code == IS_CHILD || response.status_code == IS_NO_CHILD) {
			engine::Preferences::SetInt("child_mode_on", response.status_code == IS_CHILD);
			engine::Preferences::Save();
		}
	} catch (const std::exception &failure) {
		engine::Log::Error(std::string("[Nakama] child lock failed: ") + failure.what());
	}
}

void UploadCampForFriends() {
	if (Game::IsLoaded() && HwNakamaCloudSave::IsDirty())
		HwNakamaCloudSave::UploadCampAndDragons();
}

void LinkNakamaId(const HwNakamaSessionApi &session) {
	// Without an account the link event still runs, with an empty id.
	IdLinkEvent::LinkNakama(session.account ? session.account->user.id : "");
}

void OnNakamaAuthenticate(HwNakamaSessionApi &session) {
	// shared_from_this() needs a session that a shared_ptr already owns, which make_shared in
	// NakamaSession() provides.
	SceneAttachment::AttachCoroutine(RequestChildLock(session.shared_from_this()));
	UploadCampForFriends();
	LinkNakamaId(session);
}

std::shared_ptr<HwNakamaSessionApi> s_nakamaSession;

} // namespace

std::shared_ptr<HwNakamaSessionApi> NakamaSession() {
	if (!s_nakamaSession) {
		s_nakamaSession = std::make_shared<HwNakamaSessionApi>(HwNakamaSessionApi::ServerProfile::OfDeployment());
		s_nakamaSession->OnAuthenticate.Add(&OnNakamaAuthenticate);
	}
	return s_nakamaSession;
}

} // namespace HwServices
