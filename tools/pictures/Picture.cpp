/*
 * Turns SVG files into pictures with premultiplied pixels, a pivot and joints. Draw loads a file
 * as a Drawing, whose constructor parses it and runs Check over the tree; only a tree that passed
 * is rendered. A breed's file is not rendered itself: each form it names is loaded, dressed and
 * rendered instead. RenderWithPieces strips copies of the tree and hands them to Render, so that
 * one tree yields a still picture and its pieces. Drawn units count down from the top of the
 * viewBox, pictures count up from their lower left corner, and the conversion is done here.
 */
#include "Picture.h"

#include "Breeds.h"
#include "Files.h"
#include "Pieces.h"
#include "Svg.h"
#include "Together.h"

#include <SDL_image.h>
#include <pugixml.hpp>

#include <algorithm>
#include <map>
#include <set>
#include <sstream>

namespace {

// The folder beside the breeds that holds their forms.
constexpr const char *kForms = "forms";

// How many drawn units make one world unit: 80 on the board, 240 for widgets.
float UnitsIn(const std::string &atlas) {
	return atlas == "ui" || atlas == "splash" || atlas == "logo" ? 240.f : 80.f;
}

// Things that stand on the board are held by the middle of their cell, all else by the middle of its box.
float PivotDown(const std::string &atlas) {
	// A share of the height from the top. Render turns it round: a picture of "kinds" that is 160
	// pixels high gets its pivot 40 above the lower edge.
	return atlas == "kinds" ? 0.75f : 0.5f;
}

// An atlas that isn't listed counts as pressed, so a new one gets outlines unless it is added
// here.
bool IsPressed(const std::string &atlas) {
	return !std::set<std::string>{"ui", "splash", "logo", "map", "effects"}.contains(atlas);
}

// An element that is not listed is a mistake, and what lies inside it is not looked at any
// further.
const std::set<std::string> kElements = {"svg",     "g",    "defs",     "path",    "rect",           "circle",
										 "ellipse", "line", "polyline", "polygon", "linearGradient", "radialGradient",
										 "stop"};

// The data- attributes are for this program, the others for the renderer. "style" is not among
// them, so colours have to stand in attributes, where LookAtColour sees them.
const std::set<std::string> kAttributes = {"id",
										   "d",
										   "x",
										   "y",
										   "width",
										   "height",
										   "rx",
										   "ry",
										   "r",
										   "cx",
										   "cy",
										   "x1",
										   "y1",
										   "x2",
										   "y2",
										   "points",
										   "transform",
										   "fill",
										   "fill-opacity",
										   "fill-rule",
										   "stroke",
										   "stroke-width",
										   "stroke-opacity",
										   "stroke-linecap",
										   "stroke-linejoin",
										   "stroke-miterlimit",
										   "stroke-dasharray",
										   "stroke-dashoffset",
										   "opacity",
										   "offset",
										   "stop-color",
										   "stop-opacity",
										   "gradientUnits",
										   "gradientTransform",
										   "xmlns",
										   "viewBox",
										   "data-pivot",
										   "data-border",
										   "data-joint",
										   "data-still",
										   "data-forms",
										   "data-ramp",
										   "data-stretch",
										   "data-slot",
										   "data-line",
										   "data-dim",
										   "data-in"};

// Finds what SDL_image would leave out or draw wrongly.
class Check {
public:
	// Keeps a reference to the text, which must live as long as the check does.
	Check(const std::filesystem::path &file, const std::string &text, Mistakes &mistakes)
		: m_file(file), m_text(text), m_mistakes(mistakes) {}

	void Mistake(ptrdiff_t offset, const std::string &what) {
		auto line = 1 + std::count(m_text.begin(), m_text.begin() + std::max<ptrdiff_t>(offset, 0), '\n');
		m_mistakes.Add({m_file.string(), int(line)}, what);
		m_passed = false;
	}
	bool Passed() const { return m_passed; }

	void Look(pugi::xml_node root) {
		// Gradients come first, since a shape may use one that is defined further down.
		CollectGradients(root);
		LookAt(root);
	}

private:
	void CollectGradients(pugi::xml_node node) {
		for (auto child : node.children()) {
			if (std::string name = child.name(); name.ends_with("Gradient"))
				m_gradients[child.attribute("id").value()] = name;
			CollectGradients(child);
		}
	}

