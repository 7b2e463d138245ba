/*
 * Places the client's files in the data folder and builds their cipher from the deployment's
 * analytics settings, whose vector is hexadecimal text.
 */
#include "analytics/client/ClientFiles.h"

#include "engine/files/Files.h"
#include "platform/Deployment.h"

namespace Zv::ClientFiles {

std::string PathOf(const std::string &fileName) {
	return engine::Files::Join(engine::Files::DataFolder(), fileName);
}

Crypter Cipher() {
	const auto &settings = Deployment::Get().analytics;
	return Crypter(settings.key, Crypter::fromHexString(settings.vector));
}

} // namespace Zv::ClientFiles
