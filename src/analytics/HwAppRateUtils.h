#pragma once

// This platform has no review inside the app, so the game asks with its own dialogs.
namespace HwAppRateUtils {
inline bool SupportsInsideAppReview() {
	return false;
}
} // namespace HwAppRateUtils

namespace NativeReviewRequest {
// There is no review inside the app to ask for.
inline void RequestReview() {}
} // namespace NativeReviewRequest
