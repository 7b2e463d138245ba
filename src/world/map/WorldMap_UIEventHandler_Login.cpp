// The player logs in to the social network, or out of it, and the cloud copy of their game follows.

#include "app/Game.h"
#include "app/player/Handover.h"
#include "cloud/HUD_Button_CloudSettings.h"
#include "cloud/HwCloudSaveManager.h"
#include "economy/Currencies.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "foundation/QDConsts.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "platform/SocialKit.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/IdLinkEvent.h"
#include "save/HwSaveLoad.h"
#include "social/IFacebook.h"
#include "social/ISocialModuleFriendService.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/AudioManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

namespace Script = ScriptLocalization::Script;
using Presets = ModalGeneric1ButtonDefinition::Presets;
using Result = HwCloudSaveManager::Result;

namespace {

// Every event sent through here names the settings screen as its place in the funnel. The details
// stay empty except after a failed activation, when they carry the name of the result.
void SendEvent(const char *type, std::string_view details = "") {
	HwAnalyticsHelper::SendCloudSaveEvent(type, QDConsts::CLOUD_FUNNEL_SCREEN__SETTINGS, std::string(details), true);
}

void Tell(const std::string &header, const std::string &body) {
	PopupManager::Show(Presets::Simple1Button(header, body), PopupAdditionMode::STACK);
}

// The gems are stored before the mark that they were collected. Their dialog only tells of them.
void GiveFirstTimeGems(HwCloudSaveManager &cloud) {
	Handover::InOneWrite([&] {
		Currencies::Credit(CurrencyID::Premium, HwCloudSaveManager::k_firstTimeConnectGemBonus);
		// OnFacebookLogin tests this mark; without it each later login would pay the bonus again.
		cloud.SetCollectedFirstTimeGemBonus(true);
	});
	// Puts the signed amount into a translated text: with a bonus of 20, "{GEMAMOUNT} gems" would
	// become "+20 gems". Header and body both go through it, so they can't name different amounts.
	auto withAmount = [](const std::string &text) {
		return engine::Replace(text, "{GEMAMOUNT}",
							   "+" + engine::ToText(HwCloudSaveManager::k_firstTimeConnectGemBonus));
	};
	// Queued rather than stacked, because OnFacebookLogin has just put up its own success message.
	PopupManager::Show(Presets::Simple1Button(withAmount(Script::CloudSave_FirstTimeGems_Received_Header()),
											  withAmount(Script::CloudSave_FirstTimeGems_Received_Body()),
											  Script::Button_Okay(), true,
											  [] { AudioManager::Play(&AudioManager::SFX_PremiumPurchased); }),
					   PopupAdditionMode::ENQUEUE);
	SendEvent(QDConsts::CLOUD_FUNNEL_EVENT_TYPE__GIFT_REWARDED);
}

// The last step of a login, reached only after the cloud was activated. Only a linked account
// leads to a save of everything; otherwise the activation is undone and the player is told that
// the connection failed.
void OnAccountLinked(bool isLinked) {
	if (isLinked) {
		HwSaveLoad::CloudSaveAll();
		return;
	}
	Game::Instance->CloudSaveManager->Deactivate();
	WorldMap_UIEventHandler::Event_GenericConnection_Fail();
}

void OnCloudActivated(Result result, std::shared_ptr<HwCloudSaveMismatch> mismatch) {
	using Found = CloudSaveMismatchPopupDefinition;
	// A differing save still counts as a successful connection in the funnel, but the account is
	// not linked and nothing is saved from here, so neither copy is overwritten before the player
	// has seen the dialog.
	if (result == Result::Mismatch_Found) {
		SendEvent(QDConsts::CLOUD_FUNNEL_EVENT_TYPE__CLOUD_SUCCESS);
		// A tap outside doesn't close this dialog, so the question of the two saves can't be
		// brushed aside by accident.
		PopupManager::Show(std::make_shared<Found>(Found::Type::SAVE_FOUND, mismatch)->SetExternalTapClose(false),
						   PopupAdditionMode::ENQUEUE);
	} else if (result == Result::Success) {
		SendEvent(QDConsts::CLOUD_FUNNEL_EVENT_TYPE__CLOUD_SUCCESS);
		HUD_Button_CloudSettings::Refresh();
		// The answer goes to OnAccountLinked, which starts the save. Saving here would come before
		// the account is known to be linked.
		HwServices::GetFriendService()->LinkFacebook(OnAccountLinked);
	} else {
		SendEvent(QDConsts::CLOUD_FUNNEL_EVENT_TYPE__CLOUD_FAIL, engine::EnumName(result));
		WorldMap_UIEventHandler::Event_GenericConnection_Fail();
	}
}

} // namespace

