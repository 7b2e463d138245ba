// Writes down the names that the code has and content may use, for the check of the content: one to a line, its kind
// first. The list changes only when a name does, so that other changes of code make no content anew.
#include "board/behaviours/HookNames.h"
#include "board/kinds/CategoryID.h"
#include "creatures/dragons/MonsterTypeID.h"
#include "foundation/ids/CurrencyID.h"
#include "foundation/ids/FogGroupID.h"
#include "foundation/ids/RarityID.h"
#include "level/goals/GameActionTypeID.h"
#include "level/goals/GoalChainID.h"
#include "level/maps/MapTileLayerID.h"
#include "ui/sound/SoundNames.h"
#include "ui/text/ShoutCategoryID.h"
#include "ui/tips/HelpArrowTypeID.h"
#include "world/cinematics/CinematicTimingID.h"

#include <fstream>
#include <iostream>
#include <sstream>

namespace {

void List(std::ostream &out, const char *name, const engine::EnumTable &table) {
	for (size_t i = 0; i < table.Names().size(); ++i)
		out << "enum " << name << ' ' << table.Names()[i] << ' ' << table.Values()[i] << '\n';
}

} // namespace

int main(int count, char **arguments) {
	if (count != 2) {
		std::cerr << "code_names FILE\n";
		return 2;
	}
	std::ostringstream out;
#define LIST(Type) List(out, #Type, EnumTableOf(Type()));
	LIST(RarityID)
	LIST(CategoryID)
	LIST(CurrencyID)
	LIST(MonsterTypeID)
	LIST(FogGroupID)
	LIST(GameActionTypeID)
	LIST(GoalChainID)
	LIST(MapTileLayerID)
	LIST(ShoutCategoryID)
	LIST(HelpArrowTypeID)
	LIST(CinematicTimingID)
#define HOOK(name) out << "hook created " #name "\n";
	CREATED_HOOKS(HOOK)
#undef HOOK
#define HOOK(name) out << "hook destroyed " #name "\n";
	DESTROYED_HOOKS(HOOK)
#undef HOOK
#define HOOK(name) out << "hook tap " #name "\n";
	TAP_HOOKS(HOOK)
#define CLIP(name) out << "clip " #name "\n";
	SOUND_CLIPS(CLIP)
#define BUNDLE(name) out << "bundle " #name "\n";
	SOUND_BUNDLES(BUNDLE)

	std::ifstream before(arguments[1]);
	if (std::string(std::istreambuf_iterator<char>(before), {}) == out.str())
		return 0;
	std::ofstream file(arguments[1]);
	file << out.str();
	return file.flush() ? 0 : 1;
}
