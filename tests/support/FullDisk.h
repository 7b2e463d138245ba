#pragma once

#include <sys/resource.h>

#include <csignal>
#include <functional>

// No file can grow while `work` runs.
inline void OnAFullDisk(const std::function<void()> &work) {
	rlimit room;
	getrlimit(RLIMIT_FSIZE, &room);
	rlimit full = {40, room.rlim_max};
	std::signal(SIGXFSZ, SIG_IGN);
	setrlimit(RLIMIT_FSIZE, &full);
	work();
	setrlimit(RLIMIT_FSIZE, &room);
}