	void LookAt(pugi::xml_node node) {
		std::string name = node.name();
		auto wrong = [&](const std::string &what) { Mistake(node.offset_debug(), what); };
		if (!kElements.contains(name))
			return wrong("<" + name + "> can't be drawn");
		for (auto attribute : node.attributes()) {
			std::string key = attribute.name(), value = attribute.value();
			if (!kAttributes.contains(key))
				wrong("\"" + key + "\" has no effect");
			else if (key == "fill" || key == "stroke" || key == "stop-color")
				LookAtColour(node, key, value);
		}
		// The id becomes a part of the picture's name and of the joint's. "left eye" would be two
		// words, and so a mistake.
		if (auto joint = node.attribute("data-joint");
			joint && (NumbersOf(joint).size() != 2 || WordsOf(node.attribute("id")).size() != 1))
			wrong("a piece needs an id of one word, and two numbers in data-joint");
		if (name == "g" && node.attribute("opacity"))
			wrong("opacity on a group works on each shape alone: give it to the shapes");
		if (name == "linearGradient" && node.attribute("gradientUnits").value() != std::string("userSpaceOnUse"))
			for (auto key : {"x1", "y1", "x2", "y2"})
				if (auto value = node.attribute(key); value && !std::string(value.value()).ends_with("%"))
					wrong(std::string(key) +
						  " of a linear gradient needs percent, or gradientUnits=\"userSpaceOnUse\"");
		for (auto child : node.children())
			LookAt(child);
	}

	void LookAtColour(pugi::xml_node node, const std::string &key, const std::string &value) {
		auto wrong = [&](const std::string &what) { Mistake(node.offset_debug(), what); };
		if (value.starts_with("url(#") && value.ends_with(")")) {
			// Cuts off the five characters of "url(#" and the closing bracket: "url(#sky)" has
			// nine, so three are left, "sky".
			auto found = m_gradients.find(value.substr(5, value.size() - 6));
			if (found == m_gradients.end())
				wrong("no gradient of the name in " + key + "=\"" + value + "\"");
			else if (found->second == "radialGradient" && node.name() != std::string("circle"))
				wrong("a radial gradient is right only on a circle: squash one");
			return;
		}
		// Names such as "red" and short forms such as "#fff" are refused too.
		if (!IsColour(value) && value != "none")
			wrong(key + "=\"" + value + "\" is no colour like #7cc95f");
	}

	std::filesystem::path m_file;
	const std::string &m_text;
	Mistakes &m_mistakes;
	bool m_passed = true;
	// From a gradient's id to the name of its element, which tells linear from radial.
	std::map<std::string, std::string> m_gradients;
};

// Takes bytes in the order red, green, blue, alpha and puts red lowest and alpha highest. Adding
// 127 rounds to the nearest: 200 at alpha 128 becomes 25727 / 255 = 100. No colour can come out
// above its alpha.
uint32_t Premultiplied(const uint8_t *rgba) {
	uint32_t a = rgba[3], pixel = a << 24;
	for (int i = 0; i < 3; i++)
		pixel |= ((rgba[i] * a + 127) / 255) << (8 * i);
	return pixel;
}

} // namespace

uint32_t Picture::Nearest(int x, int y) const {
	return pixels[size_t(std::clamp(y, 0, height - 1)) * width + std::clamp(x, 0, width - 1)];
}

Picture Picture::Part(int x, int y, int w, int h) const {
	// Here y counts from the top but the pivot from the bottom, so only the rows cut off below
	// move it: of 100 rows, keeping 60 from row 10 on drops 30 below, and a pivotY of 50 becomes
	// 20. Joints are relative to the pivot and stay as they are. The part must lie inside the
	// picture, as nothing is clamped.
	Picture part{name, w, h, {}, pivotX - x, pivotY - (height - y - h), pixelsPerUnit, border, isPressed, joints};
	part.pixels.reserve(size_t(w) * h);
	for (int row = 0; row < h; row++) {
		auto from = pixels.begin() + ptrdiff_t(size_t(y + row) * width + x);
		part.pixels.insert(part.pixels.end(), from, from + w);
	}
	return part;
}

Picture Picture::Trimmed() const {
	// The edges start crossed over. If no pixel is seen they stay so, and the picture is returned
	// whole rather than with no size.
	int left = width, right = 0, top = height, bottom = 0;
	for (int y = 0; y < height; y++)
		for (int x = 0; x < width; x++)
			if (pixels[size_t(y) * width + x] >> 24) {
				left = std::min(left, x);
				right = std::max(right, x);
				top = std::min(top, y);
				bottom = std::max(bottom, y);
			}
	if (right < left)
		return *this;
	// Of 20 columns with 5 to 9 seen, left becomes 4 and the end 11, which keeps columns 4 to 10.
	// The 2 added to the right is one for the rim and one because the end is not included.
	left = std::max(left - 1, 0);
	top = std::max(top - 1, 0);
	return Part(left, top, std::min(right + 2, width) - left, std::min(bottom + 2, height) - top);
}

