// Placeholders for kinds whose content isn't there yet. They live on the board, and become the real thing as soon as it
// has arrived.

#include "board/behaviours/LootOrb.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/text/Numbers.h"
#include "foundation/Globals.h"
#include "foundation/SceneHelpers.h"
#include "framework/HwServices.h"
#include "framework/IAssetBundleService.h"

using engine::Def;
using engine::Ref;

// A width of 2 and a height of 1 give "2x1"; width comes first.
std::string DrawnObject::GetDimensionSuffix(int width, int height) {
	return engine::ToText(width) + "x" + engine::ToText(height);
}

// The definition is looked up by size, so a 2 by 1 object needs one called "Temporary_Object_2x1".
// CreateTemporaryObject returns null if there is none.
Def<MatchObjectDefinition> DrawnObject::GetTemporaryObjectDef(int width, int height) {
	return MatchObjectDefinition::TryGetDef("Temporary_Object_" + GetDimensionSuffix(width, height));
}

Ref<DrawnObject> DrawnObject::CreateTemporaryObject(std::string_view requestedPrefabName, int width, int height,
													Def<MatchObjectDefinition> originalDefinition) {
	Def<MatchObjectDefinition> temporary = GetTemporaryObjectDef(width, height);
	Ref<engine::SceneObject> instance = temporary ? Globals::CreateFromPrefab(temporary->PrefabName) : nullptr;
	Ref<DrawnObject> placeholder = instance ? instance->GetBelow<DrawnObject>(true) : nullptr;
	if (!placeholder)
		return nullptr;
	// This has to come before the request below, since SwapWithOriginal does nothing for an object
	// that isn't marked temporary.
	placeholder->SetAsTemporary(requestedPrefabName, temporary, originalDefinition);

	IAssetBundleService *bundles = HwServices::GetAssetBundleService();
	// Content that isn't bundled starts no request, so nothing here will swap the placeholder
	// later.
	if (bundles->IsAssetBundled(requestedPrefabName))
		bundles->GetAssetAsync<engine::Template>(
			std::string(requestedPrefabName), {},
			[placeholder](const std::string &, const Ref<engine::Template> &found) {
				// The placeholder may be gone by the time the answer comes, or the content may not
				// have been found; neither leads to a swap.
				if (placeholder && found)
					placeholder->SwapWithOriginal();
			});
	return placeholder;
}

void DrawnObject::SetAsTemporary(std::string_view requestedPrefabName, Def<MatchObjectDefinition> temporaryDefinition,
								 Def<MatchObjectDefinition> originalDefinition) {
	Definition = temporaryDefinition;
	OriginalDefinition = originalDefinition;
	IsTemporary = true;
	// The placeholder carries the name of the wanted kind, not its own. SwapWithOriginal falls
	// back on it when no original definition was known at creation.
	PrefabName = originalDefinition ? originalDefinition->PrefabName : std::string(requestedPrefabName);
}

Ref<DrawnObject> DrawnObject::SwapWithOriginal() {
	if (!IsTemporary)
		return nullptr;
	std::string name = OriginalDefinition ? OriginalDefinition->PrefabName : PrefabName;
	// A refusal is recorded and returns null, and leaves the placeholder as it is.
	auto refuse = [](std::string_view fault, const std::string &text) {
		Globals::RecordException(fault, text);
		return Ref<DrawnObject>();
	};
	if (name.empty())
		return refuse("ObjectDefinitionMissing", "We have no idea what this object is");
	if (_matchState == MatchStateID::Death || m_destroyedProperly)
		return refuse("InvalidSwap", "We are trying to swap a dead object: " + name);
	if (IsIcon && !_iconOptions.container)
		return refuse("InvalidSwap", "We don't support swapping TapVisualiser objects: " + name);
	// The definition is looked up afresh by name, as it may have been unknown when the placeholder
	// was made.
	Def<MatchObjectDefinition> original = MatchObjectDefinition::TryGetDef(name);
	if (!original)
		return refuse("ObjectDefinitionMissing",
					  "We are trying to swap temp without having the original definition: " + name);

	if (IsIcon) {
		// The options are copied first, because the new icon is built from them after the old one
		// is destroyed.
		IconOptions options = _iconOptions;
		DestroyDrawnObject_UI_Icon();
		return CreateIcon_ForLumo(name, options);
	}
	if (original->IsSameSize(*Definition)) {
		// An object of the same size can take over the place directly. The saved state is taken
		// before the replacement destroys its source, and only if the placeholder came from a save
		// and its original was initialized.
		std::shared_ptr<SaveData_DrawnObject> record =
			LoadedFromSave && isOriginalObjectInitialized ? GetSaveDataObject() : nullptr;
		Ref<DrawnObject> real = DestroyAndReplaceWith(original, false);
		if (real && record)
			real->InitFromSaveData(record);
		return real;
	}
	// An object of another size might not fit the cells, so it comes as an orb. The placeholder is
	// destroyed only once the orb exists; if that fails, it stays on the board.
	Ref<DrawnObject> orb = LootOrb::CreateFromInstance(this);
	if (orb)
		DestroyDrawnObject(DeathReasonID::Replaced);
	return orb;
}
