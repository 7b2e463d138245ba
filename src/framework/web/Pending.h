#pragma once

#include "engine/text/Json.h"
#include "foundation/text/HwJson.h"

#include <functional>
#include <memory>
#include <optional>

class HttpReply;

// A value that is on its way. A routine waits for it with `co_await pending`, and then calls `pending.Result()`, which
// throws what went wrong.
template <class T>
struct Pending {
	std::function<bool()> Done;
	std::function<T()> Result;
};

// The body of a reply that is done. Throws when none came, when its status is an error, or when it is no JSON.
std::shared_ptr<engine::Json> JsonOfReply(const HttpReply &reply);

// The same as a record, which is none for the JSON null. Throws also for a document of another shape.
template <class T>
std::optional<T> RecordOfReply(const HttpReply &reply) {
	std::optional<T> record;
	JsonMembers::Read(*JsonOfReply(reply), record);
	return record;
}
