#include "ads_crm/crm/HwHelpshiftDelegate.h"

#include "engine/core/Description.h"
#include "foundation/NotBuilt.h"

void HwHelpshiftDelegate::Describe(engine::Description<HwHelpshiftDelegate> &d) {
	NotBuilt("offers"); // No help desk calls, and only the map's scene holds a delegate.
}
REGISTER_COMPONENT(HwHelpshiftDelegate)
