// Sprites come packed on a few large pages; a table tells what lies where. The pages are decoded beside the main thread
// from the moment when one of their sprites is first asked for.

#include "engine/core/Exception.h"
#include "engine/files/Files.h"
#include "engine/graphics/Joints.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteOutline.h"
#include "engine/graphics/Window.h"
#include "engine/resources/Resources.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"

#include <semaphore>

namespace engine {

namespace {

struct Page {
	std::string file;
	int width;
	int height;
	std::unique_ptr<Texture> texture;
};

// While it is decoded, a page takes several times its own memory. So only a few pages are decoded at once, which still
// is faster than they are sent to the graphics card.
std::counting_semaphore<> s_decoders(4);

Texture::Levels ReadPage(const FileSource &source, const std::string &file, int width, int height) {
	struct Turn {
		Turn() { s_decoders.acquire(); }
		~Turn() { s_decoders.release(); }
	} turn;
	std::string bytes;
	if (!source.Read(file, bytes))
		throw FileError("there is no " + file);
	Picture picture = Picture::Decode(bytes, true);
	if (picture.width != width || picture.height != height)
		throw PictureError(file + " has another size than its table says");
	return Texture::MakeLevels(std::move(picture));
}

// The pages of one folder, with the table of the sprites on them.
class Atlas {
public:
	Atlas(std::string_view folder, std::shared_ptr<const FileSource> source)
		: m_folder(folder), m_source(std::move(source)) {}

	void AddPage(std::string_view file, int width, int height) {
		m_pages.push_back({m_folder + std::string(file), width, height, nullptr});
	}
	size_t PageCount() const { return m_pages.size(); }

	Ref<Texture> PageTexture(size_t index) {
		if (!m_pages.at(index).texture)
			ReadPages();
		return m_pages[index].texture.get();
	}

private:
	void ReadPages() {
		for (Page &page : m_pages) {
			Reading<Texture::Levels> decoding(
				[source = m_source, file = page.file, width = page.width, height = page.height] {
					return ReadPage(*source, file, width, height);
				});
			page.texture = std::make_unique<Texture>(page.file, page.width, page.height, std::move(decoding));
			// Without a window nobody may ever see the page.
			if (Window::IsOpen())
				page.texture->Prepare();
		}
	}

