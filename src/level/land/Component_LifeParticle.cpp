/*
 * Sends a particle after one target at a time and spends it on arrival. Start picks the first
 * target and hands it to the burst component, which does the flying. Each Update first replaces a
 * target that has become invalid, then tests for arrival. Finding no target ends the particle as
 * well, and its strength is then paid out as points. Once m_die is set, Update does nothing more.
 */
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/enemies/Enemy.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/values/Chance.h"
#include "level/Level.h"
#include "level/land/Component_FilledWithDeath.h"
#include "ui/motion/Component_BurstToTarget.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"
#include "ui/text/FloatingTextManager.h"

using engine::Ref;

// A spark of life: it flies to dead land near by and heals it with its strength, or to the weakest enemy and hurts it.
// Where there is neither, it becomes points.
class Component_LifeParticle final : public engine::Component {
public:
	// Upper limit of the dead cells that are weighed against each other in one choice.
	static constexpr int k_numTargetsToChooseFrom = 3;

	// A template has nothing to set in it.
	static void Describe(engine::Description<Component_LifeParticle> &d) {}

private:
	void Start() override {
		m_drawnObject = Get<DrawnObject>();
		m_componentBurstToTarget = Get<Component_BurstToTarget>();
		// An icon only shows the particle, so neither the search nor the flight may run.
		if (m_drawnObject->IsIcon) {
			SetEnabled(false);
			if (m_componentBurstToTarget)
				m_componentBurstToTarget->SetEnabled(false);
			return;
		}
		if (!m_componentBurstToTarget) {
			Globals::ReportError("Life particle created with no Burst to Target component.");
			// Keeps Update from using the missing component should it still run before the object
			// is gone.
			m_die = true;
			m_drawnObject->DestroyDrawnObject(DeathReasonID::Error);
			return;
		}
		// Out of a bubble it would swoop to a place near by, and be held there.
		if (m_drawnObject->MatchState() == MatchStateID::SwoopingToOffGridLocation)
			m_drawnObject->SetMatchState(MatchStateID::Idle);
		ChooseNewTarget();
		// ChooseNewTarget may have found nothing and spent the particle already; then there is
		// nowhere to fly.
		if (HasValidTarget())
			m_componentBurstToTarget->Init(Target(), m_drawnObject->Position2D());
		else
			m_componentBurstToTarget->SetEnabled(false);
	}

	void Update() override {
		if (!m_die)
			CheckForNewTargets();
		// Asked again, because the search above may just have spent the particle.
		if (!m_die)
			CheckIfTargetReached();
	}

	// ---- The target ----

	bool VerifyEnemyTarget() {
		// Forgets an enemy that is dead or dying, so asking also cleans up the reference.
		if (m_targetEnemy && (m_targetEnemy->Killed || m_targetEnemy->MatchState() == MatchStateID::Death))
			m_targetEnemy = nullptr;
		return bool(m_targetEnemy);
	}

	// The tile may be healed by something else during the flight, which makes it invalid as a
	// target.
	bool VerifyTileTarget() const {
		return m_targetTile && m_targetTile->DeathComponent() && m_targetTile->DeathComponent()->NeedsMoreHealing();
	}

	bool HasValidTarget() { return VerifyEnemyTarget() || VerifyTileTarget(); }

	// An enemy goes before a tile if both are set. Without a valid target m_targetTile may be
	// null, so callers make sure of one first.
	Ref<engine::SceneObject> Target() { return VerifyEnemyTarget() ? m_targetEnemy->Object() : m_targetTile->Object(); }

	void CheckForNewTargets() {
		if (!HasValidTarget())
			ChooseNewTarget();
	}

	// A coin says which of the two is tried first.
	void ChooseNewTarget() {
		// The second kind is tried only if the first yields nothing.
		bool hasFound = Globals::CoinFlip() ? ChooseNewTarget_Enemy() || ChooseNewTarget_Tile()
											: ChooseNewTarget_Tile() || ChooseNewTarget_Enemy();
		if (hasFound) {
			m_componentBurstToTarget->SetNewTarget(Target());
			return;
		}
		KillSelf();
		DropPoints();
	}

