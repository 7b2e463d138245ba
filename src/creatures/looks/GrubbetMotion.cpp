/*
 * Chooses a grubbet's clip anew in each Update. Flinching and cackling play once, on a change
 * since the last frame, and the Keep calls after them yield until such a clip is over.
 */
#include "creatures/looks/GrubbetMotion.h"

#include "creatures/enemies/Enemy.h"
#include "engine/core/Description.h"
#include "engine/motion/Animator.h"

void GrubbetMotion::Start() {
	m_grubbet = Attach() ? Get<Enemy>() : nullptr;
	m_acts->speed = Whim(0.9f, 1.1f);
	m_acts->Advance(Whim(0, 3));
}

void GrubbetMotion::Update() {
	if (!m_grubbet)
		return;
	const Enemy &grubbet = *m_grubbet;
	bool isUpToMischief =
		grubbet.EnemyState == EnemyStateID::BreakSomething || grubbet.EnemyState == EnemyStateID::KillTile;
	// m_lastHP starts at 0, so a grubbet that arrives with 10 doesn't flinch in its first frame. A
	// hit goes before a cackle due in the same frame, which is then dropped.
	if (grubbet.HP < m_lastHP)
		PlayOnce("Flinch");
	else if (isUpToMischief && !m_wasUpToMischief)
		PlayOnce("Cackle");
	m_lastHP = grubbet.HP;
	m_wasUpToMischief = isUpToMischief;

	bool travels = WatchTravel();
	if (IsHeld())
		Keep("Wriggle");
	else if (grubbet.BeingSubState_InteractingWithCellState == BeingSubState_InteractWithCellID::Interacting)
		Keep("Spell");
	else if (grubbet.BeingSubstate_InBattleState == BeingSubstate_InBattleID::Attacking)
		Keep("Spit");
	else
		Keep(travels ? "Inch" : "Rest");
}

void GrubbetMotion::Describe(engine::Description<GrubbetMotion> &d) {
	d.Base<CreatureMotion>();
}
REGISTER_COMPONENT(GrubbetMotion)
