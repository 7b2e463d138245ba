/*
 * Keeps a value from 0 to 1 in step with a fill and a thumb. Touches become a share of the thumb's
 * way and go through SetValue, which rounds, shows and then reports the value. LateUpdate places
 * the thumb again when the bar's size has changed.
 */
#include "engine/widgets/Slider.h"

#include "engine/core/Description.h"
#include "engine/widgets/UISprite.h"
#include "engine/widgets/UITouch.h"

#include <cmath>

namespace engine {

void Slider::Awake() {
	Show();
}

// The bar may get another size, from its anchor for instance.
void Slider::LateUpdate() {
	if (const Widget *bar = Get<Widget>().Get(); bar && m_thumb && bar->SizeVersion() != m_shownSize)
		Show();
}

void Slider::SetValue(float value) {
	// NaN would pass through the clamp and, being unequal to itself, count as a change each time.
	value = std::isnan(value) ? 0 : std::clamp(value, 0.0f, 1.0f);
	// With 11 steps 0.43 becomes round(4.3) / 10 = 0.4. A single step would divide by 0.
	if (m_steps > 1)
		value = std::round(value * float(m_steps - 1)) / float(m_steps - 1);
	if (value == m_value)
		return;
	m_value = value;
	Show();
	// A copy, so that an action may change the list while it is gone through.
	std::vector<Action> actions = m_onChange;
	Changed.Fire(value);
	for (const Action &action : actions)
		action();
}

bool Slider::IsVertical() const {
	return m_fill && (m_fill->Direction() == FillDirection::Up || m_fill->Direction() == FillDirection::Down);
}

void Slider::Show() {
	if (m_fill)
		m_fill->SetFillAmount(m_value);
	Ref<Widget> bar = Get<Widget>();
	if (!m_thumb || !bar)
		return;
	m_shownSize = bar->SizeVersion();
	Vec3 place = m_thumb->Object()->LocalPosition();
	Rect way = ThumbWay(*bar);
	if (IsVertical())
		place.y = way.y + way.height * m_value;
	else
		place.x = way.x + way.width * m_value;
	m_thumb->Object()->SetLocalPosition(place);
}

// The bar's ends are round; the thumb's middle goes from one end's middle to the other's.
Rect Slider::ThumbWay(const Widget &bar) const {
	// A bar of 200 by 20 has ends of 10, which leaves a way of 180. The minimum of 1 keeps
	// FollowFinger from dividing by 0.
	Rect rect = bar.LocalRect();
	float end = std::min(rect.width, rect.height) / 2;
	return {rect.x + end, rect.y + end, std::max(1.0f, rect.width - 2 * end), std::max(1.0f, rect.height - 2 * end)};
}

bool Slider::WantsDrag(Vec2 way) const {
	return bool(m_thumb);
}

void Slider::OnPress(bool pressed) {
	if (pressed)
		FollowFinger();
}

void Slider::OnDrag(Vec2 delta) {
	FollowFinger();
}

void Slider::FollowFinger() {
	Ref<Widget> bar = Get<Widget>();
	if (!m_thumb || !bar)
		return;
	Rect way = ThumbWay(*bar);
	Vec3 place = Object()->ToLocal(Vec3(UITouch::WorldPoint()));
	SetValue(IsVertical() ? (place.y - way.y) / way.height : (place.x - way.x) / way.width);
}

void Slider::Describe(Description<Slider> &d) {
	d.Field("value", &Slider::m_value);
	d.Field("steps", &Slider::m_steps);
	d.Field("fill", &Slider::m_fill);
	d.Field("thumb", &Slider::m_thumb);
	d.Field("onChange", &Slider::m_onChange);
	d.Operation("SetValue", &Slider::SetValue);
}

REGISTER_COMPONENT(Slider)

} // namespace engine
