/*
 * Joins the pieces that a statement has gathered into its text, in the order SQL wants its
 * clauses, and adds the second statement of a compound one by the same method.
 */
#include "sync/query/SqliteQueryBuilder.h"

using engine::Join;

std::string Sql::Statement::GetCommandText() const {
	// The tab shields later operators from the trim: "AND a = 1" and "AND b = 2" become "a = 1"
	// and "AND b = 2".
	auto conditions = [](const Texts &tokens) { return Helper::LeftLogicalOprTrim(Join(tokens, "\n\t")); };

	std::string text = "SELECT " + (m_fieldsTokens.empty() ? "* " : Join(m_fieldsTokens, ", "));
	text += "\nFROM " + m_selectTableToken;
	for (Text join : m_joinTokens)
		text += "\n" + join + " ";
	if (!m_whereTokens.empty())
		text += "\nWHERE \n\t" + conditions(m_whereTokens) + " ";
	if (!m_groupByTokens.empty())
		text += "\nGROUP BY \n\t" + Join(m_groupByTokens, ", ") + "\n ";
	if (!m_havingTokens.empty())
		text += "\nHAVING \n\t" + conditions(m_havingTokens) + " ";
	if (!m_orderByTokens.empty())
		text += "\nORDER BY \n\t" + Join(m_orderByTokens, ", ") + " ";
	if (m_limitFirst)
		text +=
			"\nLIMIT " + (m_limitSkip > 0 ? engine::ToText(m_limitSkip) + ", " : "") + engine::ToText(*m_limitFirst);
	text += "\n";
	if (m_combineQuery)
		text += m_combineKeyword + "\n" + m_combineQuery->GetCommandText();
	return text + "\n";
}
