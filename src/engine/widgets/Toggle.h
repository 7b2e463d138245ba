#pragma once

#include "engine/core/Action.h"
#include "engine/core/Callback.h"
#include "engine/widgets/UITouch.h"
#include "engine/widgets/Widget.h"

namespace engine {

// A switch that a tap turns over. Of the toggles with the same group number only one is on; 0 is no group.
class Toggle : public Component, public TouchListener {
public:
	Event<bool> Changed;

	bool Value() const { return m_value; }
	void SetValue(bool value) { Set(value, true); }
	// Without telling anybody, for showing what is set already.
	void SetValueQuietly(bool value) { Set(value, false); }
	int Group() const { return m_group; }
	void SetGroup(int group) { m_group = group; }

	// The toggle of that group that is on, or none.
	static Ref<Toggle> ActiveOf(int group);

	static void Describe(Description<Toggle> &d);

protected:
	void Awake() override;
	void OnClick() override;

private:
	void Set(bool value, bool tell);

	std::vector<Action> m_onChange;
	// Seen while it is on, and while it is off.
	Ref<Widget> m_mark;
	Ref<Widget> m_offMark;
	std::string m_clickSound = "SFX_ButtonClick";
	int m_group = 0;
	bool m_value = false;
	// Whether a tap may turn off the one of its group that is on.
	bool m_canBeNone = false;
};

} // namespace engine
