/*
 * Looks over the filled sheets and gathers what is wrong in m_mistakes, changing no row. Check
 * first fills m_keys with the names that each sheet offers, then sends the cells one by one
 * through CheckValue, which picks a test by the column's type and uses CheckName for anything that
 * must be a known name. After that come the checks of what must fit together, within a row or
 * between sheets. A mistake doesn't stop the run, so one pass can tell many of them. CheckValue
 * and CheckName may be called from elsewhere too, but CheckValue finds names only once Check has
 * filled m_keys.
 */
#include "Sheets.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>

namespace {

// The whole text must be used up, so "12" and "-3" pass, while "", "1.5", "12a" and " 12" don't. A
// number too big for an int is refused as well, because from_chars then returns an error.
bool IsWhole(const std::string &text) {
	int value;
	auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
	return error == std::errc() && end == text.data() + text.size();
}

// Unlike atof, from_chars ignores the locale, so the decimal sign is a point on every machine. As
// in IsWhole, the end must be reached: "1.5" passes, "1.5s" doesn't.
bool IsNumber(const std::string &text) {
	float value;
	auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
	return error == std::errc() && end == text.data() + text.size();
}

// In place of a text, it makes a tip that only plays its cinematic.
constexpr const char *CINEMATIC_ONLY = "CINEMATIC_ONLY";

// Columns that the game reads only together.
constexpr const char *Needs[][3] = {
	{"_Data_Object Definitions", "On Tap: Create", "On Tap: Creation Count"},
	{"_Data_Object Definitions", "OT: Bonus Loot", "OT: Bonus Loot Count"},
	{"_Data_Object Definitions", "OT: BL2", "OT: BL2 Count"},
	{"_Data_Object Definitions", "Loot Spawn Nearby", "Loot Spawn Pulse Time Range"},
	{"_Data_Object Definitions", "Loot Spawn Nearby", "Loot Spawn Radius"},
	{"_Data_Object Definitions", "Harvest Loot", "Harvest Seconds"},
	{"_Data_Object Definitions", "Enemy Breakable", "HP"},
	{"_Data_Object Definitions", "Enemy Breakable", "Break: Breaks Into"},
	{"_Data_Object Definitions", "Dragon Breakable", "HP"},
	{"_Data_Object Definitions", "Dragon Breakable", "Break: Breaks Into"},
	{"_Data_Object Definitions", "Destroyed VFX", "HP"},
	{"_Data_Object Definitions", "Allow Drop Far Out Of Bounds", "Off-Grid"},
	{"_Data_Object Definitions", "Force Into Take Home List", "Bring Home Cost"},
	{"_Data_Object Definitions", "Can Drag", "Can Select"},
	{"_Data_Object Definitions", "Projectile ID: Basic Attack", "Attack Distance Range"},
	{"_Data_Object Definitions", "Enemy Breakable", "Break: Breaks Into"},
	{"_Data_Object Definitions", "Dragon Breakable", "Break: Breaks Into"},
	{"_Data_Enemy Definitions", "Prefab", "HP"},
	{"_Data_Enemy Definitions", "Prefab", "Projectile ID: Basic Attack"},
	{"_Data_Enemy Definitions", "Prefab", "Move Speed (Normal)"},
	{"_Data_Enemy Definitions", "Prefab", "Move Speed (Fast)"},
	{"_Data_Enemy Definitions", "Kill Tile: Weight", "Attack Object Range"},
	{"_Data_Enemy Definitions", "Kill Tile: Weight", "Kill Tile: Death Level"},
	{"_Data_Enemy Definitions", "Kill Tile: Weight", "Kill Tile: Seconds"},
	{"_Data_Enemy Definitions", "Kill Tile: Weight", "Channel Spell Particle Prefab"},
	{"_Data_Enemy Scenarios", "Scenario ID", "Enemy Level Range"},
	{"_Data_Enemy Scenarios", "Onslaught: Every Time Range", "Onslaught: Num Enemies Range"},
	{"_Data_Projectiles", "Projectile ID", "Prefab"},
	{"_Data_Projectiles", "Projectile ID", "Hit Effect Prefab"},
	{"_Data_Projectiles", "Projectile ID", "Move Speed"},
	{"_Data_Breeds", "Breed Chain ID", "Type"},
	{"_Data_Breeds", "Breed Chain ID", "Short Name Key"},
	{"_Data_Loot Tables", "Loot Table Name", "Default Item"},
	{"_Data_Loot Tables", "Item 1", "Chance 1"},
	{"_Data_Loot Tables", "Item 2", "Chance 2"},
	{"_Data_Loot Tables", "Item 3", "Chance 3"},
	{"_Data_Loot Tables", "Item 4", "Chance 4"},
	{"_Data_Loot Tables", "Item 5", "Chance 5"},
	{"_Data_Levels", "Wind Loot", "Wind Loot Speed Range"},
	{"_Data_Levels", "Wind Loot", "Wind Loot Spawn Delay Range Seconds"},
	{"_Data_Levels", "Wind Loot", "Wind Loot Count per Wave Range"},
	{"_Data_Levels", "Wind Loot", "Wind Loot Wave Delay Range Seconds"},
	{"_Data_Levels", "Start X", "Start Y"},
	{"_Data_Levels", "Start X", "Zoom 16x9"},
	{"_Data_Levels", "Level Completion: Prefab Needed", "Level Completion: Prefab Count"},
	{"_Data_Levels", "Free Coin 1", "Free Coin Count Range"},
	{"_Data_Levels", "Premium Loot", "Premium Loot Chance"},
	{"_Data_Levels", "Basic Reward Egg", "Rare Reward Egg"},
	{"_Data_Levels", "Basic Reward Egg", "Elite Reward: Egg Nest"},
	{"_Data_Levels", "Basic Reward Egg", "Exalted Reward: Egg Nest"},
	{"_Data_Goals", "Level ID", "Goal ID"},
	{"_Data_Goals", "Level ID", "Key - Text"},
	{"_Data_Goals", "Level ID", "Objective Type"},
	{"_Data_Dialogs", "Speaker Prefab", "Key - Body"},
	{"_Data_Shouts", "Category", "Loc Key"},
};

} // namespace

