#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/NotBuilt.h"
#include "foundation/Reports.h"
#include "foundation/values/Chance.h"
#include "level/Level.h"
#include "level/land/Component_FilledWithDeath.h"
#include "ui/motion/Component_BurstToTarget.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"
#include "ui/text/FloatingTextManager.h"

using engine::Ref;

// A spark of life: it flies to dead land near by and heals it with its strength. Where all land lives, it becomes
// points.
class Component_LifeParticle final : public engine::Component {
public:
	static constexpr int k_numTargetsToChooseFrom = 3;

	static void Describe(engine::Description<Component_LifeParticle> &d) {}

private:
	void Start() override {
		m_drawnObject = Get<DrawnObject>();
		m_componentBurstToTarget = Get<Component_BurstToTarget>();
		if (m_drawnObject->IsIcon) {
			SetEnabled(false);
			if (m_componentBurstToTarget)
				m_componentBurstToTarget->SetEnabled(false);
			return;
		}
		if (!m_componentBurstToTarget) {
			Globals::ReportError("Life particle created with no Burst to Target component.");
			m_die = true;
			m_drawnObject->DestroyDrawnObject(DeathReasonID::Error);
			return;
		}
		// Out of a bubble it would swoop to a place near by, and be held there.
		if (m_drawnObject->MatchState() == MatchStateID::SwoopingToOffGridLocation)
			m_drawnObject->SetMatchState(MatchStateID::Idle);
		ChooseNewTarget();
		if (VerifyTileTarget())
			m_componentBurstToTarget->Init(m_targetTile->Object(), m_drawnObject->m_root->Position().XY());
		else
			m_componentBurstToTarget->SetEnabled(false);
	}

	void Update() override {
		if (m_die)
			return;
		if (!VerifyTileTarget())
			ChooseNewTarget();
		if (VerifyTileTarget() && (m_componentBurstToTarget->ReachedTarget() ||
								   m_targetTile->ContainsPoint(m_drawnObject->m_root->Position())))
			HitTarget();
	}

	bool VerifyTileTarget() const {
		return m_targetTile && m_targetTile->DeathComponent() && m_targetTile->DeathComponent()->NeedsMoreHealing();
	}

	// Rather near land than far, and rather what is easily healed.
	void ChooseNewTarget() {
		NotBuilt("board life"); // By the flip of a coin it flies at an enemy.
		engine::Vec2 here = m_drawnObject->m_root->Position().XY();
		Board::Cells cells;
		if (Board::Exists())
			cells = Board::Instance()->GetDeadCellsClosestTo(here, k_numTargetsToChooseFrom,
															 DeadCellSearchID::NeedsHealing);
		if (!cells.empty()) {
			// The nearest come first.
			float farthest = (cells.back()->Center() - here).Length();
			UberDictionary<Ref<Cell>, float> weights;
			for (Ref<Cell> cell : cells) {
				int level = std::max(1, cell->DeathComponent()->m_deadLevel->Level_);
				weights.Add(cell, (farthest + 1 - (cell->Center() - here).Length()) / float(level * level));
			}
			m_targetTile = Globals::RandomElementWeighted(weights);
		}
		if (VerifyTileTarget()) {
			m_componentBurstToTarget->SetNewTarget(m_targetTile->Object());
			return;
		}
		KillSelf();
		DropPoints();
	}

	void HitTarget() {
		AudioManager &audio = *AudioManager::Instance();
		audio.PlayAt(audio.SFX_Bundle_LifeParticleHit, BundlePlayTypeID::Random, Object());
		m_targetTile->DeathComponent()->HitByLifeParticle(m_drawnObject->Strength(),
														  m_drawnObject->Definition->ItemLevel);
		KillSelf();
	}

	void DropPoints() {
		int points = int(m_drawnObject->Strength());
		if (FloatingTextManager::Exists() && !FloatingTextManager::Instance()->PointsAmountPrefabs.empty())
			FloatingText::CreateObjectMatchedPointsText(
				points, FloatingTextManager::Instance()->PointsAmountPrefabs.front(), m_drawnObject);
		if (Ref<Level> level = DrawnObject::CurrentLevel())
			level->UpdatePointsCount(points);
	}

	void KillSelf() {
		m_die = true;
		if (m_drawnObject->TrySetToSetToDying(DeathReasonID::ReachedTarget))
			return;
		Globals::ReportError("Tried to set a life particle to dying, but it was not allowed by DrawnObject.");
		m_drawnObject->DestroyDrawnObject(DeathReasonID::ReachedTarget);
	}

	Ref<Cell> m_targetTile;
	Ref<DrawnObject> m_drawnObject;
	Ref<Component_BurstToTarget> m_componentBurstToTarget;
	// It has been spent.
	bool m_die = false;
};
REGISTER_COMPONENT(Component_LifeParticle)
