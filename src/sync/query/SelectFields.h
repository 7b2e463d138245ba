#pragma once

#include "engine/core/Exception.h"
#include "engine/text/Strings.h"
#include "sync/query/Scope.h"

#include <utility>

// The scopes of SqliteQueryBuilder that list fields: those that are selected, and those that group and order the rows.
namespace Sql {

// Waits for the argument of a function, which is a field or a value.
template <class T>
class SqliteFunctionParams : public ScopeOwner {
public:
	// Takes the finished text and its AS alias.
	using AliasDelegate = std::function<void(Text, Text)>;

	// The argument is written between the two texts.
	SqliteFunctionParams(T &parent, AliasDelegate delegate, Text before, Text after)
		: m_parent(parent), m_delegate(delegate), m_before(before), m_after(after) {}

	T &SetField(Text fieldName, Text asAlias = "") { return Finish(fieldName, asAlias); }
	T &SetField(Text fieldAlias, Text fieldName, Text asAlias) {
		return Finish(Helper::ApplyFieldAlias(fieldName, fieldAlias), asAlias);
	}
	T &SetExpr(const Literal &value, Text asAlias = "") { return Finish(value.text, asAlias); }

protected:
	T &Finish(Text argument, Text asAlias) {
		if (std::exchange(m_isFinished, true))
			throw engine::Exception("This method is already used.");
		m_delegate(m_before + argument + m_after, asAlias);
		return m_parent;
	}

	T &m_parent;

private:
	AliasDelegate m_delegate;
	std::string m_before;
	std::string m_after;
	bool m_isFinished = false;
};

// A function whose argument may also be an IFNULL or NULLIF of a field. That one's finish comes back here, for `End`.
template <class T>
class SqliteAggregateFunctionParams final : public SqliteFunctionParams<T> {
public:
	using ScopeNullOpr = SqliteFunctionParams<SqliteAggregateFunctionParams>;
	using SqliteFunctionParams<T>::SqliteFunctionParams;

	ScopeNullOpr &IfNull(Text fieldName) { return Around("IFNULL", fieldName); }
	ScopeNullOpr &IfNull(Text fieldAlias, Text fieldName) {
		return IfNull(Helper::ApplyFieldAlias(fieldName, fieldAlias));
	}
	ScopeNullOpr &NullIf(Text fieldName) { return Around("NULLIF", fieldName); }
	ScopeNullOpr &NullIf(Text fieldAlias, Text fieldName) {
		return NullIf(Helper::ApplyFieldAlias(fieldName, fieldAlias));
	}
	T &End() { return this->m_parent; }

private:
	ScopeNullOpr &Around(Text word, Text field) {
		auto finish = [this](Text argument, Text asAlias) { this->Finish(argument, asAlias); };
		return this->template Open<ScopeNullOpr>(*this, finish, word + "(" + field + ", ", ")");
	}
};

// A selected field whose value depends on another one: CASE, its branches and END.
template <class T>
class SelectCaseWhenThen final : public Scope<T> {
public:
	SelectCaseWhenThen(T &parent, Delegate delegate, Text field)
		: Scope<T>(parent, delegate), m_text("CASE " + field) {}

	SelectCaseWhenThen &When(const Literal &value, const Literal &thenValue) {
		m_text += " WHEN " + value.text + " THEN " + thenValue.text;
		return *this;
	}
	// Either of these finishes.
	T &Else(const Literal &value) { return this->Finish(m_text + " ELSE " + value.text + " END"); }
	T &End() { return this->Finish(m_text + " END"); }

private:
	std::string m_text;
};

// Collects terms, and writes them with commas between them.
template <class Self, class T>
class ListScope : public Scope<T> {
public:
	using Scope<T>::Scope;

	T &End() { return m_terms.empty() ? this->m_parent : this->Finish(engine::Join(m_terms, ", ")); }

protected:
	Self &Add(Text term) {
		m_terms.push_back(term);
		return static_cast<Self &>(*this);
	}

private:
	Texts m_terms;
};

// The fields that a statement selects, plain or through a function.
template <class T>
class SelectFields final : public ListScope<SelectFields<T>, T> {
public:
	using Self = SelectFields;
	using Function = SqliteAggregateFunctionParams<Self>;
	using ListScope<Self, T>::ListScope;

	Self &Field(Text fieldName, Text asAlias = "") { return this->Add(Helper::ApplyAsAlias(fieldName, asAlias)); }
	Self &Field(Text fieldAlias, Text fieldName, Text asAlias) {
		return Field(Helper::ApplyFieldAlias(fieldName, fieldAlias), asAlias);
	}
	Self &Batch(Text fieldAlias, const Texts &fieldNames) {
		for (Text fieldName : fieldNames)
			Field(fieldAlias, fieldName, "");
		return *this;
	}

	// Each of these takes what `Field` takes. Without that it gives the function, which waits for its argument.
	auto &Count(const auto &...field) { return Aggregate("COUNT", field...); }
	auto &Sum(const auto &...field) { return Aggregate("SUM", field...); }
	auto &Distinct(const auto &...field) { return Aggregate("DISTINCT", field...); }
	auto &Avg(const auto &...field) { return Aggregate("AVG", field...); }
	auto &Max(const auto &...field) { return Aggregate("MAX", field...); }
	auto &Min(const auto &...field) { return Aggregate("MIN", field...); }

