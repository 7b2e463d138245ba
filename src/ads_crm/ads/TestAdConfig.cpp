/*
 * Supplies the built-in test units, one for each of three formats on both types of device, and
 * switches a plug-in's test mode through a static Java call.
 */
#include "ads_crm/ads/TestAdConfig.h"

#include "platform/PlatformPlugin.h"

std::vector<AdUnitInfo> TestAdConfig::IDs() {
	using enum AdDeviceType;
	// The back end looks these up by placement name and device type, so both must stay paired with
	// the right format.
	return {{MOBILE, BANNER, "ee65183458b24f4cb943d9435c3aff48", AdType::BANNER},
			{MOBILE, INTERSTITIAL, "e318924c0978466ebc4644df46800c42", AdType::INTERSTITIAL},
			{MOBILE, REWARDED_VID, "d846853bdc2b41dea6ed0453f56b0fcf", AdType::REWARDED_VIDEO},
			{TABLET, BANNER, "8a419604f2d344d69b6b73e107b843d1", AdType::BANNER},
			{TABLET, INTERSTITIAL, "1bdad6200c2b43edaa19ec212e335995", AdType::INTERSTITIAL},
			{TABLET, REWARDED_VID, "43b44acd58a04f0aa2c6e22505bf3922", AdType::REWARDED_VIDEO}};
}

// The plug-in spells its method so.
void FacebookTestUtil::ToggleFacebookTestMode() {
	JavaInterface::CallStatic(JavaInterface::GetPlugin("com.hollowmir.framework.ads.FacebookUtil"), "toogleTestMode");
}
