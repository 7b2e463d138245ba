#pragma once

#include "framework/AbstractService.h"
#include "social/ICloudService.h"

#include <memory>

class HwNakamaSessionApi;

// The two remote calls that store texts on the game server and read them back. A failure is a false or empty result.
class HwNakamaStorageApi {
public:
	using Texts = ICloudService::Texts;

	explicit HwNakamaStorageApi(std::shared_ptr<HwNakamaSessionApi> session) : m_session(std::move(session)) {}

	Pending<bool> Upload(Texts data) const;
	Pending<std::optional<Texts>> Download(std::vector<std::string> keys) const;

private:
	std::shared_ptr<HwNakamaSessionApi> m_session;
};

// The player's storage on the game server, for as long as they are signed in there.
class HwNakamaCloudService final : public AbstractService, public ICloudService {
public:
	explicit HwNakamaCloudService(std::shared_ptr<HwNakamaSessionApi> session) : m_session(std::move(session)) {}

	Pending<bool> Upload(std::optional<Texts> data) override;
	Pending<std::optional<Texts>> Download(std::vector<std::string> keys) override;

	void Awake() override { m_storage.emplace(m_session); }
	// The friend service signs the session in, so this one has nothing to start or to end.
	void Start() override {}
	void Destroy() override {}

private:
	std::shared_ptr<HwNakamaSessionApi> m_session;
	std::optional<HwNakamaStorageApi> m_storage;
};

// A copy of the camp for friends to visit.
namespace HwNakamaCloudSave {

// Whether the camp has changed since its last upload, and such uploads are switched on.
bool IsDirty();
void SetDirty(bool value);
// This edition shows no camp to friends, so it sends none.
inline void UploadCampAndDragons() {}

} // namespace HwNakamaCloudSave
