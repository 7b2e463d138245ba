// Turns the sheets, maps and texts that people write into what the game reads.
//
//   make_content DATA CODE-NAMES OUT   the sheets, maps and texts
//   make_content bundles DATA OUT      what the content network can renew, packed
//   make_content index OUT             the list by which the game finds all that stands in its data folder

#include "Bundles.h"
#include "Camps.h"
#include "Files.h"
#include "Index.h"
#include "Maps.h"
#include "Offers.h"
#include "Phrases.h"
#include "Templates.h"
#include "WorldMap.h"

#include <algorithm>
#include <iostream>

namespace fs = std::filesystem;

namespace {

// The game reads what lies in these as people write it.
constexpr const char *PLAIN_FOLDERS[] = {"templates", "scenes", "materials", "animations"};

void CheckFileNames(const fs::path &data, Mistakes &mistakes) {
	std::vector<IndexLine> files = ListContent(data);
	std::erase_if(files, [](const IndexLine &line) {
		return std::ranges::count(PLAIN_FOLDERS, fs::path(line.file).begin()->string()) == 0;
	});
	CheckNames(files, data, mistakes);
}

// What they play is looked at where the clips are made.
void CheckSoundNames(const fs::path &file, const CodeNames &names, Mistakes &mistakes) {
	std::vector<std::string> known = names.Of("clip");
	known.insert(known.end(), names.Of("bundle").begin(), names.Of("bundle").end());
	for (const Block &block : ReadBlocks(file, mistakes)) {
		std::string name = Words(block.head.text)[0];
		if (!name.starts_with("MUSIC_") && std::find(known.begin(), known.end(), name) == known.end())
			mistakes.Add(block.head.at, "the game has no sound \"" + name + '"' + DidYouMean(name, known));
	}
}

int MakeContent(const fs::path &data, const fs::path &codeNames, const fs::path &out) {
	Mistakes mistakes;
	CodeNames names(codeNames);
	Texts texts;
	texts.Read(data / "texts", mistakes);
	Sheets sheets(names, texts, mistakes);
	sheets.Read(data / "sheets");
	CheckFileNames(data, mistakes);
	Templates templates(data, mistakes);
	sheets.Check(templates.Names());
	std::string plainKinds = templates.CheckKinds(sheets, mistakes);
	templates.CheckHooks(sheets, mistakes);
	templates.CheckCreatures(sheets, mistakes);
	CheckWorldMap(data, sheets, mistakes);
	if (fs::exists(data / "sounds"))
		CheckSoundNames(data / "sounds" / "names.txt", names, mistakes);
	Maps maps(names, sheets, templates, mistakes);
	if (fs::exists(data / "maps")) {
		maps.ReadTiles(data / "maps" / "tiles.txt");
		maps.Read(data / "maps");
	}
	Camps camps(names, sheets, maps, mistakes);
	camps.Read(data / "camps");
	Offers offers(sheets, texts, mistakes);
	offers.Read(data / "services");
	std::string phrases = fs::exists(data / "privacy") ? ReadPhrases(data / "privacy", mistakes) : "";
	if (mistakes.Print())
		return 1;
	Output output(out);
	sheets.Write(output);
	camps.Write(output);
	offers.Write(output);
	output.Write("texts/texts.txt", texts.Merged());
	if (!phrases.empty())
		output.Write("lists/DataPolicyPhrases.json", phrases);
	maps.Write(output);
	maps.WriteTilesets(data / "maps");
	if (!plainKinds.empty())
		output.Write("templates/plain_kinds.txt", plainKinds);
	for (const char *folder : PLAIN_FOLDERS) {
		for (const fs::path &file : FilesIn(data / folder, ".txt"))
			output.Write(fs::relative(file, data).string(), ReadFile(file));
		output.CleanUp(folder, ".txt");
	}
	// The bundles keep their lists in the same folder, so it isn't cleaned.
	for (const fs::path &file : FilesIn(data / "lists", ".txt"))
		output.Write(fs::relative(file, data).string(), ReadFile(file));
	for (const char *folder : {"sheets", "texts"})
		output.CleanUp(folder, ".txt");
	output.CleanUp("levels", ".tmx");
	return 0;
}

} // namespace

int main(int count, char **arguments) {
	try {
		if (count == 3 && arguments[1] == std::string("index"))
			return WriteIndex(arguments[2]);
		if (count == 4 && arguments[1] == std::string("bundles"))
			return PackBundles(arguments[2], arguments[3]);
		if (count == 4)
			return MakeContent(arguments[1], arguments[2], arguments[3]);
		std::cerr << "make_content DATA CODE-NAMES OUT, make_content bundles DATA OUT, or make_content index OUT\n";
	} catch (const std::exception &error) {
		std::cerr << "make_content: " << error.what() << '\n';
	}
	return 2;
}