	// An empty separator leaves the choice to the database.
	Function &GroupConcat(Text separator) {
		return Call("GROUP_CONCAT", separator.empty() ? Literals() : Literals{separator});
	}
	Self &GroupConcat(Text fieldName, Text separator, Text asAlias) {
		return GroupConcat(separator).SetField(fieldName, asAlias);
	}
	Self &GroupConcat(Text fieldAlias, Text fieldName, Text separator, Text asAlias) {
		return GroupConcat(separator).SetField(fieldAlias, fieldName, asAlias);
	}

	Function &Substr(int start, int length) { return Call("SUBSTR", {start, length}); }
	Function &Trim(Text chars) { return Call("TRIM", {chars}); }
	Function &Ltrim(Text chars) { return Call("LTRIM", {chars}); }
	Function &Rtrim(Text chars) { return Call("RTRIM", {chars}); }
	Function &Length() { return Call("LENGTH"); }
	Function &Replace(Text pattern, Text replacement) { return Call("REPLACE", {pattern, replacement}); }
	Function &Upper() { return Call("UPPER"); }
	Function &Lower() { return Call("LOWER"); }
	Function &Instr(Text substr) { return Call("INSTR", {substr}); }
	Function &Coalesce(const Literals &expressions) { return Call("COALESCE", expressions); }
	Function &IfNull(const Literal &rightExpression) { return Call("IFNULL", {rightExpression}); }
	Function &NullIf(const Literal &rightExpression) { return Call("NULLIF", {rightExpression}); }
	Function &Date(const Literals &modifiers = {}) { return Call("DATE", modifiers); }
	Function &Time(const Literals &modifiers = {}) { return Call("TIME", modifiers); }
	Function &DateTime(const Literals &modifiers = {}) { return Call("DATETIME", modifiers); }
	// Only this function has something before its argument.
	Function &Strftime(Text format, const Literals &modifiers = {}) {
		return Wrap("STRFTIME(" + Helper::ApplyLiteral(format) + ", ", Ending(modifiers));
	}
	Function &Abs() { return Call("Abs"); }
	Function &Round(int precision) { return Call("Round", {precision}); }
	// Selects the argument as it is.
	Function &Expr() { return Wrap("", ""); }
	Self &JulianDay(Text asAlias = "") { return Field("JulianDay()", asAlias); }
	Self &Random(Text asAlias = "") { return Field("Random()", asAlias); }

	SelectCaseWhenThen<Self> &Case(Text fieldName, Text asAlias = "") {
		auto add = [this, asAlias](Text token) { Field(token, asAlias); };
		return this->template Open<SelectCaseWhenThen<Self>>(*this, add, fieldName);
	}
	SelectCaseWhenThen<Self> &Case(Text fieldAlias, Text fieldName, Text asAlias) {
		return Case(Helper::ApplyFieldAlias(fieldName, fieldAlias), asAlias);
	}

private:
	static std::string Ending(const Literals &extras) {
		return (extras.empty() ? "" : ", ") + engine::Join(Helper::ApplyLiteralList(extras), ", ") + ")";
	}
	Function &Wrap(Text before, Text after) {
		auto add = [this](Text token, Text asAlias) { Field(token, asAlias); };
		return this->template Open<Function>(*this, add, before, after);
	}
	Function &Call(Text word, const Literals &extras = {}) { return Wrap(word + "(", Ending(extras)); }
	auto &Aggregate(Text word, const auto &...field) {
		if constexpr (sizeof...(field) == 0)
			return Call(word);
		else
			return Call(word).SetField(field...);
	}
};

// The fields that group the rows.
template <class T>
class SelectGroupBy final : public ListScope<SelectGroupBy<T>, T> {
public:
	using ListScope<SelectGroupBy, T>::ListScope;

	SelectGroupBy &SetField(Text fieldName) { return this->Add(fieldName); }
	SelectGroupBy &SetField(Text fieldAlias, Text fieldName) {
		return SetField(Helper::ApplyFieldAlias(fieldName, fieldAlias));
	}
};

// The fields that order the rows, each upwards or downwards.
template <class T>
class SelectOrderBy final : public ListScope<SelectOrderBy<T>, T> {
public:
	using ListScope<SelectOrderBy, T>::ListScope;

	SelectOrderBy &Asc(Text fieldName) { return this->Add(fieldName + " ASC"); }
	SelectOrderBy &Asc(Text fieldAlias, Text fieldName) { return Asc(Helper::ApplyFieldAlias(fieldName, fieldAlias)); }
	SelectOrderBy &Desc(Text fieldName) { return this->Add(fieldName + " DESC"); }
	SelectOrderBy &Desc(Text fieldAlias, Text fieldName) {
		return Desc(Helper::ApplyFieldAlias(fieldName, fieldAlias));
	}
	SelectOrderBy &Random() { return this->Add("RANDOM()"); }
};

} // namespace Sql
