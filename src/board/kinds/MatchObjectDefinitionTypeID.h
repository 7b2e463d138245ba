#pragma once

// Which loader a definition comes from.
enum class MatchObjectDefinitionTypeID { Base, Monster, Enemy };
