/*
 * Runs the dialog for a camp's name and portrait. Opening it fills the input and the row of
 * portraits from the player's user model, and without a model the fields are left untouched. A tap
 * on a portrait moves the highlight and the remembered name together. Saving checks the typed name
 * and leads either to a refusal or to a confirmation whose button closes the dialog. A flag set at
 * the refusal tells the next opening to keep what the player has entered. Two static helpers work
 * out the camp's score and the best level from the game's present state.
 */
#include "social/ui/Component_Lumo_EditCampProfile.h"

#include "app/Game.h"
#include "compliance/ProfanityCheck.h"
#include "creatures/dragons/Monster.h"
#include "engine/core/Description.h"
#include "engine/random/Random.h"
#include "engine/text/Format.h"
#include "engine/text/Utf.h"
#include "engine/widgets/TextInput.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/records/SaveData_Level.h"
#include "social/HwFriendUtils.h"
#include "social/ISocialModuleFriendService.h"
#include "social/ui/Component_Lumo_CampProfilePic.h"
#include "social/ui/FriendScreens.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/AsTyped.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"

#include <utf8proc.h>

#include <algorithm>

using engine::Ref;
using FriendScreens::Service;
using Profile = Component_Lumo_EditCampProfile;
namespace Script = ScriptLocalization::Script;

namespace {

constexpr int LONGEST_NAME = 16;

// Letters, digits, punctuation and white space. Each half of a character beyond the basic plane is none of these.
bool MayStandInName(char16_t unit) {
	// The first letter of a category stands for its whole group, so L and P take in all letters
	// and punctuation, the underscore included. Of the numbers just decimal digits pass: '7' is
	// Nd, but '½' is No and is refused. So are symbols such as '+' and '$', and a combining accent
	// that follows its letter as a character of its own.
	std::string_view category = utf8proc_category_string(unit);
	return category[0] == 'L' || category[0] == 'P' || category == "Nd" || engine::IsWhiteSpace(unit);
}

} // namespace

void Profile::OnEnable() {
	_transition = Get<Component_Lumo_UITransition>();
}

void Profile::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	// The queue would make the dialog anew after a refusal, without what the player has typed.
	definition->SetPersist(true);
	std::shared_ptr<HwUserModel> me = Service() ? Service()->GetMyUserModel() : nullptr;
	// The exchange stands first so that the flag is cleared whether or not there is a user model.
	// It spares one opening; the one after that fills the dialog again.
	if (std::exchange(m_waitsBelowRefusal, false) || !me)
		return;
	std::string name = me->CampName;
	// A camp without a name is offered one with a random number, as placeholder and as value. The
	// '#' in it is punctuation, so MayStandInName accepts it.
	if (name.empty())
		name =
			engine::Format("{0} #{1}", Script::Setting_Edit_Profile_Default_Name(), engine::Random::Range(1000, 10000));
	CampNameInput->SetLimit(LONGEST_NAME);
	CampNameInput->SetPlaceholder(name);
	CampNameInput->SetValue(name);
	OfferPortraits(me->ProfilePicUrl);
	// Until a profile has been set, the reminder is visible and the ways out below are shut.
	bool isSet = Service()->HasCampProfileBeenSet();
	ChangeLaterReminder->SetActive(!isSet);
	AllowClosing(isSet);
}

void Profile::OfferPortraits(const std::string &chosen) {
	for (int number = 1; number <= Component_Lumo_CampProfilePic::PORTRAITS; number++) {
		std::string name = Component_Lumo_CampProfilePic::Portrait(number);
		// Portraits count from 1 and the list from 0, so portrait 10 is at index 9. The list must
		// hold at least PORTRAITS entries, because at() throws beyond its end.
		Ref<Component_Lumo_CampProfilePic> picture = ProfilePics.at(size_t(number - 1));
		urlToPictureDictionary[name] = picture;
		picture->Init(name, {this, &Profile::OnProfilePicChanged});
		// Clears the highlight that an earlier opening may have left.
		picture->SetIsActive(false);
	}
	// The stored picture can be a web address or empty, and then the first portrait is chosen.
	// From here on _pictureUrl is a key of the dictionary, which the at() calls rely on.
	_pictureUrl = urlToPictureDictionary.contains(chosen) ? chosen : Component_Lumo_CampProfilePic::Portrait(1);
	urlToPictureDictionary.at(_pictureUrl)->SetIsActive(true);
}

void Profile::AllowClosing(bool allowed) {
	CloseButton->SetActive(allowed);
	// The back button's component is added if the dialog lacks it, while the one for taps beside
	// the dialog is switched just where it exists.
	Object()->GetOrAdd<Component_Lumo_CloseWithBackButton>()->SetEnabled(allowed);
	if (auto tapBeside = Get<Component_Lumo_CloseWithExternalTap>())
		tapBeside->SetEnabled(allowed);
}

void Profile::OnCampNameInputChange() {
	AudioManager::Play(&AudioManager::SFX_Friend_TextEntryCharacter);
}

