#pragma once

#include "engine/text/Numbers.h"
#include "engine/time/DateTime.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// What all pieces of SqliteQueryBuilder are made of.
namespace Sql {

using Text = const std::string &;
using Texts = std::vector<std::string>;

// A value as it is written in a statement. Every operation takes its values as this one type, so a text in quotation
// marks can't be taken for a flag.
struct Literal {
	Literal(std::string_view value);
	Literal(const std::string &value) : Literal(std::string_view(value)) {}
	Literal(const char *value) : Literal(std::string_view(value ? value : "")) {}
	Literal(engine::DateTime value) : Literal(value.Text("yyyy-MM-dd HH:mm:ss")) {}
	template <std::same_as<bool> T>
	Literal(T value) : text(value ? "1" : "0") {}
	template <class T>
		requires engine::Integer<T> || std::floating_point<T>
	Literal(T value) : text(engine::ToText(value)) {}

	std::string text;
};
using Literals = std::vector<Literal>;

namespace Helper {

// An empty alias leaves the expression as it is.
std::string ApplyAsAlias(Text expression, Text alias);
std::string ApplyFieldAlias(Text expression, Text alias);
std::string ApplyTableAlias(Text expression, Text alias);
// Trims the token, and takes an AND or OR from the beginning of each line. What stands in quotes is left alone.
std::string LeftLogicalOprTrim(std::string_view token);

inline std::string ApplyLiteral(const Literal &value) {
	return value.text;
}
Texts ApplyLiteralList(const Literals &values);
template <class Sequence>
Literals ToObjectArray(const Sequence &sequence) {
	return Literals(std::begin(sequence), std::end(sequence));
}

} // namespace Helper

// A statement or a scope owns the scopes that it has opened, and none can be copied. So no scope outlives its parent.
class ScopeOwner {
public:
	ScopeOwner() = default;
	ScopeOwner(const ScopeOwner &) = delete;
	ScopeOwner &operator=(const ScopeOwner &) = delete;
	virtual ~ScopeOwner() = default;

protected:
	template <class S, class... Args>
	S &Open(Args &&...args) {
		m_scopes.push_back(std::make_unique<S>(std::forward<Args>(args)...));
		return static_cast<S &>(*m_scopes.back());
	}

private:
	std::vector<std::unique_ptr<ScopeOwner>> m_scopes;
};

// The operation of a parent that takes a scope's finished text.
using Delegate = std::function<void(Text)>;

// One level of a chain of calls. As it finishes it hands its text over, and the chain goes on with its parent T.
template <class T>
class Scope : public ScopeOwner {
public:
	Scope(T &parent, Delegate delegate) : m_parent(parent), m_delegate(std::move(delegate)) {}

protected:
	T &Finish(Text text) {
		m_delegate(text);
		return m_parent;
	}

	T &m_parent;
	Delegate m_delegate;
};

} // namespace Sql
