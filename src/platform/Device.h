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

// The whole surface that the game is given, with the bars of a narrow window.
struct DisplayInfo {
	int width = 0;
	int height = 0;
	float dotsPerInch = 0;
	// Pixels for each point, of which an inch has 160.
	float density = 0;
};
DisplayInfo Display();

// Tells by which kind of network a request would get to the address.
NetworkReachability Reachability(std::string_view address);

} // namespace Device
