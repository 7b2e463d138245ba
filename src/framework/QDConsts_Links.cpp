// Addresses that differ from one deployment to the next.
#include "foundation/QDConsts.h"
#include "platform/Deployment.h"

std::string QDConsts::GOOGLE_PLAY_LINK() {
	return Deployment::Get().store_page;
}
