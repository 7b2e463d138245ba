/*
 * Keeps an on/off value, shows it by two marks and holds groups to one active toggle. Enabled
 * toggles enter a shared list, through which SetValue finds the others of its group, so disabled
 * ones are neither switched off nor found by ActiveOf.
 */
#include "engine/widgets/Toggle.h"

#include "engine/core/Description.h"
#include "engine/widgets/Button.h"

namespace engine {

namespace {
std::vector<Toggle *> s_toggles;
} // namespace

Ref<Toggle> Toggle::ActiveOf(int group) {
	for (Toggle *toggle : s_toggles)
		if (toggle->m_group == group && toggle->m_value)
			return toggle;
	return nullptr;
}

void Toggle::Awake() {
	Show();
}
void Toggle::OnEnable() {
	s_toggles.push_back(this);
}
void Toggle::OnDisable() {
	std::erase(s_toggles, this);
}

void Toggle::OnClick() {
	if (m_value && m_group && !m_canBeNone)
		return;
	PlayWidgetSound(m_clickSound);
	SetValue(!m_value);
}

void Toggle::SetValue(bool value) {
	if (value == m_value)
		return;
	// The others go off, and tell their listeners, before this one goes on. The list is copied
	// because those listeners may enable or disable toggles, which alters it.
	if (value && m_group)
		for (Toggle *other : std::vector<Toggle *>(s_toggles))
			if (other != this && other->m_group == m_group)
				other->SetValue(false);
	SetValueQuietly(value);
	// Copied, as an action may change the list while it is being run.
	std::vector<Action> actions = m_onChange;
	Changed.Fire(value);
	for (const Action &action : actions)
		action();
}

void Toggle::SetValueQuietly(bool value) {
	m_value = value;
	Show();
}

void Toggle::Show() {
	if (m_mark)
		m_mark->SetAlpha(m_value ? 1 : 0);
	if (m_offMark)
		m_offMark->SetAlpha(m_value ? 0 : 1);
}

void Toggle::Describe(Description<Toggle> &d) {
	d.Field("value", &Toggle::m_value);
	d.Field("group", &Toggle::m_group);
	d.Field("canBeNone", &Toggle::m_canBeNone);
	d.Field("mark", &Toggle::m_mark);
	d.Field("offMark", &Toggle::m_offMark);
	d.Field("clickSound", &Toggle::m_clickSound);
	d.Field("onChange", &Toggle::m_onChange);
	d.Operation("SetValue", &Toggle::SetValue);
}

REGISTER_COMPONENT(Toggle)

} // namespace engine
