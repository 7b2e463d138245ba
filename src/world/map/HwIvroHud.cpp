/*
 * Drives the guide's portrait: short faces with a sound, and two speech bubbles that hide
 * themselves. A request for a face passes the checks of SetExpression, then a routine shows it for
 * a random time and goes back to the normal one, with isAnimating keeping others out meanwhile.
 * Bubbles pass MaySpeak and run a timer of their own, apart from the faces. Switching the portrait
 * off resets the face and the flag.
 */
#include "world/map/HwIvroHud.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/log/Log.h"
#include "engine/motion/Animator.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/UISprite.h"
#include "foundation/values/Chance.h"
#include "ui/hud/HudParts.h"
#include "ui/sound/AudioManager.h"
#include "ui/tips/GuideBubbles.h"

using engine::Ref;

namespace {

// Serves both bubbles, so the generic one also stays for K_GOAL_DURATION, 5 seconds.
engine::Routine HideLater(Ref<engine::SceneObject> bubble) {
	co_await engine::Seconds{HwIvroHud::K_GOAL_DURATION};
	bubble->SetActive(false);
}

// The routine is the bubble's, so that it ends when the bubble is hidden earlier.
void ShowForAWhile(Ref<engine::SceneObject> bubble) {
	bubble->SetActive(true);
	bubble->StartRoutine(HideLater(bubble));
}

} // namespace

void HwIvroHud::Awake() {
	SetShown(goalBubble, false);
	HideGenericBubble();
}

// The routine of a face ends here too, and mustn't leave it frozen.
void HwIvroHud::OnDisable() {
	HideGenericBubble();
	if (isAnimating && faceSprite)
		ShowFace(Expression::Normal);
	// The ended routine can't clear the flag any more, and if it stayed set, SetExpression would
	// turn down every later face.
	isAnimating = false;
}

// ---- Faces ----

const HwIvroHud::Face *HwIvroHud::FaceOf(Expression expression) {
	// Indexed by the value of Expression, so the entries must keep the order of the enum:
	// Surprised is 4 and finds the fifth. The clips are pointers to members, which lets one
	// constant table serve any portrait. Normal has none.
	static constexpr Face FACES[] = {
		{"normal", nullptr},
		{"happy", &HwIvroHud::happyClips},
		{"excited", &HwIvroHud::attentionCLips},
		{"worried", &HwIvroHud::worriedClips},
		{"surprised", &HwIvroHud::surprisedClips},
		{"impressed", &HwIvroHud::impressedClips},
	};
	// Values past the table give null, and so do negative ones, since size_t makes them huge.
	return size_t(expression) < std::size(FACES) ? &FACES[size_t(expression)] : nullptr;
}

void HwIvroHud::SetExpression(Expression expression, float chance) {
	if (chance >= Globals::RandomFloat())
		SetExpression(expression);
}

// An unknown expression is logged. One that comes while the portrait is off, during another face,
// or in a home or event area is dropped without a word.
void HwIvroHud::SetExpression(Expression expression) {
	if (!Object()->IsActive())
		return;
	if (!FaceOf(expression))
		engine::Log::Info("[IvroHUD] Expression is not found: " + engine::ToText(int(expression)));
	else if (!isAnimating && !Game::InAHomeArea() && !Game::InAnEventArea())
		StartRoutine(ShowExpression(expression, Globals::Random(K_EXPRESSION_DURATION_MIN, K_EXPRESSION_DURATION_MAX)));
}

engine::Routine HwIvroHud::ShowExpression(Expression expression, float seconds) {
	// Set before the wait, so that requests during it are turned down. If the portrait is switched
	// off meanwhile, OnDisable does the tidying that the last two lines would have done.
	isAnimating = true;
	animator->SetTrigger("Bounce");
	PlayRandomSound(expression);
	ShowFace(expression);
	co_await engine::Seconds{seconds};
	ShowFace(Expression::Normal);
	isAnimating = false;
}

// Reads the table entry without a test, so the expression must be a known one; SetExpression
// checks that beforehand. The eyelids belong to the normal face and are hidden under the others.
void HwIvroHud::ShowFace(Expression expression) {
	faceSprite->SetSpriteName(FaceOf(expression)->spriteName);
	SetShown(eyelids, expression == Expression::Normal);
}

// Can be called from outside, so it checks for itself: an unknown expression, one without clips,
// an empty list or a missing AudioManager gives silence.
void HwIvroHud::PlayRandomSound(Expression expression) const {
	const Face *face = FaceOf(expression);
	if (face && face->clips && !(this->*face->clips).empty() && AudioManager::Exists())
		AudioManager::Instance()->Play(Globals::RandomElement(this->*face->clips));
}

// ---- Bubbles ----

bool HwIvroHud::MaySpeak() const {
	// Unlike faces, bubbles are allowed in home areas.
	return Object()->IsActive() && !Game::InAnEventArea();
}

void HwIvroHud::ShowGoalBubble(const std::string &goalPrefabName, int count) {
	// The map has no level whose goal the bubble could show.
	if (!MaySpeak() || !Game::Instance->CurrentLevel || !MatchObjectDefinition::Definitions.ContainsKey(goalPrefabName))
		return;
	ShowForAWhile(goalBubble->Object());
	goalBubble->SetInfo(goalPrefabName, count);
}

// Needs no current level, unlike the goal bubble, so it can speak on the map too.
void HwIvroHud::ShowGenericBubble(const std::string &spriteName, const std::string &text, const std::string &info) {
	if (!MaySpeak())
		return;
	ShowForAWhile(genericBubble->Object());
	genericBubble->SetInfo(spriteName, text, info);
}

void HwIvroHud::HideGenericBubble() {
	SetShown(genericBubble, false);
}

bool HwIvroHud::IsGenericBubbleShowing() const {
	return genericBubble->Object()->IsActive();
}

void HwIvroHud::OnTapGoalBubble() {
	SetShown(goalBubble, false);
}

// isAnimating is left out, as it is the state of a running face and not a setting.
void HwIvroHud::Describe(engine::Description<HwIvroHud> &d) {
	d.Field("faceSprite", &HwIvroHud::faceSprite);
	d.Field("eyelids", &HwIvroHud::eyelids);
	d.Field("animator", &HwIvroHud::animator);
	d.Field("goalBubble", &HwIvroHud::goalBubble);
	d.Field("genericBubble", &HwIvroHud::genericBubble);
	d.Field("happyClips", &HwIvroHud::happyClips);
	d.Field("attentionCLips", &HwIvroHud::attentionCLips);
	d.Field("worriedClips", &HwIvroHud::worriedClips);
	d.Field("surprisedClips", &HwIvroHud::surprisedClips);
	d.Field("impressedClips", &HwIvroHud::impressedClips);
	d.Operation("OnTapGoalBubble", &HwIvroHud::OnTapGoalBubble);
	d.Operation("OnTapIvroWorldMap", &HwIvroHud::OnTapIvroWorldMap);
}
REGISTER_COMPONENT(HwIvroHud)
