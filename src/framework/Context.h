#pragma once

#include <any>
#include <map>
#include <string>
#include <string_view>
#include <utility>

// A bag of values by key, which has a name of its own.
template <class K, class V>
class KeyValueContainer {
public:
	KeyValueContainer() = default;
	explicit KeyValueContainer(K containerKey) : ContainerKey(std::move(containerKey)) {}

	// Gives the type's default value when there is none under the key.
	V Get(const K &key) const {
		auto found = m_dataMap.find(key);
		return found == m_dataMap.end() ? V() : found->second;
	}
	void Put(K key, V value, bool updateIfExists) {
		auto [place, isNew] = m_dataMap.try_emplace(std::move(key));
		if (isNew || updateIfExists)
			place->second = std::move(value);
	}
	void Remove(const K &key) { m_dataMap.erase(key); }
	bool Contains(const K &key) const { return m_dataMap.contains(key); }
	void Clear() { m_dataMap.clear(); }
	int Count() const { return int(m_dataMap.size()); }

	K ContainerKey = K();

private:
	std::map<K, V> m_dataMap;
};

// The settings of all services, in named bags of values of any type. They are written at the start, before the services
// that read them, and never saved.
//
// A value comes back only as the very type that it was put as; texts are std::string.
class Context {
public:
	static Context &GetInstance();
	// Forgets all settings. The next GetInstance begins with none.
	static void Destroy();

	void Init() { m_initialized = true; }
	bool IsInitialized() const { return m_initialized; }

	// A context that exists stays as it is, unless it is overridden: then it loses its values.
	bool CreateContext(const std::string &name, bool forceOverride = false);
	bool HasContext(const std::string &name) const;

	// Gives an empty value when there is none under the key.
	std::any GetData(const std::string &context, const std::string &key) const;
	// Does nothing for a context that doesn't exist.
	void PutData(const std::string &context, const std::string &key, std::any value, bool updateIfExists);
	void RemoveData(const std::string &context, const std::string &key);
	bool ContainsData(const std::string &context, const std::string &key) const;

	// Gives the value, or `otherwise` when there is none. A value of another type throws std::bad_any_cast.
	template <class T>
	T GetValue(const std::string &context, const std::string &key, T otherwise = T()) const {
		std::any value = GetData(context, key);
		return value.has_value() ? std::any_cast<T>(std::move(value)) : otherwise;
	}

private:
	std::map<std::string, KeyValueContainer<std::string, std::any>> m_contextMap;
	bool m_initialized = false;
};

class ContextBuilder;

// The part of a ContextBuilder's chain that writes into one context.
class ContextDataBuilder {
public:
	ContextDataBuilder(ContextBuilder &contextBuilder, std::string contextName)
		: m_contextBuilder(contextBuilder), m_contextName(std::move(contextName)) {}

	ContextDataBuilder &PutData(const std::string &key, std::any value, bool updateIfExists = false);
	ContextDataBuilder &PutData(const std::string &key, const char *text, bool updateIfExists = false) {
		return PutData(key, std::any(std::string(text)), updateIfExists);
	}
	ContextDataBuilder &RemoveData(const std::string &key);
	// Gives the builder back, with which the next context can begin.
	ContextBuilder &EndContext() { return m_contextBuilder; }

private:
	ContextBuilder &m_contextBuilder;
	std::string m_contextName;
};

// Begins a chain that fills contexts: `ContextBuilder().BeginContext("a").PutData("key", 1).EndContext()`.
class ContextBuilder {
public:
	static ContextBuilder Create() { return {}; }
	// Creates the context when it is new.
	ContextDataBuilder BeginContext(const std::string &name);
};

// A service's own part of the settings: its defaults, and whether it has all that it needs.
class ISubContextDef {
public:
	virtual ~ISubContextDef() = default;
	virtual void Init() = 0;
	virtual bool Validate(std::string &notValidatedReason) = 0;
};
