#pragma once

#include "engine/core/Component.h"
#include "foundation/ids/CurrencyID.h"
#include "foundation/values/Timer.h"

enum class CategoryID;

// Keeps the caps of coins and stone at what the camp's storage buildings hold. It only ever raises them.
class CurrencyStorage_FixUp : public engine::Component {
public:
	void CheckStorage();

	static void Describe(engine::Description<CurrencyStorage_FixUp> &d);

	// Checks with the next frame, not only when the time has come.
	bool forceFix = false;

private:
	void Start() override;
	void Update() override;
	static void CheckCoinStorageForType(CategoryID storage, CurrencyID currency);

	Timer m_secondsBetweenChecks{300.0f};
};
