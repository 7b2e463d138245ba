// A queue that several threads fill and empty loses nothing.

#include "framework/ConcurrentQueue.h"
#include "engine/core/Exception.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

TEST(ConcurrentQueue, HandsOutInOrder) {
	auto queue = ConcurrentQueue<int>::InitFromArray({1, 2});
	queue.Enqueue(3);
	EXPECT_EQ(queue.Peek(), 1);
	EXPECT_EQ(queue.Dequeue(), 1);
	EXPECT_THAT(queue.CopyToArray(), testing::ElementsAre(2, 3));
	queue.Clear();
	EXPECT_EQ(queue.Count(), 0);
	EXPECT_THROW(queue.Dequeue(), engine::Exception);
	EXPECT_THROW(queue.Peek(), engine::Exception);
}

TEST(ConcurrentQueue, LosesNothingBetweenThreads) {
	ConcurrentQueue<int> queue;
	std::vector<std::thread> writers;
	for (int writer = 0; writer < 4; writer++)
		writers.push_back(ThreadUtils::runOnThread([&queue, writer] {
			for (int i = 0; i < 1000; i++)
				queue.Enqueue(writer * 1000 + i);
		}));
	std::set<int> read;
	// Reading starts while the writers still run. No other thread takes values out, so once Count
	// is above zero, Dequeue can't find the queue empty and throw.
	while (read.size() < 2000)
		if (queue.Count() > 0)
			read.insert(queue.Dequeue());
	for (std::thread &writer : writers)
		writer.join();
	// After the joins nothing more is added, so an empty queue now means the end.
	while (queue.Count() > 0)
		read.insert(queue.Dequeue());
	// The values run from 0 to 3 * 1000 + 999 = 3999 without repeats, so a lost one leaves the set
	// smaller than 4000.
	EXPECT_EQ(read.size(), 4000u);
}
