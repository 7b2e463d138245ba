/*
 * Hooks into each SQLite connection opened after Watch(), where it counts, interrupts or refuses
 * the commits of the thread that called Watch().
 */
#include "support/DatabaseWrites.h"

#include <sqlite3.h>

#include <thread>
#include <utility>

namespace DatabaseWrites {

namespace {

std::thread::id s_mainThread;
int s_count = 0;
bool s_isRefusing = false;
std::function<void()> s_beforeNext;

int OnCommit(void *) {
	if (std::this_thread::get_id() != s_mainThread)
		return SQLITE_OK;
	// Refused commits count too. The callback is taken out before it runs, so it can't run twice.
	s_count++;
	if (s_beforeNext)
		std::exchange(s_beforeNext, nullptr)();
	// This rolls the transaction back.
	return s_isRefusing ? SQLITE_FULL : SQLITE_OK;
}

int OnOpen(sqlite3 *database, const char **, const sqlite3_api_routines *) {
	sqlite3_commit_hook(database, OnCommit, nullptr);
	return SQLITE_OK;
}

} // namespace

void Watch() {
	s_mainThread = std::this_thread::get_id();
	// SQLite calls OnOpen for each new connection.
	sqlite3_auto_extension(reinterpret_cast<void (*)()>(OnOpen));
}

int During(const std::function<void()> &work) {
	int before = s_count;
	work();
	return s_count - before;
}

void BeforeNext(std::function<void()> callback) {
	s_beforeNext = std::move(callback);
}

void Refuse(bool isOn) {
	s_isRefusing = isOn;
}

} // namespace DatabaseWrites