void Profile::OnProfilePicChanged(const std::string &pictureUrl) {
	// The portrait has highlighted itself before this call, so a second tap on the chosen one
	// needs nothing more, and plays no sound.
	if (pictureUrl == _pictureUrl)
		return;
	AudioManager::Play(&AudioManager::SFX_Friend_Profile_SelectPortrait);
	// Has to come before _pictureUrl changes, since the old name is what finds the portrait to
	// clear.
	urlToPictureDictionary.at(_pictureUrl)->SetIsActive(false);
	_pictureUrl = pictureUrl;
	urlToPictureDictionary.at(_pictureUrl)->SetIsActive(true);
}

bool Profile::IsValidCampName(const std::string &newCampName) {
	// Spaces, dots and underscores are taken out for the profanity check alone, so that a word
	// can't be split by them: \"b.a_d\" is checked as \"bad\". The other tests see the name as it
	// was passed.
	std::string joined = newCampName;
	std::erase_if(joined, [](char character) { return character == ' ' || character == '.' || character == '_'; });
	// Dots, colons and slashes are punctuation and pass MayStandInName, which is why the marks of
	// a web address are looked for separately.
	return !newCampName.empty() && std::ranges::all_of(engine::ToUtf16(newCampName), MayStandInName) &&
		   !ProfanityCheck::IsProfane(joined) && !newCampName.starts_with("www.") &&
		   !engine::Contains(newCampName, "://") && !newCampName.ends_with(".com");
}

void Profile::OnCampProfileSaveClicked() {
	// The check sees a trimmed copy without line breaks, so an input of nothing but spaces becomes
	// empty and is refused. The input field itself isn't changed.
	if (IsValidCampName(engine::Replace(engine::Trim(CampNameInput->Value()), "\n", "")))
		return Confirm();
	AudioManager::Play(&AudioManager::SFX_Friend_Profile_ProfanityFound);
	// Set before the refusal opens, so that InitFromDefinition finds it when the dialog comes
	// back.
	m_waitsBelowRefusal = true;
	FriendScreens::Tell(Script::Setting_Edit_Profile_Title(), Script::String_Not_Valid());
}

void Profile::Confirm() {
	std::shared_ptr<HwUserModel> me = Service() ? Service()->GetMyUserModel() : nullptr;
	if (!me)
		return _setProfileInfoErrorHandler();
	PopupManager::Show(
		ModalGeneric1ButtonDefinition::Presets::Simple1Button(
			Script::Setting_Edit_Profile_Title(),
			engine::Format(ScriptLocalization::Get("Script/Settings_Change_Confirmation"), AsTyped(me->CampName)),
			Script::Button_Okay(), true, {this, &Profile::OnExitClicked}),
		PopupAdditionMode::REPLACE);
	HwAnalyticsHelper::SendProfileEvent(CampNameInput->Value());
	AudioManager::Play(&AudioManager::SFX_Friend_Profile_Save);
}

void Profile::OnExitClicked() {
	AudioManager::PlayDialogClosedSound();
	Hide();
}

void Profile::Hide() {
	// OnEnable looks the transition up; a dialog without one isn't hidden here.
	if (_transition)
		_transition->HideWithParams(false);
}

void Profile::_setProfileInfoSuccessHandler() {
	Confirm();
	Service()->SetUserStats(DrawnObject::GetCampDragonPower(), LevelDataManager::TotalHomeStarsEarned, GetCampScore(),
							Monster::GetTotalDragonsDiscovered(), GetBestLevelId(), nullptr, nullptr);
}

void Profile::_setProfileInfoErrorHandler() {
	HwFriendUtils::ShowGenericErrorWithMode(PopupAdditionMode::REPLACE);
}

int Profile::GetCampScore() {
	// In a home area the points of the running level count, elsewhere those last recorded in the
	// level data.
	if (Game::InAHomeArea())
		return Game::Instance->CurrentLevel->Points;
	const auto *camp = LevelDataManager::LevelData.TryGetValue(WorldMapManager::k_campLevelID);
	if (!camp) {
		Globals::ReportError("Could not find level with ID: Level_Home");
		return 0;
	}
	// A camp that has no home stats yet counts as 0.
	return (*camp)->HomeStats ? (*camp)->HomeStats->m_runningScore : 0;
}

std::string Profile::GetBestLevelId() {
	// The map manager is asked for its instance just when it exists. Away from the world map, or
	// without an unlocked location, the level id in the user model is the answer, and an empty
	// string if there is no model.
	if (Game::Instance->m_currentScene == SceneID::Scene_WorldMap && WorldMapManager::Exists())
		if (WorldMapManager::Location highest = WorldMapManager::Instance()->GetHighestUnlockedLevel())
			return highest->m_levelID;
	std::shared_ptr<HwUserModel> me = Service()->GetMyUserModel();
	return me ? me->BestLevelId : "";
}

void Profile::Describe(engine::Description<Profile> &d) {
	// The dictionary, the chosen name and the refusal flag are not listed, as they are set while
	// the dialog runs.
	d.Field("CampNameInput", &Profile::CampNameInput);
	d.Field("ProfilePics", &Profile::ProfilePics);
	d.Field("ChangeLaterReminder", &Profile::ChangeLaterReminder);
	d.Field("CloseButton", &Profile::CloseButton);
	d.Operation("OnCampNameInputChange", &Profile::OnCampNameInputChange);
	d.Operation("OnCampProfileSaveClicked", &Profile::OnCampProfileSaveClicked);
	d.Operation("OnExitClicked", &Profile::OnExitClicked);
}
REGISTER_COMPONENT(Component_Lumo_EditCampProfile)
