// The wallet keeps its caps, a new game begins with fixed amounts, and energy comes back with time.

#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "economy/Component_EnergyAppointment.h"
#include "economy/Currencies.h"
#include "engine/core/Clock.h"
#include "engine/core/Scenes.h"
#include "engine/time/DateTime.h"
#include "engine/widgets/Label.h"
#include "foundation/FoundationTest.h"
#include "foundation/Globals.h"
#include "save/records/SaveData_InnerMetrics.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Each test starts at the same moment with the same small caps, so the expected amounts and
// seconds can be written as plain numbers.
class WalletTest : public FoundationTest {
protected:
	WalletTest() {
		engine::Clock::SetUtcTicks(engine::DateTime(2026, 3, 25, 14, 0, 0).Ticks());
		// The base amounts and the energy interval have to be in place before Init, which sets up
		// the wallet from them.
		Globals::CurrencyBaseStorageAmounts.Clear();
		Globals::CurrencyBaseStorageAmounts.Set(CurrencyID::Emblems, 100);
		Globals::CurrencyBaseStorageAmounts.Set(CurrencyID::Stone, 100);
		Globals::CurrencyBaseStorageAmounts.Set(CurrencyID::Premium, 100);
		Globals::CurrencyBaseStorageAmounts.Set(CurrencyID::Energy, 7);
		Globals::CurrencyBaseStorageAmounts.Set(CurrencyID::Life, 5);
		Currencies::k_energyEveryNSeconds = 300;
		Currencies::Init();
		// Reading the reports also empties the list, so the tests see just what they cause
		// themselves.
		Reports();
	}

	// Moves the clock without running a frame, as when the game is in the background.
	static void Pass(int seconds) {
		engine::Clock::SetUtcTicks(engine::Clock::UtcTicks() + seconds * engine::TimeSpan::TICKS_PER_SECOND);
	}
};

TEST_F(WalletTest, WhatDoesNotFitIsGivenBack) {
	Currencies::SetEmblems(95);
	// Credit returns what found no room: 95 + 10 stops at the cap of 100 and gives back 5. The
	// next 10 come back whole.
	EXPECT_EQ(Currencies::Credit(CurrencyID::Emblems, 10), 5);
	EXPECT_EQ(Currencies::Credit(CurrencyID::Emblems, 10), 10);
	EXPECT_EQ(Currencies::Emblems(), 100);

	Currencies::SetPremium(95);
	EXPECT_EQ(Currencies::Credit(CurrencyID::Premium, 10), 0) << "gems always fit";
	// For gems the cap gives way instead, and rises to 95 + 10 = 105.
	EXPECT_EQ(Currencies::CurrencyCaps[CurrencyID::Premium], 105);

	int spentBefore = InnerMetrics::Data().GemsSpent;
	Currencies::SetPremium(30);
	// Charging more than there is empties the wallet and doesn't go below zero. The metrics still
	// count the full 50, not the 30 that were there.
	Currencies::Charge(CurrencyID::Premium, 50);
	EXPECT_EQ(Currencies::Premium(), 0);
	EXPECT_EQ(InnerMetrics::Data().GemsSpent, spentBefore + 50);
	Game::NoPurchaseModeOn = true;
	// In this mode gems can't pay even a price of 0.
	EXPECT_FALSE(Currencies::CanAfford(CurrencyID::Premium, 0));
	Game::NoPurchaseModeOn = false;
	EXPECT_TRUE(Currencies::CanAfford(CurrencyID::Premium, 0));
	EXPECT_THAT(Reports(), IsEmpty());
}

TEST_F(WalletTest, CapsFollowTheStorageButNeverFallBelowTheBase) {
	Currencies::UpdateCurrencyCap(CurrencyID::Emblems, 50, false);
	Currencies::SetEmblems(150);
	// The last argument decides whether the wallet is cut down to the new cap. Here the cap falls
	// from 150 to 130 and the 150 coins stay. With true, below, it falls to 120 and the coins go
	// with it.
	Currencies::UpdateCurrencyCap(CurrencyID::Emblems, -20, false);
	EXPECT_EQ(Currencies::Emblems(), 150) << "a merged storage leaves the coins";
	Currencies::UpdateCurrencyCap(CurrencyID::Emblems, -10, true);
	EXPECT_EQ(Currencies::Emblems(), 120);
	EXPECT_THAT(Reports(), IsEmpty());
	// 120 - 21 would be 99, below the base of 100, so the cap stops at 100 and the request is
	// reported.
	Currencies::UpdateCurrencyCap(CurrencyID::Emblems, -21, true);
	EXPECT_EQ(Currencies::CurrencyCaps[CurrencyID::Emblems], 100);
	EXPECT_THAT(Reports(), ElementsAre(HasSubstr("below the base starting value: Emblems. Request cap: 99")));
	Currencies::SetStone(-3);
	EXPECT_EQ(Currencies::Stone(), 0);
	EXPECT_THAT(Reports(), ElementsAre(HasSubstr("negative amount of currency: Stone value requested: -3")));
}

