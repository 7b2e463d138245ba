#include "engine/log/StackTrace.h"

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <mutex>
#include <unordered_map>
#include <vector>

#include <dlfcn.h>
#include <elf.h>
#include <execinfo.h>
#include <fcntl.h>
#include <link.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/log/Demangle.h"

namespace engine {

namespace {

// The functions of the program by address, from its own file. The system's look-up knows only exported ones, and walks
// through all of them for each question.
class Functions {
public:
	Functions() {
		int file = open("/proc/self/exe", O_RDONLY | O_CLOEXEC);
		struct stat state;
		if (file < 0)
			return;
		if (fstat(file, &state) == 0) {
			void *start = mmap(nullptr, size_t(state.st_size), PROT_READ, MAP_PRIVATE, file, 0);
			if (start != MAP_FAILED)
				Read(static_cast<const char *>(start));
		}
		close(file);
	}

	const char *NameAt(uintptr_t address) const {
		auto after = std::upper_bound(m_functions.begin(), m_functions.end(), address - m_base,
									  [](uintptr_t at, const Function &function) { return at < function.start; });
		if (after == m_functions.begin())
			return nullptr;
		const Function &function = *--after;
		return address - m_base - function.start < function.size ? function.name : nullptr;
	}

private:
	struct Function {
		uintptr_t start;
		uintptr_t size;
		const char *name;
	};

	void Read(const char *start) {
		const auto *header = reinterpret_cast<const ElfW(Ehdr) *>(start);
		const auto *sections = reinterpret_cast<const ElfW(Shdr) *>(start + header->e_shoff);
		for (int i = 0; i < header->e_shnum; i++) {
			if (sections[i].sh_type != SHT_SYMTAB)
				continue;
			const char *names = start + sections[sections[i].sh_link].sh_offset;
			const auto *symbols = reinterpret_cast<const ElfW(Sym) *>(start + sections[i].sh_offset);
			for (size_t s = 0; s < sections[i].sh_size / sizeof *symbols; s++)
				if (ELF64_ST_TYPE(symbols[s].st_info) == STT_FUNC && symbols[s].st_size > 0)
					m_functions.push_back({symbols[s].st_value, symbols[s].st_size, names + symbols[s].st_name});
		}
		std::sort(m_functions.begin(), m_functions.end(),
				  [](const Function &a, const Function &b) { return a.start < b.start; });
		// The program comes first in the list of what is loaded.
		dl_iterate_phdr(
			[](dl_phdr_info *info, size_t, void *base) {
				*static_cast<uintptr_t *>(base) = info->dlpi_addr;
				return 1;
			},
			&m_base);
	}

	std::vector<Function> m_functions;
	uintptr_t m_base = 0;
};

std::string Describe(void *address) {
	static const Functions functions;
	// A return address: the call lies just before it, perhaps at the very end of its function.
	if (const char *name = functions.NameAt(uintptr_t(address) - 1))
		return Demangled(name);
	Dl_info info;
	if (!dladdr(address, &info) || !info.dli_fname)
		return "?";
	const char *slash = std::strrchr(info.dli_fname, '/');
	std::string module = slash ? slash + 1 : info.dli_fname;
	return info.dli_sname ? Demangled(info.dli_sname) + " in " + module : "? in " + module;
}

// Some callers report in every frame, so each place is looked up once.
const std::string &DescribeOnce(void *address) {
	static std::mutex mutex;
	static std::unordered_map<void *, std::string> known;
	std::lock_guard lock(mutex);
	auto [found, added] = known.try_emplace(address);
	if (added)
		found->second = Describe(address);
	return found->second;
}

} // namespace

[[gnu::noinline]] StackTrace StackTrace::Here() {
	StackTrace trace;
	// This function comes first, and a sanitizer's own frames before it.
	void *frames[MAX_FRAMES + 2];
	void **end = frames + backtrace(frames, MAX_FRAMES + 2);
	void **caller = std::find(frames, end, __builtin_return_address(0));
	trace.m_count = int(std::min<ptrdiff_t>(end - caller, MAX_FRAMES));
	std::copy_n(caller, trace.m_count, trace.m_frames);
	return trace;
}

std::string StackTrace::Text() const {
	std::string text;
	for (int i = 0; i < m_count; i++) {
		if (i > 0)
			text += '\n';
		text += DescribeOnce(m_frames[i]);
	}
	return text;
}

} // namespace engine
