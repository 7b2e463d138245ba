#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

#include <string>

namespace engine {
class Label;
}

// A notice that stands in its scene and needs no queue, no bundle and no term: the start shows it before there are any.
class MyModalDialog : public engine::Component {
public:
	static void Show(const std::string &title, const std::string &body, const std::string &confirmTxt,
					 engine::Callback<> onConfirm);
	static void Hide();

	void OnBtnConfirm();
	void OnBtnClose();

	static void Describe(engine::Description<MyModalDialog> &d);

private:
	void Awake() override;

	static inline engine::Ref<MyModalDialog> s_instance;

	// The object that holds the notice, which is shown and hidden.
	engine::Ref<engine::SceneObject> uiHolder;
	engine::Ref<engine::Label> m_title;
	engine::Ref<engine::Label> m_body;
	engine::Ref<engine::Label> m_confirmText;
	engine::Callback<> m_onConfirm;
};
