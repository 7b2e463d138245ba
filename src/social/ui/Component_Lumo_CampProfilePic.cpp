/*
 * Shows one profile picture, either a built-in portrait or a download, in a widget or a sprite
 * renderer. Init sorts the name into portrait, web address or neither, and shows a portrait at
 * once. A web address is merely marked there; the next Update starts the routine that downloads,
 * decodes and shrinks the picture. Whatever the source, the sprite ends up in m_shown, which owns
 * it. When a name or a download yields nothing, a picture already shown stays, and otherwise the
 * default portrait is used.
 */
#include "social/ui/Component_Lumo_CampProfilePic.h"

#include "engine/core/Description.h"
#include "engine/graphics/ForeignPicture.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "engine/web/Web.h"
#include "engine/widgets/UISprite.h"

using engine::Ref;

namespace {

constexpr int DEFAULT_PORTRAIT = 9;
// 2 << 20 is 2,097,152 bytes, or 2 MiB.
constexpr size_t MOST_BYTES = 2 << 20;
constexpr int LONGEST_SIDE = 2048;
// No screen shows a picture larger than this, so no more of it is kept.
constexpr int LONGEST_SIDE_KEPT = 512;

// Compares with the complete names from 1 to 10, so \"Profile_picture_0\" and
// \"Profile_picture_11\" are refused. Init looks up a given name among the resources only after
// this test.
bool IsPortrait(const std::string &name) {
	for (int number = 1; number <= Component_Lumo_CampProfilePic::PORTRAITS; number++)
		if (name == Component_Lumo_CampProfilePic::Portrait(number))
			return true;
	return false;
}

bool IsWebAddress(const std::string &name) {
	std::string lower = engine::ToLower(name);
	return lower.starts_with("http://") || lower.starts_with("https://");
}

// A download ends with whoever waits for it.
struct Download {
	std::shared_ptr<engine::WebReply> reply;
	// Runs also when the routine is dropped in the middle of its wait; a reply that is still open
	// is then cancelled.
	~Download() {
		if (!reply->Done())
			reply->Cancel();
	}
};

// None when the reply holds no picture that may be shown.
std::unique_ptr<engine::Sprite> PictureIn(const engine::WebReply &reply, const std::string &name) {
	if (!reply.Succeeded())
		return nullptr;
	try {
		engine::Picture picture = engine::DecodeForeignPicture(reply.Body(), LONGEST_SIDE);
		// A picture of 2048 by 1024 is halved twice, to 512 by 256. One of 512 is left as it is,
		// and one of 600 goes down to 300.
		while (std::max(picture.width, picture.height) > LONGEST_SIDE_KEPT)
			picture = picture.Halved();
		return engine::Sprite::FromTexture(name, std::make_unique<engine::Texture>(name, std::move(picture)));
	} catch (const engine::PictureError &) {
		// A body that can't be decoded is treated like a failed request.
		return nullptr;
	}
}

} // namespace

Component_Lumo_CampProfilePic::Component_Lumo_CampProfilePic() = default;
Component_Lumo_CampProfilePic::~Component_Lumo_CampProfilePic() = default;

std::string Component_Lumo_CampProfilePic::Portrait(int number) {
	return engine::Format("Profile_picture_{0}", number);
}

void Component_Lumo_CampProfilePic::Init(std::string pictureUrl,
										 engine::Callback<const std::string &> OnProfilePicClicked) {
	_onProfilePicClicked = std::move(OnProfilePicClicked);
	_pictureUrl = pictureUrl.empty() ? Portrait(DEFAULT_PORTRAIT) : std::move(pictureUrl);
	bool builtIn = IsPortrait(_pictureUrl);
	// Several calls of Init before the next Update lead to one download, that of the last address.
	_waitingToLoadPicture = IsWebAddress(_pictureUrl);
	// A download begun for an earlier name no longer counts. Were this left true, OnDisable would
	// mark the new name for download even if it is a portrait's.
	m_loading = false;
	if (builtIn)
		ShowPortrait(_pictureUrl);
	else if (!_waitingToLoadPicture)
		ShowDefaultIfEmpty();
	if (FbFrame)
		FbFrame->SetActive(!builtIn);
}

