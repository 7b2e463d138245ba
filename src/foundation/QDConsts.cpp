#include "foundation/QDConsts.h"

#include "platform/Deployment.h"

const std::string QDConsts::AUTO_SAVE_INTERVAL_FIELD = "autoSaveInterval";

std::string QDConsts::GOOGLE_PLAY_LINK() {
	return Deployment::Get().store_page;
}
