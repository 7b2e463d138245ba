// What the game asks of the player by itself, and the ways to answer back.

#include "app/Game.h"

#include "ads_crm/crm/HwHelpshiftUtils.h"
#include "foundation/Globals.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwNotifications.h"
#include "level/LevelDataManager.h"
#include "platform/RatingPackage.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/Track.h"
#include "save/HwSaveLoad.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

namespace Words = ScriptLocalization::Script;
using Message = ModalGeneric1ButtonDefinition::Presets;
using Question = ModalGeneric2ButtonDefinition::Presets;

namespace {

// One name for all three answers, so that they appear as answers to the same dialog.
constexpr const char *PRE_RATING = "PreRatingDialog";

void SwitchNotificationsOn() {
	// There is only a toggle, so the state is asked first: a toggle while they are on would switch
	// them off.
	if (HwNotifications &notifications = *Game::Instance->Notifications; !notifications.isLocalNotificationsOn())
		notifications.ToggleLocalNotifications();
}

void NotificationsAllowed() {
	// Saying yes to the question switches nothing on by itself. SwitchNotificationsOn is handed to
	// this second message, which takes the question's place.
	PopupManager::Show(Message::Simple1Button(Words::Notifications_Ask_Confirmed_Header(),
											  Words::Notifications_Ask_Confirmed_Body(), Words::Button_OkayExclaim(),
											  true, SwitchNotificationsOn),
					   PopupAdditionMode::REPLACE);
}

void NotificationsDenied() {
	PopupManager::Show(
		Message::Simple1Button(Words::Notifications_Ask_Denied_Header(), Words::Notifications_Ask_Denied_Body()),
		PopupAdditionMode::REPLACE);
}

void LikesTheGame() {
	HwAnalyticsHelper::SendUIEvent(PRE_RATING, "Yes");
	Track::PreRatingPopup_LoveIt();
	// No answer is told to RatingPackage here, unlike in the two functions below; the prompt takes
	// over.
	RatingPackage::PromptIfNetworkAvailable();
}

void DislikesTheGame() {
	HwAnalyticsHelper::SendUIEvent(PRE_RATING, "No");
	// Told as a decline, just as when the dialog is closed without an answer. Only this path goes
	// on to the message about feedback.
	RatingPackage::Tell(RatingPackage::Answer::Decline);
	Track::PreRatingPopup_Meh();
	PopupManager::Show(Message::Simple1Button(Words::Dialog_SendFeedback_Title(), Words::Dialog_SendFeedback_Body()),
					   PopupAdditionMode::STACK);
}

void GaveNoAnswer() {
	HwAnalyticsHelper::SendUIEvent(PRE_RATING, "Close");
	RatingPackage::Tell(RatingPackage::Answer::Decline);
}

} // namespace

void Game::TryAskForNotificationPermission() {
	if (Notifications->isLocalNotificationsOn())
		return;
	int wins = LevelDataManager::GetNumLevelsWon();
	std::string body;
	// Each question is asked once, the first before the second. A player whose wins already pass
	// both numbers gets the first now and the second on a later call, if notifications are still
	// off. After that the method returns without asking.
	if (wins >= k_numLevelUnlocksBeforeNotificationsPrompt_1 && !NotificationPermissionPromptShown_1) {
		// Marked as shown before the save below, so that the mark is saved with it.
		NotificationPermissionPromptShown_1 = true;
		body = Words::Notifications_AskPermission_Body_1();
	} else if (wins >= k_numLevelUnlocksBeforeNotificationsPrompt_2 && !NotificationPermissionPromptShown_2) {
		NotificationPermissionPromptShown_2 = true;
		body = Words::Notifications_AskPermission_Body_2();
	} else {
		return;
	}
	// The map's own saves leave the player's data out, and the question would come again.
	HwSaveLoad::SaveEssentials();
	PopupManager::Show(Question::Simple2Button(Words::Notifications_AskPermission_Header(), body,
											   Words::Notifications_AskPermission_ButtonYes(),
											   Words::Notifications_AskPermission_ButtonNo(), NotificationsAllowed,
											   NotificationsDenied, nullptr, false, true),
					   PopupAdditionMode::STACK);
}

bool Game::TryShowRatingDialog() {
	// Both must hold: the rating package agrees and enough levels are won. True tells the caller
	// that a dialog has been put up.
	if (!RatingPackage::ShouldPromptForRating() ||
		LevelDataManager::GetNumLevelsWon() < k_numLevelUnlocksBeforeRatingPrompt)
		return false;
	ShowPreRateDialog();
	return true;
}

void Game::ShowPreRateDialog() {
	// The dialog also reports its closing after a button, and only the first answer counts.
	auto once = [isAnswered = std::make_shared<bool>(false)](void (*answer)()) {
		// Each of the three answers holds a copy of the same pointer, so they share one flag.
		// After a tap on the "no" button, DislikesTheGame runs and the flag turns true; the
		// closing that follows finds it true, and GaveNoAnswer doesn't run.
		return [=] {
			if (!std::exchange(*isAnswered, true))
				answer();
		};
	};
	PopupManager::Show(Question::Simple2Button(Words::Dialog_PreRate_Title(), Words::Dialog_PreRate_Body(),
											   Words::Dialog_PreRate_Lots() + " :)",
											   Words::Dialog_PreRate_Meh() + " :|", once(LikesTheGame),
											   once(DislikesTheGame), once(GaveNoAnswer), true, true),
					   PopupAdditionMode::STACK);
}

void Game::Event_ContactUsTapped() {
	// Opens the help service, where the method below writes an email instead.
	HwHelpshiftUtils::ShowHelpshift();
}

void Game::Event_EmailNegativeFeedbackRequested() {
	Globals::SendFeedbackEmail_Negative();
}
