#pragma once

#include "engine/core/Ref.h"

#include <string>

class LevelData;
class MatchObjectDefinition;
namespace engine {
class SceneObject;
}

// What the HUD, the dialogs and the level itself ask about a challenge.
namespace Challenges {

// The seconds of the stage that comes next. A challenge with no stage left is played for ten minutes.
float TimeLimitOf(const LevelData &level);
// The reward of the stage that is being played. There is none once all stages are won.
engine::Def<MatchObjectDefinition> StageReward();
// Puts copies of that reward into the take-home store and marks the level as rewarded, in one write. It does
// nothing for a level that has no such reward, or has had it.
void StoreReward(int copies);
// Opens the dialog that hands out the reward of a won stage.
void ShowVictory();
// Whether the back key is pressed and meant for this dialog, the offer of time or the victory. Both come by themselves,
// and until the player has seen them the key takes as little from them as a tap does. Both wait under the gem store
// when gems are lacking, and the key that closes the store must not answer them too.
bool TakeBackKey(const engine::SceneObject &dialog);
// Tells the makers how far the player has come, and how much time is left.
void SendFunnelStep(const std::string &step);

} // namespace Challenges
