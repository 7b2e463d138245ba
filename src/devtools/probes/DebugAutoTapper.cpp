/*
 * Finds the DrawnObject on its own object at the start and taps it in each update while On is set.
 * If there is none, it reports an error and destroys itself.
 */
#include "devtools/probes/DebugAutoTapper.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "foundation/Reports.h"

void DebugAutoTapper::Start() {
	m_drawnObject = Get<DrawnObject>();
	if (m_drawnObject)
		return;
	Globals::ReportError(
		"The DebugAutoTapper needs to be added to an object that has a DrawnObject component, since it "
		"calls into the Tap() method on it.");
	engine::Destroy(this);
}

void DebugAutoTapper::Update() {
	if (On && m_drawnObject)
		m_drawnObject->Tapped();
}

void DebugAutoTapper::Describe(engine::Description<DebugAutoTapper> &d) {
	d.Field("On", &DebugAutoTapper::On);
}
REGISTER_COMPONENT(DebugAutoTapper)
