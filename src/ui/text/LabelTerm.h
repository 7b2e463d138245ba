#pragma once

#include "engine/core/Component.h"

#include <string>

// Gives the label on its object the text of a term, and follows the language. For texts that never change otherwise,
// but for what stands in place of their "{0}"; templates write them as:
//
//	LabelTerm
//		term: Script/Button_Okay
class LabelTerm : public engine::Component {
public:
	const std::string &Term() const { return m_term; }
	void SetTerm(const std::string &term, const std::string &argument = "");

	static void Describe(engine::Description<LabelTerm> &d);

protected:
	void OnEnable() override;
	void Update() override;

private:
	void Show();

	std::string m_term;
	std::string m_argument;
	std::string m_shownLanguage;
};
