#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <map>
#include <vector>

class Component_Lumo_CampProfilePic;
class Component_Lumo_UITransition;
namespace engine {
class TextInput;
}

// The dialog in which a player names their camp and picks a portrait. This edition never opens it, and its save only
// checks the name and confirms: nothing is stored.
class Component_Lumo_EditCampProfile : public engine::Component, public IModalDialog {
public:
	static constexpr const char *TEMPLATE = "Modal_EditCampProfile";

	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void OnCampNameInputChange();
	void OnProfilePicChanged(const std::string &pictureUrl);
	void OnCampProfileSaveClicked();
	static bool IsValidCampName(const std::string &newCampName);
	void OnExitClicked();
	void Hide();

	// These two are the ends of an upload of the profile, which nothing begins.
	void _setProfileInfoSuccessHandler();
	void _setProfileInfoErrorHandler();
	static int GetCampScore();
	static std::string GetBestLevelId();

	static void Describe(engine::Description<Component_Lumo_EditCampProfile> &d);

private:
	void OnEnable() override;
	void OfferPortraits(const std::string &chosen);
	void AllowClosing(bool allowed);
	void Confirm();

	engine::Ref<engine::TextInput> CampNameInput;
	std::vector<engine::Ref<Component_Lumo_CampProfilePic>> ProfilePics;
	engine::Ref<engine::SceneObject> ChangeLaterReminder;
	engine::Ref<engine::SceneObject> CloseButton;
	std::map<std::string, engine::Ref<Component_Lumo_CampProfilePic>> urlToPictureDictionary;
	std::string _pictureUrl;
	engine::Ref<Component_Lumo_UITransition> _transition;
	// A refusal lies over the dialog, which comes back as the player has left it.
	bool m_waitsBelowRefusal = false;
};
