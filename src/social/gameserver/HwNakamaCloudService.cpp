/*
 * Stores and fetches the player's texts by remote calls that run in the background, and keeps the
 * mark for a changed camp in the preferences. The service answers at once when nobody is signed in
 * or there is nothing to ask for; otherwise the storage API hands JSON to Begin, which attaches
 * the coroutine Call and returns a Pending. Awake must have run before that, because value()
 * throws while there is no storage.
 */
#include "social/gameserver/HwNakamaCloudService.h"

#include "engine/files/Preferences.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/SceneAttachment.h"
#include "social/gameserver/HwNakamaSessionApi.h"
#include "social/gameserver/Payload.h"

using Texts = ICloudService::Texts;

namespace {

constexpr const char *KEY_DIRTY = "nakama_cloud_dirty";

struct UploadRequest {
	Texts data;
	void Members(JsonMembers &json) { json("data", data); }
};

struct DownloadRequest {
	std::vector<std::string> keys;
	void Members(JsonMembers &json) { json("keys", keys); }
};

template <class T>
Pending<T> AtOnce(T result) {
	return {[] { return true; }, [result] { return result; }};
}

// The result keeps its default unless the call succeeds and its answer can be read.
template <class T>
engine::Routine Call(std::shared_ptr<HwNakamaSessionApi> session, const char *name, std::string payload,
					 T (*read)(const Response &), std::shared_ptr<T> result) {
	try {
		Response response;
		co_await session->Call(name, payload, response);
		// These two calls report success as 1. With any other code the payload is not read.
		if (response.status_code == 1)
			*result = read(response);
	} catch (const std::exception &) {
		// The caller learns of it by the result.
	}
}

template <class T>
Pending<T> Begin(std::shared_ptr<HwNakamaSessionApi> session, const char *name, std::string payload,
				 T (*read)(const Response &)) {
	// The coroutine and the Pending share the result, so either may go first. Until the call is
	// done it reads as the default of T: false for an upload, none for a download.
	auto result = std::make_shared<T>();
	engine::RoutineHandle call =
		SceneAttachment::AttachCoroutine(Call(session, name, std::move(payload), read, result));
	return {[call] { return call.Done(); }, [result] { return *result; }};
}

} // namespace

Pending<bool> HwNakamaStorageApi::Upload(Texts data) const {
	return Begin<bool>(m_session, "save_upload", HwJson::Serialize(UploadRequest{std::move(data)}),
					   [](const Response &) { return true; });
}

Pending<std::optional<Texts>> HwNakamaStorageApi::Download(std::vector<std::string> keys) const {
	return Begin<std::optional<Texts>>(
		m_session, "save_download", HwJson::Serialize(DownloadRequest{std::move(keys)}),
		[](const Response &response) { return std::optional(response.PayloadAs<Texts>()); });
}

Pending<bool> HwNakamaCloudService::Upload(std::optional<Texts> data) {
	if (!m_session->isAuthenticated() || !data)
		return AtOnce(false);
	// An empty set of texts is a success without a call, whereas having no set at all has failed
	// above.
	return data->empty() ? AtOnce(true) : m_storage.value().Upload(std::move(*data));
}

Pending<std::optional<Texts>> HwNakamaCloudService::Download(std::vector<std::string> keys) {
	if (!m_session->isAuthenticated() || keys.empty())
		return AtOnce(std::optional<Texts>());
	return m_storage.value().Download(std::move(keys));
}

bool HwNakamaCloudSave::IsDirty() {
	// SetDirty stores the mark even while uploads are switched off, so it counts again once they
	// are switched on.
	return BrightmarrowAppConfig::UPLOAD_CAMP_TO_NAKAMA_ENABLED() && engine::Preferences::GetInt(KEY_DIRTY) == 1;
}

void HwNakamaCloudSave::SetDirty(bool value) {
	engine::Preferences::SetInt(KEY_DIRTY, value);
}
