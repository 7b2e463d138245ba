#pragma once

#include "engine/text/Json.h"

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct sqlite3;

// What the services of this machine remember: JSON values under keys, on shelves such as "account/numbers". They lie in
// a SQLite file that only its owner can read, and that several running games may share.
//
// Each object is one transaction. It begins with the first use and keeps all others waiting; what it hasn't committed
// by its end is forgotten. Whatever fails throws an engine::Exception.
class LocalState {
public:
	// The folder `local` of the data folder, unless another is set. Both are for the game's thread.
	static std::string Folder();
	static void SetFolder(std::string_view folder);

	explicit LocalState(std::string folder = Folder()) : m_folder(std::move(folder)) {}
	LocalState(const LocalState &) = delete;
	LocalState &operator=(const LocalState &) = delete;
	~LocalState();

	// Gives null when there is nothing under the key.
	engine::Json Get(std::string_view shelf, std::string_view key);
	void Put(std::string_view shelf, std::string_view key, const engine::Json &value);
	void Erase(std::string_view shelf, std::string_view key);
	// All keys and values of a shelf, in the order in which they were first put there.
	std::vector<std::pair<std::string, engine::Json>> All(std::string_view shelf);
	// Counts 1, 2, 3 and so on for each name, across starts. With more `firsts` the count begins anywhere from 1 to
	// that number, by chance, so that two machines hardly ever give the same.
	int64_t Next(std::string_view counter, uint64_t firsts = 1);

	void Commit();

private:
	void Begin();
	int Open(const std::string &path);
	void Close();
	// Runs a statement, and gives the cells of all its rows one after the other.
	std::vector<std::string> Run(const char *statement, std::initializer_list<std::string_view> values = {});
	[[noreturn]] void Fail(int result);

	std::string m_folder;
	sqlite3 *m_database = nullptr;
};
