#pragma once

// The switches that stop all saving.
namespace SaveLoad {

// Saving is off until the loading screen's first frame.
inline bool GameRecompiled_SAVE_DISABLED = true;
inline bool DISABLE_SAVE_FOR_SAVE_DELETION = false;
inline bool SAVE_DISABLED() {
	return GameRecompiled_SAVE_DISABLED || DISABLE_SAVE_FOR_SAVE_DELETION;
}

} // namespace SaveLoad
