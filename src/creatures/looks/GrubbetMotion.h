#pragma once

#include "creatures/looks/CreatureMotion.h"

class Enemy;

// Picks a grubbet's clip: it inches along, cackles when it has thought of mischief, and flinches when it is hit.
class GrubbetMotion final : public CreatureMotion {
public:
	void Start() override;
	void Update() override;

	static void Describe(engine::Description<GrubbetMotion> &d);

private:
	// The enemy whose clips these are. An icon has none.
	engine::Ref<Enemy> m_grubbet;
	float m_lastHP = 0;
	bool m_wasUpToMischief = false;
};
