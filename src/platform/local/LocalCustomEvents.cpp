#include "foundation/NotBuilt.h"
#include "platform/CustomEvents.h"

CustomEvents::Result CustomEvents::Send(std::string_view, const Parameters &) {
	NotBuilt("analytics");
	return Result::Ok;
}
