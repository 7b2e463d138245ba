/*
 * Checks UberDictionary from three sides: which misuse it reports, whether entries keep their
 * order and address while it grows, and whether it matches std::map under random changes. The
 * reports come through the fixture, and reading them also empties them, so each check sees what
 * happened since the one before.
 */
#include "FoundationTest.h"

#include "foundation/DEBUG.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/ids/CurrencyID.h"

#include <map>
#include <random>

using testing::ElementsAre;

namespace {

using DictionaryTest = FoundationTest;

TEST_F(DictionaryTest, ReportsWhatItIsAsked) {
	UberDictionary<std::string, int> prices("Prices", "Shop");
	EXPECT_EQ(prices["egg"], 0);
	EXPECT_EQ(prices.Count(), 0u);
	EXPECT_THAT(Reports(), ElementsAre());
	prices.Add("egg", 5);
	// A refused Add leaves the first value in place, so egg stays 5, while Set further down
	// replaces it without a report.
	EXPECT_FALSE(prices.Add("egg", 6));
	EXPECT_EQ(prices["egg"], 5);
	// A missing key is reported only while this static switch is on. It is turned off again
	// because it outlives the dictionary and would make later lookups report.
	DEBUG::CheckForMissingOrDupedKeys = true;
	EXPECT_EQ(prices["nest"], 0);
	DEBUG::CheckForMissingOrDupedKeys = false;
	EXPECT_THAT(Reports(), ElementsAre("Error : *** Trying to add Duplicate Key: egg\n--> In dictionary: Prices[Shop]",
									   "Error : *** Key Not Found: nest\n--> In dictionary: Shop::Prices[nest]"));
	prices.Set("egg", 7);
	EXPECT_EQ(prices["egg"], 7);
	EXPECT_THAT(Reports(), ElementsAre());

	UberDictionary<CurrencyID, int> amounts;
	amounts.Add(CurrencyID::Emblems, 1);
	amounts.Add(CurrencyID::Stone, 2);
	EXPECT_THAT(amounts.GetKeysAsStrings(), ElementsAre("Emblems", "Stone"));
}

TEST_F(DictionaryTest, KeepsOrderAndPlaces) {
	UberDictionary<int, std::string> dictionary;
	dictionary.Add(-1, "first");
	const std::string *first = dictionary.TryGetValue(-1);
	// 7919 shares no factor with 10007, so the 10000 keys all differ and none is refused; -1 lies
	// outside their range. The pointer taken before must survive all this growth.
	for (int i = 0; i < 10000; i++)
		dictionary.Add(i * 7919 % 10007, std::to_string(i));
	EXPECT_EQ(first, dictionary.TryGetValue(-1));
	EXPECT_EQ(*first, "first");
	int expected = -1;
	for (auto &[key, value] : dictionary) {
		EXPECT_EQ(value, expected < 0 ? "first" : std::to_string(expected));
		expected++;
	}
}

// Beside a map that is known to be right.
TEST_F(DictionaryTest, AgreesWithAMapThroughManyChanges) {
	std::mt19937 random(1);
	// A small range makes keys repeat and vanish often, a large one lets the dictionary grow. The
	// fixed seed repeats the same run each time.
	for (unsigned range : {4u, 12u, 200u}) {
		UberDictionary<std::string, unsigned> dictionary;
		std::map<std::string, unsigned> map;
		for (unsigned i = 0; i < 20000; i++) {
			std::string key = "Dragon_" + std::to_string(random() % range);
			if (random() % 2) {
				ASSERT_EQ(dictionary.Remove(key), map.erase(key) == 1);
			} else {
				dictionary.Set(key, i);
				map[key] = i;
			}
			ASSERT_EQ(dictionary.Count(), map.size());
			key = "Dragon_" + std::to_string(random() % range);
			ASSERT_EQ(dictionary.ContainsKey(key), map.contains(key));
		}
		std::map<std::string, unsigned> walked;
		for (auto &[key, value] : dictionary)
			walked[key] = value;
		EXPECT_EQ(walked, map);
	}
}

} // namespace
