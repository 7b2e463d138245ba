/*
 * Takes the store link from the deployment settings at each call.
 */
#include "app/QDConsts.h"

#include "platform/Deployment.h"

std::string QDConsts::GOOGLE_PLAY_LINK() {
	return Deployment::Get().store_page;
}
