#pragma once

#include "engine/core/Component.h"

#include <any>
#include <string>

class Component_MonsterHome;

// The button on a home's meter that wakes the best sleeper for a video. One of them shows at a time in the whole game,
// and only while no dragon is up.
class Component_SleepingBar : public engine::Component {
public:
	static inline engine::Ref<Component_SleepingBar> activeRewardedVideoButton;

	void ShowRewardedVideoButton(engine::Ref<Component_MonsterHome> forHome);
	void HideRewardedVideoButton();
	void OnRewardedButtonClicked();
	void WatchRewardedVideoConfirmed();
	void WatchRewardedVideoCancelled();
	// The video was seen to its end, and the data is the home. The bar may be gone by then.
	static void OnVideoWatched(const std::string &tag, const std::any &data);

	static void Describe(engine::Description<Component_SleepingBar> &d);

private:
	void Awake() override;
	void Update() override;
	void OnDestroy() override;

	engine::Ref<engine::SceneObject> rewardedVideoButton;
	engine::Ref<Component_MonsterHome> showingForHome;
};
