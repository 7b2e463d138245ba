/*
 * Turns a monument into the next of its chain once the work on it reaches the amount set for its
 * item level. The first Update sets everything up and hands that amount to the WorkableOn on the
 * same object, which does the counting; later updates only ask whether it is done. A tap leads
 * through a confirmation to sending the dragons.
 */
#include "creatures/dragons/WyrmholdMonument.h"

#include "board/kinds/DiscoveryChain.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/WorkableOn.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

void WyrmholdMonument::Init() {
	m_initialized = true;
	m_owner = Get<DrawnObject>();
	m_workComponent = Get<WorkableOn>();
	engine::Def<MatchObjectDefinition> kind = m_owner->Definition;
	m_chainPosition = kind->ChainPosition;
	// The table covers item levels 0 to 13; level 3, for example, needs 200. A negative level or
	// one from 14 up gets the last amount, 50000, and is reported.
	if (kind->ItemLevel >= 0 && size_t(kind->ItemLevel) < WorkRequiredPerLevel.size()) {
		m_workNeeded = WorkRequiredPerLevel.at(size_t(kind->ItemLevel));
	} else {
		m_workNeeded = WorkRequiredPerLevel.back();
		Globals::ReportError("Hit the end of the Work Required per Level array in DragonMonument component for "
							 "Monument with chain position: " +
							 engine::ToText(m_chainPosition));
	}
	m_workComponent->Init(m_workNeeded);
	// If the chain isn't found, or nothing follows this kind in it, the field stays empty and
	// Update leaves the monument as it is, however much work is done.
	if (engine::Def<DiscoveryChain> *chain = DiscoveryChain::DiscoveryChains.TryGetValue(K_CHAIN_NAME))
		m_nextMonumentDef = (*chain)->GetNextAfter(kind);
}

void WyrmholdMonument::Update() {
	if (!m_initialized)
		Init();
	// One that is on its way into a merge is spoken for.
	if (m_workComponent->Done() && HasNextMonument() && m_owner->Idle())
		m_owner->DestroyAndReplaceWith(m_nextMonumentDef, false);
}

void WyrmholdMonument::Tapped() {
	PopupManager::Show(
		ModalGeneric2ButtonDefinition::Presets::Simple2Button(
			ScriptLocalization::Get("Monument/SendAll_Title"), ScriptLocalization::Get("Monument/SendAll_Body"),
			ScriptLocalization::Get("Monument/SendAll_Button"), true,
			engine::Callback<>(engine::Ref<WyrmholdMonument>(this), &WyrmholdMonument::Event_SendConfirmed)),
		PopupAdditionMode::STACK);
}

void WyrmholdMonument::Event_SendConfirmed() {
	Monster::SendAllAvailableToWorkOn(m_owner);
}

// A template has nothing to set in it.
void WyrmholdMonument::Describe(engine::Description<WyrmholdMonument> &) {}
REGISTER_COMPONENT(WyrmholdMonument)
