/*
 * Keeps a bar floating over a scene object and lets a callback fill it. Init places the bar and
 * finds its slider and label; from then on Update hands both to the callback and LateUpdate moves
 * the bar, each after a check that bar and slider still exist. A meter ends through Detach, which
 * also clears the owner's reference to it. AttachProgressBar and DetachProgressBar give a
 * DrawnObject its meter and take it away.
 */
#include "board/meters/Component_ProgressMeter.h"

#include "board/behaviours/InWorldUI.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"

using engine::Ref;

void Component_ProgressMeter::Init(Ref<engine::SceneObject> relativeTo, const std::string &barPrefabName,
								   float verticalDisplacement, bool searchForLabel) {
	Init(relativeTo, engine::Instantiate(PrefabDB::GetPrefab(barPrefabName)), verticalDisplacement, searchForLabel);
}

void Component_ProgressMeter::Init(Ref<engine::SceneObject> relativeTo, Ref<engine::SceneObject> progressBar,
								   float verticalDisplacement, bool searchForLabel) {
	ProgressBar = progressBar;
	m_positionRelativeTo = relativeTo;
	m_verticalDisplacement = verticalDisplacement;
	// On failure the slider stays unset, so the next Update detaches the meter.
	if (!InWorldUI::Attach(ProgressBar))
		return;
	ProgressBar->SetActive(true);
	ProgressBarSlider = ProgressBar->GetBelow<engine::Slider>(true);
	if (searchForLabel)
		OptionalLabel = ProgressBar->GetBelow<engine::Label>(true);
	UpdatePosition();
}

Ref<Component_ProgressMeter> Component_ProgressMeter::CallOnUpdate(UpdateCallback callback) {
	_callback = callback;
	return this;
}

// Whoever lent the bar may have taken it away; then the meter has no more to do.
bool Component_ProgressMeter::TryRemoveWithoutBar() {
	if (ProgressBar && ProgressBarSlider)
		return false;
	Detach();
	return true;
}

void Component_ProgressMeter::Update() {
	if (!TryRemoveWithoutBar())
		_callback(ProgressBarSlider, OptionalLabel);
}

// The bar follows after all objects have moved.
void Component_ProgressMeter::LateUpdate() {
	if (!TryRemoveWithoutBar())
		UpdatePosition();
}

// An object at y 2 with a displacement of 0.5 puts the bar at y 2.8, and 1 lower in z. Once the
// object is gone the bar stays where it was.
void Component_ProgressMeter::UpdatePosition() {
	constexpr float ABOVE = 0.3f;
	if (!m_positionRelativeTo)
		return;
	engine::Vec3 place =
		m_positionRelativeTo->Position() + engine::Vec3(0, m_verticalDisplacement + ABOVE, k_meterZAddition);
	if (place == m_lastPosition)
		return;
	ProgressBar->SetPosition(place);
	m_lastPosition = place;
}

void Component_ProgressMeter::DetachProgressBar() {
	// The bar has to go first, since Detach drops the reference to it.
	engine::Destroy(ProgressBar);
	Detach();
}

void Component_ProgressMeter::Detach() {
	ProgressBar = nullptr;
	// The owner may hold another meter by now, whose reference and timeout must stay. A meter on
	// something other than a DrawnObject finds no owner.
	if (Ref<DrawnObject> owner = Get<DrawnObject>(); owner && owner->m_meter == this) {
		owner->m_meter = nullptr;
		owner->m_meterTimeout.reset();
	}
	engine::Destroy(this);
}

// A template has nothing to set in it.
void Component_ProgressMeter::Describe(engine::Description<Component_ProgressMeter> &d) {}
REGISTER_COMPONENT(Component_ProgressMeter)

// The board object's own meter

Ref<Component_ProgressMeter> DrawnObject::AttachProgressBar(const std::string &barPrefabName,
															bool searchForLabelToUpdate, float verticalOffset,
															Ref<engine::SceneObject> overrideRelativePosition) {
	// One that was detached in this frame is still there, but without its bar.
	for (Ref<Component_ProgressMeter> present : Object()->GetAll<Component_ProgressMeter>()) {
		if (!present->ProgressBar)
			continue;
		// The present meter is kept and returned, and no second bar is made.
		m_meter = present;
		Globals::ReportError("Trying to attach a new progress meter in DrawnObject " + Name() +
							 " but there already is one!");
		return m_meter;
	}
	m_meter = Object()->Add<Component_ProgressMeter>();
	// With a top 1.2 above the root and an offset of 0.1 the displacement is 1.3, to which
	// UpdatePosition adds its 0.3.
	m_meter->Init(overrideRelativePosition ? overrideRelativePosition : m_root, barPrefabName,
				  m_originalHeightOffsetToTop + verticalOffset, searchForLabelToUpdate);
	return m_meter;
}

void DrawnObject::DetachProgressBar() {
	if (m_meter)
		m_meter->DetachProgressBar();
	m_meterTimeout.reset();
}
