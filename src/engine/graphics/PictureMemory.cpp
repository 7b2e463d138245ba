/*
 * Sets glibc's allocator so that large blocks come from one heap that grows in a single stretch
 * and is kept, then fills its first pages ahead. Reserve must run first, for MakeReady works on
 * the range it found; without glibc both do nothing.
 */
#include "engine/graphics/PictureMemory.h"

#ifdef __GLIBC__
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>
#endif

#include <algorithm>
#include <climits>
#include <cstdint>
#include <cstdlib>
#include <thread>

namespace engine::PictureMemory {

#ifdef __GLIBC__

namespace {

uintptr_t s_begin = 0;
uintptr_t s_end = 0;

} // namespace

void Reserve() {
	constexpr int LARGEST_PICTURE = 32 << 20, STRETCH = 1 << 30;
	constexpr uintptr_t PAGE = 4096;
	mallopt(M_ARENA_MAX, 1);
	mallopt(M_MMAP_THRESHOLD, LARGEST_PICTURE);
	mallopt(M_TRIM_THRESHOLD, INT_MAX);
	mallopt(M_TOP_PAD, STRETCH);
	// Comes after the settings, which shape how the heap grows for it. At half the mmap threshold,
	// it is taken from the heap.
	void *first = std::malloc(LARGEST_PICTURE / 2);
	s_begin = (uintptr_t(first) + PAGE - 1) / PAGE * PAGE;
	// Another allocator, as of a sanitizer, has its memory elsewhere.
	s_end = std::max(s_begin, uintptr_t(sbrk(0)));
	if (s_begin < s_end)
		madvise(reinterpret_cast<void *>(s_begin), s_end - s_begin, MADV_HUGEPAGE);
	std::free(first);
}

void MakeReady() {
	constexpr uintptr_t NEEDED = 512 << 20;
	std::thread([at = s_begin, end = std::min(s_end, s_begin + NEEDED)]() mutable {
		constexpr uintptr_t STEP = 2 << 20;
		// Filling keeps what the pages hold, so others may use them meanwhile.
		for (; at < end; at += STEP)
			madvise(reinterpret_cast<void *>(at), std::min(STEP, end - at), MADV_POPULATE_WRITE);
	}).detach();
}

#else

void Reserve() {}
void MakeReady() {}

#endif

} // namespace engine::PictureMemory
