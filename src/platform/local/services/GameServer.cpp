#include "platform/local/LocalService.h"

namespace {
const LocalService::Entry GAME_SERVER({.name = "game_server"});
}
