#pragma once

#include "foundation/Singleton.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/ids/CurrencyID.h"

#include <string>
#include <vector>

namespace engine {
class Template;
}

// Holds the templates of floating texts that the scene sets.
class FloatingTextManager : public Singleton<FloatingTextManager> {
public:
	engine::Ref<engine::Template> GetCurrencyFloatingText(CurrencyID currencyID) const;

	static void Describe(engine::Description<FloatingTextManager> &d);

	// The templates for chains of merges, by the chain's length. Longer chains take the last one.
	std::vector<engine::Ref<engine::Template>> ChainTextPrefabs;
	UberDictionary<CurrencyID, std::string> CurrencyFloatingTextPrefabNames{"CurrencyFloatingTextPrefabNames",
																			"FloatingTextManager"};
	std::vector<engine::Ref<engine::Template>> PointsAmountPrefabs;

private:
	void Awake() override;
};
