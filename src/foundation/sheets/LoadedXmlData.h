#pragma once

#include "foundation/collections/UberDictionary.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// One element of an XML text: its name, attributes and text, and the elements inside by their names.
class XmlDataItem {
public:
	XmlDataItem() = default;
	XmlDataItem(const XmlDataItem &) = delete;
	XmlDataItem &operator=(const XmlDataItem &) = delete;

	// None when there is no such element.
	engine::Def<const XmlDataItem> GetFirstElementWithName(std::string_view tag) const;
	std::string GetTextFromFirstElementWithName(std::string_view tag) const;
	// Throws an Exception for a text that is no whole number; so does AttributeInt32.
	int GetTextAsIntFromFirstElementWithName(std::string_view tag) const;
	// Empty when there is none.
	const std::string &Attribute(std::string_view name) const { return Attributes[name]; }
	// 0 when there is none.
	int AttributeInt32(std::string_view name) const;

	engine::Def<const XmlDataItem> Parent;
	std::string Name;
	std::string Text;
	UberDictionary<std::string, std::string> Attributes{"Attributes", "XmlDataItem"};
	// In the order of the text; no list is empty.
	UberDictionary<std::string, std::vector<std::unique_ptr<XmlDataItem>>> DataItems{"DataItems", "XmlDataItem"};
};

// An XML text resource as a tree below a nameless root.
class LoadedXmlData {
public:
	// Throws an Exception with the line for a text that is no XML.
	explicit LoadedXmlData(std::string_view resourcePath);

	const XmlDataItem &Data() const { return mData; }

	// Set when there is no such resource.
	bool HadLoadError = false;

private:
	XmlDataItem mData;
};
