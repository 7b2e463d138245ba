// Every save record as bytes and as a document, in both directions, whole, old and damaged.

#include "SaveFixture.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/random/Random.h"
#include "foundation/MakeDef.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_Cloud.h"
#include "save/records/SaveData_Discoveries.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Settings.h"
#include "save/records/SaveData_World.h"
#include "support/LogListener.h"

#include <nlohmann/json.hpp>

#include <functional>
#include <malloc.h>

using Json = nlohmann::ordered_json;

namespace {

// Blanks only group the digits for the reader and are dropped before the digits are taken in
// pairs: "01 0161" becomes the three bytes 01, 01 and 61.
std::string Bytes(std::string_view hex) {
	std::string bytes, digits;
	for (char c : hex)
		if (c != ' ')
			digits += c;
	for (size_t i = 0; i < digits.size(); i += 2)
		bytes += char(std::stoi(digits.substr(i, 2), nullptr, 16));
	return bytes;
}

std::string Hex(std::string_view bytes) {
	std::string hex;
	// The loop takes unsigned characters, because a byte from 80 up could otherwise be negative
	// and its shifted value no index into the digits. F1 gives 15 and 1, so "F1".
	for (unsigned char c : bytes) {
		hex += "0123456789ABCDEF"[c >> 4];
		hex += "0123456789ABCDEF"[c & 15];
	}
	return hex;
}

template <class T>
std::string ToBytes(const T &record) {
	HwBinaryWriter writer;
	record.Write(writer);
	return writer.Take();
}

// Reads into a new record, so nothing of an earlier one can hide a field that Read leaves out.
// Bytes that remain behind the last field are not looked at here, which the tests of old versions
// depend on.
template <class T>
T FromBytes(std::string_view bytes) {
	HwBinaryReader reader(bytes);
	T record;
	record.Read(reader);
	return record;
}

// Keys that the document lacks are left to Import, which can give other defaults than old bytes
// do.
template <class T>
T FromJson(std::string_view json) {
	T record;
	record.Import(HwSyncObject(json));
	return record;
}

// What a test needs of a record's type.
struct Type {
	// Plain function pointers hide the record's C++ type, so that one table can hold all the
	// records and one loop can test them.
	std::string (*jsonToBytes)(std::string_view json);
	std::string (*bytesToJson)(std::string_view bytes);
	std::string (*jsonToJson)(std::string_view json);
	std::string (*emptyToJson)();
};
// The lambdas capture nothing and so convert to the pointers above. Each use with another record
// gives a constant of its own.
template <class T>
constexpr Type TypeOf = {
	[](std::string_view json) { return ToBytes(FromJson<T>(json)); },
	[](std::string_view bytes) { return FromBytes<T>(bytes).Export().WriteToJson(); },
	[](std::string_view json) { return FromJson<T>(json).Export().WriteToJson(); },
	[] { return T().Export().WriteToJson(); },
};

// A document with a value under each of its keys.
struct Full {
	// The tests with tables of their own look a record up by this name, which therefore has to be
	// unique.
	const char *name;
	Type type;
	// The keys stand in the order in which Export writes them, which isn't always that of the
	// numbers: 14 comes before 7 in an event. Documents are compared as whole texts.
	std::string json;
};

// The documents are built from one another, from the small parts to the large. Strings in one file
// are initialised from top to bottom, so a part must stand above each document that contains it,
// and RECORDS below them all.
const std::string STAMP = R"({"0":"1700000000"})";
const std::string RANGE = R"({"0":1.5,"1":2})";
const std::string TIMER = R"({"0":12.5,"1":30,"2":{"0":20,"1":40}})";
const std::string DEATH = R"({"0":2,"1":40,"2":55,"3":3,"4":1.25})";
const std::string CELL = R"({"0":3,"1":14,"2":)" + DEATH + R"(,"3":true,"4":true,"5":"Key_A","6":"Key_1"})";
const std::string FOG = R"({"0":{"0":{"0":"NONE","1":"A"},"1":{"0":"Z3","1":"Key_O"}}})";
const std::string BOARD = R"({"0":{"3_14":)" + CELL + R"(},"1":)" + FOG + "}";
const std::string CAMERA = R"({"0":{"x":2.56,"y":21.41,"z":-10},"1":3})";
const std::string GOAL = R"({"0":"Heal","1":2,"2":true,"3":true})";
const std::string DIRECTOR = R"({"0":1,"1":2,"2":1.5,"3":3,"4":4,"5":5,"6":6,"7":7,"8":8,"9":)" + RANGE + R"(,"10":)" +
							 TIMER + R"(,"11":)" + TIMER + R"(,"12":)" + TIMER + R"(,"13":9})";
// An object without its optional parts: the keys 6 to 17 are absent, not null. It is used inside
// other objects, which keeps the nesting finite.
const std::string PLAIN_OBJECT =
	R"({"0":"7","1":"Egg_1","2":{"x":1,"y":2,"z":0},"5":false,"18":0,"19":false,"20":false,"23":1,"24":1,"25":true,)"
	R"("26":true,"27":6})";
const std::string LOOT = R"({"0":{"0":"Egg_1","1":"Gone"},"1":{"0":)" + PLAIN_OBJECT + "}}";
const std::string DRAGON = R"({"0":"Level_Home","1":"Level_7","2":)" + PLAIN_OBJECT + R"(,"3":4,"4":"Rex"})";
// The second GUID is 2^64 - 1, the largest there is. GUIDs are written as text, so no reader can
// round or overflow them on the way through a JSON number.
const std::string HOME = R"({"0":{"0":"12","1":"18446744073709551615"},"1":{"0":"7"},"2":)" + STAMP + "}";
const std::string OBJECT = R"({"0":"8","1":"Egg_1","2":{"x":1.5,"y":-2,"z":0.25},"3":1,"4":3,"5":true,"6":)" + TIMER +
						   R"(,"7":2,"8":5,"9":)" + TIMER + R"(,"10":{"0":"Egg_1","1":)" + TIMER + R"(,"2":15},"11":)" +
						   LOOT + R"(,"12":6,"13":2.5,"14":{"0":"Script/Label"},"15":)" + DRAGON +
						   R"(,"16":{"0":"Enemy_1","1":true},"17":)" + HOME +
						   R"(,"18":9.5,"19":true,"20":true,"21":"Alarm","22":"638000000000000000","23":2,"24":3,)"
						   R"("25":true,"26":true,"27":6})";
const std::string QUEST =
	R"({"-1":1,"0":2,"1":3,"2":true,"3":true,"4":true,"5":"133000000000000000","6":"old","7":true,)"
	R"("8":"q","9":"Text","10":"Egg_1","11":5,"12":2,"13":"Coin","14":3,"15":12.5,"16":"Gem",)"
	R"("17":1})";
const std::string CHEST = R"({"0":"Chest_1","1":"133000000000000000","2":true})";
const std::string EVENT = R"({"0":"e1","1":42,"2":true,"3":"133000000000000000","4":"1700000000","5":true,"6":true,)"
						  R"("14":true,"7":"Spring","8":{"0":"Egg_1"},"9":{"0":50},"10":true,"11":true,"12":"sp",)"
						  R"("13":"icon"})";
const std::string PASS = R"({"-1":2,"0":50,"1":30,"2":4,"3":25,"4":"638000000000000000","5":"638100000000000000",)"
						 R"("6":"638200000000000000"})";
const std::string SHOP = R"({"0":{"0":"u"},"1":{"0":"h"},"2":)" + PASS +
						 R"(,"3":true,"4":true,"5":{"0":"o"},"6":{"0":"t"},"7":{"0":"p"},)"
						 R"("8":{"s1":{"0":"s1","1":"Egg_1","2":3,"3":1}},"9":true,"10":true,)"
						 R"("11":{"Egg_1":{"0":"Egg_1","1":2}}})";
const std::string PLAYER =
	R"({"0":true,"1":true,"2":true,"3":"18446744073709551615","4":1,"5":2,"6":3,"7":4,"8":5,"9":6,"10":7,"11":8,"12":)" +
	STAMP + R"(,"13":9,"14":"Level_Home","15":true,"16":true,"17":"Level_7","18":{"0":{"tag":30}},"55":)" + SHOP +
	R"(,"20":)" + QUEST +
	R"(,"21":true,"22":true,"23":{"0":5,"1":10},"24":{"0":"a"},"25":20,"26":1,"27":"2","28":{"0":"e"},"29":"3",)"
	R"("30":"133000000000000000","31":4,"32":{"0":)" +
	CHEST + R"(},"33":{"e1":)" + EVENT + R"(},"34":true,"44":true,"45":true,"46":)" + STAMP +
	R"(,"47":5,"48":6,"49":7,"50":)" + STAMP + R"(,"51":8,"52":)" + STAMP + R"(,"53":)" + STAMP + R"(,"54":{"0":"f"}})";

// An entry here puts a record through the round trips and through the test with damaged bytes.
// Each key needs a value that differs from its default, or a field that gets lost would go
// unnoticed.
const Full RECORDS[] = {
	{"TimeStamp", TypeOf<SaveData_TimeStamp>, STAMP},
	{"RangeF", TypeOf<SaveData_RangeF>, RANGE},
	{"Timer", TypeOf<SaveData_Timer>, TIMER},
	{"DeathComponent", TypeOf<SaveData_DeathComponent>, DEATH},
	{"Cell", TypeOf<SaveData_Cell>, CELL},
	{"FogMap", TypeOf<SaveData_FogMap>, FOG},
	{"Board", TypeOf<SaveData_Board>, BOARD},
	{"Camera", TypeOf<SaveData_Camera>, CAMERA},
	{"Goal", TypeOf<SaveData_Goal>, GOAL},
	{"EnemyDirector", TypeOf<SaveData_EnemyDirector>, DIRECTOR},
	{"LootBundle", TypeOf<SaveData_LootBundle>, LOOT},
	{"Monster", TypeOf<SaveData_Monster>, DRAGON},
	{"MonsterHome", TypeOf<SaveData_MonsterHome>, HOME},
	{"DrawnObject", TypeOf<SaveData_DrawnObject>, OBJECT},
	{"Level", TypeOf<SaveData_Level>,
	 R"({"0":99,"1":)" + BOARD + R"(,"2":{"8":)" + OBJECT + R"(},"3":)" + CAMERA + R"(,"4":{"Heal":)" + GOAL +
		 R"(},"5":)" + TIMER + R"(,"6":)" + DIRECTOR + R"(,"7":true,"8":12,"9":true,"10":33.5,"11":2,"12":"104"})"},
	{"LevelStats", TypeOf<SaveData_LevelStats>, R"({"0":1,"1":2,"2":3,"3":4,"4":5.5,"5":6,"6":7,"7":8})"},
	{"HomeStats", TypeOf<SaveData_HomeStats>,
	 R"({"0":1,"1":2,"2":3,"3":4,"4":5,"5":"a","6":"b","7":"c","8":6,"9":7,"10":"House"})"},
	{"Map_World", TypeOf<SaveData_Map_World>, R"({"0":)" + CAMERA + R"(,"1":"Level_7"})"},
	{"BringHome", TypeOf<SaveData_BringHome>, R"({"0":{"8":)" + OBJECT + R"(,"7":)" + PLAIN_OBJECT + "}}"},
	{"OwnedMonsters", TypeOf<SaveData_OwnedMonsters>, R"({"0":{"8":)" + OBJECT + "}}"},
	{"DailyQuest", TypeOf<SaveData_DailyQuest>, QUEST},
	{"VictoryChest", TypeOf<SaveData_VictoryChest>, CHEST},
	{"Event", TypeOf<SaveData_Event>, EVENT},
	{"Event_Challenge", TypeOf<SaveData_Event_Challenge>, R"({"0":"k","1":true,"2":"3","3":true,"4":"{}","5":6})"},
	{"DailyPass", TypeOf<SaveData_DailyPass>, PASS},
	{"PurpleStarManager", TypeOf<SaveData_PurpleStarManager>, R"({"0":)" + STAMP + R"(,"1":5})"},
	{"Shop", TypeOf<SaveData_Shop>, SHOP},
	{"PlayerData", TypeOf<SaveData_PlayerData>, PLAYER},
	{"Settings", TypeOf<SaveData_Settings>,
	 R"({"0":true,"1":true,"2":true,"3":true,"4":0.5,"5":true,"6":true,"7":"龙","8":1,"9":"133000000000000000",)"
	 R"("10":2,"11":"5","12":true,"13":true})"},
	{"Tutorial", TypeOf<SaveData_Tutorial>, R"({"0":{"0":"First","1":"Second"}})"},
	{"InnerMetrics", TypeOf<SaveData_InnerMetrics>,
	 R"({"0":1,"1":2,"2":3,"3":4,"4":true,"5":)" + STAMP + R"(,"6":)" + STAMP + R"(,"7":)" + STAMP +
		 R"(,"8":true,"9":9,"10":true,"11":true,"12":true,"13":true,"14":true,"15":true,"16":true,"17":5,"18":true,)"
		 R"("19":true,"20":true,"21":6,"22":true,"23":true,"24":true,"25":true})"},
	{"ObjectDefState", TypeOf<SaveData_ObjectDefState>, R"({"0":{"0":"a"},"1":{"0":"b","1":"c"},"2":{"0":"d"}})"},
	{"DragonBook", TypeOf<SaveData_DragonBook>, R"({"0":{"0":"a","1":"b"},"1":{"0":"c"}})"},
	{"Cloud", TypeOf<SaveData_Cloud>, R"({"0":true,"1":{"0":"Level_7","1":"_playerData"}})"},
	{"EggBank", TypeOf<SaveData_EggBank>, R"({"0":{"0":"Egg_1","1":"Egg_1"}})"},
	{"PurchaseHistory", TypeOf<SaveData_PurchaseHistory>, R"({"0":{"Egg":3}})"},
};

std::string FullJson(std::string_view name) {
	for (const Full &record : RECORDS)
		if (name == record.name)
			return record.json;
	return "";
}

const Type &TypeByName(std::string_view name) {
	for (const Full &record : RECORDS)
		if (name == record.name)
			return record.type;
	// The result is a reference, so there is nothing to return for an unknown name, and a wrong
	// name in a test's table ends that test.
	throw engine::Exception("no such record");
}

// The keys whose values differ, with those of the second document.
std::string Difference(const std::string &before, const std::string &after) {
	// Only the keys of the first document are examined, so a key that is new in the second isn't
	// reported. One that has gone appears as null, just like one that is there with null. The
	// ordered JSON type keeps the keys in the first document's order, on which the expected texts
	// rely.
	Json a = Json::parse(before), b = Json::parse(after), difference = Json::object();
	for (const auto &[key, value] : a.items())
		if (!b.contains(key) || b[key] != value)
			difference[key] = b.contains(key) ? b[key] : Json();
	return difference.dump();
}

class RecordTest : public SyncFixture {
protected:
	// Egg_1 is the kind that the sample objects name, and it is registered before any record is
	// read. The table is static, so the destructor empties it for the tests that follow.
	RecordTest() {
		auto kind = MakeDef<MatchObjectDefinition>();
		kind->PrefabName = "Egg_1";
		MatchObjectDefinition::Definitions.Set("Egg_1", kind);
	}
	~RecordTest() override { MatchObjectDefinition::Definitions.Clear(); }
};

TEST_F(RecordTest, AnEventsAbsentAtlasIsNullAndAnEmptyIconStaysEmpty) {
	SaveData_Event event;
	event.Import(HwSyncObject(R"({"12":null,"13":""})"));
	// The two keys are the last that an event writes, so looking at the end of the text is enough.
	EXPECT_THAT(event.Export().WriteToJson(), testing::EndsWith(R"("12":null,"13":""})"));
	EXPECT_THAT(SaveData_Event().Export().WriteToJson(), testing::EndsWith(R"("12":null,"13":null})"));
}

TEST_F(RecordTest, EveryFieldComesBackFromBothFaces) {
	for (const Full &record : RECORDS) {
		SCOPED_TRACE(record.name);
		// Reading and writing the sample once brings it into the store's own notation, so that a
		// difference below can only come from the record.
		std::string json = HwSyncObject(record.json).WriteToJson();
		EXPECT_EQ(record.type.jsonToJson(json), json);
		// The values go from a document into bytes and from there into another document. A field
		// missing from either direction of either form makes the texts differ.
		std::string bytes = record.type.jsonToBytes(json);
		EXPECT_EQ(record.type.bytesToJson(bytes), json);
		// A new record must also survive its own export, in which optional parts are absent or
		// null.
		std::string empty = record.type.emptyToJson();
		EXPECT_EQ(record.type.jsonToJson(empty), empty);
	}
}

TEST_F(RecordTest, StoredFormsAreFixed) {
	// These bytes are written out by hand, because a mistake made alike in Write and Read would
	// pass a round trip. Numbers have their lowest byte first: 01000000 is version 1 and 00004841
	// is the float 12.5. A text has its length before it, so 054567675F31 is Egg_1.
	struct {
		const char *record;
		const char *bytes;
		std::string json;
	} const golden[] = {
		{"Timer", "01000000 00004841 0000F041 01 01000000 0000A041 00002042", TIMER},
		{"DrawnObject",
		 "06000000 0700000000000000 054567675F31 01 0000803F 00000040 00000000"
		 "0000000000000000000000 00000000 0000000000 01000000 01000000 01 01",
		 PLAIN_OBJECT},
		{"Event",
		 "04000000 026531 2A000000 01 0000000000000000 00F1536500000000 01 00"
		 "06537072696E67 01000000 054567675F31 01000000 32000000 00 00 027370 00 00",
		 R"({"0":"e1","1":42,"2":true,"3":"0","4":"1700000000","5":true,"6":false,"14":false,"7":"Spring",)"
		 R"("8":{"0":"Egg_1"},"9":{"0":50},"10":false,"11":false,"12":"sp","13":""})"},
	};
	for (const auto &row : golden) {
		SCOPED_TRACE(row.record);
		EXPECT_EQ(TypeByName(row.record).bytesToJson(Bytes(row.bytes)), row.json);
		// Both sides are compared as hex digits, which makes a failure readable and takes the
		// blanks out of the expected bytes.
		EXPECT_EQ(Hex(TypeByName(row.record).jsonToBytes(row.json)), Hex(Bytes(row.bytes)));
	}
	// Bytes of version 2 end after four truth values and the float 1; the remaining keys take
	// their defaults. Only reading is checked, since records are written in their present version.
	EXPECT_EQ(TypeOf<SaveData_Settings>.bytesToJson(Bytes("02000000 01 00 01 00 0000803F")),
			  R"({"0":true,"1":false,"2":true,"3":false,"4":1,"5":false,"6":true,"7":"","8":0,"9":"0","10":0,)"
			  R"("11":"0","12":false,"13":false})");
}

TEST_F(RecordTest, NewValuesLeaveTheBytesAsTheyAre) {
	// Some were in the bytes for a while, behind all else and under a version of their own.
	struct {
		const char *record;
		const char *value;
		// Zero is for a value that was never in the bytes. Otherwise this is the version that had
		// it, and the next field holds the bytes it took up at the end.
		int version = 0;
		const char *bytes = "";
	} const table[] = {
		{"DrawnObject", R"("28":2)", 7, "01 02000000"},
		{"Level", R"("13":true)", 9, "01"},
		{"OwnedMonsters", R"("1":true)", 2, "01"},
	};
	for (const auto &row : table) {
		SCOPED_TRACE(row.record);
		const Type &type = TypeByName(row.record);
		std::string old = FullJson(row.record);
		// The closing brace is cut off, so that the new key can be appended as the document's
		// last.
		std::string json = HwSyncObject(old.substr(0, old.size() - 1) + "," + row.value + "}").WriteToJson();
		std::string bytes = type.jsonToBytes(old);
		EXPECT_EQ(type.jsonToJson(json), json);
		// The document keeps the new value, while the bytes are the same with it and without it.
		EXPECT_EQ(type.jsonToBytes(json), bytes);
		if (row.version == 0)
			continue;
		// Reading still has to understand the bytes of that time. For the object these are version
		// 7 and the tail 01 02000000, from which 2 comes back under key 28.
		bytes[0] = char(row.version);
		EXPECT_EQ(type.bytesToJson(bytes + Bytes(row.bytes)), json);
	}
}

// Fields of later versions stand behind the others, and readers don't look for an end: so today's bytes with an old
// version read as that version does.
TEST_F(RecordTest, OldBytesReadWithTheirDefaults) {
	struct {
		const char *record;
		int version;
		// Lists the keys that such an old version doesn't know, with the defaults that they get
		// instead. Null stands for a part that is absent.
		const char *difference;
	} const table[] = {
		{"TimeStamp", 0, R"({"0":"0"})"},
		{"Cell", 1, R"({"3":false,"4":false,"5":null,"6":null})"},
		{"Goal", 1, R"({"3":false})"},
		{"LootBundle", 1, R"({"1":{}})"},
		{"Monster", 1, R"({"4":""})"},
		{"HomeStats", 1, R"({"9":1,"10":"MonsterHouse_1"})"},
		{"LevelStats", 3, R"({"7":1})"},
		{"LevelStats", 0, R"({"0":0,"1":0,"2":0,"3":0,"4":0,"5":0,"6":0,"7":1})"},
		{"DrawnObject", 5, R"({"26":false})"},
		{"DrawnObject", 4, R"({"23":0,"24":0,"25":false,"26":false})"},
		{"DrawnObject", 3, R"({"21":null,"22":null,"23":0,"24":0,"25":false,"26":false})"},
		{"Settings", 7, R"({"13":false})"},
		{"Settings", 5, R"({"8":0,"9":"0","10":0,"11":"0","12":false,"13":false})"},
		{"Settings", 0,
		 R"({"0":false,"1":false,"2":false,"3":false,"4":1,"5":false,"7":"","8":0,"9":"0","10":0,"11":"0",)"
		 R"("12":false,"13":false})"},
		{"ObjectDefState", 1, R"({"2":{}})"},
		{"InnerMetrics", 7, R"({"24":false,"25":false})"},
		{"InnerMetrics", 4,
		 R"({"17":0,"18":false,"19":false,"20":false,"21":0,"22":false,"23":false,"24":false,"25":false})"},
		{"Event", 3, R"({"14":false})"},
		{"Event", 1, R"({"14":false,"7":"","8":{},"9":{},"10":false,"11":false,"12":null,"13":null})"},
		{"DailyPass", 1, R"({"6":"638100000000000000"})"},
		{"Shop", 5, R"({"5":{},"6":{},"7":{},"8":null,"9":false,"10":false,"11":null})"},
		{"Shop", 2, R"({"2":null,"3":false,"4":false,"5":{},"6":{},"7":{},"8":null,"9":false,"10":false,"11":null})"},
		{"Level", 7, R"({"12":""})"},
		{"Level", 6, R"({"10":-1,"11":0,"12":""})"},
		{"Level", 5, R"({"9":false,"10":-1,"11":0,"12":""})"},
		{"Level", 0,
		 R"({"0":0,"1":null,"2":{},"3":null,"4":{},"5":{"0":1,"1":1},"6":null,"7":false,"8":-1,"9":false,"10":-1,)"
		 R"("11":0,"12":""})"},
		{"PlayerData", 17, R"({"53":null,"54":{}})"},
		{"PlayerData", 14, R"({"46":null,"47":-1,"48":0,"49":0,"50":null,"51":0,"52":null,"53":null,"54":{}})"},
		{"PlayerData", 11,
		 R"({"44":false,"46":null,"47":-1,"48":0,"49":0,"50":null,"51":0,"52":null,"53":null,"54":{}})"},
		{"PlayerData", 2,
		 R"({"20":null,"21":false,"22":false,"23":{},"24":{},"25":0,"26":0,"27":"0","28":{},"29":"0","30":"0",)"
		 R"("31":0,"32":{},"33":null,"34":false,"44":false,"46":null,"47":-1,"48":0,"49":0,"50":null,"51":0,)"
		 R"("52":null,"53":null,"54":{}})"},
	};
	for (const auto &row : table) {
		SCOPED_TRACE(std::string(row.record) + " " + std::to_string(row.version));
		std::string json = FullJson(row.record);
		std::string bytes = TypeByName(row.record).jsonToBytes(json);
		// The version is a number of four bytes with the lowest first, so for these small versions
		// it is enough to change the first byte. A goal turned from its present version into 1
		// loses only key 3, which becomes false.
		bytes[0] = char(row.version);
		EXPECT_EQ(Difference(json, TypeByName(row.record).bytesToJson(bytes)), row.difference);
	}
}

TEST_F(RecordTest, PartsThatAreNoMoreAreSkipped) {
	// Before the enemy's part an old object holds a list, after the best time old statistics do, and after the shop the
	// oldest player data holds purple stars.
	std::string object = Bytes("01000000 0700000000000000 054567675F31 00 00 00 00 00 00 00 00 00 00 00"
							   "01 00 01000000 0161 00 00004040 00 00 01");
	// The value behind the old list is the float 00004040, which is 3. It can only turn up under
	// key 18 if the list was skipped to its exact end.
	EXPECT_EQ(
		TypeOf<SaveData_DrawnObject>.bytesToJson(object),
		R"({"0":"7","1":"Egg_1","5":false,"18":3,"19":true,"20":false,"23":0,"24":0,"25":false,"26":false,"27":6})");
	// Behind the best time of 5.5 stands a list with one entry, "a" and 9. It has to be passed
	// over for the 6 and the 7 after it to reach the keys 5 and 6.
	std::string stats = Bytes("02000000 01000000 02000000 03000000 04000000 0000B040"
							  "00 01000000 0161 09000000 06000000 07000000");
	EXPECT_EQ(TypeOf<SaveData_LevelStats>.bytesToJson(stats), R"({"0":1,"1":2,"2":3,"3":4,"4":5.5,"5":6,"6":7,"7":1})");
	// The same bytes under version 1 are read only up to the best time, so the keys 5 and 6 become
	// 0 whatever follows.
	stats[0] = 1;
	EXPECT_EQ(TypeOf<SaveData_LevelStats>.bytesToJson(stats), R"({"0":1,"1":2,"2":3,"3":4,"4":5.5,"5":0,"6":0,"7":1})");

	auto player = FromJson<SaveData_PlayerData>(PLAYER);
	// The shop's bytes are found within the player's, and all behind them is cut off. In its place
	// come the purple stars: version 1, the number 5, and a time stamp with a version of its own.
	std::string shop = ToBytes(*player.m_shopSaveData);
	std::string bytes = ToBytes(player);
	bytes = bytes.substr(0, bytes.find(shop) + shop.size()) + Bytes("01000000 05000000 01000000 00F1536500000000");
	bytes[0] = 1;
	auto old = FromBytes<SaveData_PlayerData>(bytes);
	EXPECT_EQ(old.m_purpleStarManagerData->m_purpleStarsLeft, 5);
	EXPECT_EQ(old.m_purpleStarManagerData->m_purpleStarAppt.m_timestamp, 1700000000u);
}

TEST_F(RecordTest, DocumentsHaveDefaultsOfTheirOwn) {
	// An empty document has to give zero or false for these fields. That is pinned down apart from
	// the defaults for old bytes, which need not be the same.
	EXPECT_EQ(FromJson<SaveData_Level>("{}").m_mapVersion, 0);
	EXPECT_EQ(FromJson<SaveData_LevelStats>("{}").m_timesExitedWithoutEnd, 0);
	EXPECT_FALSE(FromJson<SaveData_PlayerData>("{}").m_campAllowChainReactions);
	EXPECT_EQ(FromJson<SaveData_HomeStats>("{}").m_homeSleepDiscount, 0);
	EXPECT_TRUE(FromJson<SaveData_DrawnObject>(R"({"0":"1","26":false})").m_isOriginalObjectInitialized);
	// An empty part counts as no part at all.
	EXPECT_FALSE(FromJson<SaveData_DrawnObject>(R"({"0":"1","10":{}})").m_exists_constructible);
	// A negative number is no valid start time and is read as 0.
	EXPECT_EQ(FromJson<SaveData_DrawnObject>(R"({"0":"1","21":"a","22":"-5"})").m_alarmBonusStartingTime, 0);
	// An unknown group falls back to NONE and keeps its place, so B stays in the second column. A
	// sleeper whose GUID can't be read is left out instead, as the list's places mean nothing.
	EXPECT_EQ(FromJson<SaveData_FogMap>(R"({"0":{"0":{"0":"Q9","1":"B"}}})").m_fogGroupIDMap,
			  (std::vector<std::vector<FogGroupID>>{{FogGroupID::NONE, FogGroupID::B}}));
	EXPECT_THAT(FromJson<SaveData_MonsterHome>(R"({"0":{"0":"12","1":"x","2":"7"}})").m_sleeperGuids,
				testing::ElementsAre(12, 7));
	// The flag decides: when it is false, the quest's own values are not taken over even though
	// the document has them.
	EXPECT_FALSE(FromJson<SaveData_DailyQuest>(R"({"7":false,"8":"q"})").hasActiveQuest);
	EXPECT_EQ(FromJson<SaveData_DailyQuest>(R"({"7":false,"8":"q"})").questId, "");
}

// One bad dragon costs only itself; objects with one half of their GUIDs in common share a key.
TEST_F(RecordTest, ListsOfObjects) {
	SaveData_OwnedMonsters dragons;
	for (uint64_t guid : {1, 2, 3}) {
		auto dragon = std::make_shared<SaveData_DrawnObject>();
		dragon->m_guid = guid;
		dragon->m_prefabName = guid == 2 ? "" : "Egg_1";
		dragon->m_exists_monsterData = true;
		dragons.OwnedMonsters.Add(guid, dragon);
	}
	Errors errors;
	// Dragon 2 is the bad one. The reader has to go on behind it, so 3 is still found, and the log
	// gets the total of one error.
	auto read = FromBytes<SaveData_OwnedMonsters>(ToBytes(dragons));
	EXPECT_THAT(read.OwnedMonsters.Keys(), testing::ElementsAre(1, 3));
	EXPECT_THAT(errors.Take(),
				testing::Contains(testing::HasSubstr("Total errors when loading saved monster data: 1")));
	// Here dragon 2 has a negative GUID and dragon 3 a text where a truth value belongs. Both are
	// dropped, and dragon 4 behind them is still read.
	EXPECT_THAT(FromJson<SaveData_OwnedMonsters>(
					R"({"0":{"1":{"0":"1"},"2":{"0":"-2"},"3":{"0":"3","19":"yes"},"4":{"0":"4"}}})")
					.OwnedMonsters.Keys(),
				testing::ElementsAre(1, 4));

	SaveData_Level level;
	// An object's key is the lower half of its GUID as a signed 32-bit number. 2^31 thus becomes
	// -2147483648, and 2^32 + 7 becomes 7 like the first object, whose place it takes. The object
	// with GUID 9 isn't written.
	for (uint64_t guid : {uint64_t(7), uint64_t(1) << 31, (uint64_t(1) << 32) + 7, uint64_t(9)}) {
		auto object = std::make_shared<SaveData_DrawnObject>();
		object->m_guid = guid;
		object->m_prefabName = guid == 9 ? "" : "Egg_1";
		level.m_drawnObjectsData.push_back(object);
	}
	HwSyncObject objects = level.Export().GetSyncObject(2);
	EXPECT_THAT(objects.GetKeys(), testing::ElementsAre("7", "-2147483648"));
	EXPECT_EQ(objects.GetSyncObject(7).GetString(0), "4294967303");
	EXPECT_TRUE(SyncData_Level::HasData(level.Export()));
	EXPECT_FALSE(SyncData_Level::HasData(SaveData_Level().Export()));
}

TEST_F(RecordTest, DamagedBytesGiveARecordOrNone) {
	// A constant seed makes a failure repeatable. All records draw from the same sequence, so a
	// new entry in RECORDS changes the damage done to those after it.
	engine::Random::SetSeed(6);
	for (const Full &record : RECORDS) {
		SCOPED_TRACE(record.name);
		std::string whole = record.type.jsonToBytes(record.json);
		// Damaged bytes may give some record or throw a standard exception; any other end fails
		// the test. The limits grow with the size of the whole record, plus a fixed amount for the
		// small ones.
		auto read = [&](const std::string &bytes) {
			size_t before = mallinfo2().uordblks;
			try {
				size_t size = record.type.bytesToJson(bytes).size();
				// A damaged length or count could claim millions of entries. The export has to
				// stay in proportion to the bytes that were really there.
				EXPECT_LT(size, 100 * whole.size() + 10'000);
			} catch (const std::exception &) {
			}
			// The record is gone by now, so the difference in allocated bytes is what the attempt
			// left behind. The count comes from the C library's allocator, glibc's mallinfo2.
			size_t after = mallinfo2().uordblks;
			EXPECT_LT(after, before + 1000 * whole.size() + 1'000'000);
		};
		// Short records are cut at each length, long ones at no more than 200: with 1000 bytes the
		// step is 1 + 5 = 6.
		for (size_t length = 0; length < whole.size(); length += 1 + whole.size() / 200)
			read(whole.substr(0, length));
		for (int i = 0; i < 100; i++) {
			std::string bytes = whole;
			// The upper bound of Range is excluded, so one to four bytes change, the index stays
			// within the text, and a byte can become any value from 0 to 255.
			for (int changes = engine::Random::Range(1, 5); changes > 0; changes--)
				bytes[size_t(engine::Random::Range(0, int(bytes.size())))] = char(engine::Random::Range(0, 256));
			read(bytes);
		}
	}
}

} // namespace
