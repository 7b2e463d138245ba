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

	// By the length of the chain; longer ones take the last.
	std::vector<engine::Ref<engine::Template>> ChainTextPrefabs;
	UberDictionary<CurrencyID, std::string> CurrencyFloatingTextPrefabNames{"CurrencyFloatingTextPrefabNames",
																			"FloatingTextManager"};
	std::vector<engine::Ref<engine::Template>> PointsAmountPrefabs;

private:
	void Awake() override;
};