// All names are gathered before any value is looked at, because a cell may name a row of a sheet
// that comes later.
void Sheets::Check(const std::vector<std::string> &templates) {
	m_keys["template"] = templates;
	for (const Sheet &sheet : m_sheets)
		m_keys[sheet.name] = Keys(sheet.name);
	// This must follow the loop: if a sheet has the same name as m_kinds, its list is replaced
	// here by the joint one, which holds dragons and enemies too.
	m_keys[m_kinds.name] = Keys(m_kinds);
	m_keys["loot"] = m_keys["_Data_Loot Tables"];
	// A loot column takes either a table or a kind. "loot" is a copy of the tables' list, so
	// adding the kinds doesn't make them loot tables.
	for (const std::string &kind : m_keys["_Data_Object Definitions"])
		m_keys["loot"].push_back(kind);
	for (const Sheet &sheet : m_sheets) {
		// Where each key was first seen. It starts afresh for each sheet, so two sheets may use
		// the same key.
		std::map<std::string, Place> keys;
		for (const Row &row : sheet.rows) {
			std::string key;
			// The index serves cells and columns alike, which holds because a row has one cell for
			// each column.
			for (size_t i = 0; i < row.cells.size(); ++i) {
				const Column &column = sheet.columns[i];
				// Several key columns make one key, joined by spaces: the cells "Level1" and
				// "Goal2" give "Level1 Goal2". Either part may then repeat as long as the pair
				// doesn't.
				if (column.key)
					key += (key.empty() ? "" : " ") + row.cells[i].text;
				// Empty cells are left to the later checks, and a key of type kind or tip isn't
				// looked up. Other key cells are, so a level in a key must exist. A cell whose
				// line is 0 has no place of its own, and its mistake is told at the row.
				if (!row.cells[i].text.empty() && !(column.key && (column.type == "kind" || column.type == "tip")))
					CheckValue(column, row.cells[i].text, row.cells[i].at.line ? row.cells[i].at : row.at);
			}
			// emplace keeps the first place, so a third row with the same key is compared with the
			// first one and not with the second.
			auto [first, added] = keys.emplace(key, row.at);
			// Rows from the same place may share a key, since one block can write several rows.
			// Shouts may repeat theirs, and an empty key is no key.
			if (!added && !key.empty() && first->second != row.at && sheet.word != "shout")
				m_mistakes.Add(row.at, key + " stands already in " + first->second.Text());
		}
	}
	// These run even if values were refused above, so they must cope with bad text. They read
	// numbers with atoi and atof, which give 0 for an empty cell or a word.
	CheckNeeds();
	CheckChains();
	CheckCreatures();
	CheckScenarios();
	CheckHomes();
	CheckEggBank();
	CheckBreeds();
	CheckGoals();
	CheckRewards();
	CheckVictoryChests();
	CheckChallenges();
	CheckDailyRewards();
	CheckTipHeaders();
}