TEST_F(WalletTest, ANewGameBeginsWithTheSameAmountsAlsoAfterAFullWallet) {
	// The second round starts with a raised cap and 600 coins, and must still end at the same
	// amounts.
	for (int round = 0; round < 2; round++) {
		Currencies::SetNewGameData();
		EXPECT_EQ(Currencies::Emblems(), 95);
		EXPECT_EQ(Currencies::Stone(), 30);
		EXPECT_EQ(Currencies::Premium(), 200);
		// A new game begins with 15 energy, 8 above the cap of 7.
		EXPECT_EQ(Currencies::Energy(), 7 + 8);
		EXPECT_EQ(Currencies::CurrencyCaps[CurrencyID::Energy], 7);
		EXPECT_EQ(Currencies::CurrencyCaps[CurrencyID::Emblems], 100);
		EXPECT_EQ(Currencies::s_nextEnergyTime->Appointment_SecondsUntil(), 300);
		Currencies::UpdateCurrencyCap(CurrencyID::Emblems, 500, false);
		Currencies::SetEmblems(600);
	}
}

TEST_F(WalletTest, EnergyComesBackWithTime) {
	struct {
		// A negative sinceDue lies in the future. At 1000 seconds past due, one energy is given
		// for the due time and three for the 300-second steps since, so 0 becomes 4. The remaining
		// 100 seconds count towards the next one, due in 200. The cap limits the energy but
		// doesn't shift that time.
		int sinceDue, missing, energyAfter, nextIn;
	} cases[] = {
		{-20, 3, 4, 20}, {0, 3, 5, 300}, {10, 3, 5, 290}, {1000, 7, 4, 200}, {1000, 2, 7, 200}, {1000, 0, 7, 200},
	};
	for (auto &c : cases) {
		SCOPED_TRACE(c.sinceDue);
		Currencies::SetEnergy(7 - c.missing);
		Currencies::s_nextEnergyTime = TimeStamp(-c.sinceDue);
		Currencies::UpdateEnergyFromAppointment();
		EXPECT_EQ(Currencies::Energy(), c.energyAfter);
		EXPECT_EQ(Currencies::s_nextEnergyTime->Appointment_SecondsUntil(), c.nextIn);
	}
	EXPECT_THAT(Reports(), IsEmpty());
	Currencies::SetEnergy(2);
	// Without a due time no energy is given. A new interval of 300 seconds starts and the gap is
	// reported.
	Currencies::s_nextEnergyTime.reset();
	Currencies::UpdateEnergyFromAppointment();
	EXPECT_EQ(Currencies::Energy(), 2);
	EXPECT_EQ(Currencies::s_nextEnergyTime->Appointment_SecondsUntil(), 300);
	EXPECT_THAT(Reports(), ElementsAre(HasSubstr("s_nextEnergyTime is null")));
}

TEST_F(WalletTest, TheCountdownGivesEnergyInPlayAndAfterAPause) {
	Currencies::SetEnergy(2);
	Currencies::s_nextEnergyTime = TimeStamp(90);
	auto object = engine::SceneObject::Create("Energy");
	auto label = object->Add<engine::Label>();
	auto countdown = object->Add<Component_EnergyAppointment>();
	countdown->m_labelTime = label;
	engine::Engine::Step(0.1f);
	EXPECT_EQ(label->Text().front(), '2');
	engine::Engine::Steps(92, 1);
	EXPECT_EQ(Currencies::Energy(), 3);

	// The 600 seconds are worth two energy. Coming back from the pause adds nothing by itself, and
	// the next frame raises 3 to 5.
	Pass(600);
	static_cast<engine::Component &>(*countdown).OnApplicationPause(false);
	EXPECT_EQ(Currencies::Energy(), 3);
	engine::Engine::Step(0.1f);
	EXPECT_EQ(Currencies::Energy(), 5);
}

TEST_F(WalletTest, SumsBecomeFewObjects) {
	std::unordered_map<int, std::string> coins = {{1, "One"}, {5, "Five"}, {25, "Many"}};
	// The largest objects are taken first: 37 = 25 + 5 + 5 + 1 + 1.
	EXPECT_THAT(Currencies::GetCurrencyRewards(coins, 37), ElementsAre("Many", "Five", "Five", "One", "One"));
	EXPECT_THAT(Currencies::GetCurrencyRewards(coins, 0), IsEmpty());
	// 14 gives 10 + 3, and the 1 left over is dropped because no object is that small.
	EXPECT_THAT(Currencies::GetCurrencyRewards({{3, "Three"}, {10, "Ten"}}, 14), ElementsAre("Ten", "Three"));
	// Neither call creates anything useful to the player: an amount of 0 and a currency other than
	// coins or stone are each reported.
	Currencies::CreateCurrencyInCamp(CurrencyID::Emblems, 0);
	Currencies::CreateCurrencyInCamp(CurrencyID::Premium, 10);
	EXPECT_THAT(Reports(), ElementsAre(HasSubstr("has requested value of 0"), HasSubstr("Only Coins and Stone")));
}

} // namespace
