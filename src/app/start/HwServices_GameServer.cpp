#include "app/start/HwServices_GameServer.h"

#include "analytics/IdLinkEvent.h"
#include "app/Game.h"
#include "engine/core/Log.h"
#include "engine/files/Preferences.h"
#include "foundation/text/HwJson.h"
#include "framework/HwServices.h"
#include "framework/IUserService.h"
#include "framework/SceneAttachment.h"
#include "social/gameserver/HwNakamaCloudService.h"
#include "social/gameserver/HwNakamaSessionApi.h"
#include "social/gameserver/Payload.h"

namespace HwServices {

namespace {

// The answer counts from the next start on.
engine::Routine RequestChildLock(std::shared_ptr<HwNakamaSessionApi> session) {
	constexpr int IS_CHILD = 1, IS_NO_CHILD = -3;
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
	IdLinkEvent::LinkNakama(session.account ? session.account->user.id : "");
}

} // namespace

void OnNakamaAuthenticate(HwNakamaSessionApi &session) {
	SceneAttachment::AttachCoroutine(RequestChildLock(session.shared_from_this()));
	UploadCampForFriends();
	LinkNakamaId(session);
}

} // namespace HwServices