namespace {

// A file as a tree, once it has passed its checks.
struct Drawing {
	// After a mistake the root may be null, so ask check.Passed() before using it.
	Drawing(const std::filesystem::path &file, Mistakes &mistakes) : text(ReadFile(file)), check(file, text, mistakes) {
		auto parsed = document.load_buffer(text.data(), text.size());
		root = document.child("svg");
		if (!parsed || !root) {
			check.Mistake(parsed.offset, parsed ? "no <svg>" : parsed.description());
			return;
		}
		check.Look(root);
		// Render divides by the third number of the viewBox, so all four must be there. Numbers
		// parted by commas fail here, since NumbersOf stops at the first comma.
		if (NumbersOf(root.attribute("viewBox")).size() != 4 || root.attribute("width").as_int() <= 0 ||
			root.attribute("height").as_int() <= 0)
			check.Mistake(root.offset_debug(), "<svg> needs viewBox, and width and height in pixels");
	}

	std::string text;
	Check check;
	pugi::xml_document document;
	pugi::xml_node root;
};

Picture Render(pugi::xml_node root, const std::string &name, const std::string &atlas) {
	// The tree may have been dressed or stripped since it was read, so it is written out anew
	// instead of using the file's text.
	std::ostringstream written;
	root.print(written);
	std::string text = written.str();
	std::vector<float> box = NumbersOf(root.attribute("viewBox"));
	// The stream reads straight from the text without a copy, so the text must outlive it.
	SDL_RWops *stream = SDL_RWFromConstMem(text.data(), int(text.size()));
	SDL_Surface *read = IMG_LoadSVG_RW(stream);
	SDL_RWclose(stream);
	// RGBA32 means bytes in the order red, green, blue, alpha on every platform, as Premultiplied
	// expects.
	SDL_Surface *surface = read ? SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
	SDL_FreeSurface(read);
	// Catches both a failed read and a failed conversion.
	if (!surface)
		throw std::runtime_error(name + ": " + SDL_GetError());
	Picture picture;
	picture.name = name;
	picture.width = surface->w;
	picture.height = surface->h;
	picture.pixels.reserve(size_t(surface->w) * surface->h);
	// A row of the surface may be longer than its pixels, so each one is found by the pitch.
	for (int y = 0; y < surface->h; y++)
		for (int x = 0; x < surface->w; x++)
			picture.pixels.push_back(
				Premultiplied(static_cast<const uint8_t *>(surface->pixels) + size_t(y) * surface->pitch + x * 4));
	SDL_FreeSurface(surface);

	// Pixels to a drawn unit. A viewBox 160 wide that is drawn 320 wide gives 2, and on the board
	// 80 * 2 = 160 pixels to a world unit.
	float scale = picture.width / box[2];
	picture.pixelsPerUnit = UnitsIn(atlas) * scale;
	picture.isPressed = IsPressed(atlas);
	picture.pivotX = picture.width * 0.5f;
	picture.pivotY = picture.height * (1 - PivotDown(atlas));
	// Replaces the usual pivot. With a viewBox of "0 0 160 160" drawn at 320 pixels, "80 120"
	// gives pivotX 160 and pivotY 320 - 240 = 80.
	if (auto pivot = NumbersOf(root.attribute("data-pivot")); pivot.size() == 2) {
		picture.pivotX = (pivot[0] - box[0]) * scale;
		picture.pivotY = picture.height - (pivot[1] - box[1]) * scale;
	}
	// In the order left, bottom, right, top, given in drawn units and cut down to whole pixels.
	if (auto border = NumbersOf(root.attribute("data-border")); border.size() == 4)
		picture.border = {int(border[0] * scale), int(border[1] * scale), int(border[2] * scale),
						  int(border[3] * scale)};
	return picture;
}

// Adds the still picture of a drawing and, if they are asked for, its pieces.
void RenderWithPieces(pugi::xml_node root, const std::string &name, const std::string &atlas, bool withPieces,
					  std::vector<Picture> &pictures) {
	// All stripping is done on a copy, because the root is needed whole again for each piece.
	pugi::xml_document copy;
	KeepStill(copy.append_copy(root));
	std::vector<Piece> pieces = withPieces ? PiecesOf(root) : std::vector<Piece>();
	// Where the game shows the pieces, it shows the still picture only small.
	if (!pieces.empty())
		for (const char *side : {"width", "height"})
			copy.first_child().attribute(side) = (root.attribute(side).as_int() + 1) / 2;
	// With pieces, the still picture has half the size, rounded up: 255 becomes 128. The scale
	// below is therefore taken from what was rendered, not from the root.
	Picture still = Render(copy.first_child(), name, atlas);
	std::vector<float> box = NumbersOf(root.attribute("viewBox"));
	float scale = still.width / box[2];
	for (const Piece &piece : pieces) {
		// The joint in pixels of the still picture, from its lower left corner.
		float x = (piece.jointX - box[0]) * scale, y = still.height - (piece.jointY - box[1]) * scale;
		still.joints.push_back(
			{piece.name, (x - still.pivotX) / still.pixelsPerUnit, (y - still.pivotY) / still.pixelsPerUnit});
		// Such a piece leaves its joint in the list, but there is nothing to draw.
		if (!piece.hasShapes)
			continue;
		copy.reset();
		// Copied from the root, so the piece is rendered at full size and not at the halved one.
		KeepPiece(copy.append_copy(root), piece.name);
		Picture picture = Render(copy.first_child(), name + "." + piece.name, atlas);
		// A piece turns around its own joint. A joint at 40 in a still picture 128 wide lies at 80
		// in a piece 256 wide.
		picture.pivotX = x * picture.width / still.width;
		picture.pivotY = y * picture.height / still.height;
		picture.isPressed = false;
		pictures.push_back(picture.Trimmed());
	}
	// Comes after its pieces, since the loop has to fill in its joints first.
	pictures.push_back(std::move(still));
}

} // namespace

