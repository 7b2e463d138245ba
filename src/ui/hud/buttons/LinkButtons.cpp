/*
 * Two buttons that lead out of the game, one to a discussion page and one to a search for the
 * game's hashtag. Both work alike: the container is hidden at the start, a tap is reported and
 * opens a question, and only the confirming button opens the link. The addresses and the hashtag
 * come from the deployment's settings, read at the moment they are needed.
 */
#include "ui/hud/buttons/LinkButtons.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/Description.h"
#include "engine/text/Strings.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "platform/Deployment.h"
#include "platform/Links.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"

namespace Script = ScriptLocalization::Script;
using Question = ModalGeneric2ButtonDefinition::Presets;

// ---- The discussion page ----

void Discuss_Button::Start() {
	// Overrides whatever visibility the template gave the container.
	SetShown(ButtonContainerObj, false);
}

void Discuss_Button::Event_Pressed() {
	HwAnalyticsHelper::SendUIEvent("HUD", "Discuss");
	// Only the confirming button has a callback. Cancelling does nothing beyond closing the
	// question.
	PopupManager::Show(Question::Simple2Button(
						   Script::Dialog_DiscussConfirm_Title(), Script::Dialog_DiscussConfirm_Body(),
						   Script::Button_Discuss(), Script::Button_Cancel(),
						   {this, &Discuss_Button::Discuss_Confirmed}, nullptr, nullptr, true, true,
						   MatchObjectDefinition::Definitions[PrefabDB::kPrefabName_SpeechBubbleWithDragon], false),
					   PopupAdditionMode::STACK);
}

void Discuss_Button::Discuss_Confirmed() {
	// Reached only through the question, so a single stray tap does not take the player out of the
	// game.
	Links::Open(Deployment::Get().discussion_page);
}

void Discuss_Button::Describe(engine::Description<Discuss_Button> &d) {
	d.Field("ButtonContainerObj", &Discuss_Button::ButtonContainerObj);
	d.Operation("Event_Pressed", &Discuss_Button::Event_Pressed);
}
REGISTER_COMPONENT(Discuss_Button)

// ---- The hashtag ----

std::string Twitter_Button::k_HASHTAG() {
	// Adds the sign itself, so the setting must hold the bare word: "eggs" gives "#eggs", while
	// "#eggs" would give "##eggs".
	return "#" + Deployment::Get().hashtag;
}

void Twitter_Button::Start() {
	SetShown(ButtonContainerObj, false);
}

void Twitter_Button::Event_Pressed() {
	HwAnalyticsHelper::SendUIEvent("HUD", k_TWITTER);
	// The translated text carries "{0}" where the hashtag belongs. A translation without it would
	// show no hashtag.
	std::string body = engine::Replace(Script::Twitter_Dialog_Body(), "{0}", k_HASHTAG());
	// The service's name serves as the title and is not translated, unlike the body and the
	// button.
	PopupManager::Show(Question::Simple2Button(k_TWITTER, body, Script::Twitter_Dialog_Button(), true,
											   {this, &Twitter_Button::Twitter_Confirmed}),
					   PopupAdditionMode::STACK);
}

void Twitter_Button::Twitter_Confirmed() {
	// Opens the search page as configured; the hashtag shown in the question is not added to the
	// address here.
	Links::Open(Deployment::Get().hashtag_search_page);
}

void Twitter_Button::Describe(engine::Description<Twitter_Button> &d) {
	d.Field("ButtonContainerObj", &Twitter_Button::ButtonContainerObj);
	// Only the tap is offered to templates. Twitter_Confirmed is bound in code when the question
	// is made.
	d.Operation("Event_Pressed", &Twitter_Button::Event_Pressed);
}
REGISTER_COMPONENT(Twitter_Button)