void Sheets::CheckName(const std::string &what, const std::string &name, const std::vector<std::string> &known,
					   const Place &at) {
	// The match is exact, upper and lower case included. DidYouMean only adds to the message and
	// never makes a name pass.
	if (std::find(known.begin(), known.end(), name) == known.end())
		m_mistakes.Add(at, "no " + what + " \"" + name + '"' + DidYouMean(name, known));
}

// A list or range is split at its commas and each piece comes back here as a single value. "2,5"
// in a range of whole numbers is thus tested as "2" and as "5", and then for its order.
void Sheets::CheckValue(const Column &column, const std::string &value, const Place &at) {
	if (column.list || column.range) {
		std::vector<std::string> pieces = Split(value, ',');
		// A single value is a range too, so only a third piece is too many. The pieces are still
		// checked one by one after that.
		if (column.range && pieces.size() > 2)
			m_mistakes.Add(at, '"' + value + "\" is not a range such as 2 or 2,5");
		Column one = column;
		// Both marks must be off in the copy, or each piece would be split again without end.
		one.list = one.range = false;
		for (const std::string &piece : pieces)
			CheckValue(one, piece, at);
		// Equal ends such as "3,3" are fine, while "5,2" is told. A plain list has no order to
		// keep.
		if (column.range && pieces.size() == 2 && std::atof(pieces[0].c_str()) > std::atof(pieces[1].c_str()))
			m_mistakes.Add(at, "the range \"" + value + "\" begins above its end");
		return;
	}
	const std::string &type = column.type;
	// An empty list of templates means that there is nothing to compare with, so any template name
	// passes.
	if (type == "text" || (type == "template" && m_keys[type].empty()))
		return;
	if (type == "template") {
		CheckName("template", value, m_keys[type], at);
	} else if (type == "whole" || type == "number") {
		if (!(type == "whole" ? IsWhole(value) : IsNumber(value)))
			m_mistakes.Add(at, '"' + value + "\" in \"" + column.name + "\" is not a " +
								   (type == "whole" ? "whole " : "") + "number");
	} else if (type == "flag") {
		if (value != "x")
			m_mistakes.Add(at, '"' + column.name + "\" is x, or left empty, but not \"" + value + '"');
	} else if (type == "term") {
		// CINEMATIC_ONLY is let through since it stands in place of a term and needs no text.
		if (!m_texts.Find(value) && value != CINEMATIC_ONLY)
			m_mistakes.Add(at, "no text for " + value + ", the \"" + column.name + '"' +
								   DidYouMean(value, m_texts.Terms()));
	} else if (type == "kind") {
		CheckName("kind", value, m_keys["_Data_Object Definitions"], at);
	} else if (type == "loot") {
		// Names that begin with #LevelLoot_ are accepted as they are, without a look-up.
		if (!value.starts_with("#LevelLoot_"))
			CheckName("kind or loot table", value, m_keys["loot"], at);
	} else if (type == "clip or bundle") {
		// A copy, because clips and bundles are joined just for this look-up, which also lets
		// DidYouMean choose from both.
		std::vector<std::string> known = m_names.Of("clip");
		known.insert(known.end(), m_names.Of("bundle").begin(), m_names.Of("bundle").end());
		CheckName("sound", value, known, at);
	} else if (type == "clip") {
		CheckName("sound", value, m_names.Of("clip"), at);
	} else if (type.starts_with("hook ")) {
		// The whole type is the key here, "hook " included, so a hook that belongs to another type
		// of column is refused.
		CheckName("hook of this kind", value, m_names.Of(type), at);
	} else if (!m_names.Of("enum " + type).empty()) {
		// Enums are tried before the sheets: a type CategoryID is looked up as "enum CategoryID",
		// and only a type without such names goes on to the sheets' words.
		CheckName(type, value, m_names.Of("enum " + type), at);
	} else {
		// The rest is named like the blocks that bring it: a level, a tip, a projectile.
		auto sheet = std::find_if(m_sheets.begin(), m_sheets.end(), [&](const Sheet &s) { return s.word == type; });
		// Here the column is at fault and not the value. It is told at each value that is looked
		// at, so a column that stays empty goes unnoticed.
		if (sheet == m_sheets.end())
			m_mistakes.Add(at, "the column \"" + column.name + "\" has the unknown type " + type);
		else
			CheckName(type, value, m_keys[sheet->name], at);
	}
}

