/*
 * Holds no logic of its own: it registers the component and describes its three references by
 * name, but not isShattering.
 */
#include "economy/bundles/ProgressionDupe.h"

#include "engine/core/Description.h"
#include "engine/graphics/SpriteRenderer.h"

void ProgressionDupe::Describe(engine::Description<ProgressionDupe> &d) {
	d.Field("glass", &ProgressionDupe::glass);
	d.Field("cracks", &ProgressionDupe::cracks);
	d.Field("explosionParent", &ProgressionDupe::explosionParent);
}
REGISTER_COMPONENT(ProgressionDupe)
