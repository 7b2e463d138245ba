#pragma once

#include "engine/text/Json.h"

// The way to the help desk.
namespace HwHelpshiftUtils {

// Opens its questions and answers, from where the player can also write.
void ShowHelpshift();
// What the help desk is told of the player, as a JSON object.
engine::Json GetMetadataMap();

} // namespace HwHelpshiftUtils
