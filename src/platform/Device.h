#pragma once

#include <string>
#include <string_view>

enum class NetworkReachability { NotReachable, ViaCarrierDataNetwork, ViaLocalAreaNetwork };

// The port to the machine that the game runs on.
namespace Device {

// Tells this player's device from all others, after a new installation into the same data folder too. It doesn't tell
// which one it is.
std::string UniqueIdentifier();

std::string Model();
std::string OperatingSystem();
std::string ProcessorType();
int ProcessorCount();
int MemoryInMegabytes();

// What draws the picture. Whatever the system doesn't tell is empty or 0, and without a picture all of it is.
struct GraphicsInfo {
	std::string name;
	std::string type;
	std::string vendor;
	std::string version;
	int megabytes = 0;
	bool isMultiThreaded = false;
	// Ten times the shader model.
	int shaderLevel = 0;
};
GraphicsInfo Graphics();

// Tells by which kind of network a request would get to the address.
NetworkReachability Reachability(std::string_view address);

} // namespace Device
