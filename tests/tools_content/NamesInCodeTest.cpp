// The build checks most of what data names. These tests check what the code names (templates, sprites, kinds, maps,
// tips and terms), and the sprites, materials, animations, sounds and terms of templates, which are only looked up when
// they are needed.
#include "engine/resources/Resources.h"
#include "engine/text/Strings.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "support/Built.h"
#include "ui/tips/GameTipTypeID.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>

namespace fs = std::filesystem;

namespace {

using Names = std::set<std::string>;

// A text in double quotes, and the code before it in its line.
struct Literal {
	std::string file, before, text;
	// The name goes on with what the code adds.
	bool isPiece = false;
};

struct Sources {
	Sources() {
		for (const fs::directory_entry &file : fs::recursive_directory_iterator(Checkout() + "/src")) {
			std::ifstream in(file.is_regular_file() ? file.path() : fs::path());
			for (std::string line; std::getline(in, line);)
				if (!engine::Trim(line).starts_with("//"))
					Read(file.path().filename(), line);
		}
	}

	void Read(const std::string &file, const std::string &line) {
		static const std::regex constant("kPrefabNames?_?\\w+");
		if (file != "PrefabNames.h" && line.find("kPrefabName") != line.npos)
			for (std::sregex_iterator found(line.begin(), line.end(), constant), end; found != end; ++found)
				usedConstants.insert(found->str());
		for (size_t open = line.find('"'), close; open != line.npos; open = line.find('"', close + 1)) {
			close = line.find('"', open + 1);
			if (close == line.npos)
				return;
			std::string text = line.substr(open + 1, close - open - 1);
			bool isPiece = text.ends_with('_') || text.find('{') != text.npos || line.compare(close + 1, 2, " +") == 0;
			literals.push_back({file, line.substr(0, open), text, isPiece});
		}
	}

	std::vector<Literal> literals;
	Names usedConstants;
};

class NamesInCode : public testing::Test {
protected:
	void SetUp() override { engine::Resources::Open(BuiltData()); }
	void TearDown() override { engine::Resources::Close(); }

	static Names Listed(const char *kind) {
		std::vector<std::string> names = engine::Resources::Names(kind);
		return {names.begin(), names.end()};
	}

	static Names Column(const std::vector<std::string> &sheets, const char *column) {
		Names names;
		for (const std::string &sheet : sheets)
			for (const ExcelRow &row : ExcelTextDatabase({"_Data_" + sheet}).Rows)
				names.insert(row[column].String());
		return names;
	}

	static std::map<std::string, Names> Content() {
		Names maps;
		for (const std::string &text : Listed("text"))
			if (text.starts_with("Levels/"))
				maps.insert(text.substr(text.find('/') + 1));
		return {{"template", Listed("template")},
				{"sprite", Listed("sprite")},
				{"kind", Column({"Object Definitions", "Monster Definitions", "Enemy Definitions"}, "Prefab")},
				{"loot table", Column({"Loot Tables"}, "Loot Table Name")},
				{"map", maps},
				{"tuning value", Column({"Globals"}, "Variable")},
				{"tip", Column({"Dialogs"}, "Dialog ID")}};
	}
};

// These calls say of what sort their first argument is.
const std::pair<const char *, const char *> CALLS[] = {
	{"CreateFromPrefab(", "template"},
	{"CreateFromPrefabAt(", "template"},
	{"CreateUIParticles(", "template"},
	{"CreateParticlesOverUI(", "template"},
	{"GetPrefab(", "template"},
	{"<engine::Template>(", "template"},
	{"PopupManager::Show(", "template"},
	{"ModalDialogDefinition::Create(", "template"},
	{"<engine::Sprite>(", "sprite"},
	{"SetSprite(", "sprite"},
	{"Definitions[", "kind"},
	{"Definitions.TryGetValue(", "kind"},
	{"DrawnObject::Create(", "kind"},
	{"CreateInFreeCell(", "kind"},
	{"CreateIcon_ForLumo(", "kind"},
	{"AddItemToSavedBringHomeRewards(", "kind"},
	{"ShowDialog(", "tip"},
};

// These only look like names of content: parts of names, an object of a scene, an old save file and an event.
const Names NO_CONTENT = {"_Root",     "Loot_Orb", "ProgressionDupe_Case", "ModalPanel", "Level_Home_homeStats",
						  "Level_Load"};

// A name that stands in a constant or a table is known by its form.
bool LooksLikeContent(const Literal &literal) {
	const std::string &text = literal.text;
	if (literal.before.ends_with("d.Field("))
		return false;
	for (const char *start : {"UI_", "FX_", "ParticleRoot_", "Particles_", "Lumo_", "Modal", "FloatingTextPro_",
							  "Icon - ", "Dragon_", "Loot_", "Level_", "Tip_", "DORVI_"})
		if (text.starts_with(start))
			return true;
	return text.ends_with("_Root");
}

// The lines of a file that are neither empty, comments nor indented, each up to the separator.
Names Heads(const fs::path &file, char separator) {
	Names heads;
	std::ifstream in(file);
	for (std::string line; std::getline(in, line);)
		if (!line.empty() && line[0] != '\t' && line[0] != '#')
			heads.insert(line.substr(0, line.find(separator)));
	return heads;
}

// A term is known by its first half: "Shop/Neww" is meant as one, because other terms begin with "Shop/".
struct Terms {
	bool IsMeant(const std::string &text) const {
		static const std::regex form("(\\w+/)[\\w ]*[^\\W_]");
		std::smatch parts;
		if (text.find('/') == text.npos || !std::regex_match(text, parts, form))
			return false;
		auto next = all.lower_bound(parts[1]);
		return next != all.end() && next->starts_with(parts.str(1));
	}

