/*
 * Holds the one shared key that is a std::string object.
 */
#include "foundation/QDConsts.h"

const std::string QDConsts::AUTO_SAVE_INTERVAL_FIELD = "autoSaveInterval";
