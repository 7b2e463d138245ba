/*
 * Holds the registries and events that all board objects share, and answers questions about one
 * object's kind, place and picture. Place starts from the root; the drawn place adds the x and y
 * that animations give m_localPositionAnimTarget, while depth stays the root's. Sizes come from
 * the world bounds of a renderer that is looked up when needed. Apart from SetDefinition and that
 * lookup nothing here changes the object.
 */
#include "board/object/DrawnObject.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/Description.h"
#include "engine/graphics/Renderer.h"
#include "foundation/Reports.h"

UberDictionary<engine::Def<MatchObjectDefinition>, DrawnObject::DrawnObjects> DrawnObject::DrawnObjectLists{
	"DrawnObjectLists", "DrawnObject"};
UberDictionary<uint64_t, engine::Ref<DrawnObject>> DrawnObject::GuidMap{"GuidMap", "DrawnObject"};
UberDictionary<CategoryID, DrawnObject::DrawnObjects> DrawnObject::CategoryObjects{"CategoryObjects", "DrawnObject"};
DrawnObject::DrawnObjects DrawnObject::Harvestables;
DrawnObject::DrawnObjects DrawnObject::OffGridObjects;
DrawnObject::DrawnObjects DrawnObject::Buildables;
DrawnObject::DrawnObjects DrawnObject::Stealables;
DrawnObject::DrawnObjects DrawnObject::EnemyBreakables;
DrawnObject::DrawnObjects DrawnObject::LivingDragonBreakables;
DrawnObject::DrawnObjects DrawnObject::Newborns;
std::unordered_map<std::string, std::string> DrawnObject::halloweenEventItemsToNormalItems;
engine::Event<engine::Ref<DrawnObject>> DrawnObject::OnMergeStart;
engine::Event<engine::Ref<DrawnObject>> DrawnObject::OnBecomeAlive;
engine::Event<engine::Ref<DrawnObject>> DrawnObject::OnObjectSpawn;
engine::Event<engine::Ref<DrawnObject>> DrawnObject::OnObjectDestroy;

using engine::Def;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

// Animations bring things back only almost.
bool IsNear(Vec3 a, Vec3 b) {
	// 1e-10 is a squared length, so the points may lie up to 0.00001 apart.
	return (a - b).LengthSquared() < 1e-10f;
}

} // namespace

// ---- What it is ----

Ref<engine::Renderer> DrawnObject::Renderer() const {
	// Looked up on first use and again whenever the kept one is gone; without a renderer below the
	// object it stays null.
	if (!m_renderer)
		m_renderer = Object()->GetBelow<engine::Renderer>(true);
	return m_renderer;
}

bool DrawnObject::HasCategory(CategoryID category) const {
	return Definition && Definition->HasCategory(category);
}

bool DrawnObject::HasSameMetaCellSizeAs(Ref<DrawnObject> other) const {
	return Definition->IsSameSize(*other->Definition);
}

bool DrawnObject::RequiresCellPlacement() const {
	// A placeholder answers for the kind that it stands for. The object's own flag counts only
	// when it has no such kind.
	return OriginalDefinition ? OriginalDefinition->RequiresCellPlacement : _requiresCellPlacement;
}

void DrawnObject::SetDefinition(Def<MatchObjectDefinition> definition) {
	Definition = OriginalDefinition = definition;
}

void DrawnObject::SetDefinition(std::string_view prefabName) {
	Def<MatchObjectDefinition> definition = MatchObjectDefinition::TryGetDef(prefabName);
	if (!definition)
		Globals::ReportError("Trying to create a DrawnObject from a prefab name that does not link to any "
							 "MatchObjectDefinition: " +
							 std::string(prefabName));
	// An unknown name still gets here, and leaves both definitions empty.
	SetDefinition(definition);
}

