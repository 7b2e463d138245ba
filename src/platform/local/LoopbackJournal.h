#pragma once

#include "platform/local/LoopbackRequest.h"

#include <fstream>
#include <string>

// Writes the loopback server's requests to a file, one a line, without secrets, tokens and the ids of players.
class LoopbackJournal {
public:
	// Begins the file anew.
	explicit LoopbackJournal(const std::string &path);
	void Write(const LoopbackServer::Request &request);

	static std::string Masked(const LoopbackServer::Request &request);

private:
	std::ofstream m_file;
};