void Sheets::CheckNeeds() {
	// The need runs one way: "Wind Loot" asks for "Wind Loot Speed Range", but the range alone is
	// no mistake. Where the first column is the row's ID, as in "Projectile ID", the second is in
	// effect required of every row that has one.
	for (const auto &[name, column, needed] : Needs) {
		// For the kinds the joint sheet is taken, so that a need reaches dragons and enemies as
		// well as things. Comparing with m_kinds.name compares the text, as that side is a
		// std::string.
		const Sheet &sheet = name == m_kinds.name ? m_kinds : Get(name);
		for (const Row &row : sheet.rows) {
			if (!sheet.Text(row, column).empty() && sheet.Text(row, needed).empty())
				m_mistakes.Add(row.at, row.cells[0].text + " has \"" + column + "\" and so needs \"" + needed + '"');
		}
	}
}

// A chain is known by its English name, and its places run from 1 without a gap.
void Sheets::CheckChains() {
	const Sheet &sheet = m_kinds;
	// By English name: the first term that used it, and where. The map below holds, for each term,
	// which kind has which place.
	std::map<std::string, std::pair<std::string, Place>> terms;
	std::map<std::string, std::map<int, const Row *>> places;
	for (const Row &row : sheet.rows) {
		const std::string &term = sheet.Text(row, "Key - Chain");
		if (term.empty())
			continue;
		std::string english = m_texts.English(term);
		auto [first, added] = terms.emplace(english, std::pair{term, row.at});
		// Kinds of one chain share their term, so only a different term with the same English name
		// is a clash. An empty name means that the text is missing, and two of those don't clash.
		// The row then skips the test of places.
		if (!added && first->second.first != term && !english.empty()) {
			m_mistakes.Add(row.at, "the chain " + term + " is called \"" + english + "\" like the one in " +
									   first->second.second.Text());
			continue;
		}
		// An empty "Chain Order" becomes place 0, which the loop below tells as nothing in place
		// 1.
		int place = std::atoi(sheet.Text(row, "Chain Order").c_str());
		// The second value is true when the place was still free. If it was taken, the first kind
		// stays there and is named in the message.
		auto [taken, free] = places[term].emplace(place, &row);
		if (!free)
			m_mistakes.Add(row.at, row.cells[0].text + " has place " + std::to_string(place) + " of " + term +
									   " like " + taken->second->cells[0].text + " in " + taken->second->at.Text());
	}
	// The map hands out the places in rising order. With 1, 2 and 4, the kind in 4 meets an
	// expected 3 and is told; then 5 is expected, so one gap gives one message however wide it is.
	for (const auto &[term, taken] : places) {
		int expected = 1;
		for (const auto &[place, row] : taken) {
			if (place != expected)
				m_mistakes.Add(row->at, term + " has nothing in place " + std::to_string(expected) + ", before " +
											row->cells[0].text);
			expected = place + 1;
		}
	}
}

void Sheets::CheckCreatures() {
	const Sheet &dragons = Get("_Data_Monster Definitions");
	for (const Row &row : dragons.rows) {
		// Points at the cell and not at the row. ColumnOf gives -1 for a column that the sheet
		// lacks, and at() then throws instead of reading beyond the cells.
		auto refuse = [&](const char *column, const std::string &why) {
			m_mistakes.Add(row.cells.at(dragons.ColumnOf(column)).at, "the dragon " + row.cells[0].text + why);
		};
		// An empty cell counts as 0 and is refused like a negative number.
		for (const char *column : {"Walk Speed", "Carry Speed", "Harvest Multiplier", "Work Capacity"}) {
			if (std::atof(dragons.Text(row, column).c_str()) <= 0)
				refuse(column, " needs a \"" + std::string(column) + "\" above 0");
		}
		for (const char *column : {"Type", "Attack Distance Range"}) {
			if (dragons.Text(row, column).empty())
				refuse(column, " needs \"" + std::string(column) + '"');
		}
		// Whole pieces are compared, so "Dragons" must stand between commas by itself and not just
		// within a longer name.
		if (!std::ranges::count(Split(dragons.Text(row, "Categories"), ','), "Dragons"))
			refuse("Categories", " needs the category Dragons");
		// Any text is refused here, even a 0: the cell has to be empty.
		if (!dragons.Text(row, "Sell Value").empty())
			refuse("Sell Value", " can't have a \"Sell Value\": a player without dragons can no longer be saved");
	}
}

