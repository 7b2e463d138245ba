#pragma once

#include "platform/local/LoopbackRequest.h"

#include <deque>
#include <fstream>
#include <string>
#include <vector>

// What the loopback server was asked. Tests read the latest requests as they came; people read a file with a line for
// each, without what its service masks. Neither grows without end.
class LoopbackJournal {
public:
	static constexpr size_t MAX_REQUESTS = 10'000;
	// A file of this size moves aside, with ".old" after its name.
	static constexpr size_t MAX_FILE_BYTES = 4 << 20;

	// The request's line in the file.
	static std::string Masked(LoopbackServer::Request request);

	// Begins the file anew.
	void Open(const std::string &path);
	void Add(const LoopbackServer::Request &request, const std::string &line);
	std::vector<LoopbackServer::Request> Requests() const { return {m_requests.begin(), m_requests.end()}; }
	// Forgets the requests; the file stays.
	void Clear();

	// The latest requests are kept as far as they fit into so many bytes of memory.
	size_t maxBytes = 24 << 20;

private:
	std::deque<LoopbackServer::Request> m_requests;
	size_t m_bytes = 0;
	std::string m_path;
	std::ofstream m_file;
	size_t m_fileBytes = 0;
};
