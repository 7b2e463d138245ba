/*
 * Checks how a document becomes JSON text and how it is read back. Documents are filled through
 * SetValue or from a text, and many are compared as written by WriteToJson, so key order and
 * number format count as much as values. Where errors are logged rather than thrown, an Errors
 * object gathers them and Take hands them over. The random tests use fixed seeds, so a failure can
 * be repeated.
 */
#include "engine/core/Exception.h"
#include "engine/text/Utf.h"
#include "support/LogListener.h"
#include "sync/HwSyncObject.h"

#include <nlohmann/json.hpp>

#include <cmath>
#include <random>

using testing::ElementsAre;
using testing::StartsWith;

namespace {

TEST(SyncObject, WritesTheStoredForm) {
	HwSyncObject nested, document;
	nested.SetValue(0, 345);
	nested.SetValue(1, 7.89f);
	nested.SetValue(2, true);
	document.SetValue(0, 3);
	document.SetValue(1, 3.14159f);
	document.SetValue(2, true);
	document.SetValue(3, nested);
	std::string text = R"({"0":3,"1":3.14159,"2":true,"3":{"0":345,"1":7.89,"2":true}})";
	EXPECT_EQ(document.WriteToJson(), text);

	HwSyncObject read(text);
	EXPECT_EQ(read.WriteToJson(), text);
	EXPECT_EQ(read.GetInt(0), 3);
	EXPECT_EQ(read.GetFloat(1), 3.14159f);
	EXPECT_EQ(read.GetSyncObject(3).GetFloat(1), 7.89f);

	HwSyncObject words;
	words.SetValue(0, "龙😀 \"a\\b\"/\t\x7f");
	// Characters beyond ASCII are written as escapes, the emoji as two of them, since a JSON
	// escape holds 16 bits. The slash needs none.
	EXPECT_EQ(words.WriteToJson(), R"({"0":"\u9f99\ud83d\ude00 \"a\\b\"/\t\u007f"})");
	EXPECT_EQ(HwSyncObject(words.WriteToJson()).GetString(0), words.GetString(0));
}

TEST(SyncObject, FloatsAreShortAndComeBack) {
	// Plain digits serve from 0.0001 to 9999999, an exponent outside. There are as few digits as
	// bring the same float back: 16777216 needs all eight. Minus zero loses its sign but still
	// compares equal.
	const std::pair<float, const char *> cases[] = {{3, "3"},
													{-0.0f, "0"},
													{0.1f, "0.1"},
													{-2.56f, "-2.56"},
													{0.0001f, "0.0001"},
													{0.00001f, "1E-05"},
													{0.000015f, "1.5E-05"},
													{9999999, "9999999"},
													{1e7f, "1E+07"},
													{1e20f, "1E+20"},
													{16777216, "1.6777216E+07"},
													{-3.4e38f, "-3.4E+38"},
													{1e-45f, "1E-45"}};
	for (auto [number, text] : cases) {
		HwSyncObject document;
		document.SetValue("a", number);
		EXPECT_EQ(document.WriteToJson(), std::string(R"({"a":)") + text + "}");
		EXPECT_EQ(HwSyncObject(document.WriteToJson()).GetFloat("a"), number);
	}
	std::mt19937 random(7);
	for (int i = 0; i < 100'000; i++) {
		// Random bits, rather than random values, spread over the whole range of exponents.
		// Infinities and NaN have no JSON form and are skipped.
		uint32_t bits = uint32_t(random());
		float number = std::bit_cast<float>(bits);
		if (!std::isfinite(number))
			continue;
		HwSyncObject document;
		document.SetValue("a", number);
		ASSERT_EQ(HwSyncObject(document.WriteToJson()).GetFloat("a"), number) << document.WriteToJson();
	}

	Errors errors;
	HwSyncObject document;
	document.SetValue("a", INFINITY);
	EXPECT_EQ(document.WriteToJson(), R"({"a":0})");
	EXPECT_EQ(errors.Take().size(), 1u);
}

