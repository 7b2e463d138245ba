#pragma once

#include "ads_crm/crm/ICRMAttributeManagementService.h"
#include "framework/AbstractService.h"
#include "framework/store/IPersistencyService.h"

#include <map>

// Keeps the attributes in the key-value store, as one JSON object that is written at each change.
class CRMAttributeManagementService final : public AbstractService, public ICRMAttributeManagementService {
public:
	static constexpr const char *CRM_ATTRIBUTES = "crm_attributes";

	void SetAttribute(const std::string &key, const std::string &value) override;

	void Awake() override { LoadAttributes(); }
	// The service has nothing to start or to free.
	void Start() override {}
	void Destroy() override {}

private:
	void LoadAttributes();
	void SaveAttributes();

	ServiceDependency<IPersistencyService> persistencyService{*this};
	std::map<std::string, std::string> attributes;
};
