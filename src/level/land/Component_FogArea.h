/*
 * Ties a set of fog tiles to one sign and, where there is one, to the goal that opens them. Init
 * settles the goal and Add collects the tiles; LockInFinalPosition and FindNeighborFogAreas read
 * the tiles' positions, so they come after. Built land beside a tile decides whether the sign
 * shows. Once clearing begins, Update takes tiles from the list until it is empty, then the area
 * removes itself and its neighbors look again.
 */
#pragma once

#include "engine/core/Component.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/ids/FogGroupID.h"
#include "foundation/values/Timer.h"

#include <optional>
#include <string>
#include <vector>

class Component_GameObjBaseAnimTween;
class Component_ProgressMeter;
class DrawnObject;
class Goal;
class Level;
class Localization_TextObjectToggler;
struct IntCoordinate2D;

// What stands over a group of fog: the goal that uncovers it. A tap, a purchase or a key then clears the fog, one tile
// after the other.
class Component_FogArea : public engine::Component {
public:
	// Lifts the sign above the middle of its tiles: tiles at heights 2 and 4 put it at 3.4.
	static constexpr float k_fogVerticalNudge = 0.4f;
	// The wait before each step of the clearing, so ten single tiles take about two seconds.
	static constexpr float k_fogHealDelay = 0.2f;

	bool Init(FogGroupID group, engine::Ref<Level> level);
	void Add(engine::Ref<DrawnObject> tile) { Fog.push_back(tile); }
	void LockInFinalPosition();
	void FindNeighborFogAreas();
	void SetVisibilityBasedOnNeighbors();
	void EnableFogAreaVisibility();
	void DisableFogAreaVisibility();
	void NotifyNeighborsToCheckVisibility();
	static bool IsUnfoggedAndNonNull(int x, int y);

	void UpdateCountText();
	void UpdateIconAndTextColor();
	void KillProgressMeter();
	std::string GetIndicatorTextAppend() const;

	void GoalComplete();
	void Tapped();
	void Unfog();
	void DEBUG_UnfogInstantly();

	bool IsPremium() const;
	bool IsPremium2() const;
	bool IsPremium3() const;
	bool IsAnyPremiumType() const { return IsPremium() || IsPremium2() || IsPremium3(); }

	static void Describe(engine::Description<Component_FogArea> &d);

	engine::Ref<engine::SceneObject> InfoIcon;
	engine::Ref<engine::SceneObject> ExclamationIcon;
	engine::Ref<Component_GameObjBaseAnimTween> TweenPulser;
	engine::Ref<Localization_TextObjectToggler> TextObjectToggler;
	engine::Ref<Localization_TextObjectToggler> TapToUnlockToggler;

	// The goal that opens the area. There is none where a key opens it.
	engine::Def<Goal> m_fogGoal;
	FogGroupID m_fogGroup = FogGroupID::NONE;
	bool isKeyedFog = false;
	// Cleared from the front, in the order of Add. A neighbor's clearing can take tiles out too,
	// and entries may be null.
	std::vector<engine::Ref<DrawnObject>> Fog;
	bool m_inCompletionPhase = false;
	engine::Ref<DrawnObject> m_drawnObject;
	// One entry for each bordering group. An area may be gone by the time it is notified, so the
	// reference is checked there.
	UberDictionary<FogGroupID, engine::Ref<Component_FogArea>> m_fogAreaNeighbors{"fogAreaNeighbors",
																				  "Component_FogArea"};

private:
	void Update() override;
	const char *PremiumLandId() const;
	bool IsPremiumLandBought() const;
	void SendFunnelStep(const char *type) const;
	void ShowMarker(bool visible);
	void StartClearing();
	void HideMarkerParts();
	void UpdateMeter();
	// The square that a tile lies over.
	static IntCoordinate2D SquareBelow(const engine::Ref<DrawnObject> &tile);
	engine::Ref<DrawnObject> GetFogAtCellLoc(int x, int y) const;
	void UnfogATile();
	void UnfogATile_ClearAt(engine::Ref<DrawnObject> tile, int x, int y, bool playSound);
	void DestroyFogArea();
	const char *GetClearEffect() const;

	// Empty until StartClearing; Update reads it only in the completion phase.
	std::optional<Timer> m_healDelayTimer;
	engine::Ref<Component_ProgressMeter> m_progressMeter;
};
