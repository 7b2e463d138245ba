/*
 * Keeps a material's properties by name and reads materials from text. Set writes to the list of
 * properties and also to plain fields for the three colour properties, which drawing reads without
 * a search. ReadMaterial goes through Set as well, so both stay in step, and Copy has to carry
 * both over.
 */
#include "engine/graphics/Material.h"

#include "engine/core/Exception.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"

#include <algorithm>

namespace engine {

// The copy has the same name. Fields are listed by hand, so a new one must be added here or copies
// lose it.
std::unique_ptr<Material> Material::Copy() const {
	auto copy = std::make_unique<Material>(Name());
	copy->textureOffset = textureOffset;
	copy->textureScale = textureScale;
	copy->additive = additive;
	copy->m_properties = m_properties;
	copy->m_queue = m_queue;
	copy->m_hue = m_hue;
	copy->m_saturation = m_saturation;
	copy->m_value = m_value;
	return copy;
}

Ref<Material> Material::Default() {
	static Material material("Default");
	return &material;
}

bool Material::Has(std::string_view property) const {
	return std::any_of(m_properties.begin(), m_properties.end(), [&](const Property &p) { return p.name == property; });
}

float Material::Get(std::string_view property) const {
	for (const Property &known : m_properties)
		if (known.name == property)
			return known.value;
	// A property never set gives 0 here even where its field has another default:
	// Get("_Saturation") is 0 while Saturation() is 1.
	return 0;
}

void Material::Set(std::string_view property, float value) {
	auto known =
		std::find_if(m_properties.begin(), m_properties.end(), [&](const Property &p) { return p.name == property; });
	if (known != m_properties.end())
		known->value = value;
	else
		m_properties.push_back({std::string(property), value});
	// Other names are kept in the list but change nothing in how colours are drawn.
	if (property == "_Hue")
		m_hue = value;
	else if (property == "_Saturation")
		m_saturation = value;
	else if (property == "_Value")
		m_value = value;
}

namespace {

// What sprites are drawn by.
constexpr std::string_view PROPERTIES[] = {"_Hue", "_Saturation", "_Value"};

// One property a line, such as `_Hue: 120`; `queue` and `additive` may be among them.
std::unique_ptr<Resource> ReadMaterial(const std::string &name, const std::string &text) {
	auto material = std::make_unique<Material>(name);
	for (std::string_view line : Split(text, '\n')) {
		line = Trim(line);
		if (line.empty() || line[0] == '#')
			continue;
		size_t colon = line.find(':');
		std::string_view property = Trim(line.substr(0, colon));
		// A line without a colon has no value and ends in the error below, just as "_Hue: blue"
		// does.
		std::optional<float> value = colon == line.npos ? std::nullopt : ParseFloat(line.substr(colon + 1));
		if (!value)
			throw Exception("\"" + std::string(line) + "\" is no property with a number");
		// Fractions are cut off, so 3001.9 gives queue 3001. Unlike Set, the reader refuses
		// unknown names, so a misspelt one is noticed.
		if (property == "queue")
			material->SetQueue(int(*value));
		else if (property == "additive")
			material->additive = *value != 0;
		else if (std::ranges::find(PROPERTIES, property) != std::end(PROPERTIES))
			material->Set(property, *value);
		else
			throw Exception("a material has no \"" + std::string(property) + "\"");
	}
	return material;
}

// Runs before main and makes the loader known. The inner function holds its own copies of name and
// text, for it is called only after the loader has returned; a faulty text throws then.
[[maybe_unused]] const bool s_known = [] {
	Resources::SetLoader("material", [](std::string name, std::string text) -> ResourceMaker {
		return [=] { return ReadMaterial(name, text); };
	});
	return true;
}();

} // namespace

} // namespace engine
