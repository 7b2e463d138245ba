#pragma once

#include "sync/Sqlite.h"
#include "sync/query/Conditions.h"
#include "sync/query/SelectFields.h"

#include <optional>

namespace Sql {

enum class OrderType { ASC, DESC };

template <class T>
class SqliteCombineQueryBuilder;

// The pieces of one SELECT statement, and its text.
class Statement : public ScopeOwner, public ISqliteCommandBuilder {
public:
	std::string GetCommandText() const final;

protected:
	std::string m_selectTableToken;
	Texts m_fieldsTokens;
	Texts m_joinTokens;
	Texts m_whereTokens;
	Texts m_orderByTokens;
	Texts m_groupByTokens;
	Texts m_havingTokens;
	std::optional<int> m_limitFirst;
	int m_limitSkip = 0;
	// The second statement of a compound one is among this one's scopes.
	const Statement *m_combineQuery = nullptr;
	std::string m_combineKeyword;
};

// The operations that fill a statement. Each gives Self back, or a scope whose end does.
template <class Self>
class ISelect : public Statement {
public:
	Self &Select(Text tableName, Text asAlias = "") {
		m_selectTableToken = Helper::ApplyTableAlias(tableName, asAlias);
		return Itself();
	}
	Self &Fields(const Texts &fields) { return Add(m_fieldsTokens, fields); }
	SelectFields<Self> &Fields() { return OpenFor<SelectFields<Self>>(m_fieldsTokens); }

	// Each join takes a table, its alias and the text of its condition. Without that text it opens a scope for it.
	auto &LeftJoin(Text tableName, Text asAlias, const auto &...on) { return Join("LEFT", tableName, asAlias, on...); }
	auto &RightJoin(Text tableName, Text asAlias, const auto &...on) {
		return Join("RIGHT", tableName, asAlias, on...);
	}
	auto &InnerJoin(Text tableName, Text asAlias, const auto &...on) {
		return Join("INNER", tableName, asAlias, on...);
	}
	auto &CrossJoin(Text tableName, Text asAlias, const auto &...on) {
		return Join("CROSS", tableName, asAlias, on...);
	}
	auto &FullOuterJoin(Text tableName, Text asAlias, const auto &...on) {
		return Join("FULL OUTER", tableName, asAlias, on...);
	}

	Self &Where(const Texts &expressions) { return Add(m_whereTokens, expressions, "AND "); }
	// Nothing stands between this scope and the conditions before it, so a second one begins with `And` or `Or`.
	ConditionalExprScope<Self> &Where() { return OpenFor<ConditionalExprScope<Self>>(m_whereTokens); }

	Self &GroupBy(Text fieldName) { return Add(m_groupByTokens, {fieldName}); }
	Self &GroupBy(Text fieldAlias, Text fieldName) { return GroupBy(Helper::ApplyFieldAlias(fieldName, fieldAlias)); }
	SelectGroupBy<Self> &GroupBy() { return OpenFor<SelectGroupBy<Self>>(m_groupByTokens); }

	// Each expression but the first brings its own AND or OR.
	Self &Having(const Texts &expressions) { return Add(m_havingTokens, expressions); }
	HavingExprScope<Self> &Having() { return OpenFor<HavingExprScope<Self>>(m_havingTokens); }

	Self &OrderBy(Text fieldName, OrderType orderType) {
		return Add(m_orderByTokens, {fieldName + (orderType == OrderType::ASC ? " ASC" : " DESC")});
	}
	Self &OrderBy(Text fieldAlias, Text fieldName, OrderType orderType) {
		return OrderBy(Helper::ApplyFieldAlias(fieldName, fieldAlias), orderType);
	}
	SelectOrderBy<Self> &OrderBy() { return OpenFor<SelectOrderBy<Self>>(m_orderByTokens); }

	Self &Limit(int first, int skip = 0) {
		m_limitFirst = first;
		m_limitSkip = skip;
		return Itself();
	}

	// A statement takes one of these four, and throws at a second.
	SqliteCombineQueryBuilder<Self> &Union() { return Combine("UNION"); }
	SqliteCombineQueryBuilder<Self> &UnionAll() { return Combine("UNION ALL"); }
	SqliteCombineQueryBuilder<Self> &Except() { return Combine("EXCEPT"); }
	SqliteCombineQueryBuilder<Self> &Intercept() { return Combine("INTERSECT"); }

private:
	Self &Itself() { return static_cast<Self &>(*this); }
	Self &Add(Texts &tokens, const Texts &added, Text prefix = "") {
		for (Text token : added)
			tokens.push_back(prefix + token);
		return Itself();
	}
	template <class S>
	S &OpenFor(Texts &tokens) {
		return Open<S>(Itself(), [&tokens](Text token) { tokens.push_back(token); });
	}
	Self &Join(Text kind, Text tableName, Text asAlias, Text expression) {
		return Add(m_joinTokens,
				   {kind + " JOIN " + Helper::ApplyTableAlias(tableName, asAlias) + " ON (" + expression + ")"});
	}
	JoinOrSubQueryExprScope<Self> &Join(Text kind, Text tableName, Text asAlias) {
		return Open<JoinOrSubQueryExprScope<Self>>(Itself(), [=, this](Text conditions) {
			Join(kind, tableName, asAlias, Helper::LeftLogicalOprTrim(conditions));
			m_joinTokens.back() += " ";
		});
	}
	SqliteCombineQueryBuilder<Self> &Combine(Text keyword) {
		if (m_combineQuery)
			throw engine::Exception("Cannot use combined Query second time.");
		auto &second = Open<SqliteCombineQueryBuilder<Self>>(Itself());
		m_combineQuery = &second;
		m_combineKeyword = keyword;
		return second;
	}
};

// A statement in brackets after a keyword, such as "EXISTS" or "id IN".
template <class T>
class SqliteSubQueryBuilder final : public ISelect<SqliteSubQueryBuilder<T>> {
public:
	SqliteSubQueryBuilder(T &parent, Delegate delegate, Text keyword)
		: m_parent(parent), m_delegate(delegate), m_keyword(keyword) {}

	T &End() {
		m_delegate(m_keyword + " (" + this->GetCommandText() + ") ");
		return m_parent;
	}

private:
	T &m_parent;
	Delegate m_delegate;
	std::string m_keyword;
};

// The second statement of a compound one.
template <class T>
class SqliteCombineQueryBuilder final : public ISelect<SqliteCombineQueryBuilder<T>> {
public:
	explicit SqliteCombineQueryBuilder(T &parent) : m_parent(parent) {}

	T &End() { return m_parent; }

private:
	T &m_parent;
};

} // namespace Sql

// Writes a SELECT statement from a chain of calls:
//
//	SqliteQueryBuilder query;
//	query.Select("dragons").Fields({"name"}).Where().Expr("power").GreaterThan(8).End().Limit(3);
//	database.Query(query);
//
// Values are quoted. Names and expressions are written as they come, so no text from outside may be one.
class SqliteQueryBuilder final : public Sql::ISelect<SqliteQueryBuilder> {};