bool DrawnObject::Verify(const Ref<DrawnObject> &object) {
	if (object)
		return true;
	// A reference that was never set is an ordinary no; one whose object has gone since is
	// reported.
	if (object.WasSet())
		Globals::ReportError("Error: DrawnObject has been destroyed (gameobject is null), but something is attempting "
							 "to access it with DrawnObject.Verify().");
	return false;
}

int DrawnObject::CompareTo(const DrawnObject &other) const {
	int mine = Definition->CollectionBookSortOrder;
	int others = other.Definition->CollectionBookSortOrder;
	// Gives -1 for 3 against 7, 1 for 7 against 3 and 0 for equals.
	return mine < others ? -1 : mine > others;
}

std::string DrawnObject::ToString() const {
	return Object() ? Name() : "";
}

// ---- Place ----

float DrawnObject::X() const {
	return m_root ? m_root->Position().x : 0;
}

float DrawnObject::Y() const {
	return m_root ? m_root->Position().y : 0;
}

float DrawnObject::Z() const {
	return m_root ? m_root->Position().z : 0;
}

Vec2 DrawnObject::Position2D() const {
	return m_root ? m_root->Position().XY() : Vec2();
}

float DrawnObject::DrawnX() const {
	return DrawnObjectPosition2D().x;
}

float DrawnObject::DrawnY() const {
	return DrawnObjectPosition2D().y;
}

Vec3 DrawnObject::DrawnObjectPosition() const {
	return Vec3(DrawnObjectPosition2D(), Z());
}

Vec2 DrawnObject::DrawnObjectPosition2D() const {
	// A root at (3, 2) with an animation offset of (0, 0.5) is drawn at (3, 2.5). Without the
	// target the root's place is the answer.
	return m_localPositionAnimTarget ? Position2D() + m_localPositionAnimTarget->LocalPosition().XY() : Position2D();
}

Vec3 DrawnObject::PositionTopCenter() const {
	return {DrawnX(), DrawnY() + HalfHeight(), Z()};
}

Vec3 DrawnObject::DrawnPivotOffsetFromCenter() const {
	// Zero for an object without a renderer, as DrawnCenter then gives its own position.
	return Object()->Position() - DrawnCenter();
}

Vec3 DrawnObject::DrawnCenter() const {
	// The call to Renderer() fills m_renderer, which is why it can be read directly afterwards.
	// Width and Height rely on the same order.
	return Renderer() ? m_renderer->WorldBounds().Center() : Object()->Position();
}

float DrawnObject::Width() const {
	return Renderer() ? m_renderer->WorldBounds().Size().x : 0;
}

float DrawnObject::Height() const {
	return Renderer() ? m_renderer->WorldBounds().Size().y : 0;
}

float DrawnObject::HalfWidth() const {
	return Width() / 2;
}

float DrawnObject::HalfHeight() const {
	return Height() / 2;
}

bool DrawnObject::AtOriginalLocalTransform() const {
	if (!m_localPositionAnimTarget) {
		Globals::ReportError(ToString() + " was supposed to have a valid m_localPositionAnimTarget as all DrawnObjects "
										  "do, but it didn't have one. Maybe this object was re-parented improperly.");
		return true;
	}
	engine::Quat turn = Object()->LocalRotation();
	// For unit quaternions this is the cosine of half the angle between them, so the limit of
	// 0.999999 lets about 0.16 degrees pass.
	float likeness = turn.x * m_originalRotation.x + turn.y * m_originalRotation.y + turn.z * m_originalRotation.z +
					 turn.w * m_originalRotation.w;
	// The offset is measured on the part that animations move, turn and scale on the object
	// itself. Scale is held against m_restingScale, so an object at a changed resting size still
	// counts as in place.
	return IsNear(m_localPositionAnimTarget->LocalPosition(), m_originalPosition) && likeness > 0.999999f &&
		   IsNear(Object()->LocalScale(), m_restingScale);
}

void DrawnObject::Describe(engine::Description<DrawnObject> &d) {
	d.Field("m_root", &DrawnObject::m_root);
}
REGISTER_COMPONENT(DrawnObject)
