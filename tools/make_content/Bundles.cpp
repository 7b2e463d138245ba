/*
 * Packs finished files into bundles and describes them in a JSON map. Blocks of the description
 * are handled in order: a version line sets the number for what follows, and a bundle block
 * gathers the files under its folders, packs them and adds an entry to the map. Mistakes are
 * collected along the way, and the map, the version and the list are written if there were none.
 */
#include "Bundles.h"

#include "Blocks.h"
#include "Files.h"
#include "Index.h"

#include <nlohmann/json.hpp>
#include <zlib.h>

#include <set>

namespace fs = std::filesystem;

namespace {

// The game asks for a map by its level.
std::string AssetName(const std::string &name) {
	// "Levels/Level_Home" becomes "Level_Home"; names without that beginning stay as they are.
	const std::string levels = "Levels/";
	return name.rfind(levels, 0) == 0 ? name.substr(levels.size()) : name;
}

// A line "bundle 1", the size and name of each file, an empty line, then the files.
std::string Pack(const std::vector<IndexLine> &lines, const fs::path &out) {
	std::string list, files;
	// Adds to the list and the files together, so that both keep the same order. Files follow each
	// other without a gap, and a reader finds them by adding up the sizes.
	auto add = [&](const std::string &name, const std::string &bytes) {
		list += std::to_string(bytes.size()) + ' ' + name + '\n';
		files += bytes;
	};
	add("index.txt", PrintIndex(lines));
	for (const IndexLine &line : lines)
		add(line.file, ReadFile(out / line.file));
	return "bundle 1\n" + list + '\n' + files;
}

} // namespace

int PackBundles(const fs::path &written, const fs::path &out) {
	Mistakes mistakes;
	const fs::path description = written / "bundles.txt";
	const fs::path folder = out / "bundles" / "Android";
	const std::vector<IndexLine> content = ListContent(out);
	int64_t version = 0;
	nlohmann::ordered_json bundles = nlohmann::ordered_json::array();
	std::string baked;
	// Names that the sweep at the end must spare: the two files written after it, and each bundle
	// as it is packed.
	std::set<std::string> made = {"version", "assetmap_a.json"};
	for (const Block &block : ReadBlocks(description, mistakes)) {
		std::vector<std::string> words = Words(block.head.text);
		if (words.size() == 2 && words[0] == "version:") {
			// Bundles copy the version as it stands when they are reached, so this line belongs
			// above them. Text that is no number gives 0, which is reported after the loop.
			version = std::atoll(words[1].c_str());
			continue;
		}
		if (words.size() != 2 || words[0] != "bundle") {
			mistakes.Add(block.head.at, "expected \"version: NUMBER\" or \"bundle NAME\"");
			continue;
		}
		std::vector<IndexLine> lines;
		for (const TextLine &part : block.lines) {
			// The slash added to the part below keeps "Art" from also taking files in "ArtOld". An
			// unchanged count means that the part matched nothing.
			size_t before = lines.size();
			for (const IndexLine &line : content)
				if (line.file.rfind(part.text + "/", 0) == 0)
					lines.push_back({line.kind, AssetName(line.name), line.file});
			if (lines.size() == before)
				mistakes.Add(part.at, "there is nothing in " + part.text);
		}
		std::string bytes = Pack(lines, out);
		WriteFile(folder / words[1], bytes);
		made.insert(words[1]);
		baked += words[1] + '\n';
		nlohmann::ordered_json assets = nlohmann::ordered_json::array();
		for (const IndexLine &line : lines)
			assets.push_back(line.name);
		bundles.push_back({{"name", words[1]},
						   {"version", version},
						   {"crc", crc32_z(0, reinterpret_cast<const Bytef *>(bytes.data()), bytes.size())},
						   {"bytes", bytes.size()},
						   {"assets", assets},
						   {"deps", nlohmann::ordered_json::array()}});
	}
	if (version <= 0)
		mistakes.Add({description.string(), 1}, "there is no version");
	// Bundles may have been written by now, but after a mistake nothing is removed and the map
	// keeps its old state.
	if (mistakes.Print())
		return 1;
	// Removes bundles that the description no longer names.
	for (const auto &file : fs::directory_iterator(folder))
		if (!made.count(file.path().filename().string()))
			fs::remove(file.path());
	std::string map = nlohmann::ordered_json{{"version", version}, {"bundles", bundles}}.dump(1, '\t') + '\n';
	WriteFile(folder / "version", std::to_string(version));
	WriteFile(folder / "assetmap_a.json", map);
	WriteFile(out / "lists" / "assetmap_a.json", map);
	WriteFile(out / "lists" / "include_bundles.txt", baked);
	return 0;
}
