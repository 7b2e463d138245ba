/*
 * Shows a tip page by page. The tip itself holds the current step: Tapped and PreviousTapped
 * change it there and call SetData to draw the dialog anew. SetData fills and lays out the parts
 * before it chooses between the upper and the lower place, because that choice measures the
 * finished dialog against the objects on the board. After the last page, Tapped hides the dialog
 * and tells the tip that it has finished.
 */
#include "ui/tips/Lumo_TomeTipDialog.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Label.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/GuiManager.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogRows.h"
#include "ui/motion/Tween.h"
#include "ui/tips/BouncingArrow.h"
#include "ui/tips/TomeTip.h"
#include "world/camera/CameraManager.h"

#include <algorithm>

using engine::Ref;
using engine::ToText;

namespace {

// Creatures are drawn looking away from the text.
void Mirror(Ref<DrawnObject> icon) {
	engine::Vec3 scale = icon->Object()->LocalScale();
	// Only a positive x scale is turned, so a creature that is already mirrored isn't turned back:
	// {2, 2, 1} becomes {-2, 2, 1}.
	if (icon->IsABeing() && scale.x > 0)
		icon->Object()->SetLocalScale({-scale.x, scale.y, scale.z});
}

} // namespace

bool Lumo_TomeTipDialog::IsShowing() const {
	return m_transitioner && m_transitioner->IsShowing();
}

void Lumo_TomeTipDialog::SetData(engine::Def<TomeTip> tomeTip) {
	m_currentTomeTip = tomeTip;
	const TomeTipStep &page = *tomeTip->CurrentStep;
	// Pictures measure themselves by what is on screen.
	Object()->SetActive(true);
	ShowSpeaker(page.SpeakerPrefab);
	ShowFocalObject(page.FocalObjectPrefab);

	m_label_header->SetText(ScriptLocalization::Get(tomeTip->m_locKey_header));
	m_obj_pageCount->SetActive(tomeTip->HasMultiplePages());
	m_label_pageCount->SetText(ToText(page.PageNumber) + "/" + ToText(tomeTip->NumPages()));
	m_obj_prevArrow->SetActive(page.PageNumber > 1);
	// Just one of the two text areas shows, and only that one gets the page's text. The narrow one
	// is for pages with a picture.
	m_obj_textNarrow->SetActive(page.HasFocalObject());
	m_obj_textWide->SetActive(!page.HasFocalObject());
	(page.HasFocalObject() ? m_label_textNarrow : m_label_textWide)->SetText(page.Text());
	m_obj_nextArrow->SetActive(!tomeTip->OnLastPage());
	m_obj_doneCheckmark->SetActive(tomeTip->OnLastPage());
	if (Ref<DialogRows> rows = Object()->GetBelow<DialogRows>())
		rows->LayOut();
	StandClearOfFocalObject();

	Tween::PunchScale(Object(), "Punch TomeTip", 1, 0.025f);
	BouncingArrow::Enable(page.ArrowID);
}

void Lumo_TomeTipDialog::ShowSpeaker(const std::string &prefabName) {
	m_drawnSpeaker->Object()->SetActive(!prefabName.empty());
	if (prefabName.empty())
		return;
	Ref<DrawnObject> speaker =
		DrawnObject::CreateIcon_ForLumo(prefabName, m_drawnSpeaker, true, true, RenderQueueModifierID::FRONT, false,
										SortOrderTransferTypeID::CollapseToZ);
	// These two speakers keep the facing of their prefabs.
	if (speaker && prefabName != "Mirt_Idle" && prefabName != "Dragon_IVRO_Dialog")
		Mirror(speaker);
}

void Lumo_TomeTipDialog::ShowFocalObject(const std::string &prefabName) {
	m_drawnFocalObject->Object()->SetActive(!prefabName.empty());
	// The name goes with the picture, so a page without one doesn't show the name from the page
	// before.
	m_label_focusObject->Object()->SetActive(!prefabName.empty());
	if (prefabName.empty())
		return;
	Ref<DrawnObject> focalObject =
		DrawnObject::CreateIcon_ForLumo(prefabName, m_drawnFocalObject, false, true, RenderQueueModifierID::FRONT, true,
										SortOrderTransferTypeID::CollapseToZ);
	if (!focalObject)
		return;
	Mirror(focalObject);
	m_label_focusObject->SetText(focalObject->Definition ? focalObject->Definition->Name() : "");
}

void Lumo_TomeTipDialog::StandAbove(bool above) {
	// The lower place leaves the arrow of the info bar in sight, the upper one the bars.
	constexpr engine::Vec2 FROM_LOWER_EDGE{0, 300}, FROM_UPPER_EDGE{0, -440};
	m_isAbove = above;
	Ref<engine::Anchor> anchor = Object()->Get<engine::Anchor>();
	anchor->SetSide(above ? engine::Side::Top : engine::Side::Bottom, above ? FROM_UPPER_EDGE : FROM_LOWER_EDGE);
	// The new place must take effect at once, since StandClearOfFocalObject counts the covered
	// objects right after the move.
	anchor->UpdateAnchors();
}

