#include "awaited/Awaited.h"
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "board/object/Placement.h"
#include "engine/core/Template.h"

using engine::Ref;

// Life
AWAITED void DrawnObject::Awake() {
	m_root = m_localPositionAnimTarget = Object();
}
AWAITED void DrawnObject::Update() {}
AWAITED void DrawnObject::LateUpdate() {}
AWAITED void DrawnObject::OnDestroy() {
	VacateMetaCell();
}
AWAITED void DrawnObject::MainInitialization() {
	m_initialized = true;
	SetEnabled(false);
}
AWAITED void DrawnObject::WakeUp(bool stayAwakeOnIdle) {}
AWAITED void DrawnObject::Sleep() {}
AWAITED void DrawnObject::DestroyDrawnObject(DeathReasonID deathReason) {
	VacateMetaCell();
	engine::Destroy(m_root);
}
AWAITED void DrawnObject::TryAddDeathComponents() {}
AWAITED void DrawnObject::TryRemoveDeathComponents() {}
AWAITED void DrawnObject::NeighborCellJustRevived(Ref<Cell> neighborNowLiving) {}

// Creation
AWAITED Ref<DrawnObject> DrawnObject::Create(std::string_view prefabName, Ref<engine::Template> particles,
	float particleZPush) {
	auto definition = MatchObjectDefinition::Definitions[prefabName];
	Ref<engine::SceneObject> object = definition ? engine::Instantiate(definition->Prefab()) : nullptr;
	Ref<DrawnObject> created = object ? object->GetBelow<DrawnObject>() : nullptr;
	if (created)
		created->Definition = created->OriginalDefinition = definition;
	return created;
}
AWAITED bool DrawnObject::CanCreateObjectPrefab(std::string_view prefabName) {
	return !prefabName.empty();
}
AWAITED bool DrawnObject::ShouldSpawnIntoLootOrb(std::string_view prefabName) {
	return !MatchObjectDefinition::Definitions.ContainsKey(prefabName);
}
AWAITED Ref<DrawnObject> DrawnObject::LoadFromSave_Entity(std::shared_ptr<SaveData_DrawnObject> loadData,
	bool droppedFromInstanceLoot) {
	return nullptr;
}

// Place
AWAITED float DrawnObject::X() const {
	return m_root->Position().x;
}
AWAITED float DrawnObject::Y() const {
	return m_root->Position().y;
}
AWAITED engine::Vec2 DrawnObject::Position2D() const {
	return {X(), Y()};
}
AWAITED void DrawnObject::SetRootPosition(engine::Vec2 pos) {
	m_root->SetPosition({pos.x, pos.y, pos.y});
}
AWAITED void DrawnObject::MoveOffGridObjInBoundsIfNeeded() {}
AWAITED void DrawnObject::OccupyMetaCell(const MetaCell &newMetaCell, bool useOverlappingSlot) {
	VacateMetaCell();
	m_metaCell = m_targetMetaCell = newMetaCell;
	if (useOverlappingSlot)
		newMetaCell.SetOverlapOccupant(this);
	else
		newMetaCell.SetOccupant(this);
}
AWAITED void DrawnObject::VacateMetaCell() {
	if (m_metaCell && Board::Exists())
		m_metaCell.Vacate(this);
	m_metaCell = MetaCell();
}

AWAITED void Globals::SwoopDropToMetaCell(Ref<DrawnObject> obj, const MetaCell &target, engine::Vec2 startingPosition) {
	obj->OccupyMetaCell(target);
}

AWAITED void Globals::MoveDropToFreeMetaCell(Ref<DrawnObject> obj, ObjectPlacementMoveTypeID moveType,
	bool allowStickyCells) {}

// Questions
AWAITED bool DrawnObject::RequiresCellPlacement() const {
	return Definition->RequiresCellPlacement;
}
AWAITED std::string DrawnObject::ToString() const {
	return Definition ? Definition->PrefabName : "";
}
AWAITED bool DrawnObject::IsInADraggableState() const {
	return Definition->Draggable && Idle();
}
AWAITED bool DrawnObject::IsValidInputCategoryMatch(Ref<DrawnObject> other) const {
	return false;
}
AWAITED bool DrawnObject::IsMergeableFromDragonBookUI() const {
	return false;
}
AWAITED bool DrawnObject::TryClaimForMatch(Ref<DrawnObject> requesterToIgnore) {
	if (requesterToIgnore == this || !Idle())
		return false;
	_matchState = MatchStateID::ReservedForMatch;
	return true;
}
AWAITED bool DrawnObject::ShouldSave() const {
	return true;
}
AWAITED bool DrawnObject::CanBringHome() const {
	return false;
}

// Fingers
AWAITED bool DrawnObject::UpdateDragTargetFeedback(Ref<DrawnObject> dropTarget) {
	return false;
}
AWAITED void DrawnObject::DroppedOnPotentialActionObject(Ref<DrawnObject> potentialTarget, bool showFeedbackTextIfAvailable) {}
AWAITED void DrawnObject::Select() {}
AWAITED void DrawnObject::Deselect() {}
AWAITED void DrawnObject::Tapped() {}
AWAITED void DrawnObject::DoubleTapped() {}
AWAITED std::string DrawnObject::GetDescriptionForInfoBar() const {
	return "";
}
AWAITED void DrawnObject::DieFromNoHP() {}
