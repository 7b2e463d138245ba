/*
 * Holds named text values in memory and mirrors them to the key-value store. Awake reads the
 * stored map, and SetAttribute changes one entry and writes the whole map back.
 */
#include "ads_crm/crm/CRMAttributeManagementService.h"

#include "engine/core/Component.h"
#include "engine/core/Description.h"
#include "foundation/text/HwJson.h"

void CRMAttributeManagementService::SetAttribute(const std::string &key, const std::string &value) {
	attributes[key] = value;
	SaveAttributes();
}

void CRMAttributeManagementService::LoadAttributes() {
	using Attributes = decltype(attributes);
	std::string stored = persistencyService->GetString(CRM_ATTRIBUTES);
	// Missing or unreadable text gives an empty map, which the next SetAttribute writes over it.
	attributes = stored.empty() ? Attributes() : HwJson::Deserialize<Attributes>(stored).value_or(Attributes());
}

void CRMAttributeManagementService::SaveAttributes() {
	persistencyService->SetString(CRM_ATTRIBUTES, HwJson::Serialize(attributes), true);
}

// A scene may hold this marker. It does nothing.
class CRMAttributeHelper : public engine::Component {
public:
	static void Describe(engine::Description<CRMAttributeHelper> &) {}
};
REGISTER_COMPONENT(CRMAttributeHelper)
