#pragma once

#include "foundation/collections/UberDictionary.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class TextResource;
}

// One element of an XML text: its name, attributes and text, and the elements inside by their names.
class XmlDataItem {
public:
	XmlDataItem() = default;
	XmlDataItem(const XmlDataItem &) = delete;
	XmlDataItem &operator=(const XmlDataItem &) = delete;

	// The first element inside with that name, or none.
	engine::Def<const XmlDataItem> GetFirstElementWithName(std::string_view tag) const;
	std::string GetTextFromFirstElementWithName(std::string_view tag) const;
	// Throws an Exception for a text that is no whole number; so does AttributeInt32.
	int GetTextAsIntFromFirstElementWithName(std::string_view tag) const;
	// The attribute's text, which is empty when there is no such attribute.
	const std::string &Attribute(std::string_view name) const { return Attributes[name]; }
	// The attribute as a number, which is 0 when there is no such attribute.
	int AttributeInt32(std::string_view name) const;

	engine::Def<const XmlDataItem> Parent;
	std::string Name;
	std::string Text;
	UberDictionary<std::string, std::string> Attributes{"Attributes", "XmlDataItem"};
	// The elements inside, by name and then in the order of the text. No list is empty.
	UberDictionary<std::string, std::vector<std::unique_ptr<XmlDataItem>>> DataItems{"DataItems", "XmlDataItem"};
};

// An XML text resource as a tree below a nameless root.
class LoadedXmlData {
public:
	// The text that stands for the path now. It is another one once its bundle was loaded anew.
	static engine::Ref<engine::TextResource> Find(std::string_view resourcePath);
	// Throws an Exception with the line for a text that is no XML.
	explicit LoadedXmlData(std::string_view resourcePath);

	const XmlDataItem &Data() const { return mData; }

	// Set when there is no such resource.
	bool HadLoadError = false;

private:
	XmlDataItem mData;
};
