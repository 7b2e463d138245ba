#pragma once

#include <exception>
#include <string>

#include "engine/log/StackTrace.h"

namespace engine {

// The base of the game's own exceptions. It remembers where it was made.
class Exception : public std::exception {
public:
	// Inlined, so that the stack begins with whoever made it.
	[[gnu::always_inline]] explicit Exception(std::string message)
		: m_message(std::move(message)), m_stack(StackTrace::Here()) {}

	const char *what() const noexcept override { return m_message.c_str(); }
	const StackTrace &Stack() const { return m_stack; }

private:
	std::string m_message;
	StackTrace m_stack;
};

// The plain name of an exception's type, without namespaces.
std::string ExceptionName(const std::exception &exception);

} // namespace engine
