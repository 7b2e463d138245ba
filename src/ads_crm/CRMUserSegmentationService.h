/*
 * Answers a fetch through CallNextFrame with the error callback alone; the success callback is
 * never used, and the list of segments stays empty.
 */
#pragma once

#include "ads_crm/ICRMUserSegmentationService.h"
#include "framework/AbstractService.h"
#include "framework/CallNextFrame.h"

// Knows none yet.
class CRMUserSegmentationService final : public AbstractService, public ICRMUserSegmentationService {
public:
	void FetchUserSegments(engine::Callback<>, engine::Callback<> onError) override { CallNextFrame(onError); }
	std::vector<std::string> GetUserSegments() override { return {}; }
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
