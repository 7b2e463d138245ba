/*
 * Workers draw job numbers from one shared counter, so a slow job holds up only its own worker.
 */
#include "Together.h"

#include <algorithm>
#include <atomic>
#include <future>
#include <thread>
#include <vector>

void Together(size_t count, const std::function<void(size_t)> &work) {
	std::atomic<size_t> next = 0;
	std::vector<std::future<void>> workers;
	for (size_t i = 0; i < std::min<size_t>(count, std::max(1u, std::thread::hardware_concurrency())); i++)
		workers.push_back(std::async(std::launch::async, [&] {
			for (size_t job; (job = next++) < count;)
				work(job);
		}));
	// Waits, and rethrows what a job threw.
	for (std::future<void> &worker : workers)
		worker.get();
}
