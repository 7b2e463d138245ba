/*
 * Keeps the table of looped particles in step with requests while creating no particles. Adding
 * stores a null under a key built from the template name and an identifier, and removing takes
 * that key out again. The animation, tween and camera calls return at once and leave their objects
 * as they are.
 */
#include "awaited/Awaited.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/motion/ParticleManager.h"
#include "ui/motion/Tween.h"

AWAITED void ObjectAnim::PlayCellAppears(int x, int y) {}
AWAITED void ObjectAnim::PlayNewObjectAppear(BoardObject drawnObject, bool resetToRestingScaleFirst) {}
AWAITED void Tween::ShakeCamera_LandKilled() {}
AWAITED ParticleManager::Object ParticleManager::AddLoopedParticlesAt(const std::string &templateName,
	engine::Vec3 position, const std::string &key) {
	// Removal must pass the same template name and key, since GetKey builds the entry's name from
	// both.
	AttachedParticles.Set(GetKey(templateName, key), nullptr);
	return nullptr;
}
AWAITED ParticleManager::Object ParticleManager::AddLoopedParticlesTo(const std::string &templateName, Object target,
	const std::string &uniqueObjectID) {
	// The target takes no part in the key, so two targets with the same template name and
	// identifier share one entry.
	AttachedParticles.Set(GetKey(templateName, uniqueObjectID), nullptr);
	// The table holds null as well, so neither the result nor the entry gives a caller an object
	// to move or stop.
	return nullptr;
}
AWAITED void ParticleManager::RemoveLoopedParticlesFrom(const std::string &templateName, const std::string &key,
	bool showErrorsIfParticlesNotThere) {
	// The key goes whether or not errors were asked for; the flag is not consulted here.
	AttachedParticles.Remove(GetKey(templateName, key));
}
AWAITED void ParticleManager::RemoveLoopedParticlesFrom(const std::string &templateName, Object fromTarget,
	const std::string &uniqueObjectID, bool showErrorsIfParticlesNotThere) {
	// As in adding, the target is ignored and the identifier alone tells entries of one template
	// apart.
	AttachedParticles.Remove(GetKey(templateName, uniqueObjectID));
}
AWAITED void ObjectAnim::PlayDieFromTimeout(BoardObject drawnObject) {}
AWAITED void ObjectAnim::PlayGreenArrowAppear(BoardObject arrow) {}
AWAITED void ObjectAnim::PlayHitBoundary(BoardObject drawnObject) {}
AWAITED void Tween::EaseBackToOriginalScale(BoardObject object) {}
AWAITED void Tween::PunchScale(Object object, const std::string &name, float time, float xyGrowth) {}
AWAITED void Tween::ShakeCamera_VerticalImpact(float amount) {}
AWAITED void Tween::StopTweensOn(BoardObject object) {}
AWAITED void ObjectAnim::PlayPotentialMatch(BoardObject drawnObject, BoardObject partner, const MetaCell &targetCell) {}
AWAITED void ObjectAnim::StopPotentialMatch(BoardObject partner) {}
AWAITED void ObjectAnim::PlayPotentialMatch_OnOwner(BoardObject owner) {}
AWAITED void ObjectAnim::StopPotentialMatch_OnOwner(BoardObject owner) {}
