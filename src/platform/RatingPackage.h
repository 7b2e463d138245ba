#pragma once

#include "foundation/NotBuilt.h"

#include <optional>

// The store's package that asks players to rate the game. The game tells it what the player has answered.
namespace RatingPackage {

enum class Answer { Rate, Decline, RemindLater };

// None until the player has answered.
inline std::optional<Answer> LastAnswer;

inline void Tell(Answer answer) {
	NotBuilt("screen"); // The answer lasts only for this run, and no store page opens.
	LastAnswer = answer;
}

} // namespace RatingPackage
