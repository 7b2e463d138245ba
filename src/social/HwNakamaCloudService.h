#pragma once

#include "framework/AbstractService.h"
#include "social/ICloudService.h"

#include <memory>

class HwNakamaSessionApi;

class HwNakamaCloudService final : public AbstractService, public ICloudService {
public:
	explicit HwNakamaCloudService(std::shared_ptr<HwNakamaSessionApi>) {}

	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};

// A copy of the camp for friends to visit.
namespace HwNakamaCloudSave {
inline bool IsDirty() {
	return false;
}
inline void UploadCampAndDragons() {}
} // namespace HwNakamaCloudSave
