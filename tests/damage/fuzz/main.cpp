// Gives one of the game's readers to libFuzzer: `fuzz_readers READER CORPUS [option of libFuzzer]...`. Without
// arguments it lists the readers. `tools/fuzz` builds and runs it.

#include "damage/CampJourney.h"
#include "damage/Readers.h"
#include "engine/files/Files.h"
#include "engine/log/LogSink.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>

extern "C" int LLVMFuzzerRunDriver(int *count, char ***arguments, int (*tryOne)(const uint8_t *, size_t));
extern "C" size_t LLVMFuzzerMutate(uint8_t *bytes, size_t size, size_t largest);

// Random bytes seldom leave a JSON text readable, so every second change keeps to its form.
extern "C" size_t LLVMFuzzerCustomMutator(uint8_t *bytes, size_t size, size_t largest, unsigned seed) {
	if (seed % 2 || size == 0 || bytes[0] != '{')
		return LLVMFuzzerMutate(bytes, size, largest);
	std::minstd_rand chance(seed);
	std::string damaged = Damage(std::string(bytes, bytes + size), chance).substr(0, largest);
	std::memcpy(bytes, damaged.data(), damaged.size());
	return damaged.size();
}

static const Reader *s_reader = nullptr;

int main(int count, char **arguments) {
	for (const Reader &reader : Reader::All()) {
		if (count < 3)
			std::puts(reader.name.c_str());
		else if (reader.name == arguments[1])
			s_reader = &reader;
	}
	if (!s_reader)
		return count < 3 ? 0 : 1;

	CampJourney journey;
	engine::Log::ShowInTerminal(engine::Log::Terminal::Nothing);
	int number = 0;
	if (engine::Files::IsFolder(arguments[2]))
		for (const std::string &sample : s_reader->samples())
			engine::Files::Write(engine::Files::Join(arguments[2], "sample-" + std::to_string(number++)), sample);
	// libFuzzer ends the process while the game still runs, so its statics must not be destroyed.
	on_exit([](int status, void *) { std::_Exit(status); }, nullptr);
	// The reader's name is none of libFuzzer's arguments.
	arguments[1] = arguments[0];
	count--;
	arguments++;
	return LLVMFuzzerRunDriver(&count, &arguments, [](const uint8_t *bytes, size_t size) {
		s_reader->Try(std::string(bytes, bytes + size));
		return 0;
	});
}
