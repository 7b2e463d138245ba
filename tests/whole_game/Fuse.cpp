/*
 * Swaps SQLite's own write and delete calls for wrappers that count before they pass the call on.
 * The count decides when the process kills itself. The other trigger is a timer on the CPU time of
 * the thread that sets it, which needs no count.
 */
#include "whole_game/Fuse.h"

#include <sqlite3.h>
#include <unistd.h>

#include <csignal>
#include <ctime>
#include <stdexcept>

namespace WholeGame::Fuse {

namespace {

long s_writes = 0;
long s_fatalWrite = -1;
bool s_isLit = false;

// The main thread's ID equals the process ID, so writes of other threads neither count nor kill.
void BeforeWrite() {
	if (gettid() == getpid() && s_writes++ == s_fatalWrite)
		raise(SIGKILL);
}

ssize_t WritePage(int file, const void *bytes, size_t size, off_t place) {
	BeforeWrite();
	return pwrite(file, bytes, size, place);
}

ssize_t Append(int file, const void *bytes, size_t size) {
	BeforeWrite();
	return write(file, bytes, size);
}

int Delete(const char *path) {
	BeforeWrite();
	return unlink(path);
}

} // namespace

void WatchWrites() {
	sqlite3_vfs *files = sqlite3_vfs_find(nullptr);
	files->xSetSystemCall(files, "pwrite", reinterpret_cast<sqlite3_syscall_ptr>(WritePage));
	files->xSetSystemCall(files, "pwrite64", reinterpret_cast<sqlite3_syscall_ptr>(WritePage));
	files->xSetSystemCall(files, "write", reinterpret_cast<sqlite3_syscall_ptr>(Append));
	files->xSetSystemCall(files, "unlink", reinterpret_cast<sqlite3_syscall_ptr>(Delete));
}

long Writes() {
	return s_writes;
}

void BlowAfterWrites(int writes) {
	s_isLit = true;
	// With 7 writes behind it and 3 allowed, the fatal number is 10: numbers 7, 8 and 9 pass.
	s_fatalWrite = s_writes + writes;
}

void BlowAfterWork(double seconds) {
	s_isLit = true;
	sigevent signal{};
	signal.sigev_notify = SIGEV_SIGNAL;
	signal.sigev_signo = SIGKILL;
	// The extra nanosecond matters at zero seconds, since a zero time would disarm the timer.
	long nanoseconds = 1 + long(seconds * 1e9);
	itimerspec when{.it_interval = {}, .it_value = {nanoseconds / 1'000'000'000, nanoseconds % 1'000'000'000}};
	timer_t timer;
	if (timer_create(CLOCK_THREAD_CPUTIME_ID, &signal, &timer) != 0 || timer_settime(timer, 0, &when, nullptr) != 0)
		throw std::runtime_error("The system has no timer for the kill.");
}

bool IsLit() {
	return s_isLit;
}

} // namespace WholeGame::Fuse
