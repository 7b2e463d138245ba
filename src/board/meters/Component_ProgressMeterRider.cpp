/*
 * Binds two label references to the field names under which a template sets them; the component
 * itself does nothing with them in any frame.
 */
#include "board/meters/Component_ProgressMeterRider.h"

#include "engine/core/Description.h"
#include "engine/widgets/Label.h"

void Component_ProgressMeterRider::Describe(engine::Description<Component_ProgressMeterRider> &d) {
	d.Field("OptionalLabel_1", &Component_ProgressMeterRider::OptionalLabel_1);
	d.Field("OptionalLabel_2", &Component_ProgressMeterRider::OptionalLabel_2);
}
REGISTER_COMPONENT(Component_ProgressMeterRider)
