#pragma once

#include "engine/text/EnumNames.h"

// What the camera does in each frame.
enum class CameraStateID {
	Idle,
	PreDragBuffer,
	Drag,
	DragResidual,
	GlideToFollowTarget,
	Follow,
	JumpToObject,
	JumpToPosition,
	GlideToPosition
};
ENUM_NAMES(CameraStateID, Idle, PreDragBuffer, Drag, DragResidual, GlideToFollowTarget, Follow, JumpToObject,
		   JumpToPosition, GlideToPosition)
