// The time service: it tells the time by the services' clock.

#include "platform/local/LocalService.h"

using namespace LocalService;

namespace {

Reply TellTime(Call &call) {
	return Json{{"status", "ok"}, {"responseTimestamp", call.now}};
}

const Entry TIME({.name = "time", .routes = {{"GET", "/", TellTime}}});

} // namespace
