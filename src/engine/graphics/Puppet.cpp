/*
 * Hangs the objects below a puppet on the joints that bear its sprite's name, then draws one
 * sprite for each piece found. Awake makes the list once, and DrawQuads goes through it in each
 * frame. Without joints or matching objects the list stays empty, and the whole sprite is drawn
 * instead.
 */
#include "engine/graphics/Puppet.h"

#include "engine/core/Description.h"
#include "engine/graphics/Joints.h"

#include <algorithm>

namespace engine {

namespace {

// Puts the objects below one on their joints, and notes each at its piece's place in the list.
void Hang(const SceneObject &parent, Vec2 parentJoint, const Joints &joints, std::vector<Ref<SceneObject>> &hung) {
	for (size_t i = 0; i < parent.ChildCount(); i++) {
		Ref<SceneObject> child = parent.Child(i);
		// An object that is no piece is passed over together with all below it.
		auto piece = std::ranges::find(joints.pieces, child->Name(), &Joints::Piece::name);
		if (piece == joints.pieces.end())
			continue;
		// Joints are measured from the whole sprite, but a child's place from its parent: joint
		// (3, 5) under (1, 2) gives (2, 3).
		child->SetLocalPosition(Vec3(piece->joint - parentJoint));
		hung[size_t(piece - joints.pieces.begin())] = child;
		Hang(*child, piece->joint, joints, hung);
	}
}

} // namespace

void Puppet::Awake() {
	Ref<Joints> joints = sprite ? Resources::Get<Joints>(sprite->Name()) : nullptr;
	if (!joints)
		return;
	std::vector<Ref<SceneObject>> hung(joints->pieces.size());
	Hang(*Object(), {}, *joints, hung);
	m_pieces.reserve(hung.size());
	// Follows the order of the joints' list, not that of the objects, to keep back and front
	// right.
	for (size_t i = 0; i < hung.size(); i++)
		if (hung[i] && joints->pieces[i].sprite)
			m_pieces.push_back({hung[i], joints->pieces[i].sprite, hung[i]->Get<Renderer>()});
}

void Puppet::DrawQuads(DrawList &list) {
	if (m_pieces.empty())
		return SpriteRenderer::DrawQuads(list);
	// No piece swings farther out than the whole is large.
	Bounds still = WorldBounds();
	Vec3 reach = still.Size() * 2;
	if (!Bounds::Around(still.Center(), reach).Overlaps(list.View()))
		return;
	for (const Piece &piece : m_pieces)
		if (piece.object && piece.object->IsActive() && (!piece.own || piece.own->Enabled()))
			DrawSprite(list, piece.sprite.Get(), *piece.object);
}

void Puppet::Describe(Description<Puppet> &d) {
	d.Base<SpriteRenderer>();
}
REGISTER_COMPONENT(Puppet)

} // namespace engine
