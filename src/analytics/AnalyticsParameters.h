#pragma once

#include "engine/text/Json.h"

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Values by key, in the order in which they are sent.
template <class T>
using InOrder = std::vector<std::pair<std::string, T>>;
using AnalyticsParameters = InOrder<std::string>;
// Fields that are added to every payload. Each function is asked when a record is built.
using PayloadFunctions = InOrder<std::function<std::string()>>;

// Gives a null pointer for a key that isn't there.
template <class T>
const T *FindByKey(const InOrder<T> &values, std::string_view key) {
	auto found = std::ranges::find(values, key, &std::pair<std::string, T>::first);
	return found == values.end() ? nullptr : &found->second;
}

// Replaces the key's value in its place, or appends the key.
template <class T>
void SetByKey(InOrder<T> &values, std::string_view key, std::type_identity_t<T> value) {
	if (const T *present = FindByKey(values, key))
		*const_cast<T *>(present) = std::move(value);
	else
		values.emplace_back(key, std::move(value));
}

template <class T>
void RemoveByKey(InOrder<T> &values, std::string_view key) {
	std::erase_if(values, [key](const auto &entry) { return entry.first == key; });
}

// Throws unless the object holds nothing but texts.
AnalyticsParameters ParametersOf(const engine::Json &object);
engine::Json JsonOf(const AnalyticsParameters &values);