	bool ChooseNewTarget_Enemy() {
		m_targetEnemy = Enemy::GetEnemyWithLeastLife();
		return VerifyEnemyTarget();
	}

	// Near land is likelier than far land, and so is what heals easily.
	bool ChooseNewTarget_Tile() {
		engine::Vec2 here = m_drawnObject->Position2D();
		Board::Cells cells;
		if (Board::Exists())
			cells = Board::Instance()->GetDeadCellsClosestTo(here, k_numTargetsToChooseFrom,
															 DeadCellSearchID::NeedsHealing);
		// With no cells found, the earlier tile stays and has to pass the check below again.
		if (!cells.empty()) {
			// The nearest come first.
			float farthest = (cells.back()->Center() - here).Length();
			UberDictionary<Ref<Cell>, float> weights;
			for (Ref<Cell> cell : cells) {
				// At least 1, so that the division below never meets a zero.
				int level = std::max(1, cell->DeathComponent()->m_deadLevel->Level_);
				// Distances 1, 2 and 3 give 3, 2 and 1 at level 1; the added 1 keeps the farthest
				// above zero. The square of the level divides this, so the nearest at level 2
				// weighs 3 / 4 = 0.75.
				weights.Add(cell, (farthest + 1 - (cell->Center() - here).Length()) / float(level * level));
			}
			m_targetTile = Globals::RandomElementWeighted(weights);
		}
		return VerifyTileTarget();
	}

	// ---- The arrival ----

	void CheckIfTargetReached() {
		if (m_componentBurstToTarget->ReachedTarget() ||
			(VerifyEnemyTarget() && m_drawnObject->Intersects(m_targetEnemy)) ||
			(VerifyTileTarget() && m_targetTile->ContainsPoint(m_drawnObject->Root()->Position())))
			HitTarget();
	}

	void HitTarget() {
		AudioManager::PlayAt(&AudioManager::SFX_Bundle_LifeParticleHit, Object());
		// The search earlier in the same Update left a valid target, so if it is no enemy, the
		// tile is there.
		if (VerifyEnemyTarget())
			HitTarget_Enemy();
		else
			HitTarget_Tile();
		KillSelf();
	}

	void HitTarget_Enemy() {
		Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_Particles_HitEnemyWithLifeParticle,
									m_targetEnemy->Root()->Position());
		ObjectAnim::PlayObjectHitByProjectile(m_targetEnemy);
		m_targetEnemy->DoDamage(m_drawnObject->Strength());
	}

	void HitTarget_Tile() {
		m_targetTile->DeathComponent()->HitByLifeParticle(m_drawnObject->Strength(),
														  m_drawnObject->Definition->ItemLevel);
	}

	void DropPoints() {
		// The fraction is dropped: a strength of 12.7 gives 12 points.
		int points = int(m_drawnObject->Strength());
		if (FloatingTextManager::Exists() && !FloatingTextManager::Instance()->PointsAmountPrefabs.empty())
			FloatingText::CreateObjectMatchedPointsText(
				points, FloatingTextManager::Instance()->PointsAmountPrefabs.front(), m_drawnObject);
		// The points count even when no text could be shown for them.
		if (Ref<Level> level = DrawnObject::CurrentLevel())
			level->UpdatePointsCount(points);
	}

	void KillSelf() {
		// Set first, so that the particle counts as spent whichever way it goes. If dying is
		// refused, it is destroyed outright.
		m_die = true;
		if (m_drawnObject->TrySetToSetToDying(DeathReasonID::ReachedTarget))
			return;
		Globals::ReportError("Tried to set a life particle to dying, but it was not allowed by DrawnObject.");
		m_drawnObject->DestroyDrawnObject(DeathReasonID::ReachedTarget);
	}

	Ref<Cell> m_targetTile;
	Ref<Enemy> m_targetEnemy;
	Ref<DrawnObject> m_drawnObject;
	Ref<Component_BurstToTarget> m_componentBurstToTarget;
	// It has been spent.
	bool m_die = false;
};
REGISTER_COMPONENT(Component_LifeParticle)
