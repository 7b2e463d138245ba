#pragma once

#include "engine/text/Strings.h"
#include "sync/query/Scope.h"

#include <array>

// The scopes of SqliteQueryBuilder that collect conditions: for WHERE, for HAVING and for the ON of a join.
namespace Sql {

template <class T>
class SqliteSubQueryBuilder;

// One comparison of a field, or of an aggregate function of it.
template <class T>
class ConditionalExpr final : public Scope<T> {
public:
	// A comparison with a sub-query goes to the second delegate.
	ConditionalExpr(T &parent, Delegate delegate, Delegate subSelect, Text field, Text function = "")
		: Scope<T>(parent, delegate), m_subSelect(subSelect), m_field(field),
		  m_operand(function.empty() ? field : function + "(" + field + ")") {}

	// These two change only Equals, GreaterThan, LowerThan and EqualsToNull.
	ConditionalExpr &Not() {
		m_isNegated = true;
		return *this;
	}
	ConditionalExpr &EqualsOr() {
		m_isOrEqual = true;
		return *this;
	}

	T &Equals(const Literal &value) { return Compare(EQUAL, value.text); }
	T &GreaterThan(const Literal &value) { return Compare(GREATER, value.text); }
	T &LowerThan(const Literal &value) { return Compare(LOWER, value.text); }
	// These three compare with another field.
	T &Equals(Text alias, Text fieldName) { return Compare(EQUAL, Helper::ApplyFieldAlias(fieldName, alias)); }
	T &GreaterThan(Text alias, Text fieldName) { return Compare(GREATER, Helper::ApplyFieldAlias(fieldName, alias)); }
	T &LowerThan(Text alias, Text fieldName) { return Compare(LOWER, Helper::ApplyFieldAlias(fieldName, alias)); }

	T &In(const Literals &values) { return Test("IN (" + engine::Join(Helper::ApplyLiteralList(values), ", ") + ")"); }
	SqliteSubQueryBuilder<T> &In() {
		return this->template Open<SqliteSubQueryBuilder<T>>(this->m_parent, m_subSelect, m_operand + " IN");
	}
	T &Like(Text wildcard) { return Test("LIKE " + Helper::ApplyLiteral(wildcard)); }
	T &Glob(Text unixWildcard) { return Test("GLOB " + Helper::ApplyLiteral(unixWildcard)); }
	T &Between(const Literal &from, const Literal &to) { return Test("BETWEEN " + from.text + " AND " + to.text); }
	// It asks of the field itself, without the function.
	T &EqualsToNull() { return this->Finish(m_field + (m_isNegated ? " IS NOT NULL" : " IS NULL")); }

private:
	// An operator as it is: plain, with or-equal, negated, and with both.
	using Operator = std::array<const char *, 4>;
	static constexpr Operator EQUAL = {"=", "=", "!=", "!="};
	static constexpr Operator GREATER = {">", ">=", "<=", "<"};
	static constexpr Operator LOWER = {"<", "<=", ">=", ">"};

	T &Compare(const Operator &forms, Text other) { return Test(forms[m_isNegated * 2 + m_isOrEqual] + (" " + other)); }
	T &Test(Text test) { return this->Finish(m_operand + " " + test); }

	Delegate m_subSelect;
	std::string m_field;
	std::string m_operand;
	bool m_isNegated = false;
	bool m_isOrEqual = false;
};

// A scope whose `Expr` begins a comparison. Self takes the finished ones in ApplyConditionalExpr and ApplySubSelect.
template <class Self, class T>
class ComparingScope : public Scope<T> {
public:
	using Scope<T>::Scope;

	ConditionalExpr<Self> &Expr(Text fieldName) { return Begin("", "", fieldName); }
	ConditionalExpr<Self> &Expr(Text fieldAlias, Text fieldName) { return Begin("", fieldAlias, fieldName); }

protected:
	ConditionalExpr<Self> &Begin(Text function, Text fieldAlias, Text fieldName) {
		Self &self = static_cast<Self &>(*this);
		return this->template Open<ConditionalExpr<Self>>(self, std::bind_front(&Self::ApplyConditionalExpr, &self),
														  std::bind_front(&Self::ApplySubSelect, &self),
														  Helper::ApplyFieldAlias(fieldName, fieldAlias), function);
	}
};

// Holds the text of one comparison, for a delegate of the caller's own.
template <class T>
class ExprScope final : public ComparingScope<ExprScope<T>, T> {
public:
	using ComparingScope<ExprScope, T>::ComparingScope;

