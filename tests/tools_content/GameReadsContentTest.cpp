// The game's own readers are the last word on whether the content is right.
#include "board/kinds/KindsAtOnce.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/MatchRecipe.h"
#include "engine/resources/Resources.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "foundation/sheets/LoadedXmlData.h"
#include "foundation/text/LanguageManager.h"
#include "support/Built.h"
#include "support/LogListener.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// Opens the built data for each test. What the engine reports meanwhile fails the test too, even
// if its own checks hold.
class GameReadsContent : public testing::Test {
protected:
	void SetUp() override { Resources::Open(BuiltData()); }
	void TearDown() override {
		Resources::Close();
		// Looked at after Close, so that reports made while closing count as well. The listener is
		// a member and so already listens when SetUp opens the data.
		EXPECT_THAT(m_reports.All(), testing::IsEmpty());
	}

	// Sheets are looked for in the bundles first, and there may be none.
	LogListener m_reports{[](const LogMessage &message) {
		return message.type != LogType::Log && message.text.find("not found in asset map") == message.text.npos;
	}};
};

} // namespace

TEST_F(GameReadsContent, Texts) {
	LanguageManager::Initialize();
	EXPECT_EQ(LanguageManager::GetEnglish("Chain/Magic_Coin"), "Magic Currency");
}

TEST_F(GameReadsContent, SheetsAndMaps) {
	Globals::Init();
	int sheets = 0, maps = 0;
	for (const std::string &name : Resources::Names("text")) {
		if (name.starts_with("_Data_")) {
			ExcelTextDatabase sheet({name});
			EXPECT_FALSE(sheet.Headers.empty()) << name;
			++sheets;
		} else if (name.starts_with("Levels/")) {
			LoadedXmlData map(name);
			// An XML document has one root element, hence the one item.
			EXPECT_EQ(map.Data().DataItems.Count(), 1) << name;
			++maps;
		}
	}
	// These are lower bounds: more sheets or maps need no change here, but a loop that met none
	// can't pass.
	EXPECT_GE(sheets, 35);
	EXPECT_GE(maps, 12);
}

TEST_F(GameReadsContent, Kinds) {
	LanguageManager::Initialize();
	LoadKindsAtOnce();

	Def<MatchObjectDefinition> seed = MatchObjectDefinition::Definitions["Wild_Seed"];
	Def<MatchObjectDefinition> bud = MatchObjectDefinition::Definitions["Dreamflower_1"];
	EXPECT_EQ(bud->EnglishName, "Sleeping Bud");
	// The recipe asks for a category and not for a certain kind, so the seed must belong to that
	// category to match with the bud.
	EXPECT_TRUE(seed->HasCategory(bud->MatchRecipe_->m_inputCategory));
	EXPECT_FALSE(MatchObjectDefinition::Definitions["Old_Pillar"]->Matchable());
}

TEST_F(GameReadsContent, TemplatesScenesMaterialsAndAnimations) {
	// A resource that loads but makes the engine complain still fails, through the listener in
	// TearDown.
	for (const char *kind : {"template", "scene", "material", "animation", "sprite"}) {
		for (const std::string &name : Resources::Names(kind))
			EXPECT_TRUE(Resources::Get(kind, name)) << kind << ' ' << name;
	}
}
