#pragma once

#include "app/foundation/Singleton.h"
#include "app/foundation/UberDictionary.h"
#include "economy/CurrencyID.h"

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

	// By the length of the chain; longer ones take the last.
	std::vector<engine::Ref<engine::Template>> ChainTextPrefabs;
	UberDictionary<CurrencyID, std::string> CurrencyFloatingTextPrefabNames{"CurrencyFloatingTextPrefabNames",
		"FloatingTextManager"};
	std::vector<engine::Ref<engine::Template>> PointsAmountPrefabs;

private:
	void Awake() override;
};
