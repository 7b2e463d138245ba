#pragma once

#include "engine/core/Ref.h"

#include <memory>
#include <utility>
#include <vector>

// Makes a row of a definition table. It stays until the end of the run, so that everyone can hold it as a Def.
template <class T, class... Arguments>
engine::Def<T> MakeDef(Arguments &&...arguments) {
	static std::vector<std::unique_ptr<T>> rows;
	return rows.emplace_back(std::make_unique<T>(std::forward<Arguments>(arguments)...)).get();
}
