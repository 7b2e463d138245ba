#pragma once

#include "foundation/NotBuilt.h"

// The way to the help desk.
namespace HwHelpshiftUtils {

inline void ShowHelpshift() {
	NotBuilt("offers");
}

} // namespace HwHelpshiftUtils
