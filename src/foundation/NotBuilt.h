#pragma once

// Marks a stand-in, or a call that is left out, with a word for the feature that it waits for. It does nothing and
// reports nothing: whoever builds the feature searches for its word and takes the marks away. A comment beside
// a mark says what belongs in its place.
constexpr void NotBuilt(const char *feature) {}
