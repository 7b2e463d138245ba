#pragma once

// Whether an object flies to its new place or is put there.
enum class ObjectPlacementMoveTypeID { Swoop, Jump };

// Whether an object is drawn.
enum class VisibilityID { Visible, Invisible };

// What becomes of the sort orders of pictures that change their layer together.
enum class SortOrderTransferTypeID { LeaveAlone, RemapTo1AsMinimum, CollapseToZ };

// Whether a material is the one that many objects share, or a renderer's own copy.
enum class MaterialTypeID { SharedMaterial, InstancedMaterial };
