/*
 * Routes requests for videos to one of two back ends. Loading goes to the current one, which is
 * the first network's until switchAd changes it; showing turns the current one into its number and
 * looks it up again.
 */
#include "ads_crm/ads/TobrinvaleAdManager.h"

#include "engine/log/Log.h"

TobrinvaleAdManager &TobrinvaleAdManager::getInstance() {
	static TobrinvaleAdManager instance;
	return instance;
}

void TobrinvaleAdManager::loadRewardedVideoAd(const std::string &codeId, const std::string &userId) {
	if (AdNetworks::IsAvailable())
		ad->LoadRewardedVideoAd(codeId, userId);
}

void TobrinvaleAdManager::showRewardVideoAd(const std::string &codeId, const std::string &userId, cbFunc callback) {
	showRewardVideoAdByType(getType(), codeId, userId, std::move(callback));
}

void TobrinvaleAdManager::showRewardVideoAdByType(int type, const std::string &codeId, const std::string &userId,
												  cbFunc callback) {
	engine::Log::Info("showRewardVideoAd TobrinvaleAdManager");
	BackEnd(type).ShowRewardVideoAd(codeId, userId, std::move(callback));
}

void TobrinvaleAdManager::switchAd(int type) {
	// The check is needed because BackEnd takes any other number, such as 3, for the first
	// network.
	if (type == FIRST_NETWORK || type == SECOND_NETWORK)
		ad = &BackEnd(type);
}

AdInterface &TobrinvaleAdManager::BackEnd(int type) {
	if (type == SECOND_NETWORK)
		return adGDT;
	return adTT;
}
