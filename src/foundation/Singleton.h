#pragma once

#include "engine/core/Component.h"
#include "engine/core/Scenes.h"
#include "engine/log/Log.h"

#include <string>

// The base of managers of which a scene has one. It is found when first asked for; after a scene change the new
// scene's is.
template <class T>
class Singleton : public engine::Component {
public:
	// None, after a line in the log, when the scene has none.
	static engine::Ref<T> Instance() {
		if (!Exists())
			engine::Log::Error("An instance of " + engine::TypeOf<T>().name +
							   " is needed in the scene, but there is none.");
		return instance;
	}
	static bool Exists() {
		if (!instance)
			instance = engine::Scenes::FindFirst<T>();
		return bool(instance);
	}

private:
	static inline engine::Ref<T> instance;
};