// The adapter is asked for only when the services are ready; if they are not, this object
// subscribes to neither event.
void WorldMap_UIEventHandler::Awake() {
	if (!HwServices::isReady())
		return;
	IFacebook &network = *HwServices::GetFacebookAdapter();
	network.AddListener(FacebookEvent::LOGGED_IN, {this, &WorldMap_UIEventHandler::OnFacebookLogin});
	network.AddListener(FacebookEvent::LOGGED_OUT, {this, &WorldMap_UIEventHandler::OnFacebookLogout});
}

// The listeners point to this object, so they must go before it does, or a later login would call
// into a destroyed map. Each pair has to match the one added in Awake.
void WorldMap_UIEventHandler::OnDestroy() {
	if (!HwServices::isReady())
		return;
	IFacebook &network = *HwServices::GetFacebookAdapter();
	network.RemoveListener(FacebookEvent::LOGGED_IN, {this, &WorldMap_UIEventHandler::OnFacebookLogin});
	network.RemoveListener(FacebookEvent::LOGGED_OUT, {this, &WorldMap_UIEventHandler::OnFacebookLogout});
}

void WorldMap_UIEventHandler::CloudButtonClicked() {
	PopupManager::Show("ModalCloudSettings", PopupAdditionMode::STACK);
}

// The message, the bonus and the linking of the id depend on the login alone and come before the
// cloud is activated. Whatever Activate then reports, the bonus stays paid.
void WorldMap_UIEventHandler::OnFacebookLogin() {
	Tell(Script::Cloud_Modal_ConnectFB_Success_Header(), Script::Cloud_Modal_ConnectFB_Success_Body());
	SendEvent(QDConsts::CLOUD_FUNNEL_EVENT_TYPE__FB_SUCCESS);
	std::shared_ptr<HwCloudSaveManager> cloud = Game::Instance->CloudSaveManager;
	if (cloud && !cloud->collectedFirstTimeGemBonus())
		GiveFirstTimeGems(*cloud);
	// The network may still owe the player's profile, but a login always has a token.
	if (std::optional<SocialKit::AccessToken> token = SocialKit::CurrentAccessToken())
		IdLinkEvent::LinkFacebook(token->UserId);
	// The outcome goes to OnCloudActivated, a free function, so the answer doesn't need this map
	// object.
	if (cloud)
		cloud->Activate(HwServices::GetFacebookAdapter()->GetCurrentAccessToken(), OnCloudActivated);
}

// The cloud is deactivated before the settings button is refreshed, so that the refresh comes
// after the change. Without a cloud manager the message still appears.
void WorldMap_UIEventHandler::OnFacebookLogout() {
	SendEvent(QDConsts::CLOUD_FUNNEL_EVENT_TYPE__CLOUD_LOGOUT);
	if (std::shared_ptr<HwCloudSaveManager> cloud = Game::Instance->CloudSaveManager)
		cloud->Deactivate();
	Tell(Script::Cloud_Modal_DisconnectFB_Success_Header(), Script::Cloud_Modal_DisconnectFB_Success_Body());
	HUD_Button_CloudSettings::Refresh();
}

// Static because OnAccountLinked and OnCloudActivated call it without a map object.
void WorldMap_UIEventHandler::Event_GenericConnection_Fail() {
	Tell(Script::Cloud_Modal_CannotConnectGeneric_Header(), Script::Cloud_Modal_CannotConnectGeneric_Body());
	HUD_Button_CloudSettings::Refresh();
}

void WorldMap_UIEventHandler::ShowEditCampPopup() {
	ISocialModuleFriendService &friends = *HwServices::GetFriendService();
	if (friends.GetMyUserModel())
		return;
	// No callback is passed, so the error dialog appears at once instead of waiting for the
	// sign-in. A later call tests the user model again.
	friends.Authenticate(nullptr);
	engine::Log::Error("Tried to show friend profile UI, but user model is null");
	PopupManager::Show(Presets::Simple1Button("", Script::Friend_Generic_Error(), Script::Button_Okay()),
					   PopupAdditionMode::STACK);
}
