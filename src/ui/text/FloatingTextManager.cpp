/*
 * Leads from a currency to the template of its floating text in two steps: Awake fills a table of
 * template names, and a lookup then has PrefabDB find the template by that name. Lookups therefore
 * need Awake to have run.
 */
#include "ui/text/FloatingTextManager.h"

#include "engine/core/Description.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"

void FloatingTextManager::Awake() {
	CurrencyFloatingTextPrefabNames.Add(CurrencyID::Emblems, "FloatingTextPro_Emblems1");
	CurrencyFloatingTextPrefabNames.Add(CurrencyID::Stone, "FloatingTextPro_Stone1");
	CurrencyFloatingTextPrefabNames.Add(CurrencyID::Premium, "FloatingTextPro_Premium1");
	CurrencyFloatingTextPrefabNames.Add(CurrencyID::Energy, "FloatingTextPro_Energy1");
}

// A currency without an entry in the table is reported and gives null, so callers must expect
// that.
engine::Ref<engine::Template> FloatingTextManager::GetCurrencyFloatingText(CurrencyID currencyID) const {
	if (const std::string *name = CurrencyFloatingTextPrefabNames.TryGetValue(currencyID))
		return PrefabDB::GetPrefab(*name);
	Globals::ReportError("Could not find a floating text prefab for currency ID: " + engine::ToText(currencyID));
	return nullptr;
}

void FloatingTextManager::Describe(engine::Description<FloatingTextManager> &d) {
	d.Field("ChainTextPrefabs", &FloatingTextManager::ChainTextPrefabs);
	d.Field("PointsAmountPrefabs", &FloatingTextManager::PointsAmountPrefabs);
}
REGISTER_COMPONENT(FloatingTextManager)