void Component_Lumo_CampProfilePic::Update() {
	if (std::exchange(_waitingToLoadPicture, false))
		StartRoutine(LoadProfileTexture(_pictureUrl));
}

// A row that scrolls out of sight loses its download, and begins it again when it is back.
void Component_Lumo_CampProfilePic::OnDisable() {
	// The |= keeps a mark that Update has not yet acted on.
	_waitingToLoadPicture |= std::exchange(m_loading, false);
}

engine::Routine Component_Lumo_CampProfilePic::LoadProfileTexture(std::string pictureUrl) {
	m_loading = true;
	Download download{engine::Web::Send({.url = pictureUrl, .replyLimit = MOST_BYTES})};
	co_await download.reply;
	// Init may have set another name during the wait. The flag then belongs to that name and must
	// be left alone.
	if (pictureUrl == _pictureUrl)
		m_loading = false;
	if (std::unique_ptr<engine::Sprite> picture = PictureIn(*download.reply, pictureUrl))
		Show(std::move(picture));
	else
		ShowDefaultIfEmpty();
}

void Component_Lumo_CampProfilePic::ShowPortrait(const std::string &name) {
	Ref<engine::Sprite> portrait = engine::Resources::Get<engine::Sprite>(name);
	// An unknown resource leaves the present picture in place.
	if (!portrait)
		return;
	// The size in the world is this picture's own, so the portrait's place in the atlas gets a sprite of its own.
	Ref<engine::Texture> page = portrait->Source();
	engine::Rect part = portrait->TextureRect();
	Show(std::make_unique<engine::Sprite>(name, page,
										  engine::Rect{part.x * page->Width(), (part.y + part.height) * page->Height(),
													   portrait->Width(), portrait->Height()}));
}

void Component_Lumo_CampProfilePic::ShowDefaultIfEmpty() {
	if (!m_shown)
		ShowPortrait(Portrait(DEFAULT_PORTRAIT));
}

// A sprite 128 wide gets 256 pixels per unit, and 128 / 256 is the half unit.
void Component_Lumo_CampProfilePic::Show(std::unique_ptr<engine::Sprite> picture) {
	// In the world every picture is half a unit wide.
	picture->pixelsPerUnit = 2 * picture->Width();
	// The assignment destroys the sprite shown before, so the widget or renderer is given the new
	// one right after it.
	m_shown = std::move(picture);
	if (ProfilePicture)
		ProfilePicture->SetSprite(Shown());
	else if (SpriteRenderer)
		SpriteRenderer->sprite = Shown();
}

Ref<engine::Sprite> Component_Lumo_CampProfilePic::Shown() const {
	return m_shown.get();
}

void Component_Lumo_CampProfilePic::SetIsActive(bool isActive) {
	if (Highlight)
		Highlight->SetActive(isActive);
}

void Component_Lumo_CampProfilePic::OnPictureClicked() {
	// Without a callback the picture can't be chosen, so a tap doesn't highlight it either.
	if (!_onProfilePicClicked)
		return;
	// Highlighted before the callback, which can thus still change the mark.
	SetIsActive(true);
	_onProfilePicClicked(_pictureUrl);
}

void Component_Lumo_CampProfilePic::Describe(engine::Description<Component_Lumo_CampProfilePic> &d) {
	using Self = Component_Lumo_CampProfilePic;
	d.Field("SpriteRenderer", &Self::SpriteRenderer);
	d.Field("ProfilePicture", &Self::ProfilePicture);
	d.Field("Highlight", &Self::Highlight);
	d.Field("FbFrame", &Self::FbFrame);
	d.Operation("OnPictureClicked", &Self::OnPictureClicked);
}
REGISTER_COMPONENT(Component_Lumo_CampProfilePic)
