/*
 * Adds up what the camp's storage buildings hold and raises the coin and stone caps to that sum
 * where they are lower. Update drives it, but only in a home area while the simulation isn't
 * paused, so the timer stands still at other times. A forced check comes with the first such
 * frame, and the regular ones follow the timer.
 */
#include "economy/CurrencyStorage_FixUp.h"

#include "app/Game.h"
#include "board/kinds/CategoryID.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "foundation/Globals.h"
#include "foundation/QDConsts.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"

void CurrencyStorage_FixUp::Start() {
	// The stored flag makes the forced check happen at the first start only; later starts rely on
	// the timer.
	forceFix = !HwServices::GetDB()->GetBool(QDConsts::SETTINGS__KEY__HOME_CAP_VALUE_FIX_EXECUTED);
}

void CurrencyStorage_FixUp::Update() {
	if (!Game::InAHomeArea() || Game::IsSimulationPaused())
		return;
	m_secondsBetweenChecks.Update(engine::Clock::Delta());
	if (forceFix) {
		forceFix = false;
		CheckStorage();
		// The flag is written after the check, so a check that didn't get to its end is forced
		// again at the next start.
		HwServices::GetDB()->SetBool(QDConsts::SETTINGS__KEY__HOME_CAP_VALUE_FIX_EXECUTED, true);
	} else if (m_secondsBetweenChecks.Done()) {
		CheckStorage();
		m_secondsBetweenChecks.Reset();
	}
}

void CurrencyStorage_FixUp::CheckStorage() {
	CheckCoinStorageForType(CategoryID::CoinStorage, CurrencyID::Emblems);
	CheckCoinStorageForType(CategoryID::StoneStorage, CurrencyID::Stone);
}

void CurrencyStorage_FixUp::CheckCoinStorageForType(CategoryID storage, CurrencyID currency) {
	const auto *buildings = DrawnObject::CategoryObjects.TryGetValue(storage);
	if (!buildings)
		return;
	// Starts from what the camp holds without buildings: a base of 100 and two buildings of
	// strength 50 make 200.
	int held = Globals::CurrencyBaseStorageAmounts[currency];
	for (const engine::Ref<DrawnObject> &building : *buildings)
		if (DrawnObject::Verify(building))
			held += int(building->Definition->Strength);
	int cap = Currencies::CurrencyCaps[currency];
	// A cap above the sum is logged as well, though the call below leaves it as it is.
	if (held != cap)
		Globals::LogCorvaMessage(
			engine::Format("{0} storage check. Have: {1} [should have: {2}]", engine::ToText(currency), cap, held));
	Currencies::MakeSureCapIsAtLeast(currency, held);
}

// A template has nothing to set in it.
void CurrencyStorage_FixUp::Describe(engine::Description<CurrencyStorage_FixUp> &d) {}
REGISTER_COMPONENT(CurrencyStorage_FixUp)
