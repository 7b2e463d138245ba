#pragma once

#include "engine/core/Component.h"

#include <string>

// Gives the label on its object the text of a term, and follows the language. For texts that never change otherwise;
// templates write them as:
//
//	LabelTerm
//		term: Script/Button_Okay
class LabelTerm : public engine::Component {
public:
	const std::string &Term() const { return m_term; }
	void SetTerm(const std::string &term);

	static void Describe(engine::Description<LabelTerm> &d);

protected:
	void OnEnable() override;
	void Update() override;

private:
	void Show();

	std::string m_term;
	std::string m_shownLanguage;
};
