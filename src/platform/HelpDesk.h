#pragma once

#include "engine/core/Callback.h"
#include "engine/text/Json.h"

#include <string>

// The port to the help desk's kit, which has screens of its own: questions and answers, and a conversation with the
// people who help. This machine's form is in local/LocalHelpDesk.cpp.
namespace HelpDesk {

// These are members of the configuration. The metadata are an object, and go with whatever the player writes.
inline constexpr const char *KEY__METADATA = "hs-custom-metadata";
inline constexpr const char *KEY__CONTACT_US = "enableContactUs";

// The kit calls these on the game's thread.
struct Listener {
	// This gets the player's first message.
	engine::Callback<const std::string &> conversationStarted;
	// This gets the number as a text. It may also come unasked.
	engine::Callback<const std::string &> unreadMessagesCounted;
	engine::Callback<> sessionEnded;
};

void Start(Listener listener);
void ShowFAQs(const engine::Json &configuration);
// The listener gets the answer in a later frame.
void RequestUnreadMessagesCount();

} // namespace HelpDesk
