#pragma once

namespace engine {

// What fades by itself, and lends its alpha to the clipped renderers below it: widgets and their panels.
class Fading {
public:
	// The alpha of this and of all that fades above it, multiplied.
	virtual float FinalAlpha() const = 0;

protected:
	~Fading() = default;
};

} // namespace engine
