/*
 * Holds the process's one Context and does the work behind its named bags. A ContextBuilder
 * creates a bag and hands out a ContextDataBuilder, whose calls go through GetInstance into
 * m_contextMap, where readers find the values by context and key. The order counts: a bag is
 * created first and filled afterwards.
 */
#include "framework/Context.h"

#include <memory>

namespace {

std::unique_ptr<Context> s_instance;

} // namespace

Context &Context::GetInstance() {
	if (!s_instance) {
		s_instance = std::make_unique<Context>();
		s_instance->Init();
	}
	return *s_instance;
}

// A reference from an earlier GetInstance dangles after this, so callers fetch the instance anew
// rather than keep it.
void Context::Destroy() {
	s_instance = nullptr;
}

bool Context::CreateContext(const std::string &name, bool forceOverride) {
	if (name.empty())
		return true;
	auto [place, isNew] = m_contextMap.try_emplace(name, name);
	if (!isNew && forceOverride)
		place->second.Clear();
	return true;
}

bool Context::HasContext(const std::string &name) const {
	return m_initialized && m_contextMap.contains(name);
}

std::any Context::GetData(const std::string &context, const std::string &key) const {
	auto found = m_contextMap.find(context);
	return found == m_contextMap.end() ? std::any() : found->second.Get(key);
}

// Without updateIfExists the first value stays: putting 1 and then 2 under the same key leaves 1.
void Context::PutData(const std::string &context, const std::string &key, std::any value, bool updateIfExists) {
	auto found = m_contextMap.find(context);
	if (m_initialized && !key.empty() && found != m_contextMap.end())
		found->second.Put(key, std::move(value), updateIfExists);
}

void Context::RemoveData(const std::string &context, const std::string &key) {
	auto found = m_contextMap.find(context);
	if (m_initialized && found != m_contextMap.end())
		found->second.Remove(key);
}

bool Context::ContainsData(const std::string &context, const std::string &key) const {
	auto found = m_contextMap.find(context);
	return m_initialized && found != m_contextMap.end() && found->second.Contains(key);
}

ContextDataBuilder &ContextDataBuilder::PutData(const std::string &key, std::any value, bool updateIfExists) {
	Context::GetInstance().PutData(m_contextName, key, std::move(value), updateIfExists);
	return *this;
}

ContextDataBuilder &ContextDataBuilder::RemoveData(const std::string &key) {
	Context::GetInstance().RemoveData(m_contextName, key);
	return *this;
}

// The part returned here refers to this builder, which must outlive it. A temporary builder lasts
// until the end of its whole chain.
ContextDataBuilder ContextBuilder::BeginContext(const std::string &name) {
	Context::GetInstance().CreateContext(name);
	return ContextDataBuilder(*this, name);
}
