/*
 * Holds the place of the camp's cloud storage: each function names the feature to NotBuilt and
 * does no other work.
 */
#pragma once

#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"
#include "social/ICloudService.h"

#include <memory>

class HwNakamaSessionApi;

class HwNakamaCloudService final : public AbstractService, public ICloudService {
public:
	// The session is taken but not kept, so this object holds no share in it.
	explicit HwNakamaCloudService(std::shared_ptr<HwNakamaSessionApi>) { NotBuilt("friends"); }

	void Awake() override { NotBuilt("friends"); }
	void Start() override { NotBuilt("friends"); }
	void Destroy() override { NotBuilt("friends"); }
};

// A copy of the camp for friends to visit.
namespace HwNakamaCloudSave {
// Where NotBuilt returns, the camp counts as unchanged.
inline bool IsDirty() {
	NotBuilt("friends");
	return false;
}
inline void UploadCampAndDragons() {
	NotBuilt("friends");
}
} // namespace HwNakamaCloudSave
