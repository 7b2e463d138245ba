// What the merchant's quests and the daily chests must have.
#include "Sheets.h"

#include <cstdlib>

void Sheets::CheckDailyRewards() {
	const Sheet &quests = Get("_Data_DailyQuests"), &chests = Get("_Data_DailyChests");
	// Only content that has the giver needs blocks for it; without the ship or the plinth, an
	// empty sheet is fine.
	for (auto [giver, sheet] : {std::pair{"Mirt_Ship", &quests}, std::pair{"Daily_Chest_Plinth", &chests}}) {
		const Row *kind = m_kinds.Find(giver);
		if (kind && sheet->rows.empty())
			m_mistakes.Add(kind->at, std::string(giver) + " needs at least one \"" + sheet->word + "\" block");
	}
	for (const Row &quest : quests.rows) {
		auto refuse = [&](const std::string &why) {
			m_mistakes.Add(quest.at, "the quest " + quest.cells[0].text + why);
		};
		for (std::string column : {"Level Range", "Requested Item ID", "Reward 1 ID", "Bonus Reward ID"}) {
			if (quests.Text(quest, column).empty())
				refuse(" needs \"" + column + '"');
		}
		// atoi stops at the comma, so of a range only the lower end is tested: "2,5" reads as 2
		// and passes, "0,3" reads as 0 and is refused. An empty cell is 0 too.
		for (std::string column : {"Requested Amount Range", "Reward 1 Amount", "Bonus Reward Amount"}) {
			if (std::atoi(quests.Text(quest, column).c_str()) < 1)
				refuse(" needs a \"" + column + "\" above 0");
		}
	}
	for (const Row &chest : chests.rows) {
		// The name in the message comes from the first cell.
		if (chests.Text(chest, "Chest ID").empty())
			m_mistakes.Add(chest.at, "the daily chest " + chest.cells[0].text + " needs \"Chest ID\"");
	}
}
