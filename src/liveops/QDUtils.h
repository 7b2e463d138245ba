#pragma once

class DrawnObject;

namespace QDUtils {

// A chest or vault of eggs: in the camp it opens for gems.
bool IsGemLockedChest(const DrawnObject &drawnObject);

} // namespace QDUtils
