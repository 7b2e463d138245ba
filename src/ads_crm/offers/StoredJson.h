#pragma once

#include "foundation/text/HwJson.h"
#include "framework/store/IPersistencyService.h"

// A list or map that the key-value store holds as JSON. One that is absent or damaged is empty.
template <class T>
T ReadStoredJson(IPersistencyService &store, const std::string &key) {
	std::string text = store.GetString(key);
	return text.empty() ? T() : HwJson::Deserialize<T>(text).value_or(T());
}
