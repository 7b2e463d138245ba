// Pictures of objects, in the interface and in the world, without any life of their own.

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "foundation/DEBUG.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/GuiManager.h"
#include "ui/motion/Component_BaseAnimTween.h"
#include "ui/motion/Tween.h"

using engine::Ref;

namespace {

// Makes objects that serve only as pictures and takes them away again. A name without a definition
// still gets a picture, through a temporary object of one cell. For a container, the picture
// already shown is reused if it fits; otherwise a new one is marked as an icon, hidden, hung under
// an anchor of its own and handed to the container. The Icon state keeps a picture out of the
// board's life, so it also has its own way of being destroyed, without the clean-up of cells and
// lists.
Ref<DrawnObject> CreateForIcon(std::string_view prefabName) {
	return MatchObjectDefinition::Definitions.ContainsKey(prefabName)
			   ? DrawnObject::Create(prefabName)
			   : DrawnObject::CreateTemporaryObject(prefabName, 1, 1, nullptr);
}

// What the container shows already, when it is what is asked for.
Ref<DrawnObject> ReuseIcon(std::string_view prefabName, Ref<Component_Lumo_DrawnObjectIcon> container) {
	auto shown = container->Object()->GetAllBelow<DrawnObject>(true);
	// An icon that was destroyed a moment ago may still hang under the container and must not be
	// reused.
	std::erase_if(shown, [](const Ref<DrawnObject> &icon) { return icon->m_destroyedProperly; });
	if (shown.empty())
		return nullptr;
	Ref<DrawnObject> first = shown.front();
	if (shown.size() > 1)
		Globals::ReportError(
			"There are multiple Drawn Objects under an Lumo_DrawnObjectIcon! Including this first one: " +
			first->ToString());
	// Only the name is compared, so a reused icon keeps the options it was first made with.
	if (first->Definition && first->Definition->PrefabName == prefabName)
		return first;
	// The wrong picture goes first, and the null tells the caller to make a new one.
	first->DestroyDrawnObject_UI_Icon();
	return nullptr;
}

} // namespace

Ref<DrawnObject> DrawnObject::CreateIcon_ForLumo(std::string_view prefabName,
												 Ref<Component_Lumo_DrawnObjectIcon> container,
												 bool anchorToBottomOfBounds, bool removeParticleSystems,
												 RenderQueueModifierID renderQueueModifier, bool changeSortingLayer,
												 SortOrderTransferTypeID sortOrderRemapType) {
	return CreateIcon_ForLumo(prefabName, {container, renderQueueModifier, sortOrderRemapType, anchorToBottomOfBounds,
										   removeParticleSystems, changeSortingLayer});
}

Ref<DrawnObject> DrawnObject::CreateIcon_ForLumo(std::string_view prefabName, const IconOptions &options) {
	Ref<engine::SceneObject> container = options.container->Object();
	if (Ref<DrawnObject> shown = ReuseIcon(prefabName, options.container))
		return shown;
	Ref<DrawnObject> icon = CreateForIcon(prefabName);
	if (!icon)
		return nullptr;
	// The state has to be Icon by the time MainInitialization runs, which then stops after naming
	// the root instead of looking for a place on the board.
	icon->InitAsIcon(options);
	Ref<engine::SceneObject> root = icon->m_root;
	if (options.removeParticleSystems)
		Globals::RemoveAllParticleSystemsFrom(root);
	Globals::SetLayerOnAll(root, container->Layer());
	if (options.changeSortingLayer)
		Globals::SetSortingLayerOnAll(root, GuiManager::k_SortingLayer_Default, options.sortOrderRemapType);

	// Invisible until the container has laid it out.
	Globals::SetVisibility(root, VisibilityID::Invisible);
	Ref<engine::SceneObject> anchor = engine::SceneObject::Create("SuperRootForAnchor");
	// Remembered because the removal has to start from this level, above the root.
	icon->Icon_SuperRootForAnchor = anchor;
	anchor->SetLayer(container->Layer());
	root->SetParent(anchor, false);
	anchor->SetParent(container, false);
	// Set after both levels are linked, so that the linking cannot alter position or scale
	// afterwards.
	root->SetPosition({});
	root->SetLocalScale({1, 1, 1});
	options.container->AttachDrawnObject(icon, options.anchorToBottomOfBounds, options.renderQueueModifier);

	if (icon->m_baseAnimComponent) {
		icon->Object()->GetOrAdd<Component_LocalPositionFixer>();
		icon->m_baseAnimComponent->m_pullOverallMovementScaleFactorFromRoot = true;
	}
	return icon;
}

// Has no container, so the picture gets default options and is neither hidden nor anchored.
Ref<DrawnObject> DrawnObject::CreateIcon_ForInWorld(std::string_view prefabName) {
	Ref<DrawnObject> icon = CreateForIcon(prefabName);
	if (icon)
		icon->InitAsIcon({});
	return icon;
}

void DrawnObject::InitAsIcon(const IconOptions &options) {
	SetMatchState(MatchStateID::Icon);
	IsIcon = true;
	_iconOptions = options;
}

void DrawnObject::InitAsDrawOnly() {
	SetMatchState(MatchStateID::DrawOnly);
	// Counts as an icon from here on: its destruction skips the definition's event, and OnDestroy
	// tidies up instead of reporting.
	IsIcon = true;
}

void DrawnObject::InitAsKeyhole() {
	// IsIcon is not set, so a keyhole still enters the category lists and has to be destroyed like
	// an ordinary object.
	SetMatchState(MatchStateID::Keyhole);
}

void DrawnObject::DestroyDrawnObject_UI_Icon() {
	if (m_destroyedProperly)
		return;
	if (DEBUG::PrintObjectDestruction)
		Globals::LogCorvaMessage("Destroying DrawnObject as Icon: " + (Definition ? Definition->PrefabName : Name()) +
								 " [GUID: " + m_guidString + "]");
	m_destroyedProperly = true;
	// The entry is removed only if it still points here, since another object may be registered
	// under the same id.
	if (const Ref<DrawnObject> *entry = GuidMap.TryGetValue(m_guid); entry && *entry == this)
		GuidMap.Remove(m_guid);
	// It may be on its way out already, together with its widget.
	if (m_onDestroyCalled)
		return;
	Tween::StopTweensOn(this);
	// Destroying only the root would leave an empty anchor behind in the container.
	Ref<engine::SceneObject> top = Icon_SuperRootForAnchor ? Icon_SuperRootForAnchor : m_root;
	// Taken out of the container first, so that a search below it no longer finds this icon.
	top->SetParent(nullptr);
	engine::Destroy(top);
	top->SetActive(false);
}
