// What the device says of itself.

#include "engine/graphics/Graphics.h"
#include "engine/graphics/Screen.h"
#include "engine/text/Strings.h"
#include "engine/web/Web.h"
#include "platform/Device.h"

#include <fstream>

#include <GLES2/gl2.h>
#include <SDL.h>
#include <sys/utsname.h>

namespace {

// Gives what follows the beginning in the first line that has it, without the marks around a value.
std::string ValueIn(const char *path, std::string_view beginning = "") {
	// The length is given because the sixth mark is a null character, at which a plain literal
	// would end. Texts of the device tree end in one.
	constexpr std::string_view MARKS(" \t:=\"\0", 6);
	std::ifstream file(path);
	for (std::string line; std::getline(file, line);) {
		if (!line.starts_with(beginning))
			continue;
		// With `PRETTY_NAME="Debian"` the search starts at 11, so `Debian"` is left and the next
		// step drops the last mark. When only marks follow, the result is empty.
		line.erase(0, line.find_first_not_of(MARKS, beginning.size()));
		return line.substr(0, line.find_last_not_of(MARKS) + 1);
	}
	// A file that can't be opened ends here too, as its first read fails.
	return "";
}

utsname Kernel() {
	utsname kernel = {};
	uname(&kernel);
	return kernel;
}

// OpenGL gives null for a text it can't tell, and a string must not be made from null.
std::string GraphicsText(GLenum name) {
	const GLubyte *text = glGetString(name);
	return text ? reinterpret_cast<const char *>(text) : "";
}

} // namespace

std::string Device::Model() {
	// Without both files only the space between them is left. Trimming it makes the text empty,
	// which the next step relies on.
	std::string model(
		engine::Trim(ValueIn("/sys/class/dmi/id/sys_vendor") + " " + ValueIn("/sys/class/dmi/id/product_name")));
	if (model.empty())
		model = ValueIn("/proc/device-tree/model");
	return model.empty() ? Kernel().machine : model;
}

std::string Device::OperatingSystem() {
	utsname kernel = Kernel();
	std::string system =
		std::string(kernel.sysname) + " " + kernel.release + " " + ValueIn("/etc/os-release", "PRETTY_NAME");
	return std::string(engine::Trim(system));
}

std::string Device::ProcessorType() {
	std::string name = ValueIn("/proc/cpuinfo", "model name");
	return name.empty() ? Kernel().machine : name;
}

int Device::ProcessorCount() {
	return SDL_GetCPUCount();
}

int Device::MemoryInMegabytes() {
	return SDL_GetSystemRAM();
}

Device::GraphicsInfo Device::Graphics() {
	if (!engine::Graphics::IsOpen())
		return {};
	// The fields not named here keep their defaults. 20 stands for shader model 2.0.
	return {.name = GraphicsText(GL_RENDERER),
			.type = "OpenGLES2",
			.vendor = GraphicsText(GL_VENDOR),
			.version = GraphicsText(GL_VERSION),
			.shaderLevel = 20};
}

// A desktop can't tell a carrier's network from any other.
NetworkReachability Device::Reachability(std::string_view address) {
	return engine::Web::Reachable(address) ? NetworkReachability::ViaLocalAreaNetwork
										   : NetworkReachability::NotReachable;
}

Device::DisplayInfo Device::Display() {
	using namespace engine::Screen;
	// A height of 1000 with bars of 40 gives 1080, and 320 dots per inch give a density of 2.
	return {.width = Width(), .height = Height() + 2 * BarHeight(), .dotsPerInch = Dpi(), .density = Dpi() / 160};
}
