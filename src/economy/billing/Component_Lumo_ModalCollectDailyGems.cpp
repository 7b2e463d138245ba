/*
 * Fills and opens the dialog for the daily pass's gems. OfHud picks the instance that belongs to
 * the current HUD, and Show has SetInfo write the texts from DailyPass::Instance before the dialog
 * opens. The gems themselves aren't given here; the dialog only reports the state of the pass.
 * Whether there are gems for today decides the header, the gem label and the particle burst alike.
 */
#include "economy/billing/Component_Lumo_ModalCollectDailyGems.h"

#include "app/Game.h"
#include "economy/billing/DailyPass.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/ScriptLocalization.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/text/LabelTerm.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <algorithm>

using View = Component_Lumo_ModalCollectDailyGems;

namespace {

// False when the pass's last days have gone by before anybody came for them.
bool HasGems(const DailyPass &pass) {
	// The second test covers the last day: once its gems are collected no days are left, yet
	// today's gems must still be shown.
	return pass.DaysLeftToCollect > 0 || pass.CollectedToday();
}

} // namespace

engine::Ref<View> View::OfHud() {
	if (Game::InWorld() && WorldMap_UIEventHandler::Exists())
		return WorldMap_UIEventHandler::Instance()->Modal_CollectDailyGems;
	if (Game::InLevelOrHome() && InLevel_UIEventHandler::Exists())
		return InLevel_UIEventHandler::Instance()->Modal_CollectDailyGems;
	return nullptr;
}

void View::Start() {
	ShowHudIcon(m_giantGemIcon, "Premium_1_Root", false);
}

void View::Show() {
	SetInfo();
	m_transitioner->Show();
	if (DailyPass::Instance && HasGems(*DailyPass::Instance))
		Globals::CreateParticlesOverUI(PrefabDB::kPrefabName_Particles_GemExplosion, m_burstParticlesInFrontOfThis,
									   m_burstParticlesInFrontOfThis->Object());
}

void View::SetInfo() {
	if (!DailyPass::Instance)
		return Globals::ReportError(
			"Trying to set info for a Daily Dragon Gems collect window, but DailyPass.Instance is null.");
	const DailyPass &pass = *DailyPass::Instance;
	// Days after the last one count as missed too, and leave less than none.
	int daysBeyond = std::max(0, -pass.DaysLeftToCollect);
	BodyText->SetText(engine::Format(ScriptLocalization::Script::Dialog_CollectDailyGems_Body(), pass.DaysCollected,
									 pass.DaysMissed() - daysBeyond, pass.DaysLeftToCollect + daysBeyond));
	// The next line overwrites the label, so its template must be kept before that. Otherwise a
	// second showing would format a text that has already lost its place for the number. The copy
	// is static and outlives this dialog.
	if (s_cachedPlusGemsText.empty())
		s_cachedPlusGemsText = Label_PlusGems->Text();
	Label_PlusGems->SetText(engine::Format(s_cachedPlusGemsText, pass.GemsPerDay));
	SetShown(Label_PlusGems, HasGems(pass));
	Header->SetTerm(HasGems(pass) ? "DailyPass/Today" : "Pack/DailyPass");
	// Exactly one of these two labels shows: at 0 days or fewer the collection is complete, from 1
	// day on the player should come back.
	SetShown(Label_CollectionComplete, pass.DaysLeftToCollect < 1);
	SetShown(Label_ComeBackTomorrow, pass.DaysLeftToCollect > 0);
}

void View::Event_OkayClicked() {
	HwAnalyticsHelper::SendUIEvent("CollectDaily", "Okay");
	m_transitioner->Hide();
}

void View::Describe(engine::Description<View> &d) {
	d.Field("Header", &View::Header);
	d.Field("BodyText", &View::BodyText);
	d.Field("Label_PlusGems", &View::Label_PlusGems);
	d.Field("Label_ComeBackTomorrow", &View::Label_ComeBackTomorrow);
	d.Field("Label_CollectionComplete", &View::Label_CollectionComplete);
	d.Field("m_transitioner", &View::m_transitioner);
	d.Field("m_giantGemIcon", &View::m_giantGemIcon);
	d.Field("m_burstParticlesInFrontOfThis", &View::m_burstParticlesInFrontOfThis);
	d.Operation("Event_OkayClicked", &View::Event_OkayClicked);
}
REGISTER_COMPONENT(Component_Lumo_ModalCollectDailyGems)
