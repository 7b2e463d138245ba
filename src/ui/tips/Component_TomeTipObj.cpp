/*
 * Links an object on the board to the tip that its level names. Start finds the tip and sets the
 * arrow, the input block and the object's container by whether it still wants to be read. A tap
 * opens the tip and hands this component to it. The state isn't watched, so
 * UpdateQuestionMarkAndEffectsState must be called again when it changes.
 */
#include "ui/tips/Component_TomeTipObj.h"

#include "app/Game.h"
#include "board/behaviours/Component_ObjectContainer.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "ui/tips/BouncingArrow.h"
#include "ui/tips/TomeTip.h"

// Only by its first frame is it known whether the object is a mere picture, which belongs to no level.
void Component_TomeTipObj::Start() {
	engine::Ref<Level> level = Game::Instance ? Game::Instance->CurrentLevel : nullptr;
	if (m_drawnObject->IsIcon || !level) {
		SetEnabled(false);
		return;
	}
	engine::Def<TomeTip> *tip =
		level->Data->HasTomeTip() ? TomeTip::Tips().TryGetValue(level->Data->TomeTipID) : nullptr;
	if (!tip) {
		Globals::ReportError("TomeTipObj is reporting that there is no TomeTip set for this level in Level Data!");
		SetEnabled(false);
		return;
	}
	m_tomeTip = *tip;
	m_bouncingArrow->SetActive(WantsToBeRead() && level->Data->ShowArrowOnTomeTip);
	UpdateQuestionMarkAndEffectsState();
}

bool Component_TomeTipObj::WantsToBeRead() const {
	// A viewed tip doesn't ask again, even a forced one; forcing only stands in for the tutorial
	// setting.
	return !m_tomeTip->EverViewed && (Game::TutorialOn || m_tomeTip->ForceEvenIfTutorialIsOff);
}

void Component_TomeTipObj::DrawnObjectTapped() {
	// There is no tip if Start gave up or hasn't run yet.
	if (!m_tomeTip)
		return;
	m_tomeTip->Show(this, true, true);
	BouncingArrow::Disable(HelpArrowTypeID::TomeTipPointer);
}

void Component_TomeTipObj::UpdateQuestionMarkAndEffectsState() {
	bool isActive = WantsToBeRead();
	// Input is blocked only while the tip is unread, so the next call after the reading frees it.
	m_blockAllInputObject->SetActive(isActive && m_tomeTip->LockInput);
	m_drawnObject->ObjContainer->SetActive(isActive);
}

void Component_TomeTipObj::CompletedTheTip() {
	m_drawnObject->Deselect();
	if (m_tomeTip->DeleteOnDone)
		m_drawnObject->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
}

void Component_TomeTipObj::Describe(engine::Description<Component_TomeTipObj> &d) {
	d.Field("m_bouncingArrow", &Component_TomeTipObj::m_bouncingArrow);
	d.Field("m_drawnObject", &Component_TomeTipObj::m_drawnObject);
	d.Field("m_blockAllInputObject", &Component_TomeTipObj::m_blockAllInputObject);
}
REGISTER_COMPONENT(Component_TomeTipObj)
