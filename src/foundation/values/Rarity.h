#pragma once

#include "engine/core/Color.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/ids/RarityID.h"

#include <string>

namespace engine {
class Label;
}

// How a rarity reads and looks. A kind whose rarity no row describes holds none.
class Rarity {
public:
	static constexpr engine::Color Color_RareGray{0.867f, 0.867f, 0.867f, 1};
	static constexpr engine::Color Color_RareGreen{0.486f, 1, 0.745f, 1};
	static constexpr engine::Color Color_RareBlue{0.09f, 0, 1, 1};
	static constexpr engine::Color Color_RareOrange{1, 0.473f, 0, 1};
	static constexpr engine::Color Color_RareYellow{1, 0.89f, 0, 1};
	static constexpr engine::Color Color_RarePink{1, 0.375f, 0.79f, 1};
	static constexpr engine::Color Color_RareWhiteBG{0.863f, 0.863f, 0.863f, 0.557f};
	static constexpr engine::Color Color_RareBlackBG{0, 0, 0, 0.554f};

	// From Common to Mythical; the other ids have no row.
	static const UberDictionary<RarityID, engine::Def<const Rarity>> &Rarities();

	// Whether a kind with this rarity is rarer than common. Kinds without a rarity are not.
	static bool IsRare(engine::Def<const Rarity> rarity) { return rarity && rarity->Rareness > RarityID::Common; }

	Rarity(RarityID id, std::string locKey, engine::Color textColor, engine::Color textShadowColor)
		: Rareness(id), m_locKey_Name(std::move(locKey)), TextColor(textColor), TextShadowColor(textShadowColor) {}

	std::string Name() const;
	void FormatRarityLabel(engine::Ref<engine::Label> label) const;
	void FormatRarityLabel(engine::Ref<engine::Label> label, const std::string &text) const;

	auto operator<=>(const Rarity &other) const { return Rareness <=> other.Rareness; }
	bool operator==(const Rarity &other) const { return Rareness == other.Rareness; }

	RarityID Rareness;
	std::string m_locKey_Name;
	engine::Color TextColor;
	engine::Color TextShadowColor;
};
