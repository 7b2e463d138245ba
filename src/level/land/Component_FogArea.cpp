// What stands over fog: its place, its texts and what a tap does. The clearing is in Component_FogArea_Clear.cpp.

#include "level/land/Component_FogArea.h"

#include "analytics/HwAnalyticsHelper.h"
#include "app/foundation/PrefabDB.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/grid/Board.h"
#include "board/object/DrawnObject.h"
#include "economy/ShopSaveManager.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Slider.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "level/land/FogMap.h"
#include "ui/GuiManager.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/Component_BaseAnimTween.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "ui/text/ScriptLocalization.h"
#include "ui/tips/TomeTip.h"

using engine::Ref;

namespace {

// The four squares beside one, in the order in which they are asked.
constexpr int NEIGHBORS[][2] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};

// A tile beside the board is reported.
bool IsOnBoard(IntCoordinate2D square, const Ref<DrawnObject> &tile, const char *report) {
	if (Board::Instance()->InBounds(square.X, square.Y, false))
		return true;
	GuiManager::ErrorMessage(
		report + engine::ToText(square.X) + "," + engine::ToText(square.Y) + " guid: " + engine::ToText(tile->GUID()));
	return false;
}

} // namespace

bool Component_FogArea::Init(FogGroupID group, Ref<Level> level) {
	m_drawnObject = Get<DrawnObject>();
	m_fogGroup = group;
	if (level && level->Data && level->FogGoals().ContainsKey(group))
		m_fogGoal = level->FogGoals()[group];
	isKeyedFog = !m_fogGoal;
	UpdateCountText();
	UpdateIconAndTextColor();
	return true;
}

bool Component_FogArea::IsPremium() const {
	return m_fogGoal && m_fogGoal->GoalType == GameActionTypeID::PremiumLand;
}

bool Component_FogArea::IsPremium2() const {
	return m_fogGoal && m_fogGoal->GoalType == GameActionTypeID::PremiumLand2;
}

bool Component_FogArea::IsPremium3() const {
	return m_fogGoal && m_fogGoal->GoalType == GameActionTypeID::PremiumLand3;
}

const char *Component_FogArea::PremiumLandId() const {
	return IsPremium3() ? "premium_land_3" : IsPremium2() ? "premium_land_2" : "premium_land";
}

bool Component_FogArea::IsPremiumLandBought() const {
	return IsPremium3() ? ShopSaveManager::DidPurchasePremiumLand3
		: IsPremium2()  ? ShopSaveManager::DidPurchasePremiumLand2
						: ShopSaveManager::DidPurchasePremiumLand;
}

// ---- Place and neighbours ----

void Component_FogArea::LockInFinalPosition() {
	if (Fog.empty())
		return;
	engine::Vec2 sum;
	for (const Ref<DrawnObject> &tile : Fog)
		sum += tile->Root()->Position().XY();
	engine::Vec2 middle = sum / float(Fog.size());
	m_drawnObject->Root()->SetPosition({middle.x, middle.y + k_fogVerticalNudge, m_drawnObject->Root()->Position().z});
	// In front of the fog, so that a tap on its text reaches it.
	m_drawnObject->UpdateZ(true);
}

IntCoordinate2D Component_FogArea::SquareBelow(const Ref<DrawnObject> &tile) {
	engine::Vec2 grid = Board::MapWorldToGrid(tile->Root()->Position().XY());
	return {int(std::floor(grid.x)), int(std::floor(grid.y))};
}

void Component_FogArea::FindNeighborFogAreas() {
	const FogMap &fog = *Board::Instance()->m_fogMap;
	for (const Ref<DrawnObject> &tile : Fog) {
		auto [x, y] = SquareBelow(tile);
		if (!IsOnBoard({x, y}, tile, "Fog is out of bounds in FindNeighbors(): "))
			continue;
		for (auto [dx, dy] : NEIGHBORS) {
			if (!Board::Instance()->InBounds(x + dx, y + dy, false))
				continue;
			FogGroupID group = fog.GetFogGroupId(x + dx, y + dy);
			if (group == FogGroupID::NONE || group == m_fogGroup || m_fogAreaNeighbors.ContainsKey(group))
				continue;
			if (Ref<Component_FogArea> area = fog.GetFogAreaAt(x + dx, y + dy))
				m_fogAreaNeighbors.Add(group, area);
		}
	}
}

bool Component_FogArea::IsUnfoggedAndNonNull(int x, int y) {
	return Board::Instance()->InBounds(x, y, false) && Board::Instance()->GetCell(x, y);
}

// An area is offered only where built land touches it.
void Component_FogArea::SetVisibilityBasedOnNeighbors() {
	if (!m_drawnObject)
		return;
	bool visible = IsAnyPremiumType();
	for (size_t i = 0; i < Fog.size() && !visible; i++) {
		if (!Fog[i])
			continue;
		auto [x, y] = SquareBelow(Fog[i]);
		if (!IsOnBoard({x, y}, Fog[i], "Fog is out of bounds in SetVisibilityBasedOnNeighbors: "))
			continue;
		for (auto [dx, dy] : NEIGHBORS)
			visible |= IsUnfoggedAndNonNull(x + dx, y + dy);
	}
	if (visible)
		EnableFogAreaVisibility();
	else
		DisableFogAreaVisibility();
}

