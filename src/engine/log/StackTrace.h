#pragma once

#include <cstddef>
#include <string>

namespace engine {

// Where the program stood. Taking it is cheap; the names are looked up only when the text is asked for.
class StackTrace {
public:
	// Makes an empty trace.
	StackTrace() = default;
	// Begins with the function that calls this.
	static StackTrace Here();

	// The names of the functions, one a line, the innermost first.
	std::string Text() const;
	bool IsEmpty() const { return m_count == 0; }

private:
	static constexpr int MAX_FRAMES = 48;

	void *m_frames[MAX_FRAMES];
	int m_count = 0;
};

} // namespace engine
