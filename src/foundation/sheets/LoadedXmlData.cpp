/*
 * Parses an XML text resource and copies it into a tree of elements that stands apart from the
 * parser, with the elements inside grouped by name. Resources that can't be found are reported and
 * leave an empty root, while malformed XML throws with the line of the mistake. The readers then
 * look up elements and attributes by name and turn their texts into whole numbers on demand.
 */
#include "foundation/sheets/LoadedXmlData.h"

#include "engine/core/Exception.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "foundation/Reports.h"
#include "foundation/assets/TextAsset.h"

#include <pugixml.hpp>

#include <algorithm>

namespace {

// Building and forgetting an element goes one call deeper for each level of it. No map of ours has more than five.
constexpr int MAX_DEPTH = 200;

// A text that is no XML, or a number in it that is none.
class XmlError : public engine::Exception {
public:
	using Exception::Exception;
};

int ToInt(const std::string &text, std::string_view where) {
	std::optional<int> number = engine::ParseInt(text);
	if (!number)
		throw XmlError("\"" + text + "\" in " + std::string(where) + " is no whole number");
	return *number;
}

void Build(XmlDataItem &item, const pugi::xml_node &node, int depth = 0) {
	if (depth > MAX_DEPTH)
		throw XmlError("the XML text is nested too deeply");
	for (pugi::xml_attribute attribute : node.attributes())
		item.Attributes.Add(attribute.name(), attribute.value());
	for (pugi::xml_node inner : node.children()) {
		// With the parse options used below, comments and CDATA sections never reach the tree, so
		// what isn't text is an element. The last piece of text wins: "<a>x<b/>y</a>" leaves "y".
		if (inner.type() == pugi::node_pcdata) {
			item.Text = inner.value();
			continue;
		}
		auto &sameName = item.DataItems.GetOrAdd(inner.name());
		// Each element has its own allocation, so the Parent pointers of its children hold when
		// the list grows.
		XmlDataItem &child = *sameName.emplace_back(std::make_unique<XmlDataItem>());
		child.Parent = &item;
		child.Name = inner.name();
		Build(child, inner, depth + 1);
	}
}

} // namespace

engine::Def<const XmlDataItem> XmlDataItem::GetFirstElementWithName(std::string_view tag) const {
	auto *items = DataItems.TryGetValue(tag);
	// Taking the front needs no check, because Build makes a list only to put an element into it
	// at once.
	return items ? items->front().get() : nullptr;
}

std::string XmlDataItem::GetTextFromFirstElementWithName(std::string_view tag) const {
	engine::Def<const XmlDataItem> item = GetFirstElementWithName(tag);
	return item ? item->Text : "";
}

int XmlDataItem::GetTextAsIntFromFirstElementWithName(std::string_view tag) const {
	// A missing element isn't turned into 0, as a missing attribute is in AttributeInt32; its
	// empty text goes to ToInt like any other.
	return ToInt(GetTextFromFirstElementWithName(tag), tag);
}

int XmlDataItem::AttributeInt32(std::string_view name) const {
	const std::string *value = Attributes.TryGetValue(name);
	return value ? ToInt(*value, name) : 0;
}

engine::Ref<engine::TextResource> LoadedXmlData::Find(std::string_view resourcePath) {
	// Bundles know maps without their folder.
	return TextAsset::Find(engine::Replace(resourcePath, "Levels/", ""), resourcePath);
}

LoadedXmlData::LoadedXmlData(std::string_view resourcePath) {
	auto asset = Find(resourcePath);
	if (!asset) {
		Globals::ReportError("Could not find resource with name: " + std::string(resourcePath));
		HadLoadError = true;
		return;
	}
	const std::string &text = asset->text;
	pugi::xml_document document;
	pugi::xml_parse_result result =
		document.load_buffer(text.data(), text.size(),
							 pugi::parse_escapes | pugi::parse_eol | pugi::parse_wconv_attribute, pugi::encoding_utf8);
	if (!result) {
		auto end = text.begin() + std::min(result.offset, ptrdiff_t(text.size()));
		std::string line = engine::ToText(std::count(text.begin(), end, '\n') + 1);
		throw XmlError(std::string(resourcePath) + ", line " + line + ": " + result.description());
	}
	Build(mData, document);
}
