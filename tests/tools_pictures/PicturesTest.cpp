// Runs the program that draws the atlases on pictures written here, and looks at what comes out.

#include "support/Built.h"

#include <SDL_image.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>
#include <unistd.h>

namespace fs = std::filesystem;
using testing::HasSubstr;

namespace {

struct Sprite {
	std::string page;
	int x, y, width, height;
	float pivotX, pivotY, pixelsPerUnit;
};

class PicturesTest : public testing::Test {
protected:
	void SetUp() override {
		m_folder = fs::temp_directory_path() / ("pictures_" + std::to_string(getpid()));
		fs::remove_all(m_folder);
	}
	void TearDown() override { fs::remove_all(m_folder); }

	// Packs one drawing and gives what the program says; all is well when it says nothing.
	std::string Pack(const std::string &atlas, const std::string &svg, const std::string &inside) {
		fs::create_directories(m_folder / "art" / atlas);
		std::ofstream(m_folder / "art" / atlas / "Thing.svg")
			<< "<svg xmlns=\"http://www.w3.org/2000/svg\" " << svg << ">\n"
			<< inside << "</svg>\n";
		Answer answer =
			Ask("cd '" + m_folder.string() + "' && '" + (BuildFolder() / "pictures").string() + "' pack out art 2>&1");
		EXPECT_EQ(answer.failed, !answer.text.empty());
		return answer.text;
	}

	std::map<std::string, Sprite> Table(const std::string &atlas) {
		std::map<std::string, Sprite> sprites;
		std::ifstream in(m_folder / "out" / (atlas + ".atlas"));
		std::string page;
		for (std::string line, word, name; std::getline(in, line);) {
			std::istringstream words(line);
			words >> word >> name;
			if (word == "page") {
				page = name;
				continue;
			}
			if (word == "outline" || word == "joints")
				continue;
			Sprite &s = sprites[name];
			s.page = page;
			words >> s.x >> s.y >> s.width >> s.height >> s.pivotX >> s.pivotY >> s.pixelsPerUnit;
		}
		return sprites;
	}

	// Red, green, blue and alpha of a place on the sprite's page, counted from its pivot, up and to the right.
	std::array<int, 4> Colour(const Sprite &sprite, int right, int up) {
		SDL_Surface *read = IMG_Load((m_folder / "out" / sprite.page).c_str());
		SDL_Surface *page = SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0);
		int x = sprite.x + int(std::floor(sprite.pivotX)) + right;
		int y = sprite.y + sprite.height - 1 - int(std::floor(sprite.pivotY)) - up;
		auto p = static_cast<const uint8_t *>(page->pixels) + y * page->pitch + x * 4;
		std::array<int, 4> colour{p[0], p[1], p[2], p[3]};
		SDL_FreeSurface(page);
		SDL_FreeSurface(read);
		return colour;
	}

	fs::path m_folder;
};

const char *const Box = "viewBox=\"0 0 128 128\" width=\"256\" height=\"256\"";

} // namespace

TEST_F(PicturesTest, RefusesWhatWouldBeDrawnWrongly) {
	const std::pair<const char *, const char *> cases[] = {
		{"<text>a</text>\n", "<text> can't be drawn"},
		{"<g opacity=\"0.5\"/>\n", "opacity on a group"},
		{"<rect fill=\"red\"/>\n", "no colour like"},
		{"<rect fil=\"#ff0000\"/>\n", "\"fil\" has no effect"},
		{"<rect fill=\"url(#none)\"/>\n", "no gradient of the name"},
		{"<radialGradient id=\"a\"/><rect fill=\"url(#a)\"/>\n", "right only on a circle"},
		{"<linearGradient id=\"a\" x2=\"1\"/>\n", "x2 of a linear gradient needs percent"},
		{"<rect\n", "art/kinds/Thing.svg:"},
	};
	for (auto [inside, answer] : cases)
		EXPECT_THAT(Pack("kinds", Box, inside), HasSubstr(answer));
	// All at once, each with its line.
	EXPECT_EQ(Pack("kinds", Box, "<g/>\n<use/>\n<filter/>\n"),
			  "art/kinds/Thing.svg:3: <use> can't be drawn\nart/kinds/Thing.svg:4: <filter> can't be drawn\n");
	EXPECT_THAT(Pack("kinds", "viewBox=\"0 0 128 128\"", "<g/>\n"), HasSubstr("needs viewBox, and width and height"));
}

