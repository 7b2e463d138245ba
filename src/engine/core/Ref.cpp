#include "engine/core/Ref.h"

#include <vector>

namespace engine {

namespace {
// Both tables are never taken down: what stands in statics may end after them.

// Slots whose owner is gone. Taken from the back, so the table stays small and warm.
std::vector<uint32_t> &FreeSlots() {
	static auto &slots = *new std::vector<uint32_t>;
	return slots;
}
std::vector<uint32_t> &Generations() {
	static auto &generations = *new std::vector<uint32_t>;
	return generations;
}
} // namespace

uint32_t *Referable::s_generations = nullptr;

void ThrowMissingObject(const char *function, bool wasSet) {
	// It ends with "[T = engine::Label]".
	std::string type = function;
	type = type.substr(type.rfind(' ') + 1);
	type.pop_back();
	if (size_t colon = type.rfind("::"); colon != type.npos)
		type = type.substr(colon + 2);
	throw MissingObject("a reference to " + type + " was used, but it is " + (wasSet ? "gone" : "none"));
}

void Referable::GrowSlots() {
	auto &generations = Generations();
	uint32_t first = generations.empty() ? 1 : uint32_t(generations.size());
	uint32_t count = generations.empty() ? 1024 : first * 2;
	generations.resize(count, 1);
	s_generations = generations.data();
	for (uint32_t slot = count; slot-- > first;)
		FreeSlots().push_back(slot);
}

Referable::Referable() {
	if (FreeSlots().empty())
		GrowSlots();
	m_slot = FreeSlots().back();
	FreeSlots().pop_back();
}

Referable::~Referable() {
	s_generations[m_slot]++;
	FreeSlots().push_back(m_slot);
}

} // namespace engine
