// How many jeweled eggs drop, and what they turn out to be.
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/PurchaseHistoryManager.h"
#include "liveops/egg_bank/HwDecisionEggManager.h"
#include "support/Journey.h"

#include <gmock/gmock.h>

using namespace testing;
namespace Bank = HwEggBankManager;
namespace Decision = HwDecisionEggManager;
namespace Drops = HwEggBankItemDropManager;
using enum EggContentSlot;

namespace {

// How often each result comes, of 1.
template <class Draw>
auto Shares(Draw draw) {
	// The map keeps results in ascending order and holds no entry for a result that never came, so
	// ElementsAre on it needs its matchers in that order and also demands that nothing else was
	// drawn.
	constexpr int DRAWS = 4000;
	std::map<decltype(draw()), double> shares;
	for (int i = 0; i < DRAWS; i++)
		shares[draw()] += 1.0 / DRAWS;
	return shares;
}

template <class Result>
auto Share(Result result, double share) {
	// With 4000 draws the standard error of a share is at most sqrt(0.25 / 4000), about 0.008, so
	// a margin of 0.03 rarely fails by bad luck and still tells 0.25 from 0.5.
	return Pair(result, DoubleNear(share, 0.03));
}

TEST(EggDraws, CountsComeByTheirChancesAndTheRestIsNone) {
	Journey journey;
	auto eggsOf = [](HwEggBankItemDropEvent source) {
		return Shares([&] { return int(Drops::TrySpawnEggBankItems(source).size()); });
	};
	EXPECT_THAT(eggsOf(HwEggBankItemDropEvent::DailyChest), ElementsAre(Key(1), Key(2)));
	EXPECT_THAT(eggsOf(HwEggBankItemDropEvent::Mirt), ElementsAre(Key(1), Key(2)));

	// The rows stay in place for the rest of the test, so the chances that the game itself sets
	// for this source have to be checked before the first call.
	auto eggsBy = [&](std::vector<HwEggBankItemDropChanceData> rows) {
		Drops::DropChances[HwEggBankItemDropEvent::Mirt] = rows;
		return eggsOf(HwEggBankItemDropEvent::Mirt);
	};
	EXPECT_THAT(eggsBy({{0.3f, 1}, {0.1f, 2}}), ElementsAre(Share(0, 0.6), Share(1, 0.3), Share(2, 0.1)));
	// Rows with the same count add up: 0.2 + 0.2 gives one egg in 0.4 of the draws. The row for 0
	// eggs joins the rest that no row covers, 0.1 + 0.5 = 0.6.
	EXPECT_THAT(eggsBy({{0.2f, 1}, {0.1f, 0}, {0.2f, 1}}), ElementsAre(Share(0, 0.6), Share(1, 0.4)));
	// The chances come to 1.0001, a little more than 1, and no draw may be without an egg.
	EXPECT_THAT(eggsBy({{0.75f, 1}, {0.2501f, 2}}), ElementsAre(Share(1, 0.75), Share(2, 0.25)));
	EXPECT_THAT(eggsBy({}), ElementsAre(Key(0)));
}

TEST(EggDraws, SelectorsCopyAnEggOrPreferWhatWasBought) {
	Journey journey;
	const std::string ICE = "Dragon_Ice_0", SUN = "Dragon_Sun_0", LIFE = "Dragon_Life_0";
	auto kind = MatchObjectDefinition::TryGetDef;
	MatchObjectDefinition::CategoryObjects["A"] = {kind(ICE), kind(SUN), kind(LIFE)};
	MatchObjectDefinition::CategoryObjects["B"] = {kind(ICE)};
	auto drawn = [](SpecialSelector selector, bool heedsPurchases = true) {
		return Shares([&] { return Drops::GetEggName({"A, B", selector, 1}, heedsPurchases); });
	};
	// Both lists are joined into one pool of four entries, in which Ice stands twice: 2/4.
	// Choosing a list first would give Ice 2/3.
	auto plain = ElementsAre(Share(ICE, 0.5), Share(LIFE, 0.25), Share(SUN, 0.25));
	// Nothing is in the bank to copy and nothing has been bought, so both selectors fall back to
	// the plain draw.
	EXPECT_THAT(drawn(SpecialSelector::Dupe), plain);
	EXPECT_THAT(drawn(SpecialSelector::PurchasedWeighted), plain);

	Bank::LoadEggsFromSaveData({"Dragon_Moon_0"});
	PurchaseHistoryManager::SetPurchaseCount(kind(ICE)->Name(), 1);
	PurchaseHistoryManager::SetPurchaseCount(kind(SUN)->Name(), 3);
	EXPECT_THAT(drawn(SpecialSelector::Dupe), ElementsAre(Key("Dragon_Moon_0")));
	// Each bought kind counts once here, though Ice is listed twice, and Life is left out.
	EXPECT_THAT(drawn(SpecialSelector::Purchased), ElementsAre(Share(ICE, 0.5), Share(SUN, 0.5)));
	// The weights are the purchase counts alone: 1 / (1 + 3) for Ice and 3 / (1 + 3) for Sun.
	EXPECT_THAT(drawn(SpecialSelector::PurchasedWeighted), ElementsAre(Share(ICE, 0.25), Share(SUN, 0.75)));
	EXPECT_THAT(drawn(SpecialSelector::PurchasedWeighted, false), plain);
}

TEST(EggDraws, ADecisionOffersThreeRealKindsWhileItsRowsAllowThat) {
	Journey journey;
	Bank::LoadEggsFromSaveData({"JeweledEggDecision", "JeweledEggNormal", "Dragon_Life_0"});
	for (int decision = 0; decision < 300; decision++) {
		Decision::Reset();
		// The set merges equal offers, so a size of 3 proves that they differ.
		std::set offers{Decision::GetEgg(Decision1), Decision::GetEgg(Decision2), Decision::GetEgg(Decision3)};
		ASSERT_THAT(offers, AllOf(SizeIs(3), Each(Not(StartsWith("JeweledEgg")))));
	}
	Decision::ProcessedEgg = Bank::GetEggAt(0);
	EXPECT_FALSE(Decision::Submit());

	// The next decision draws anew, and offers a kind twice rather than nothing.
	Decision::Select(Decision2);
	EXPECT_TRUE(Decision::Submit());
	Drops::EggContent[Decision1] = Drops::EggContent[Decision2] = {{"Dreamflower_4", SpecialSelector::None, 1}};
	EXPECT_EQ(Decision::GetEgg(Decision1), "Dreamflower_4");
	EXPECT_EQ(Decision::GetEgg(Decision2), "Dreamflower_4");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

} // namespace
