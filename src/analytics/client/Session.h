#pragma once

#include <cstdint>

namespace Zv {

class DictionaryFile;

// A stretch of play, which numbers the client's records. A short break doesn't end it, and neither does a restart.
class Session {
public:
	static constexpr int64_t IS_NEW_SESSION_AFTER_SECS = 300;

	// Goes on with the stored session or begins the next one, and writes the store.
	explicit Session(DictionaryFile &persistence);
	// Stores when the player left.
	void End();

	int64_t Index() const { return _sessionIndex; }
	int64_t Start() const { return _sessionStart; }

private:
	DictionaryFile &_persistence;
	int64_t _sessionIndex;
	int64_t _sessionStart;
};

} // namespace Zv
