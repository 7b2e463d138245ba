#pragma once

#include "ads_crm/crm/ICRMUserSegmentationService.h"
#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"
#include "framework/CallNextFrame.h"

// Knows none yet.
class CRMUserSegmentationService final : public AbstractService, public ICRMUserSegmentationService {
public:
	void FetchUserSegments(engine::Callback<>, engine::Callback<> onError) override {
		NotBuilt("offers");
		CallNextFrame(onError);
	}
	std::vector<std::string> GetUserSegments() override {
		NotBuilt("offers");
		return {};
	}
	void Awake() override { NotBuilt("offers"); }
	void Start() override { NotBuilt("offers"); }
	void Destroy() override { NotBuilt("offers"); }
};
