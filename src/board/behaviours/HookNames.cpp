// Finds hooks by the names that the sheets give. The hooks themselves lie with the features that they belong to.
#include "board/behaviours/HookNames.h"

#include "board/behaviours/Component_OnTapBehavior.h"
#include "board/behaviours/CustomCalls.h"

#include <unordered_map>

namespace {

template <class Hook>
using Hooks = std::unordered_map<std::string_view, Hook>;

// The list is expanded once for each table, here with names from CustomCalls. HOOK(Created_Home)
// becomes {"Created_Home", &CustomCalls::Created_Home}, with its comma.
#define HOOK(name) {#name, &CustomCalls::name},
const Hooks<CustomCalls::CreatedHook> CREATED = {CREATED_HOOKS(HOOK)};
const Hooks<CustomCalls::DestroyedHook> DESTROYED = {DESTROYED_HOOKS(HOOK)};
#undef HOOK

// Tap hooks belong to a class instead, so the macro is defined again with that scope.
#define HOOK(name) {#name, &Component_OnTapBehavior::name},
const Hooks<OnTapBehaviorDefinition::TapHook> TAPPED = {TAP_HOOKS(HOOK)};
#undef HOOK

// Shared by the three lookups below. An unknown name gives a default-made hook, so callers must be
// ready for an empty one.
template <class Hook>
Hook Find(const Hooks<Hook> &hooks, std::string_view name) {
	auto hook = hooks.find(name);
	return hook == hooks.end() ? Hook() : hook->second;
}

} // namespace

CustomCalls::CreatedHook CustomCalls::FindCreated(std::string_view name) {
	return Find(CREATED, name);
}

CustomCalls::DestroyedHook CustomCalls::FindDestroyed(std::string_view name) {
	return Find(DESTROYED, name);
}

OnTapBehaviorDefinition::TapHook Component_OnTapBehavior::FindHook(std::string_view name) {
	return Find(TAPPED, name);
}