	std::string m_folder;
	std::shared_ptr<const FileSource> m_source;
	std::vector<Page> m_pages;
};

// The words of a line, of which the second may stand in quotes and then hold blanks.
std::vector<std::string_view> WordsOf(std::string_view line) {
	size_t open = line.find('"'), close = line.rfind('"');
	if (open == close)
		return Split(line, ' ');
	std::vector<std::string_view> words = {Trim(line.substr(0, open)), line.substr(open + 1, close - open - 1)};
	if (std::string_view rest = Trim(line.substr(close + 1)); !rest.empty())
		for (std::string_view word : Split(rest, ' '))
			words.push_back(word);
	return words;
}

std::vector<float> ReadNumbers(const std::vector<std::string_view> &words, size_t first) {
	std::vector<float> numbers;
	for (size_t i = first; i < words.size(); i++)
		if (std::optional<float> number = ParseFloat(words[i]))
			numbers.push_back(*number);
		else
			throw PictureError("\"" + std::string(words[i]) + "\" is no number");
	return numbers;
}

std::unique_ptr<Resource> MakeSprite(std::string_view name, Ref<Texture> page, const std::vector<float> &numbers) {
	auto sprite = std::make_unique<Sprite>(name, page, Rect{numbers[0], numbers[1], numbers[2], numbers[3]});
	sprite->pivot = {numbers[4], numbers[5]};
	sprite->pixelsPerUnit = numbers[6];
	if (numbers.size() == 11)
		sprite->border = {numbers[7], numbers[8], numbers[9], numbers[10]};
	return sprite;
}

std::unique_ptr<Resource> MakeOutline(std::string_view name, std::string_view line) {
	auto outline = std::make_unique<SpriteOutline>(name);
	std::vector<std::string_view> loops = Split(line, '|');
	for (size_t i = 1; i < loops.size(); i++) {
		std::vector<float> numbers = ReadNumbers(Split(Trim(loops[i]), ' '), 0);
		std::vector<Vec2> &loop = outline->loops.emplace_back();
		for (size_t j = 0; j + 1 < numbers.size(); j += 2)
			outline->bounds.Grow(Vec3(loop.emplace_back(numbers[j], numbers[j + 1])));
	}
	return outline;
}

std::unique_ptr<Resource> MakeJoints(const std::string &name, std::string_view line) {
	auto joints = std::make_unique<Joints>(name);
	std::vector<std::string_view> pieces = Split(line, '|');
	for (size_t i = 1; i < pieces.size(); i++) {
		std::vector<std::string_view> words = Split(Trim(pieces[i]), ' ');
		std::vector<float> place = ReadNumbers(words, 1);
		std::string piece(words.at(0));
		joints->pieces.push_back({piece, {place.at(0), place.at(1)}, Resources::Get<Sprite>(name + '.' + piece)});
	}
	return joints;
}

// Lines of these forms, measured in pixels; a sprite lies on the page above it:
//	page FILE WIDTH HEIGHT
//	sprite NAME X Y WIDTH HEIGHT PIVOT_X PIVOT_Y PIXELS_PER_UNIT [LEFT BOTTOM RIGHT TOP]
// and in world units around that sprite's pivot:
//	outline NAME | X Y X Y X Y ... | ...
//	joints NAME | PIECE X Y | ...
// A name with a blank stands in quotes.
std::vector<Resources::Part> ReadAtlas(std::string_view file, const std::string &table,
									   const std::shared_ptr<const FileSource> &source) {
	auto atlas = std::make_shared<Atlas>(file.substr(0, file.rfind('/') + 1), source);
	std::vector<Resources::Part> sprites;
	int lineNumber = 0;
	for (std::string_view line : Split(table, '\n')) {
		lineNumber++;
		if (Trim(line).empty())
			continue;
		std::vector<std::string_view> words = WordsOf(Trim(line.substr(0, line.find('|'))));
		try {
			if (words[0] == "page" && words.size() == 4) {
				std::vector<float> size = ReadNumbers(words, 2);
				atlas->AddPage(words[1], int(size[0]), int(size[1]));
			} else if (words[0] == "sprite" && (words.size() == 9 || words.size() == 13) && atlas->PageCount()) {
				sprites.push_back({"sprite", std::string(words[1]),
								   [atlas, page = atlas->PageCount() - 1, name = std::string(words[1]),
									numbers = ReadNumbers(words, 2)] {
									   return MakeSprite(name, atlas->PageTexture(page), numbers);
								   }});
			} else if (words[0] == "outline" && words.size() == 2) {
				std::string name(words[1]);
				sprites.push_back(
					{"outline", name, [name, text = std::string(line)] { return MakeOutline(name, text); }});
			} else if (words[0] == "joints" && words.size() == 2) {
				std::string name(words[1]);
				sprites.push_back(
					{"joints", name, [name, text = std::string(line)] { return MakeJoints(name, text); }});
			} else {
				throw PictureError("this line can't be read");
			}
		} catch (const Exception &exception) {
			throw PictureError(std::string(file) + ":" + std::to_string(lineNumber) + ": " + exception.what());
		}
	}
	return sprites;
}

[[maybe_unused]] const bool s_known = [] {
	Resources::SetOpener("sprites", ReadAtlas);
	Resources::SetLoader("texture", [](std::string name, std::string bytes) -> ResourceMaker {
		return [name, levels = Texture::MakeLevels(Picture::Decode(bytes, true))]() mutable {
			return std::make_unique<Texture>(name, std::move(levels));
		};
	});
	return true;
}();

} // namespace

} // namespace engine