	T &End() { return this->Finish(m_token); }

	void ApplyConditionalExpr(Text token) { m_token = token; }
	void ApplySubSelect(Text query) { m_token = query; }

private:
	std::string m_token;
};

// Comparisons that each follow the same operator, without brackets around them.
template <class T>
class ConditionalExprInnerScope final : public ComparingScope<ConditionalExprInnerScope<T>, T> {
public:
	ConditionalExprInnerScope(T &parent, Delegate delegate, Text groupOperator)
		: ComparingScope<ConditionalExprInnerScope, T>(parent, delegate), m_operator(groupOperator) {}

	T &End() { return this->Finish(m_operator + " " + engine::Join(m_tokens, " " + m_operator + " ")); }

	void ApplyConditionalExpr(Text token) { m_tokens.push_back(token); }
	void ApplySubSelect(Text query) { m_tokens.push_back(query); }

private:
	std::string m_operator;
	Texts m_tokens;
};

// A list of conditions, joined by AND unless a group says otherwise. That of a HAVING also compares aggregates.
template <class T, bool IS_HAVING = false>
class ConditionalExprScope final : public ComparingScope<ConditionalExprScope<T, IS_HAVING>, T> {
public:
	using Self = ConditionalExprScope;
	using ComparingScope<Self, T>::ComparingScope;

	Self &And(const Texts &expressions) { return Add("AND " + engine::Join(expressions, " AND ")); }
	Self &Or(const Texts &expressions) { return Add("OR " + engine::Join(expressions, " OR ")); }
	ConditionalExprInnerScope<Self> &And() { return Group("AND"); }
	ConditionalExprInnerScope<Self> &Or() { return Group("OR"); }
	// Opens a list in brackets.
	ConditionalExprScope<Self, IS_HAVING> &Batch() {
		return this->template Open<ConditionalExprScope<Self, IS_HAVING>>(
			*this, [this](Text token) { Add("AND (" + Helper::LeftLogicalOprTrim(token) + ")"); });
	}
	SqliteSubQueryBuilder<Self> &Exists() {
		return this->template Open<SqliteSubQueryBuilder<Self>>(*this, std::bind_front(&Self::ApplySubSelect, this),
																"EXISTS");
	}

	// Each of these takes a field's name, or its table's alias and its name.
	ConditionalExpr<Self> &Count(const auto &...field) { return Aggregate("COUNT", field...); }
	ConditionalExpr<Self> &Sum(const auto &...field) { return Aggregate("SUM", field...); }
	ConditionalExpr<Self> &Avg(const auto &...field) { return Aggregate("AVG", field...); }
	ConditionalExpr<Self> &Max(const auto &...field) { return Aggregate("MAX", field...); }
	ConditionalExpr<Self> &Min(const auto &...field) { return Aggregate("MIN", field...); }

	T &End() { return this->Finish(engine::Join(m_tokens, " ")); }

	void ApplyConditionalExpr(Text token) { Add(m_tokens.empty() ? token : "AND " + token); }
	void ApplySubSelect(Text query) { Add("AND " + query); }

private:
	Self &Add(Text token) {
		m_tokens.push_back(token);
		return *this;
	}
	ConditionalExprInnerScope<Self> &Group(Text groupOperator) {
		return this->template Open<ConditionalExprInnerScope<Self>>(*this, std::bind_front(&Self::Add, this),
																	groupOperator);
	}
	ConditionalExpr<Self> &Aggregate(Text function, Text fieldName) { return Aggregate(function, "", fieldName); }
	ConditionalExpr<Self> &Aggregate(Text function, Text fieldAlias, Text fieldName) {
		static_assert(IS_HAVING, "Only a HAVING compares aggregates.");
		return this->Begin(function, fieldAlias, fieldName);
	}

	Texts m_tokens;
};

template <class T>
using HavingExprScope = ConditionalExprScope<T, true>;
template <class T>
using JoinOrSubQueryExprScope = ConditionalExprScope<T>;

} // namespace Sql
