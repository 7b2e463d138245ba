#pragma once

#include "engine/text/EnumNames.h"

// Whether an object flies to its new place or is put there.
enum class ObjectPlacementMoveTypeID { Swoop, Jump };
ENUM_NAMES(ObjectPlacementMoveTypeID, Swoop, Jump)

// Whether an object is drawn.
enum class VisibilityID { Visible, Invisible };
ENUM_NAMES(VisibilityID, Visible, Invisible)

// What becomes of the sort orders of pictures that change their layer together.
enum class SortOrderTransferTypeID { LeaveAlone, RemapTo1AsMinimum, CollapseToZ };
ENUM_NAMES(SortOrderTransferTypeID, LeaveAlone, RemapTo1AsMinimum, CollapseToZ)

// Whether a material is the one that many objects share, or a renderer's own copy.
enum class MaterialTypeID { SharedMaterial, InstancedMaterial };
ENUM_NAMES(MaterialTypeID, SharedMaterial, InstancedMaterial)
