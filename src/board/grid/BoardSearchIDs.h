#pragma once

#include "engine/text/EnumNames.h"

// Whether a search gathers every candidate in reach, or stops at the first ring that has one.
enum class CellProximitySearchTypeID { RandomFromAll, PreferCloser };
ENUM_NAMES(CellProximitySearchTypeID, RandomFromAll, PreferCloser)

// Whether it prefers places that share a row or a column with its start.
enum class CellAdjacencySearchTypeID { PreferAdjacent, AllowAll };

// Which faults of a footprint are reported.
enum class OOBErrorTypeID { SuppressErrors, ShowIfLowerLeftAnchorIsOOB, ShowIfAnyOOB, ShowIfOverNullCell };

// Whether dead cells count that are healed already and only wait to live again.
enum class DeadCellSearchID { Any, NeedsHealing };
