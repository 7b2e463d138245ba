#pragma once

#include "board/object/ObjectMovementStateID.h"
#include "engine/core/Ref.h"
#include "engine/core/Vector.h"
#include "foundation/values/Timer.h"

class DrawnObject;

// Turns what the first finger does into selections, taps, drags and drops of board objects. It decides who is selected
// and what the finger means; the objects themselves know what to do then.
class MasterObjectMover {
public:
	static constexpr float k_screenInchesToInitiateObjectDrag = 0.1f;
	static constexpr float k_suppressSelectWithinPercentOfScreenEdge = 0.035f;
	static constexpr bool k_useOffsetMousePosition = true;
	static inline bool AllowTapTapToSwapObjects = false;
	static inline bool MouseDownOnNewObjectAlwaysSelectsNewObject = true;

	static MasterObjectMover &Instance();

	void LateUpdate_Custom();
	void SceneChangeCleanup();
	void DeselectActiveObject(bool calledFromDrawnObjectDeselect);
	void DeselectIfActiveObject(engine::Ref<DrawnObject> toDeselect, bool calledFromDrawnObjectDeselect);

	static bool HasSelectedObjectAndClickOnDifferentObject();
	// False once a dialog has taken the touch over. The object then stays where it is until that is gone and the finger
	// has lifted.
	static bool IsDraggingObject();
	static bool MainActionDownInsideSelectionArea();
	static bool MainActionResidesInsideSelectionArea();
	// The finger, moved by where the object was taken hold of.
	int OffsetMouseX() const;
	int OffsetMouseY() const;

	ObjectMovementStateID State = ObjectMovementStateID::None;
	engine::Ref<DrawnObject> m_activeObject;
	engine::Ref<DrawnObject> m_previousObject;

private:
	// What the finger means in each state. "Down" is the main action.
	void HandleState();
	void NothingSelected();
	void MouseDown();
	void NoMouseDown();
	void ReclickOnSameObject();
	void ReclickOnNothingSelectable();
	void ReclickOnNewSelectableObject();
	void ReclickOnNonMonster();
	void Dragging();
	void Drop();

	static bool IsBoardCovered();
	bool IsTouchTakenOver() const;
	void EndTouch();
	// Whether the selected object is still there to be moved. If not, nothing is selected any more.
	bool VerifyActiveObject();
	bool TrySelectObject(engine::Ref<DrawnObject> target);
	void RecordClickPointAndOffset();
	bool MovedFarEnoughToDrag() const;
	void TryStartDrag();
	void TapActiveObject(bool mayBeSecondTap);
	bool CheckForDoubleTap();
	void ResetTaps();
	// After a camera drag or a pinch the finger's release is no tap.
	bool KeptSelectionAfterCameraDrag();
	void TapToMove();
	void DeselectAndReset();
	void TouchDeadLand();
	// Where the dragged object belongs, in the world.
	engine::Vec2 DragPoint() const;

	Timer m_tapTimer{0.6f};
	// Where the finger went down, in pixels.
	engine::Vec2 m_originalClickPoint;
	engine::Vec2 m_originalClickPointOffsetFromRoot;
	int m_numTaps = 0;
	bool m_playerRecentlyDraggedOrScaled = false;
	bool m_ignoringInputUntilMouseUp = false;
};
