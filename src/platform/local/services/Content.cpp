// The content network: it serves the asset map and the bundles of one folder, whatever version is asked for.

#include "engine/files/Files.h"
#include "platform/local/LocalService.h"

using namespace LocalService;

namespace {

Reply Serve(const Call &call, const std::string &name, const char *contentType) {
	std::string folder = call.Setting("content.folder");
	std::string path = engine::Files::Join(folder, name);
	bool isPlainName = name.find('/') == name.npos && name.find('\0') == name.npos;
	if (folder.empty() || !isPlainName || !engine::Files::Exists(path) || engine::Files::IsFolder(path))
		return Reply::Status(404);
	return Reply::Bytes(engine::Files::Read(path).value(), contentType);
}

Reply GiveNewestVersion(Call &call) {
	return Serve(call, "version", "text/plain");
}

Reply GiveFile(Call &call) {
	return Serve(call, call.Place("file"), "application/octet-stream");
}

const Entry CONTENT({
	.name = "content",
	.routes = {{"GET", "/{platform}/version/{app}", GiveNewestVersion},
			   {"GET", "/{platform}/{version}/{file}", GiveFile}},
});

} // namespace
