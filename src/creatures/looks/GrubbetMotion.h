#pragma once

#include "creatures/looks/CreatureMotion.h"

// Picks a grubbet's clip: it inches along, cackles when it has thought of mischief, and flinches when it is hit.
class GrubbetMotion final : public CreatureMotion {
public:
	void Start() override;
	void Update() override;

	static void Describe(engine::Description<GrubbetMotion> &d);

private:
	bool m_isOnBoard = false;
	float m_lastHP = 0;
};