std::vector<Picture> Draw(const std::filesystem::path &file, const std::string &atlas, Mistakes &mistakes,
						  bool withPieces) {
	std::vector<Picture> pictures;
	Drawing drawing(file, mistakes);
	if (!drawing.check.Passed())
		return pictures;
	std::vector<std::string> forms = WordsOf(drawing.root.attribute("data-forms"));
	if (forms.empty())
		RenderWithPieces(drawing.root, file.stem(), atlas, withPieces, pictures);

	// Complaints of Dress are told of the breed's file, and they also stop the breed from passing.
	Complaint complain = [&](pugi::xml_node where, const std::string &what) {
		drawing.check.Mistake(where.offset_debug(), what);
	};
	for (const std::string &word : forms) {
		// "0:Egg" in Grubbet.svg takes forms/Egg.svg and makes "Grubbet_0". Without a colon, npos
		// + 1 wraps to 0 and the whole word is taken as the form, but the test below refuses it
		// anyway.
		size_t colon = word.find(':');
		std::filesystem::path formFile = file.parent_path() / kForms / (word.substr(colon + 1) + ".svg");
		if (colon == word.npos || !std::filesystem::exists(formFile)) {
			complain(drawing.root, "\"" + word + "\" is no ending with a form, like 0:Egg");
			continue;
		}
		std::string ending = word.substr(0, colon);
		// Read anew for each breed, because Dress changes the tree. A form with mistakes is
		// skipped by itself, and the next ones go on.
		Drawing form(formFile, mistakes);
		if (!form.check.Passed())
			continue;
		Dress(form.root, drawing.root, ending, complain);
		// Also true after an earlier bad word: the next good form is still dressed, for its
		// complaints, but not rendered.
		if (!drawing.check.Passed())
			break;
		RenderWithPieces(form.root, file.stem().string() + "_" + ending, atlas, withPieces, pictures);
	}
	return pictures;
}

std::vector<Picture> DrawAll(const std::filesystem::path &folder, const std::string &atlas, Mistakes &mistakes,
							 bool withPieces) {
	std::vector<std::filesystem::path> files = FilesIn(folder, ".svg");
	// Forms are drawn only through the breeds that name them.
	std::erase_if(files, [](const auto &file) { return file.parent_path().filename() == kForms; });
	if (files.empty())
		mistakes.Add({folder.string()}, "there are no drawings");
	// Each call fills only the slot of its own file, so the pictures keep the order of the files
	// whichever is done first.
	std::vector<std::vector<Picture>> drawn(files.size());
	Together(files.size(), [&](size_t i) { drawn[i] = Draw(files[i], atlas, mistakes, withPieces); });
	std::vector<Picture> pictures;
	for (auto &some : drawn)
		std::ranges::move(some, std::back_inserter(pictures));
	return pictures;
}
