/*
 * Keeps factories in one map by name, and fills a SingletonFactory from its initializer. The map
 * shares ownership, so a factory taken out or cleared lives on while somebody else holds it.
 */
#include "framework/FactoryContainer.h"

#include "engine/core/Exception.h"

#include <map>

namespace {

std::map<std::string, std::shared_ptr<IFactory>> s_factoryMap;

} // namespace

bool FactoryContainer::Register(const std::string &key, std::shared_ptr<IFactory> factory, bool override) {
	// With override off, a key that is taken keeps its factory and the newcomer is refused.
	if (key.empty() || !factory || (!override && s_factoryMap.contains(key)))
		return false;
	s_factoryMap[key] = std::move(factory);
	return true;
}

std::shared_ptr<IFactory> FactoryContainer::Get(const std::string &key) {
	auto found = s_factoryMap.find(key);
	return found == s_factoryMap.end() ? nullptr : found->second;
}

std::shared_ptr<IFactory> FactoryContainer::Remove(const std::string &key) {
	auto found = s_factoryMap.extract(key);
	if (!found)
		throw engine::Exception("There is no factory \"" + key + "\".");
	return found.mapped();
}

bool FactoryContainer::Remove(const std::string &key, bool destroyFactory) {
	std::shared_ptr<IFactory> factory = Remove(key);
	if (destroyFactory)
		factory->Destroy();
	return false;
}

void FactoryContainer::Clear() {
	s_factoryMap.clear();
}

int FactoryContainer::Size() {
	return int(s_factoryMap.size());
}

bool SingletonFactory::Init(bool singletonFactory) {
	// This has to come first: it empties the map and sets the flag without which Add ignores
	// values. Of two instances with the same key, the first stays.
	bool result = AbstractFactory::Init(singletonFactory);
	for (const std::shared_ptr<ISingletonInstance> &instance : m_initializer->GetAllData())
		Add(instance->GetSingletonKey(), instance);
	return result;
}
