/*
 * Turns presses, hovering and being switched on or off into the look of a sprite, and clicks into
 * a sound, an event and a list of operations. Show works out sprite, colour and the place of the
 * children from the current state, so whatever changes that state calls it afterwards. The scale
 * goes its own way, through SwellTo and SetSwell, because it moves over time.
 */
#include "engine/widgets/Button.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Description.h"
#include "engine/graphics/Sprite.h"
#include "engine/widgets/UISprite.h"

namespace engine {

namespace {

constexpr float PRESSED_SWELL = 0.93f;
constexpr float HOVERED_SWELL = 1.03f;
// By so much the face of a pressed sprite lies lower.
constexpr float SINKING = 13;
constexpr Color DISABLED_COLOR{0.7f, 0.7f, 0.76f, 1};

Callback<const std::string &> s_soundPlayer;

} // namespace

void SetWidgetSoundPlayer(Callback<const std::string &> player) {
	s_soundPlayer = std::move(player);
}

void PlayWidgetSound(const std::string &name) {
	if (name.empty())
		return;
	// A player that was set gets every name that isn't empty, and the source below is then not
	// used.
	if (s_soundPlayer) {
		s_soundPlayer(name);
		return;
	}
	static Ref<AudioSource> s_source;
	// Made at the first sound, and again should the object ever be gone.
	if (!s_source) {
		Ref<SceneObject> object = SceneObject::Create("Widget sounds");
		object->KeepOverScenes();
		s_source = object->Add<AudioSource>();
	}
	if (Ref<AudioClip> clip = Resources::Get<AudioClip>(name))
		s_source->PlayOneShot(clip);
}

void Button::Awake() {
	if (!m_sprite)
		m_sprite = Get<UISprite>();
	// Sprite and colour are taken over together, and only if no normal sprite was named before.
	if (m_sprite && m_normalSprite.empty()) {
		m_normalSprite = m_sprite->SpriteName();
		m_normalColor = m_sprite->Color_();
	}
	Show();
}

void Button::OnEnable() {
	Show();
}

void Button::OnDisable() {
	// These have to be cleared before Show, which then lifts the children of a button that was
	// switched off while pressed.
	m_pressed = m_hovered = false;
	m_motion.Stop();
	SetSwell(1);
	Show();
}

// Waiting isn't asked about here: it changes the look, but a call still clicks.
void Button::Click() {
	if (!IsActiveAndEnabled())
		return;
	PlayWidgetSound(m_clickSound);
	// One of them may end the button.
	std::vector<Action> actions = m_onClick;
	Clicked.Fire();
	for (const Action &action : actions)
		action();
}

void Button::SetWaiting(bool waits) {
	if (waits == m_waits)
		return;
	m_waits = waits;
	Show();
}

void Button::SetNormalSprite(const std::string &name) {
	m_normalSprite = name;
	Show();
}

void Button::SetNormalColor(Color color) {
	m_normalColor = color;
	Show();
}

void Button::OnPress(bool pressed) {
	m_pressed = pressed;
	Show();
	if (pressed)
		SwellTo(PRESSED_SWELL, 0.06f, EaseType::OutQuad);
	else
		SwellTo(m_hovered ? HOVERED_SWELL : 1, 0.22f, EaseType::OutBack);
}

void Button::OnHover(bool over) {
	m_hovered = over;
	// During a press the hover is only noted; OnPress picks the right size on release.
	if (!m_pressed)
		SwellTo(over ? HOVERED_SWELL : 1, 0.12f, EaseType::OutQuad);
}

void Button::Show() {
	if (!m_sprite)
		return;
	std::string name = m_normalSprite;
	Color color = m_normalColor;
	// A disabled sprite keeps the normal colour. Without one, white becomes 0.7, 0.7, 0.76.
	bool looksOff = !Enabled() || m_waits;
	if (looksOff && !m_disabledSprite.empty())
		name = m_disabledSprite;
	else if (looksOff)
		color = color * DISABLED_COLOR;
	bool sunk = m_pressed && Enabled() && Resources::Has(Sprite::KIND, name + "_Pressed");
	m_sprite->SetSpriteName(sunk ? name + "_Pressed" : name);
	// Whoever fades the sprite goes on.
	color.a = m_sprite->Alpha();
	m_sprite->SetColor(color);
	Sink(sunk);
}

void Button::Sink(bool sunk) {
	// A filled m_sunk means that the face is down, so repeated calls to Show don't move the
	// children twice. The list also makes sure that the same children come up again, even if
	// others were added meanwhile.
	if (sunk == !m_sunk.empty())
		return;
	if (sunk)
		for (size_t i = 0; i < Object()->ChildCount(); i++)
			m_sunk.push_back(Object()->Child(i));
	for (Ref<SceneObject> object : m_sunk)
		if (object)
			object->SetLocalPosition(object->LocalPosition() + Vec3(0, sunk ? -SINKING : SINKING));
	if (!sunk)
		m_sunk.clear();
}

void Button::SwellTo(float swell, float seconds, EaseType ease) {
	m_motion.Stop();
	// Starts from the swell reached so far, so a motion that is cut short goes on without a jump.
	m_motion = Tweens::Value(Object(), m_swell, swell, Callback<float>(this, &Button::SetSwell),
							 {.name = "Press", .time = seconds, .ease = ease, .realTime = true});
}

void Button::SetSwell(float swell) {
	// A punch would take the changed size, with its own swing in it, for the size at rest.
	if (swell == m_swell || Tweens::CountKind(Object(), "PunchScale") > 0)
		return;
	Vec3 scale = Object()->LocalScale();
	// Only the ratio is applied, which keeps a scale set by others. A scale of 2 goes to 1.86 at a
	// swell of 0.93, and from there to 2.06 at 1.03. A swell must not be 0, as the next change
	// divides by it.
	float change = swell / m_swell;
	Object()->SetLocalScale({scale.x * change, scale.y * change, scale.z});
	m_swell = swell;
}

void Button::Describe(Description<Button> &d) {
	d.Field("onClick", &Button::m_onClick);
	d.Field("target", &Button::m_sprite);
	d.Field("normalSprite", &Button::NormalSprite, &Button::SetNormalSprite);
	d.Field("normalColor", &Button::NormalColor, &Button::SetNormalColor);
	d.Field("disabledSprite", &Button::m_disabledSprite);
	d.Field("clickSound", &Button::m_clickSound);
	d.Operation("Click", &Button::Click);
}

REGISTER_COMPONENT(Button)

} // namespace engine
