#pragma once

#include "engine/random/RandomStream.h"

#include <string>
#include <vector>

class DrawnObject;

namespace WholeGame {

// Somebody in the camp who can't leave anything alone. They run errands in no order, pay whatever is asked, and never
// wait until one thing has come to its end.
class Busybody {
public:
	explicit Busybody(uint64_t seed) : m_whim(seed) {}

	// A camp in which there is something to do for every errand.
	static void Furnish();
	void RunErrand();

private:
	struct Errand {
		const char *name;
		int share;
		void (Busybody::*run)();
	};
	static const Errand ERRANDS[];

	template <class List>
	const auto &AnyOf(const List &list) {
		return std::data(list)[m_whim.Range(0, int(std::size(list)))];
	}
	void Moment(float most = 1.2f);
	bool Press(const std::string &name);
	void Agree();
	void CloseAll();
	bool TapAny(bool (*isMeant)(const DrawnObject &thing));

	void Play();
	void OpenLocked();
	void UpgradeShrine();
	void SpeedUp();
	void SkipGoal();
	void RefillEnergy();
	void Shop();
	void TendVictoryChests();
	void TakeDailyChest();
	void HelpTheMerchant();
	void OpenEggBank();
	void ReadDiscoveries();
	void MergeDragons();
	void SellSomething();
	void PutWindowAside();
	void LookAtMap();

	engine::RandomStream m_whim;
};

} // namespace WholeGame
