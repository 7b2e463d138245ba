// Looks at the content itself, as the build made it, with programs that know better than we do.
#include "support/Built.h"

#include <SDL_ttf.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <array>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <sstream>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

// The texts of one language, each with its term.
std::vector<std::array<std::string, 2>> TextsIn(const std::string &language) {
	std::vector<std::array<std::string, 2>> texts;
	std::ifstream in(BuildFolder() / "data/texts/texts.txt");
	std::string term, start = "\t" + language + ": ";
	for (std::string line; std::getline(in, line);) {
		if (line[0] != '\t')
			term = line;
		else if (line.starts_with(start))
			texts.push_back({term, line.substr(start.size())});
	}
	return texts;
}

std::string Output(const std::string &command) {
	Answer answer = Ask(command);
	EXPECT_FALSE(answer.failed) << command;
	return answer.text;
}

} // namespace

// Simplified Chinese has no traditional characters left in it, and Taiwan's has those that are used there.
TEST(Content, ChineseIsChinese) {
	fs::path file = fs::temp_directory_path() / ("texts_" + std::to_string(getpid()));
	const char *languages[][2] = {{"zh-CN", "t2s"}, {"zh-TW", "s2tw"}};
	for (auto [language, conversion] : languages) {
		std::vector<std::array<std::string, 2>> texts = TextsIn(language);
		ASSERT_FALSE(texts.empty());
		std::string all;
		for (const auto &[term, text] : texts)
			all += term + ' ' + text + '\n';
		std::ofstream(file) << all;
		std::istringstream written(all),
			converted(Output("opencc -c " + std::string(conversion) + " -i " + file.string()));
		for (std::string line, better; std::getline(written, line);) {
			std::getline(converted, better);
			EXPECT_EQ(line, better) << language;
		}
	}
	fs::remove(file);
}

TEST(Content, TheFontHasEveryCharacter) {
	ASSERT_EQ(TTF_Init(), 0);
	TTF_Font *font = TTF_OpenFont("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", 40);
	ASSERT_TRUE(font);
	for (const char *language : {"en", "zh-CN", "zh-TW"}) {
		for (const auto &[term, text] : TextsIn(language)) {
			for (size_t i = 0; i < text.size(); ++i) {
				unsigned char byte = text[i];
				int more = byte < 0x80 ? 0 : byte < 0xe0 ? 1 : byte < 0xf0 ? 2 : 3;
				uint32_t character = more ? byte & (0x3f >> more) : byte;
				for (; more; --more)
					character = character << 6 | (text[++i] & 0x3f);
				EXPECT_TRUE(TTF_GlyphIsProvided32(font, character)) << term << ": " << text;
			}
		}
	}
	TTF_CloseFont(font);
	TTF_Quit();
}

// The editor draws the map that people wrote and the one that the game reads into the same picture.
TEST(Content, MapsOpenInTheEditor) {
	fs::path out = fs::temp_directory_path() / ("maps_" + std::to_string(getpid()));
	fs::create_directories(out);
	auto picture = [&](const fs::path &map) {
		// Without its pictures it would draw red crosses, and say nothing.
		for (const char *tiles : {"Land", "Fog"})
			EXPECT_TRUE(fs::exists(map.parent_path() / (std::string(tiles) + ".png"))) << map;
		Output("XDG_RUNTIME_DIR=" + out.string() + " QT_QPA_PLATFORM=offscreen tmxrasterizer '" + map.string() + "' " +
			   (out / "map.png").string());
		std::ifstream in(out / "map.png", std::ios::binary);
		return std::string(std::istreambuf_iterator<char>(in), {});
	};
	for (const char *map : {"Level_Grasslands_1.tmx", "Level_Start_2.tmx"}) {
		std::string written = picture(fs::path(Checkout()) / "data/maps" / map);
		EXPECT_GT(written.size(), 10000u);
		EXPECT_TRUE(written == picture(BuildFolder() / "data/levels" / map)) << map;
	}
	fs::remove_all(out);
}

// Every text that the code, a template or a scene asks for by its whole name.
TEST(Content, NoTextIsLacking) {
	std::set<std::string> there;
	const std::regex blank(" ");
	// The code writes a blank in a term as "_".
	for (const auto &[term, text] : TextsIn("en"))
		there.insert(std::regex_replace(term, blank, "_"));
	// "Script/Button_Okay", and in the code also Script::Button_Okay(); "Misc/Combo_" is only the beginning of one, and
	// behind another "/" stands an object.
	const std::regex named(
		"(?:^|[^/\\w])(?:(Script|Dialogs)::(\\w+)\\(\\)"
		"|(Script|Dialogs|Misc|LoadText|Kind|Desc|Chain|Level|Tip|Goal|Action)/([A-Z]\\w*[^\\W_])\\b)");
	std::map<std::string, std::string> lacking;
	for (const char *folder : {"src", "data/templates", "data/scenes"}) {
		fs::path top = fs::path(Checkout()) / folder;
		if (!fs::exists(top))
			continue;
		for (const fs::directory_entry &file : fs::recursive_directory_iterator(top)) {
			// This one lists the texts of all features, also of those to come.
			if (!file.is_regular_file() || file.path().filename() == "ScriptTerms.h")
				continue;
			std::ifstream in(file.path());
			for (std::string line; std::getline(in, line);) {
				if (line.find('/') == line.npos && line.find("::") == line.npos)
					continue;
				for (std::sregex_iterator found(line.begin(), line.end(), named), end; found != end; ++found) {
					std::string term = found->str(1) + found->str(3) + '/' + found->str(2) + found->str(4);
					if (!there.count(term))
						lacking[term] = fs::relative(file.path(), top).string();
				}
			}
		}
	}
	for (const auto &[term, file] : lacking)
		ADD_FAILURE() << "data/texts has no " << term << ", which " << file << " names";
}