TEST_F(PicturesTest, HoldsAThingByTheMiddleOfItsCell) {
	// A half red square round the middle of the cell, with nothing beside it.
	ASSERT_EQ(
		Pack("kinds", Box, "<rect x=\"60\" y=\"92\" width=\"8\" height=\"8\" fill=\"#ff0000\" opacity=\"0.5\"/>\n"),
		"");
	Sprite thing = Table("kinds").at("Thing");
	EXPECT_EQ(thing.pixelsPerUnit, 160);
	EXPECT_LT(thing.width, 20);
	// The colour is multiplied by alpha.
	EXPECT_NEAR(Colour(thing, 0, 0)[0], 128, 2);
	EXPECT_NEAR(Colour(thing, 0, 0)[3], 128, 2);
	EXPECT_NEAR(Colour(thing, 6, 6)[3], 128, 2);
	EXPECT_EQ(Colour(thing, 10, 0)[3], 0);
	EXPECT_EQ(Colour(thing, 0, -10)[3], 0);
}

TEST_F(PicturesTest, DressesAFormInABreedAndCutsItIntoPieces) {
	fs::create_directories(m_folder / "art/creatures/forms");
	std::ofstream(m_folder / "art/creatures/forms/Blob.svg") << R"svg(
		<svg viewBox="-40 -40 80 80" width="80" height="80" data-ramp="#ff0000">
		 <g id="Body" data-joint="0 0">
		  <g id="Wing" data-joint="20 -8"><g data-slot="Wing" transform="translate(20 -8)"/></g>
		  <rect x="-10" y="-10" width="20" height="20" fill="#ff0000"/>
		  <rect x="-8" y="-8" width="4" height="4" fill="#ffffff"/>
		  <g id="Lids" data-joint="0 0" data-still="no"><rect x="-8" y="-8" width="4" height="4" fill="#000000"/></g>
		 </g>
		</svg>)svg";
	const char *wing =
		R"svg(<g id="Wing" transform="translate(99 99)"><circle r="4" fill="#ff0000"/><circle data-in="2" r="2" fill="#00ff00"/></g>)svg";
	auto breed = [&](const std::string &words) { return Pack("creatures", Box + (' ' + words), wing); };
	EXPECT_THAT(breed(R"(data-forms="1:Blub" data-ramp="#0000ff")"), HasSubstr("Thing.svg:1: \"1:Blub\" is no"));
	EXPECT_THAT(breed(R"(data-forms="1:Blob" data-ramp="blue")"), HasSubstr("Thing.svg:1: data-ramp needs 1"));
	ASSERT_EQ(breed(R"(data-forms="1:Blob 2:Blob" data-ramp="#0000ff")"), "");

	auto sprites = Table("creatures");
	EXPECT_EQ(sprites.size(), 8);
	using Rgba = std::array<int, 4>;
	// The skin takes the ramp; the eye stays white and open, and the breed's own shapes keep their colours.
	EXPECT_EQ(Colour(sprites.at("Thing_1"), 0, 0), (Rgba{0, 0, 255, 255}));
	EXPECT_EQ(Colour(sprites.at("Thing_1"), -3, 2), (Rgba{255, 255, 255, 255}));
	EXPECT_EQ(Colour(sprites.at("Thing_1"), 10, 4), (Rgba{255, 0, 0, 255}));
	// A piece is held by its joint, and has nothing of the pieces below it.
	EXPECT_EQ(Colour(sprites.at("Thing_2.Wing"), 0, 0), (Rgba{0, 255, 0, 255}));
	EXPECT_EQ(sprites.at("Thing_2.Body").width, 22);
	std::stringstream table;
	table << std::ifstream(m_folder / "out/creatures.atlas").rdbuf();
	EXPECT_THAT(table.str(), HasSubstr("joints Thing_1 | Wing 0.25 0.1 | Body 0 0 | Lids 0 0\n"));
}

TEST_F(PicturesTest, PiecesOfALargePictureJoin) {
	ASSERT_EQ(Pack("map", "viewBox=\"0 0 300 10\" width=\"3000\" height=\"100\"",
				   "<rect x=\"0\" y=\"0\" width=\"149\" height=\"10\" fill=\"#0000ff\"/>\n"
				   "<rect x=\"149\" y=\"0\" width=\"151\" height=\"10\" fill=\"#00ff00\"/>\n"),
			  "");
	auto pieces = Table("map");
	ASSERT_EQ(pieces.size(), 2);
	const Sprite &left = pieces.at("Thing_0_0"), &right = pieces.at("Thing_1_0");
	EXPECT_EQ(left.width - left.pivotX, 0);
	EXPECT_EQ(right.pivotX, 0);
	EXPECT_EQ(Colour(left, -12, 0)[2], 255);
	EXPECT_EQ(Colour(left, -5, 0)[1], 255);
	// The edge goes on beside the picture, for smaller copies of the page.
	EXPECT_EQ(Colour(left, 3, 0)[1], 255);
	EXPECT_EQ(Colour(right, 0, 0)[1], 255);
}