	Names all = Heads(BuildFolder() / "data/texts/texts.txt", '\n');
};

// Each line of the templates and scenes that is no comment, after the name of its file.
std::vector<std::pair<std::string, std::string>> TemplateLines() {
	std::vector<std::pair<std::string, std::string>> lines;
	for (const char *folder : {"/data/templates", "/data/scenes"}) {
		for (const fs::directory_entry &file : fs::recursive_directory_iterator(Checkout() + folder)) {
			std::ifstream in(file.path().extension() == ".txt" ? file.path() : fs::path());
			for (std::string line; std::getline(in, line);)
				if (!engine::Trim(line).starts_with('#'))
					lines.emplace_back(file.path().filename(), engine::Trim(line));
		}
	}
	return lines;
}

} // namespace

TEST_F(NamesInCode, ExistInTheContent) {
	const std::map<std::string, Names> content = Content();
	Names anything;
	for (const auto &[sort, names] : content)
		anything.insert(names.begin(), names.end());

	const Sources sources;
	int checked = 0;
	for (const Literal &literal : sources.literals) {
		auto call = std::ranges::find_if(CALLS, [&](const auto &call) { return literal.before.ends_with(call.first); });
		const bool isCall = call != std::end(CALLS);
		bool isName = isCall || LooksLikeContent(literal);
		// The list of template names also has some that no code asks for, and that the game therefore doesn't have.
		if (size_t name = literal.before.find("kPrefabName_");
			literal.file == "PrefabNames.h" && name != std::string::npos)
			isName = sources.usedConstants.contains(literal.before.substr(name, literal.before.find(' ', name) - name));
		// The accessors of texts bear the second halves of their terms.
		if (!isName || literal.isPiece || NO_CONTENT.contains(literal.text) || literal.file == "ScriptTerms.h")
			continue;
		checked++;
		EXPECT_TRUE((isCall ? content.at(call->second) : anything).contains(literal.text))
			<< literal.file << " names " << literal.text << ", and data/ has no such "
			<< (isCall ? call->second : "thing");
	}
	EXPECT_GT(checked, 250);
}

TEST_F(NamesInCode, EachTipThatTheGameAsksForIsWritten) {
	const Names tips = Column({"Dialogs"}, "Dialog ID");
	for (const auto &name : EnumTableOf(GameTipTypeID()).Names())
		EXPECT_TRUE(name == "NONE" || tips.contains(std::string(name))) << name;
}

TEST_F(NamesInCode, EachTermOfTheCodeHasItsText) {
	const Terms terms;
	int checked = 0;
	for (const Literal &literal : Sources().literals) {
		// The accessors are also for texts that the game never shows. Content.NoTextIsLacking checks those in use.
		if (literal.isPiece || literal.file == "ScriptTerms.h" || !terms.IsMeant(literal.text))
			continue;
		checked++;
		EXPECT_TRUE(terms.all.contains(literal.text)) << literal.file << " names the term " << literal.text;
	}
	EXPECT_GT(checked, 100);
}

TEST_F(NamesInCode, TemplatesFindWhatTheyName) {
	const Terms terms;
	const Names sprites = Listed("sprite");
	const std::map<std::string, Names> fields = {
		{"sprite", sprites}, {"material", Listed("material")}, {"animation", Listed("animation")}, {"term", terms.all}};
	const Names sounds = Heads(Checkout() + "/data/sounds/names.txt", ' ');
	const std::regex word("[\\w/$]+"), pathField("[A-Z]\\w*: .*");
	int checked = 0;
	auto check = [&](const std::string &file, const Names &names, const std::string &name) {
		// What a parameter stands for is checked where it is given.
		if (name.find('$') != name.npos)
			return;
		checked++;
		EXPECT_TRUE(names.contains(name)) << file << " names " << name << ", which data/ lacks";
	};
	for (const auto &[file, line] : TemplateLines()) {
		size_t colon = line.find(": ");
		// A component may also call an object its animation.
		if (auto field = fields.find(line.substr(0, colon)); field != fields.end() && line != "animation: .") {
			check(file, field->second, line.substr(colon + 2));
			continue;
		}
		// Elsewhere a name is known by its form. A line's first word is a component or a field, and the path of an
		// object can look like a term.
		for (std::sregex_iterator found(line.begin(), line.end(), word), end; found != end; ++found) {
			const std::string name = found->str();
			if (name.starts_with("SFX_"))
				check(file, sounds, name);
			else if (name.starts_with("UI_") && found->position() > 0)
				check(file, sprites, name);
			else if (terms.IsMeant(name) && !std::regex_match(line, pathField))
				check(file, terms.all, name);
		}
	}
	EXPECT_GT(checked, 1000);
}
