#include "sync/query/Scope.h"

#include "engine/text/Strings.h"
#include "sync/Sqlite.h"

namespace Sql {

namespace {

// The rest of a line after its AND or OR and the white space behind that; all of it when it begins otherwise.
std::string_view AfterOperator(std::string_view line) {
	for (std::string_view word : {"AND", "OR"}) {
		if (!line.starts_with(word))
			continue;
		std::string_view rest = engine::TrimStart(line.substr(word.size()));
		if (rest.size() + word.size() < line.size())
			return rest;
	}
	return line;
}

} // namespace

Literal::Literal(std::string_view value) : text(SqliteUtilities::QuotedText(value)) {}

std::string Helper::ApplyAsAlias(Text expression, Text alias) {
	return alias.empty() ? expression : expression + " AS " + alias;
}

std::string Helper::ApplyFieldAlias(Text expression, Text alias) {
	return alias.empty() ? expression : alias + "." + expression;
}

std::string Helper::ApplyTableAlias(Text expression, Text alias) {
	return alias.empty() ? expression : expression + " " + alias;
}

std::string Helper::LeftLogicalOprTrim(std::string_view token) {
	std::string trimmed;
	// A doubled quote inside a literal closes it and opens it again.
	char openQuote = 0;
	for (std::string_view rest = AfterOperator(engine::Trim(token)); !rest.empty();) {
		char letter = rest.front();
		trimmed += letter;
		rest.remove_prefix(1);
		if (letter == openQuote)
			openQuote = 0;
		else if (!openQuote && (letter == '\'' || letter == '"'))
			openQuote = letter;
		else if (!openQuote && letter == '\n')
			rest = AfterOperator(rest);
	}
	return trimmed;
}

Texts Helper::ApplyLiteralList(const Literals &values) {
	Texts texts;
	for (const Literal &value : values)
		texts.push_back(value.text);
	return texts;
}

} // namespace Sql
