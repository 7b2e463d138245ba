// Maps and other XML texts as trees.

#include "FoundationTest.h"

#include "engine/core/Exception.h"
#include "foundation/sheets/LoadedXmlData.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

using XmlTest = FoundationTest;

TEST_F(XmlTest, BuildsATree) {
	AddText("Levels/Level_1", R"(<?xml version="1.0"?>
<!-- a map -->
<map width="7" height="x" ss:name="Fish &amp; Eggs">
	<tileset firstgid="1" source="Land.tsx"/>
	<layer>before<data>1,2</data>after<![CDATA[never]]></layer>
	<tileset firstgid="257"/>
	<note> </note>
</map>)");
	// The loader takes a resource's name, and the whole tree is built by the time the constructor
	// returns.
	LoadedXmlData file("Levels/Level_1");
	EXPECT_FALSE(file.HadLoadError);
	// The root is a nameless node above the document's own top element, so map is its child.
	EXPECT_EQ(file.Data().Name, "");
	auto map = file.Data().GetFirstElementWithName("map");
	EXPECT_EQ(map->Parent.Get(), &file.Data());
	EXPECT_EQ(map->Attribute("ss:name"), "Fish & Eggs");
	EXPECT_EQ(map->Attribute("depth"), "");
	EXPECT_EQ(map->AttributeInt32("width"), 7);
	// A missing attribute counts as 0, but one that is there and isn't a number, like the height
	// x, throws.
	EXPECT_EQ(map->AttributeInt32("depth"), 0);
	EXPECT_THROW(map->AttributeInt32("height"), engine::Exception);
	// Children are grouped by name, in the order in which each name first appears, so both
	// tilesets share one key.
	EXPECT_THAT(map->DataItems.Keys(), ElementsAre("tileset", "layer", "note"));
	EXPECT_EQ(map->DataItems["tileset"].at(1)->AttributeInt32("firstgid"), 257);
	// Later text replaces earlier text: "before" gives way to "after", and the CDATA section isn't
	// read. Text of spaces alone is dropped, as the note shows.
	EXPECT_EQ(map->GetTextFromFirstElementWithName("layer"), "after");
	EXPECT_EQ(map->GetTextFromFirstElementWithName("note"), "");
	EXPECT_EQ(map->GetTextFromFirstElementWithName("nothing"), "");
	// Unlike a missing attribute, a missing element has no number to fall back on.
	EXPECT_THROW(map->GetTextAsIntFromFirstElementWithName("nothing"), engine::Exception);
	EXPECT_FALSE(map->GetFirstElementWithName("nothing"));
	EXPECT_THAT(Reports(), ElementsAre());
}

TEST_F(XmlTest, TellsWhatCannotBeRead) {
	// A missing resource only sets the flag and reports; a malformed one throws.
	EXPECT_TRUE(LoadedXmlData("Levels/Nowhere").HadLoadError);
	EXPECT_THAT(Reports(), ElementsAre("Error : Could not find resource with name: Levels/Nowhere"));
	AddText("broken", "<map>\n<layer>\n</map>");
	try {
		LoadedXmlData file("broken");
		FAIL();
	} catch (const engine::Exception &e) {
		EXPECT_THAT(e.what(), HasSubstr("broken, line 3: "));
	}
	// The text is well formed, with 60,000 elements inside each other; it is refused for its depth
	// alone.
	std::string deep;
	for (const char *tag : {"<a>", "</a>"})
		for (int i = 0; i < 60'000; i++)
			deep += tag;
	AddText("deep", deep);
	EXPECT_THROW(LoadedXmlData("deep"), engine::Exception);
}

} // namespace