TEST(SyncObject, WritesTextsAsOthersDo) {
	for (char32_t character = 0; character <= 0x10FFFF; character++) {
		if (character >= 0xD800 && character < 0xE000)
			continue;
		std::string text = "a";
		engine::AppendCharacter(text, character);
		HwSyncObject document;
		document.SetValue("k", text);
		ASSERT_EQ(document.WriteToJson(), "{\"k\":" + nlohmann::json(text).dump(-1, ' ', true) + "}")
			<< uint32_t(character);
		ASSERT_EQ(HwSyncObject(document.WriteToJson()).GetString("k"), text);
	}
	HwSyncObject document;
	// The byte 0xFF never occurs in UTF-8, and the three after it spell a lone surrogate. Only the
	// first replacement is checked; how many follow is left open.
	document.SetValue("k", "a\xff\xed\xa0\x80");
	EXPECT_THAT(document.WriteToJson(), StartsWith(R"({"k":"a\ufffd)"));
	EXPECT_EQ(HwSyncObject(R"({"k":"\ud83dx\ude00"})").GetString("k"), "\uFFFDx\uFFFD");
}

TEST(SyncObject, ReadsAnyJsonObject) {
	HwSyncObject document(" { \"a\" : [1, {\"b\":null}, \"x\"] ,\n\"c\":9999999999, \"d\":1E+20,\"e\":1.0E+99, "
						  "\"a\\/\\u0041\":false,\"c\":5}\t");
	// A repeated key takes the later value but keeps its first place, so c is 5 and still second.
	EXPECT_THAT(document.GetKeys(), ElementsAre("a", "c", "d", "e", "a/A"));
	EXPECT_EQ(document.WriteToJson(), R"({"a":[1,{"b":null},"x"],"c":5,"d":1E+20,"e":0,"a/A":false})");
	EXPECT_EQ(HwSyncObject(R"({"a":9999999999})").GetInt("a"), 0);
}

TEST(SyncObject, WhatIsNoObjectIsEmptyWithOneError) {
	// A hundred thousand levels could exhaust the stack of a reader that calls itself for each
	// one. They must be refused like other bad text, with an error that quotes at most 200
	// characters.
	std::string deep;
	for (int i = 0; i < 100'000; i++)
		deep += "{\"a\":";
	std::string deepList = "{\"a\":" + std::string(100'000, '[');
	for (const std::string &text : std::vector<std::string>{
			 "", "[1,2]", "5", "null", "{", "{\"a\"}", "{\"a\":1,}", "{\"a\":01}", "{\"a\":.5}", "{\"a\":1}x",
			 "{\"a\":\"\\x\"}", "{\"a\":\"\\u12g4\"}", "{\"a\":\"\n\"}", "{\"a\":-}", "{\"a\":tru}", deep, deepList}) {
		Errors errors;
		HwSyncObject document(text);
		EXPECT_TRUE(document.IsEmpty());
		EXPECT_THAT(errors.Take(), ElementsAre("[HwSyncObject] Failed to read from json: " + text.substr(0, 200)));
	}
}

// Cut anywhere, and with bytes changed at random: it is read or not, and what was read can be stored.
TEST(SyncObject, DamagedTextsDoNoHarm) {
	const std::string text =
		R"({"0":"\u9f99\ud83d\ude00\n","1":-3.5E+2,"2":{"x":1.25,"y":null,"z":[1,[true,{}],"a"]},"3":{}})";
	std::mt19937 random(5);
	for (int i = 0; i < 4'000; i++) {
		// Early rounds cut the text after i characters; later ones keep it whole. Then up to three
		// places change, about half to random bytes and half to characters of the text itself,
		// which come closer to valid JSON.
		std::string damaged = text.substr(0, size_t(i) < text.size() ? size_t(i) : text.size());
		for (unsigned changes = random() % 4; changes > 0 && !damaged.empty(); changes--)
			damaged[random() % damaged.size()] = random() % 2 ? char(random()) : text[random() % text.size()];
		std::string stored = HwSyncObject(damaged).WriteToJson();
		// A text may be refused and leave an empty document, but what is then written must read
		// and write back to itself.
		ASSERT_EQ(HwSyncObject(stored).WriteToJson(), stored) << damaged;
	}
}

TEST(SyncObject, ValuesConvertWhereTheyCan) {
	HwSyncObject document(
		R"({"even":2.5,"odd":3.5,"text":"12","word":"x","yes":true,"none":null,"map":{},"long":"9999999999"})");
	// Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
	EXPECT_EQ(document.GetInt("even"), 2);
	EXPECT_EQ(document.GetInt("odd"), 4);
	EXPECT_EQ(document.GetInt("text"), 12);
	EXPECT_EQ(document.GetFloat("text"), 12);
	EXPECT_EQ(document.GetInt("yes"), 1);
	EXPECT_EQ(document.GetLong("long"), 9999999999);
	// GetLong gives 0 for a word, where GetInt below throws.
	EXPECT_EQ(document.GetLong("word"), 0);
	for (const char *key : {"none", "absent"}) {
		EXPECT_EQ(document.GetInt(key), 0);
		EXPECT_EQ(document.GetULong(key), 0u);
		EXPECT_FALSE(document.GetBool(key));
		EXPECT_EQ(document.GetString(key), "");
		EXPECT_TRUE(document.GetSyncObject(key).IsEmpty());
	}
	EXPECT_TRUE(document.ContainsKey("none"));
	EXPECT_FALSE(document.TryGetSyncObject("absent"));
	EXPECT_THROW(document.GetInt("word"), engine::Exception);
	EXPECT_THROW(document.GetFloat("map"), engine::Exception);
	EXPECT_THROW(document.GetBool("text"), engine::Exception);

	Errors errors;
	EXPECT_TRUE(document.GetSyncObject("text").IsEmpty());
	EXPECT_THAT(errors.Take(),
				ElementsAre("HwSyncObject tried to get an invalid nested object! key=text type=text value=12"));
}

TEST(SyncObject, OnlyReferencesWriteThrough) {
	HwSyncObject parent(R"({"a":{"b":{"c":1}}})");
	// GetSyncObject hands out a copy, so this write doesn't reach the parent.
	// GetSyncObjectReference is what writes through.
	parent.GetSyncObject("a").SetValue("b", 5);
	HwSyncObject copy = parent;
	copy.GetSyncObjectReference("a").SetValue("b", 5);
	EXPECT_EQ(parent.WriteToJson(), R"({"a":{"b":{"c":1}}})");
	parent.GetSyncObjectReference("a").GetSyncObjectReference("b").SetValue("c", 2);
	EXPECT_EQ(parent.WriteToJson(), R"({"a":{"b":{"c":2}}})");
	// The value is a copy of a from before self exists, so it holds b alone and the document never
	// contains itself.
	parent.GetSyncObjectReference("a").SetValue("self", parent.GetSyncObjectReference("a"));
	EXPECT_EQ(parent.WriteToJson(), R"({"a":{"b":{"c":2},"self":{"b":{"c":2}}}})");

	HwSyncObject empty;
	empty.SetValue("a", HwSyncObject());
	empty.GetSyncObjectReference("a").SetValue("b", 1);
	// The path creates the levels it lacks, 3 and then 4 under it. Later paths go on into what is
	// there, and an empty path changes nothing.
	empty.InsertValue(HwSyncObject(R"({"x":1})"), {3, 4});
	EXPECT_EQ(empty.WriteToJson(), R"({"a":{"b":1},"3":{"4":{"x":1}}})");
	empty.InsertValue(7, {3, 4, 5});
	empty.InsertValue("text", {3, 6});
	empty.InsertValue(true, {8});
	empty.InsertValue(nullptr, {});
	EXPECT_EQ(empty.WriteToJson(), R"({"a":{"b":1},"3":{"4":{"x":1,"5":7},"6":"text"},"8":true})");
}

TEST(SyncObject, PatchesMergeDocumentByDocument) {
	const char *cases[][3] = {
		{R"({"a":1})", "{}", "{}"},
		{R"({"a":{"y":2},"b":5})", R"({"a":{}})", R"({"a":{},"b":5})"},
		{R"({"a":{"y":2},"b":5})", R"({"a":{"x":1},"c":{"d":[1]},"b":null})",
		 R"({"a":{"y":2,"x":1},"b":null,"c":{"d":[1]}})"},
	};
	for (auto [before, patch, after] : cases) {
		HwSyncObject document(before);
		// Nested documents merge key by key, but an empty one replaces what was there, at the top
		// as well: the first case ends empty. A null in the patch is stored as a value and doesn't
		// remove the key.
		document.ApplyPatch(HwSyncObject(patch));
		EXPECT_EQ(document.WriteToJson(), after);
	}
}

// Sets and removes at random, beside a plain list of pairs.
TEST(SyncObject, KeepsTheOrderOfItsKeys) {
	std::mt19937 random(3);
	for (int round = 0; round < 200; round++) {
		HwSyncObject document;
		std::vector<std::pair<std::string, int>> expected;
		int keys = round % 2 ? 12 : 100;
		for (int step = 0; step < 300; step++) {
			// Every third round counts upward, so no key repeats and the document keeps growing.
			// The others draw from 12 or 100 keys, so that keys are overwritten, removed and added
			// again.
			int number = round % 3 ? int(random() % unsigned(keys)) : step;
			std::string key = std::to_string(number);
			auto found =
				std::find_if(expected.begin(), expected.end(), [&](const auto &pair) { return pair.first == key; });
			ASSERT_EQ(document.ContainsKey(number), found != expected.end());
			if (random() % 4 == 0) {
				ASSERT_EQ(document.Remove(key), found != expected.end());
				if (found != expected.end())
					expected.erase(found);
			} else {
				document.SetValue(number, step);
				// An overwritten key keeps its place, while one that was removed and set again
				// goes to the end.
				if (found != expected.end())
					found->second = step;
				else
					expected.emplace_back(key, step);
			}
		}
		std::vector<std::string> names;
		for (const auto &[key, value] : expected) {
			names.push_back(key);
			ASSERT_EQ(document.GetInt(key), value);
		}
		ASSERT_EQ(document.GetKeys(), names);
	}
}

TEST(SyncObject, ListsAreDocuments) {
	HwSyncObject document;
	document.SetValue(0, HwSyncUtils::SerializeList(std::vector<int>{4, 5}));
	document.SetValue(1, HwSyncUtils::SerializeList(std::vector<std::string>{"a", ""}));
	document.SetValue(2, HwSyncUtils::SerializeSyncObjectList({HwSyncObject(R"({"x":1})"), HwSyncObject()}));
	EXPECT_EQ(document.WriteToJson(), R"({"0":{"0":4,"1":5},"1":{"0":"a","1":""},"2":{"0":{"x":1},"1":{}}})");
	// Reading counts up from 0 for as many keys as there are. In the last check the keys 0 and 2
	// make two, so 0 and 1 are read: 4, and 0 for the absent one.
	EXPECT_THAT(HwSyncUtils::TryDeserializeInts(document, 0), ElementsAre(4, 5));
	EXPECT_THAT(HwSyncUtils::TryDeserializeTexts(document, 1), ElementsAre("a", ""));
	EXPECT_EQ(HwSyncUtils::TryDeserializeSyncObjectList(document, 2).at(0).GetInt("x"), 1);
	EXPECT_TRUE(HwSyncUtils::TryDeserializeInts(document, 7).empty());
	// As many as there are keys, whatever they are.
	EXPECT_THAT(HwSyncUtils::TryDeserializeInts(HwSyncObject(R"({"0":{"0":4,"2":5}})"), 0), ElementsAre(4, 0));
}

} // namespace