// An enemy of level N comes out of the kind Nexus_GrubbetN_Root.
void Sheets::CheckScenarios() {
	const Sheet &scenarios = Get("_Data_Enemy Scenarios");
	for (const Row &row : scenarios.rows) {
		const Cell &range = row.cells.at(scenarios.ColumnOf("Enemy Level Range"));
		// CheckNeeds has told this already for a scenario with an ID.
		if (range.text.empty())
			continue;
		// A single "3" is both front and back, so one level is looked at, while "2,5" goes through
		// 2, 3, 4 and 5. With "5,2" the loop doesn't run at all.
		std::vector<std::string> ends = Split(range.text, ',');
		for (int level = std::atoi(ends.front().c_str()); level <= std::atoi(ends.back().c_str()); ++level) {
			std::string nexus = "Nexus_Grubbet" + std::to_string(level) + "_Root";
			if (m_kinds.Find(nexus))
				continue;
			m_mistakes.Add(range.at, "the scenario " + row.cells[0].text + " needs the kind " + nexus);
			// The first level that is missing is enough; a wide range would otherwise fill the
			// list of mistakes.
			break;
		}
	}
}

// These may be offered for gems, and without a cost they would be had for nothing.
void Sheets::CheckRewards() {
	const Sheet &levels = Get("_Data_Levels");
	for (const Row &level : levels.rows) {
		for (const char *column : {"Basic Reward Egg", "Rare Reward Egg", "Elite Reward: Egg Nest",
								   "Exalted Reward: Egg Nest", "Premium Loot"}) {
			const Cell &cell = level.cells.at(levels.ColumnOf(column));
			// Text that names no kind finds no row and is passed over, as there is no cost to look
			// at.
			const Row *kind = m_kinds.Find(cell.text);
			// A cost that begins with a minus counts as none. The mistake is told at the level's
			// cell, although the cost belongs in the kind's block.
			if (kind &&
				(m_kinds.Text(*kind, "Bring Home Cost").empty() || m_kinds.Text(*kind, "Bring Home Cost")[0] == '-'))
				m_mistakes.Add(cell.at, cell.text + " is the \"" + column + "\" of " + level.cells[0].text +
											" and so needs a \"Bring Home Cost\"");
		}
	}
}

// A prefix stands for six chests, each of which can be waited for or bought.
void Sheets::CheckVictoryChests() {
	const Sheet &levels = Get("_Data_Levels");
	// Levels may share a prefix. Its chests are looked at once, and a missing one is told at the
	// first level that uses it.
	std::set<std::string> checked;
	for (const Row &level : levels.rows) {
		const Cell &prefix = level.cells.at(levels.ColumnOf("Timed Chest Prefix"));
		if (prefix.text.empty() || !checked.insert(prefix.text).second)
			continue;
		// The tier is added as it stands: a prefix "Chest_" asks for "Chest_T1", "Chest_T1_Big"
		// and so on.
		for (const char *tier : {"T1", "T2", "T3", "T1_Big", "T2_Big", "T3_Big"}) {
			const Row *chest = m_kinds.Find(prefix.text + tier);
			if (!chest) {
				m_mistakes.Add(prefix.at, "the \"Timed Chest Prefix\" needs the kind " + prefix.text + tier);
				continue;
			}
			// Empty, 0 and negative are all refused. This is told at the chest's own block, since
			// that is where the value belongs.
			for (const char *column : {"Unlock Hours", "On Tap: Gem Cost"}) {
				if (std::atof(m_kinds.Text(*chest, column).c_str()) <= 0)
					m_mistakes.Add(chest->at,
								   "the victory chest " + prefix.text + tier + " needs \"" + column + "\" above 0");
			}
		}
	}
}

