/*
 * Works the privacy dialogs as a player would, with taps and typed text, and reads from the
 * loopback server's journal what reached the service. Choose opens the menu and presses one of its
 * buttons; SendAddress and SayYesTwice build on it and return without waiting for the outcome, so
 * tests follow them with Comes. LastRequest doesn't wait either, so call it after Asked or Comes.
 */
#pragma once

// A player before the privacy dialogs, and what the data-policy service has heard of them.

#include "compliance/data_policy/GDPRClientService.h"
#include "compliance/data_policy/GDPRDialogController.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/text/Json.h"
#include "engine/text/Strings.h"
#include "framework/HwServices.h"
#include "platform/local/LoopbackServer.h"
#include "platform/local/PersonalData.h"
#include "support/Journey.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

namespace DataPolicyStage {

using Texts = std::vector<std::string>;
inline constexpr const char *SERVICE = "data_policy";

inline GDPRDialogController &Dialogs() {
	return *engine::Scenes::FindAll<GDPRDialogController>(true).at(0);
}

inline bool Comes(DialogType type) {
	return Journey::Wait([=] { return Dialogs().CurrentDialogType() == type; });
}

// The paths that the service was asked, once all answers are there.
inline Texts Asked() {
	// The extra tenth of a second lets the game act on an answer that has just arrived.
	Journey::Wait([] { return engine::Web::Running() == 0; });
	Journey::Run(0.1f);
	Texts paths;
	for (const LoopbackServer::Request &request : LoopbackServer::Journal())
		if (request.service == SERVICE)
			paths.push_back(request.path);
	return paths;
}

// Without any request to the service this is an empty one, not an error.
inline LoopbackServer::Request LastRequest() {
	LoopbackServer::Request last;
	for (const LoopbackServer::Request &request : LoopbackServer::Journal())
		if (request.service == SERVICE)
			last = request;
	return last;
}

inline Texts Letters() {
	Texts letters;
	for (const std::string &name : engine::Files::List(LocalService::MailFolder()))
		letters.push_back(engine::Files::Read(engine::Files::Join(LocalService::MailFolder(), name)).value());
	return letters;
}

inline void Choose(const std::string &button) {
	// A failed assertion leaves only this function; the calling test goes on.
	ASSERT_TRUE(HwServices::GetGDPRService()->ShowPrivacyPolicySettings());
	Tap("PrivacySettingsDialog/" + button);
}

inline void Type(const std::string &text) {
	Tap("Entry/Field");
	engine::Input::FeedText(text);
	Journey::Run(0.1f);
}

inline void SendAddress(const std::string &email) {
	Choose("ShowData");
	Type(email);
	Tap("Submit");
}

inline void SayYesTwice() {
	Choose("DeleteData");
	Tap("DeleteMyDataDialog/Yes");
	Tap("DeleteMyDataConfirmationDialog/Yes");
}

inline void SetLocale(const char *locale) {
	// Both variables take precedence over LANG, which would have no effect while either is set.
	unsetenv("LC_ALL");
	unsetenv("LC_MESSAGES");
	setenv("LANG", locale, 1);
}

} // namespace DataPolicyStage
