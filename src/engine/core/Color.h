/*
 * A plain value type for colours, usable at compile time; products and channels are left
 * unclamped.
 */
#pragma once

namespace engine {

// A colour with channels from 0 to 1.
struct Color {
	float r = 1;
	float g = 1;
	float b = 1;
	float a = 1;

	friend constexpr bool operator==(const Color &, const Color &) = default;
	constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
	constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

	// Reads a colour from 0xRRGGBB.
	static constexpr Color FromHex(unsigned rgb, float alpha = 1) {
		// 0xFF8000 gives r = 1, g = 128 / 255 and b = 0.
		return {((rgb >> 16) & 255) / 255.0f, ((rgb >> 8) & 255) / 255.0f, (rgb & 255) / 255.0f, alpha};
	}
};

constexpr Color Lerp(Color a, Color b, float t) {
	// Past either end the result stays at a or b.
	t = t < 0 ? 0 : t > 1 ? 1 : t;
	return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

} // namespace engine
