#pragma once

// Gifts that wait until the player is in a camp. None are given yet.
class CRMRedeemPopupQueue {
public:
	void OnEnterCamp() {}
};
