#pragma once

#include "ui/dialogs/ModalDialogDefinition.h"

#include <vector>

struct SaveData_DrawnObject;
struct SaveData_Event;

// One of the two last offers after an event's end, and all that has happened in it. A dialog that is stacked on the
// popup destroys its view, so whatever was paid for is kept here, and is given from here.
class EventRewardPopupDefinition : public ModalDialogDefinition {
public:
	enum class Type { UPSELL, DOUBLE_REWARD };

	// Where the record's points stood when the popup was made.
	struct Position {
		// The number of tiers that were reached, which is the index of the next one.
		int tier = 0;
		// Both are 0 when every tier was reached.
		int current = 0;
		int target = 0;
	};

	EventRewardPopupDefinition(Type type, std::shared_ptr<SaveData_Event> eventSave);

	// Each of its showings does this. The flag is stored when the popup ends.
	void MarkSeen();
	// Ends the popup for good, as its confirmation and the back key do. A spin's result is collected first.
	void Close();

	// The upsell. Prices are in gems.
	int PointsToNextItem() const { return position.target - position.current; }
	int UpsellCost() const;
	const std::string &NextPrize() const;
	// Charges the price and gives the next tier's prize. The player must be able to afford it.
	void BuyNextPrize();

	// The double popup.
	int SpinCost() const;
	// Charges a spin, draws its result and stores both. The player must be able to afford it.
	void Spin();
	void GenerateDoublingVector();
	// Announces the doubled prizes, once, and in a home area puts them on the board.
	void Collect();
	// Collects a result whose popup can't any more, for the scene changes, the game ends or the queue has lost it.
	static void CollectWhatIsLeft();

	const Type Type_;
	const std::shared_ptr<SaveData_Event> EventSave;
	const Position position;
	bool hasItemBeenAwarded = false;
	int spinCount = 0;
	// Whether the last spin has doubled the slot of each tier that was reached.
	std::vector<bool> doublingVector;
	bool prizeCollected = false;

private:
	// The record that is saved for this event now; a reload may have replaced the popup's own.
	SaveData_Event &Record() const;
	std::vector<int> DoubledSlots() const;
	void CloseUpsell();

	bool m_isClosed = false;
	// The last spin's prizes wait among the bring-home rewards, where they outlast a game that is killed.
	std::vector<std::shared_ptr<SaveData_DrawnObject>> m_waitingPrizes;
};
