#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Ref.h"
#include "level/goals/GameActionTypeID.h"

#include <map>
#include <set>
#include <string>

class DrawnObject;
enum class DeathReasonID;

// Keeps the books of a running board: which things there must be, and that everybody agrees on where they are.
class Accounts {
public:
	Accounts();
	~Accounts();

	// What there is now is what there must be.
	void Open();
	// One more has been made.
	void Expect(const std::string &kind) { m_expected[kind]++; }
	// It has begun to shrink.
	void ExpectEnd(const std::string &kind) { m_expected[kind]--; }
	// By kind, with what lies in orbs.
	std::map<std::string, int> Things() const;
	// What is wrong after a frame of that length; empty when all is well.
	std::string Check(float seconds);
	// What doesn't rest in its place, though nobody has touched anything for a while.
	std::string Restless() const;

private:
	void CountDeath(engine::Ref<DrawnObject> object);
	void CountMerge(GameActionTypeID action, engine::Ref<DrawnObject> leader, int count);

	std::map<std::string, int> m_expected;
	// By GUID, in seconds.
	std::map<uint64_t, float> m_matching;
	// Without a free living cell, after the last frame.
	bool m_wasFull = false;
	// Made on a full board.
	std::set<uint64_t> m_homelessOrbs;
	engine::ListenerHandle m_deaths;
	engine::ListenerHandle m_merges;
};
