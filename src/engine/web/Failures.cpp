/*
 * Builds one warning from service, request and reason; the reason isn't cut here.
 */
#include "engine/web/Failures.h"

#include "engine/log/Log.h"
#include "engine/text/Format.h"

void engine::Web::LogFailure(std::string_view service, std::string_view request, std::string_view reason) {
	Log::Warning(Format("[{0}] {1} brought nothing: {2}", service, request, reason));
}