void Lumo_TomeTipDialog::StandClearOfFocalObject() {
	// Arrows point at the bars, and the upper place is close to them.
	bool hasArrow = m_currentTomeTip->CurrentStep->ArrowID != HelpArrowTypeID::NONE;
	// A dialog that isn't showing yet starts at the bottom. One that is showing stays where the
	// last page left it, unless an arrow calls it down.
	if (!IsShowing() || hasArrow)
		StandAbove(false);
	int covered = CoveredFocalObjects();
	if (hasArrow || covered == 0)
		return;
	// The other place is tried out and kept only if it covers fewer objects. With 3 covered here
	// and 1 there the dialog stays there; with 2 and 2 it goes back, so it doesn't jump without
	// gain.
	StandAbove(!m_isAbove);
	if (CoveredFocalObjects() >= covered)
		StandAbove(!m_isAbove);
}

int Lumo_TomeTipDialog::CoveredFocalObjects() const {
	Ref<DrawnObject> icon = m_drawnFocalObject->DrawnObj();
	// Without a visible focal picture nothing counts as covered, and the dialog keeps its place.
	if (!icon || !icon->Definition || !m_drawnFocalObject->Object()->IsActive())
		return 0;
	const DrawnObject::DrawnObjects *objects = DrawnObject::DrawnObjectLists.TryGetValue(icon->Definition);
	if (!objects)
		return 0;
	// The header stands out of the band, and things are larger than a point.
	constexpr float SLACK = 90;
	engine::Rect band = Object()->Get<engine::Widget>()->LocalRect();
	// Widens the band on all four sides: one at -300, -100 that measures 600 by 200 becomes one at
	// -390, -190 that measures 780 by 380.
	engine::Rect covered{band.x - SLACK, band.y - SLACK, band.width + 2 * SLACK, band.height + 2 * SLACK};
	return int(std::ranges::count_if(*objects, [&](const Ref<DrawnObject> &object) {
		if (!object)
			return false;
		// The point tested is halfway between the object's position and its top centre.
		engine::Vec2 middle = (object->Position2D() + object->PositionTopCenter().XY()) * 0.5f;
		// Board and dialog are seen by different cameras, so the point goes from the world to the
		// screen, from there through the UI camera, and then into the dialog's own space, in which
		// the band is given.
		engine::Vec3 onScreen = CameraManager::Camera()->WorldToScreen(engine::Vec3(middle));
		return covered.Contains(Object()->ToLocal(GuiManager::UICamera()->ScreenToWorld(onScreen)).XY());
	}));
}

// A second tap on a tip that is on its way out would end it again.
void Lumo_TomeTipDialog::Tapped() {
	if (!IsShowing() || !m_currentTomeTip)
		return;
	m_currentTomeTip->Advance();
	// Advance has either moved to another step, which is drawn in the same dialog, or marked the
	// tip as complete.
	if (!m_currentTomeTip->DialogComplete) {
		SetData(m_currentTomeTip);
		return;
	}
	m_transitioner->Hide();
	m_currentTomeTip->TomeTipFinishedShowing();
}

void Lumo_TomeTipDialog::PreviousTapped() {
	if (!IsShowing() || !m_currentTomeTip)
		return;
	// The arrow for this is hidden on page 1, so there is normally a page to go back to.
	m_currentTomeTip->GoBackOnePage();
	SetData(m_currentTomeTip);
}

void Lumo_TomeTipDialog::Describe(engine::Description<Lumo_TomeTipDialog> &d) {
	using View = Lumo_TomeTipDialog;
	d.Field("m_drawnSpeaker", &View::m_drawnSpeaker);
	d.Field("m_drawnFocalObject", &View::m_drawnFocalObject);
	d.Field("m_label_focusObject", &View::m_label_focusObject);
	d.Field("m_obj_textWide", &View::m_obj_textWide);
	d.Field("m_label_textWide", &View::m_label_textWide);
	d.Field("m_obj_textNarrow", &View::m_obj_textNarrow);
	d.Field("m_label_textNarrow", &View::m_label_textNarrow);
	d.Field("m_label_header", &View::m_label_header);
	d.Field("m_obj_pageCount", &View::m_obj_pageCount);
	d.Field("m_label_pageCount", &View::m_label_pageCount);
	d.Field("m_obj_nextArrow", &View::m_obj_nextArrow);
	d.Field("m_obj_doneCheckmark", &View::m_obj_doneCheckmark);
	d.Field("m_obj_prevArrow", &View::m_obj_prevArrow);
	d.Field("m_transitioner", &View::m_transitioner);
	// Tap handlers are registered under these names, so a renamed one must be changed wherever it
	// is named as text.
	d.Operation("Tapped", &View::Tapped);
	d.Operation("PreviousTapped", &View::PreviousTapped);
}
REGISTER_COMPONENT(Lumo_TomeTipDialog)
