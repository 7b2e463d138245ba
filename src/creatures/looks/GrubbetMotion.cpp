#include "creatures/looks/GrubbetMotion.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/motion/Animator.h"

void GrubbetMotion::Start() {
	m_isOnBoard = Attach();
	m_acts->speed = Whim(0.9f, 1.1f);
	m_acts->Advance(Whim(0, 3));
}

void GrubbetMotion::Update() {
	if (!m_isOnBoard)
		return;
	bool travels = WatchTravel();
	if (m_creature->HP < m_lastHP)
		PlayOnce("Flinch");
	m_lastHP = m_creature->HP;
	Keep(m_creature->Selected() ? "Wriggle" : travels ? "Inch" : "Rest");
}

void GrubbetMotion::Describe(engine::Description<GrubbetMotion> &d) {
	d.Base<CreatureMotion>();
}
REGISTER_COMPONENT(GrubbetMotion)