// Each stage has a reward, its price and a time, and so has the single stage of the first version.
void Sheets::CheckChallenges() {
	const Sheet &levels = Get("_Data_Levels");
	for (const Row &level : levels.rows) {
		// Any text in this cell makes the level a challenge.
		if (levels.Text(level, "Challenge?").empty())
			continue;
		auto refuse = [&](const std::string &why) {
			m_mistakes.Add(level.at, "the challenge " + level.cells[0].text + why);
		};
		// Only emptiness is tested here; whether a value is of the right type was CheckValue's
		// part.
		for (std::string column :
			 {"Challenge Reward 1", "Reward Dupe Cost Gems 1", "Challenge Reward 2", "Reward Dupe Cost Gems 2",
			  "Challenge Reward 3", "Reward Dupe Cost Gems 3", "v1 Reward", "v1 Dupe Cost"}) {
			if (levels.Text(level, column).empty())
				refuse(" needs \"" + column + '"');
		}
		// An empty cell reads as 0, so minutes or seconds may be left out.
		auto number = [&](const std::string &column) { return std::atof(levels.Text(level, column).c_str()); };
		for (std::string mark : {"Good", "Great", "Epic", "v1"}) {
			// Only the sum counts: 1 and 30 make 90 seconds, an empty cell and 45 make 45, and two
			// empty cells make 0, which is refused.
			if (number(mark + " Mins") * 60 + number(mark + " Secs") <= 0)
				refuse(" needs a time in \"" + mark + " Mins\" or \"" + mark + " Secs\"");
		}
	}
}

// This can't be a line in Needs, because which column is needed depends on what the body says and
// not just on whether it is filled.
void Sheets::CheckTipHeaders() {
	const Sheet &tips = Get("_Data_Dialogs");
	for (const Row &tip : tips.rows) {
		bool isOnlyCinematic = tips.Text(tip, "Key - Body") == CINEMATIC_ONLY;
		const char *needed = isOnlyCinematic ? "Cinematics ID" : "Key - Header";
		if (!tips.Text(tip, "Dialog ID").empty() && tips.Text(tip, needed).empty())
			m_mistakes.Add(tip.at, tip.cells[0].text + " has \"" + (isOnlyCinematic ? CINEMATIC_ONLY : "Dialog ID") +
									   "\" and so needs \"" + needed + '"');
	}
}

void Sheets::CheckHomes() {
	const char *minutes = "Float Register 2";
	for (const Row &row : m_kinds.rows) {
		// Kinds of every sort are searched, and the category alone makes one a home.
		bool isHome = std::ranges::count(Split(m_kinds.Text(row, "Categories"), ','), "MonsterHouse");
		if (!isHome || std::atof(m_kinds.Text(row, minutes).c_str()) > 0)
			continue;
		// An empty cell may have no line of its own, and then the row's place is used.
		const Place &at = row.cells.at(m_kinds.ColumnOf(minutes)).at;
		m_mistakes.Add(at.line ? at : row.at,
					   "the home " + row.cells[0].text + " needs its minutes of sleep in \"" + minutes + '"');
	}
}

void Sheets::CheckBreeds() {
	const Sheet &breeds = Get("_Data_Breeds");
	for (const Row &row : breeds.rows) {
		const Cell &rarity = row.cells.at(breeds.ColumnOf("Rarity"));
		// An empty rarity isn't in the set either, so it is refused as well.
		if (!std::set<std::string>{"Common", "Rare", "Premium", "Event"}.contains(rarity.text))
			m_mistakes.Add(rarity.at.line ? rarity.at : row.at, "the dragon book can't show the rarity \"" +
																	rarity.text +
																	"\": it has Common, Rare, Premium and Event");
	}
}

void Sheets::CheckGoals() {
	const Sheet &levels = Get("_Data_Levels"), &goals = Get("_Data_Goals");
	// Counts the star goals of each level. Only the step to 4 is told, so a level with five goals
	// gets one message. A goal of a level that wrongly has a chain is caught before the count and
	// takes no star.
	std::map<std::string, int> stars;
	for (const Row &goal : goals.rows) {
		const std::string &id = goals.Text(goal, "Level ID"), &chain = goals.Text(goal, "Chain");
		const Row *level = levels.Find(id);
		// Without its level a goal can't be judged as camp or not, and a goal with a "Fog Group"
		// is under neither rule.
		if (!level || !goals.Text(goal, "Fog Group").empty())
			continue;
		// Either mark is enough for a camp: being a home area or having an event type.
		bool camp = !levels.Text(*level, "Is a Home Area").empty() || !levels.Text(*level, "Event Type").empty();
		std::string name = id + ' ' + goals.Text(goal, "Goal ID");
		if (camp && chain.empty())
			m_mistakes.Add(goal.at, name + " belongs to a camp and so needs a \"Chain\"");
		else if (!camp && !chain.empty())
			m_mistakes.Add(goal.at, name + " belongs to a level: only camps have a \"Chain\"");
		else if (!camp && ++stars[id] == 4)
			m_mistakes.Add(goal.at, name + " is the fourth star goal of its level; there is room for three");
	}
}
