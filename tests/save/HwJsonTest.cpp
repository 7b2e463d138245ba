/*
 * Writes a nested record to JSON and reads it back, then gives the reader partial and wrong texts.
 * Tree and Leaf name their fields in Members, which serves both directions, and their defaulted
 * comparison lets one check cover the whole record.
 */
#include "foundation/text/HwJson.h"

#include <gtest/gtest.h>

namespace {

enum class Colour { Red, Green };
ENUM_NAMES(Colour, Red, Green)

struct Leaf {
	std::string name;
	int64_t size = 0;
	bool operator==(const Leaf &) const = default;
	void Members(JsonMembers &json) {
		json("name", name);
		json("size", size);
	}
};

struct Tree {
	bool old = false;
	float height = 0;
	Colour colour = Colour::Red;
	std::optional<int> rings;
	std::vector<Leaf> leaves;
	std::map<std::string, int> birds;
	JsonText notes;
	std::string kind = "oak";
	bool operator==(const Tree &) const = default;
	void Members(JsonMembers &json) {
		json("old", old);
		json("height", height);
		json("colour", colour);
		json("rings", rings);
		json("leaves", leaves);
		json("birds", birds);
		json("notes", notes);
		json("kind", kind);
	}
};

TEST(HwJson, RecordsComeBackAsTheyWere) {
	Tree tree{
		true, 2.5f, Colour::Green, std::nullopt, {{"a\"b", 1LL << 40}, {"龙", -1}}, {{"owl", 2}}, {R"({"x":[1,2]})"},
		"elm"};
	std::string text = HwJson::Serialize(tree);
	// The keys follow the order of Members. Green goes out as its number 1, the empty optional as
	// null, and the notes as bare JSON without quotes around them.
	EXPECT_EQ(text,
			  R"({"old":true,"height":2.5,"colour":1,"rings":null,"leaves":[{"name":"a\"b","size":1099511627776},)"
			  R"({"name":"龙","size":-1}],"birds":{"owl":2},"notes":{"x":[1,2]},"kind":"elm"})");
	EXPECT_EQ(HwJson::Deserialize<Tree>(text), tree);
}

TEST(HwJson, WhatIsAbsentKeepsItsValueAndWhatIsWrongReadsAsNone) {
	std::optional<Tree> tree = HwJson::Deserialize<Tree>(R"({"rings":3.0,"leaves":null,"other":1})");
	ASSERT_TRUE(tree);
	EXPECT_EQ(tree->kind, "oak");
	EXPECT_EQ(tree->rings, 3);

	// One wrong value refuses the whole record: 2.5 and 9999999999 do not fit an int, while 3.0
	// above does.
	for (const char *text : {"", "{", "[]", R"({"old":1})", R"({"rings":2.5})", R"({"rings":9999999999})",
							 R"({"leaves":{}})", R"({"kind":5})"})
		EXPECT_FALSE(HwJson::Deserialize<Tree>(text)) << text;
}

} // namespace
