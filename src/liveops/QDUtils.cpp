/*
 * Tests an object's categories; either one of the two is enough.
 */
#include "liveops/QDUtils.h"

#include "board/object/DrawnObject.h"

bool QDUtils::IsGemLockedChest(const DrawnObject &drawnObject) {
	return drawnObject.HasCategory(CategoryID::EggChests) || drawnObject.HasCategory(CategoryID::NestVaults);
}
