#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

#include <string>
#include <vector>

class Lumo_TomeTipDialog;

// Opens each dialog, and the words that rise over the board, at a button, with the shortest or the longest texts: to
// look at them, and to try them out.
class DialogGallery : public engine::Component {
public:
	static std::vector<std::string> Names();
	void Show(const std::string &name);
	// Closes whatever is open.
	void Close();
	// Goes on to the next language.
	void SwitchLanguage();
	void SwitchLength() { m_isLong = !m_isLong; }
	void SetLong(bool isLong) { m_isLong = isLong; }

	static void Describe(engine::Description<DialogGallery> &d);

private:
	void Awake() override;
	void Start() override;
	void LateUpdate() override;
	void AddChoice(const std::string &name, engine::Callback<> chosen);
	void ShowTip(bool withObject);
	// Any other name than those of these six dialogs does nothing.
	void ShowModeration(const std::string &name) const;
	// Shows one of each kind of words that rises over the board.
	void ShowWords();

	engine::Ref<engine::SceneObject> m_choices;
	engine::Ref<Lumo_TomeTipDialog> m_tip;
	bool m_isLong = false;
};
