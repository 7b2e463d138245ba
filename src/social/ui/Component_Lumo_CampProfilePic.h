#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

#include <memory>
#include <string>

namespace engine {
class Sprite;
class SpriteRenderer;
class UISprite;
} // namespace engine

// A player's picture: one of the game's ten portraits, or one from the web. Its name comes from another player, so
// nothing else is loaded by it, and a download is shown only when it is a small PNG or JPEG.
class Component_Lumo_CampProfilePic : public engine::Component {
public:
	static constexpr int PORTRAITS = 10;
	// The name of a portrait, counted from 1.
	static std::string Portrait(int number);

	Component_Lumo_CampProfilePic();
	~Component_Lumo_CampProfilePic() override;

	// Takes a portrait's name or a web address. The callback hears it when the picture is tapped.
	void Init(std::string pictureUrl, engine::Callback<const std::string &> OnProfilePicClicked = nullptr);
	// Shows or hides the mark of the chosen one.
	void SetIsActive(bool isActive);
	void OnPictureClicked();
	// What is seen now; none while the first download is under way.
	engine::Ref<engine::Sprite> Shown() const;

	static void Describe(engine::Description<Component_Lumo_CampProfilePic> &d);

	// The picture goes into the widget, and into the renderer where there is none.
	engine::Ref<engine::SpriteRenderer> SpriteRenderer;
	engine::Ref<engine::UISprite> ProfilePicture;
	engine::Ref<engine::SceneObject> Highlight;
	// The frame around a picture from the web.
	engine::Ref<engine::SceneObject> FbFrame;

private:
	void Update() override;
	void OnDisable() override;
	engine::Routine LoadProfileTexture(std::string pictureUrl);
	void Show(std::unique_ptr<engine::Sprite> picture);
	void ShowPortrait(const std::string &name);
	void ShowDefaultIfEmpty();

	engine::Callback<const std::string &> _onProfilePicClicked;
	std::string _pictureUrl;
	bool _waitingToLoadPicture = false;
	// Whether the download for the present name has begun and not ended.
	bool m_loading = false;
	std::unique_ptr<engine::Sprite> m_shown;
};
