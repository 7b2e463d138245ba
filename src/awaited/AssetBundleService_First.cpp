/*
 * Reports the bundle service as ready at once, without checking any state.
 */
#include "framework/bundles/AssetBundleService.h"

bool AssetBundleService::IsReady() {
	return true;
}
