#pragma once

#include <sys/wait.h>
#include <unistd.h>

// Does the work in a process of its own, where nothing has been loaded yet, and gives the figure that it comes to. It
// is 0 if the work crashes.
double InNewProcess(auto &&work) {
	int ends[2];
	if (pipe(ends) != 0)
		return 0;
	pid_t child = fork();
	if (child == 0) {
		double figure = work();
		_exit(write(ends[1], &figure, sizeof figure) == sizeof figure ? 0 : 1);
	}
	double figure = 0;
	close(ends[1]);
	if (read(ends[0], &figure, sizeof figure) != sizeof figure)
		figure = 0;
	close(ends[0]);
	waitpid(child, nullptr, 0);
	return figure;
}
