/*
 * Holds a finished text for developers, put together when the object is made, so nothing of the
 * exception is kept.
 */
#pragma once

#include <exception>
#include <string>
#include <string_view>

// A message for the developers' box on the screen.
class DevMessage {
public:
	explicit DevMessage(std::string_view message, bool showTrace = false);
	explicit DevMessage(const std::exception &exception, std::string_view message = {}, bool showTrace = true);

	const std::string &Message() const { return m_message; }
	// Compares the whole text, a stack trace included.
	bool operator==(const DevMessage &) const = default;

	static std::string BuildDisplayMessage(const std::exception *exception, std::string_view message, bool showTrace);

private:
	std::string m_message;
};