void Component_FogArea::EnableFogAreaVisibility() {
	ShowMarker(true);
	if (isKeyedFog)
		return;
	if (m_fogGoal->Complete() || IsOutOfReach()) {
		KillProgressMeter();
		return;
	}
	constexpr float BELOW = -1.1f;
	if (!m_progressMeter)
		m_progressMeter = m_drawnObject->AttachProgressBar(PrefabDB::kPrefabName_ProgressBar_Fog, false, BELOW);
	UpdateMeter();
}

void Component_FogArea::DisableFogAreaVisibility() {
	ShowMarker(false);
	if (!isKeyedFog)
		KillProgressMeter();
}

// While it clears it needs its frames, whatever touches it.
void Component_FogArea::ShowMarker(bool visible) {
	Object()->SetActive(visible || m_inCompletionPhase);
}

void Component_FogArea::NotifyNeighborsToCheckVisibility() {
	for (auto &[group, area] : m_fogAreaNeighbors)
		if (area)
			area->SetVisibilityBasedOnNeighbors();
}

void Component_FogArea::KillProgressMeter() {
	if (m_progressMeter && m_drawnObject)
		m_drawnObject->DetachProgressBar();
	m_progressMeter = nullptr;
}

// ---- Texts ----

std::string Component_FogArea::GetIndicatorTextAppend() const {
	return " " + m_fogGoal->CountLabelText();
}

void Component_FogArea::UpdateMeter() {
	if (m_progressMeter && m_progressMeter->ProgressBarSlider)
		m_progressMeter->ProgressBarSlider->SetValue(float(m_fogGoal->TimesDoneSoFar) / float(m_fogGoal->TimesToComplete));
}

void Component_FogArea::UpdateCountText() {
	if (isKeyedFog)
		return;
	if (TextObjectToggler)
		TextObjectToggler->SetText_ByLocKey(m_fogGoal->m_locKey_text, "", GetIndicatorTextAppend());
	UpdateMeter();
}

void Component_FogArea::UpdateIconAndTextColor() {
	if (isKeyedFog)
		return;
	bool complete = m_fogGoal->Complete() && !IsOutOfReach();
	SetShown(InfoIcon, !complete);
	SetShown(ExclamationIcon, complete);
	SetShown(TapToUnlockToggler, complete);
	SetShown(TextObjectToggler, !complete && !IsOutOfReach());
	if (TweenPulser)
		TweenPulser->SetEnabled(complete);
	if (!complete)
		return;
	if (IsAnyPremiumType() && TextObjectToggler)
		TextObjectToggler->SetText(ScriptLocalization::Script::PremiumFog_UnlockNow());
	KillProgressMeter();
}

// ---- What the player does ----

void Component_FogArea::SendFunnelStep(const char *type) const {
	HwAnalyticsHelper::SendStoreFunnelIAPEvent(PremiumLandId(), type, nullptr, "camp");
}

void Component_FogArea::GoalComplete() {
	if (IsAnyPremiumType())
		SendFunnelStep("achieve");
	if (IsOutOfReach())
		return;
	UpdateIconAndTextColor();
	AudioManager::Play(&AudioManager::SFX_FogAreaCompleted);
	TomeTip::ShowGameTip(GameTipTypeID::Tip_EvilFog);
}

void Component_FogArea::Tapped() {
	if (isKeyedFog || m_inCompletionPhase)
		return;
	Ref<InLevel_UIEventHandler> hud =
		InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance() : Ref<InLevel_UIEventHandler>();
	bool complete = m_fogGoal->Complete();
	if (IsAnyPremiumType()) {
		if (complete && IsPremiumLandBought()) {
			Unfog();
			return;
		}
		if (hud)
			hud->TryShowPremiumLandFogGoalInfoPanel(complete, PremiumLandId());
		if (complete && !IsOutOfReach()) {
			SendFunnelStep("itemClicked");
			SendFunnelStep("storeOpen");
		}
	} else if (complete) {
		Unfog();
		KillProgressMeter();
	} else if (hud) {
		hud->TryShowFogGoalInfoPanel(this);
	}
}

void Component_FogArea::Describe(engine::Description<Component_FogArea> &d) {
	d.Field("InfoIcon", &Component_FogArea::InfoIcon);
	d.Field("ExclamationIcon", &Component_FogArea::ExclamationIcon);
	d.Field("TweenPulser", &Component_FogArea::TweenPulser);
	d.Field("TextObjectToggler", &Component_FogArea::TextObjectToggler);
	d.Field("TapToUnlockToggler", &Component_FogArea::TapToUnlockToggler);
}
REGISTER_COMPONENT(Component_FogArea)
