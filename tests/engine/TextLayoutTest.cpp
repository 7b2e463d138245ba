#include "engine/graphics/text/TextLayout.h"

#include "engine/text/Utf.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// The text's lines, as the places of its characters tell them.
std::string Lines(const TextLayout &layout) {
	std::string lines;
	float last = 0;
	size_t index = 0;
	const std::string &text = layout.PlainText();
	for (size_t at = 0; at < text.size(); index++) {
		size_t start = at;
		NextCharacter(text, at);
		float y = layout.CaretBefore(index).y;
		if (y != last && text[start] != '\n')
			lines += '|';
		last = y;
		if (text[start] != '\n')
			lines += text.substr(start, at - start);
	}
	return lines;
}

TEST(TextLayoutTest, BreaksWhereReadersExpectIt) {
	const struct {
		const char *text;
		// In Chinese characters.
		float width;
		const char *lines;
	} CASES[] = {
		{"三个蛋合成一条龙", 4, "三个蛋合|成一条龙"},
		// No line begins with these marks: the character before them comes along.
		{"三个蛋合。成一条龙", 4, "三个蛋|合。成一|条龙"},
		{"三个蛋合！”龙说", 4, "三个蛋|合！”龙|说"},
		{"三个蛋（合成）", 4, "三个蛋|（合成）"},
		{"two dragons fly", 4.5f, "two |dragons |fly"},
		{"合成three蛋", 3, "合成|three|蛋"},
		{"一\n\n二", 4, "一|二"},
		// A word without a place to break is broken anywhere.
		{"MMMMMMMM", 3, "MMM|MMM|MM"},
		{"[FF0000]三个[-]蛋[b]合成[/b]", 4, "三个蛋合|成"},
		{"[12] [x]", 10, "[12] [x]"},
	};
	for (const auto &c : CASES) {
		TextLayout layout;
		layout.Set(c.text, {.size = 10, .width = c.width * 10});
		EXPECT_EQ(Lines(layout), c.lines) << c.text;
		EXPECT_LE(layout.Size().x, c.width * 10.01f) << c.text;
	}
}

// Nothing is left alone on a centred line, and a phrase ends with it where it can.
TEST(TextLayoutTest, CentredLinesAreOfLikeLength) {
	const struct {
		const char *text;
		float width;
		const char *lines;
	} CASES[] = {
		{"三个蛋合成一条龙", 7, "三个蛋合|成一条龙"},
		{"蛋合成了，一条龙飞走", 9, "蛋合成了，|一条龙飞走"},
		{"一条小龙醒来，三个鸡蛋一起合成", 12, "一条小龙醒来，|三个鸡蛋一起合成"},
		{"一条龙\n三个蛋合成一条龙", 7, "一条龙|三个蛋合|成一条龙"},
		// A word stays whole, and no line is added for it.
		{"a dragonfly dragonfly", 7, "a dragonfly |dragonfly"},
		{"三个蛋", 7, "三个蛋"},
	};
	for (const auto &c : CASES) {
		TextLayout layout;
		layout.Set(c.text, {.size = 10, .align = TextAlign::Center, .width = c.width * 10});
		EXPECT_EQ(Lines(layout), c.lines) << c.text;
	}
}

TEST(TextLayoutTest, KnowsItsSizeAtOnce) {
	TextLayout layout;
	layout.Set("三个蛋", {.size = 10});
	EXPECT_EQ(layout.Size(), Vec2(30, 12));
	layout.Set("三个蛋\n龙", {.size = 10, .lineSpacing = 3});
	EXPECT_EQ(layout.Size(), Vec2(30, 27));
	layout.Set("", {.size = 10});
	EXPECT_EQ(layout.Size(), Vec2(0, 12));
	layout.Set("三个蛋合成一条龙", {.size = 10, .width = 20, .maxLines = 2});
	EXPECT_EQ(layout.LineCount(), 2);
	EXPECT_TRUE(layout.IsCut());

	layout.SetToFit("三个蛋合成一条龙", {.size = 40}, {40, 24});
	EXPECT_LE(layout.Size().x, 40.01f);
	EXPECT_LE(layout.Size().y, 24.01f);
	EXPECT_NEAR(layout.Style().size, 10, 0.5f);
	layout.SetToFit("龙", {.size = 10}, {40, 24});
	EXPECT_EQ(layout.Style().size, 10);
}

TEST(TextLayoutTest, FindsLinksAndCharactersUnderThePress) {
	TextLayout layout;
	layout.Set("看[url=terms]条款[/url]吧", {.size = 10, .width = 30});
	EXPECT_EQ(layout.LinkAt({15, -5}), "terms");
	EXPECT_EQ(layout.LinkAt({5, -5}), "");
	EXPECT_EQ(layout.LinkAt({5, -17}), "");
	EXPECT_EQ(layout.LinkAt({15, 5}), "");
	EXPECT_EQ(layout.CharacterAt({14, -5}), 1u);
	EXPECT_EQ(layout.CharacterAt({16, -5}), 2u);
	EXPECT_EQ(layout.CharacterAt({100, -17}), 4u);
	EXPECT_EQ(layout.CaretBefore(2), Vec2(20, 0));
	EXPECT_EQ(layout.CaretBefore(4), Vec2(10, -12));
}

} // namespace
