#pragma once

#include "engine/core/Ref.h"

#include <string>
#include <utility>

namespace engine {
class Template;
}

// A template by name that is looked up when it is first needed.
class PrefabRef {
public:
	PrefabRef() = default;
	explicit PrefabRef(std::string prefabName) : _prefabName(std::move(prefabName)) {}

	const std::string &Name() const { return _prefabName; }
	// The template. As long as there is none, each call reports it and gives none.
	engine::Ref<engine::Template> Prefab() const;

private:
	std::string _prefabName;
	mutable engine::Ref<engine::Template> _prefab;
};
