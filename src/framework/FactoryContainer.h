#pragma once

#include "framework/Context.h"

#include <memory>
#include <string>
#include <vector>

// Something that makes things, or keeps them for those who ask. It is set up before its first use.
class IFactory {
public:
	virtual ~IFactory() = default;
	virtual bool Init(bool singletonFactory) = 0;
	virtual bool Destroy() = 0;
	virtual bool IsInitialized() const = 0;
};

// Keeps all factories by name.
namespace FactoryContainer {
bool Register(const std::string &key, std::shared_ptr<IFactory> factory, bool override = true);
std::shared_ptr<IFactory> Get(const std::string &key);
std::shared_ptr<IFactory> Remove(const std::string &key);
bool Remove(const std::string &key, bool destroyFactory);
void Clear();
int Size();
} // namespace FactoryContainer

// Hands a factory what it begins with.
template <class V>
class IFactoryInitalizer {
public:
	virtual ~IFactoryInitalizer() = default;
	virtual void Init() = 0;
	virtual std::vector<V> GetAllData() = 0;
};

// Keeps things by key; the first one under a key stays.
template <class K, class V>
class AbstractFactory : public IFactory {
public:
	explicit AbstractFactory(std::shared_ptr<IFactoryInitalizer<V>> initializer = nullptr)
		: m_initializer(std::move(initializer)) {}

	bool Init(bool singletonFactory) override {
		m_factoryDataMap.Clear();
		m_initialized = true;
		m_storeAsSingleton = singletonFactory;
		return true;
	}
	// What the factory has made belongs to those who hold it, so there is nothing to free.
	bool Destroy() override { return true; }
	bool IsInitialized() const override { return m_initialized; }

	void Add(const K &key, V value) {
		if (m_initialized)
			m_factoryDataMap.Put(key, std::move(value), false);
	}
	V Get(const K &key) const { return m_initialized ? m_factoryDataMap.Get(key) : V(); }
	void Remove(const K &key) {
		if (m_initialized)
			m_factoryDataMap.Remove(key);
	}
	bool Contains(const K &key) const { return m_initialized && m_factoryDataMap.Contains(key); }
	int Count() const { return m_factoryDataMap.Count(); }

protected:
	std::shared_ptr<IFactoryInitalizer<V>> m_initializer;
	bool m_instanceFactory = false;

private:
	KeyValueContainer<K, V> m_factoryDataMap;
	bool m_initialized = false;
	bool m_storeAsSingleton = false;
};

// Something of which there is only one. It names itself, so that a factory can keep it.
class ISingletonInstance {
public:
	virtual ~ISingletonInstance() = default;
	virtual std::string GetSingletonKey() const = 0;
};

// Keeps singletons by the names that they give themselves. The first ones come from its initializer.
class SingletonFactory : public AbstractFactory<std::string, std::shared_ptr<ISingletonInstance>> {
public:
	explicit SingletonFactory(std::shared_ptr<IFactoryInitalizer<std::shared_ptr<ISingletonInstance>>> initializer)
		: AbstractFactory(std::move(initializer)) {
		m_instanceFactory = true;
	}
	bool Init(bool singletonFactory) override;
};
