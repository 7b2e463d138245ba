/*
 * Puts a message's text together once, at construction; both constructors lead to
 * BuildDisplayMessage.
 */
#include "devtools/DevMessage.h"

#include "foundation/Reports.h"

DevMessage::DevMessage(std::string_view message, bool showTrace)
	: m_message(BuildDisplayMessage(nullptr, message, showTrace)) {}

DevMessage::DevMessage(const std::exception &exception, std::string_view message, bool showTrace)
	: m_message(BuildDisplayMessage(&exception, message, showTrace)) {}

std::string DevMessage::BuildDisplayMessage(const std::exception *exception, std::string_view message, bool showTrace) {
	std::string text(message);
	// With the exception "Bad row" and the message "Loading", this gives "Exception: Bad row", an
	// empty line, then "Loading". Without a message the exception's words stand alone.
	if (exception)
		text = text.empty() ? exception->what() : "Exception: " + std::string(exception->what()) + "\n\n" + text;
	return showTrace ? text + Globals::GetStackTrace() : text;
}
