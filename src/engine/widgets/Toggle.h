#pragma once

#include "engine/core/Action.h"
#include "engine/core/Callback.h"
#include "engine/widgets/TouchListener.h"
#include "engine/widgets/Widget.h"

namespace engine {

// A switch that a tap turns over. Of the toggles with the same group number only one is on; 0 is no group.
class Toggle : public Component, public TouchListener {
public:
	Event<bool> Changed;

	bool Value() const { return m_value; }
	void SetValue(bool value);
	// Tells nobody, for showing what is set already.
	void SetValueQuietly(bool value);
	int Group() const { return m_group; }
	void SetGroup(int group) { m_group = group; }

	// The toggle of that group that is on, or none.
	static Ref<Toggle> ActiveOf(int group);

	static void Describe(Description<Toggle> &d);

protected:
	void Awake() override;
	void OnEnable() override;
	void OnDisable() override;
	void OnClick() override;

private:
	void Show();

	std::vector<Action> m_onChange;
	// The marks that are seen while the toggle is on, and while it is off.
	Ref<Widget> m_mark;
	Ref<Widget> m_offMark;
	std::string m_clickSound;
	int m_group = 0;
	bool m_value = false;
	// Whether a tap may switch the one off that is on in its group.
	bool m_canBeNone = false;
};

} // namespace engine
