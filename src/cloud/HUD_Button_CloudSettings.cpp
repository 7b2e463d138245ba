/*
 * Controls the signs on the map's cloud button. The two connection signs are hidden at the start
 * and at each Refresh, while the spinner and the failure sign follow the cloud manager at every
 * update.
 */
#include "cloud/HUD_Button_CloudSettings.h"

#include "app/Game.h"
#include "cloud/HwCloudSaveManager.h"
#include "engine/core/Description.h"
#include "ui/hud/HudParts.h"

// The button looks the same whether the copy is active or not.
void HUD_Button_CloudSettings::RefreshVisualState() {
	SetShown(Container_Connected, false);
	SetShown(Container_Disconnected, false);
}

void HUD_Button_CloudSettings::Refresh() {
	if (Exists())
		Instance()->RefreshVisualState();
}

void HUD_Button_CloudSettings::Update() {
	// Without a game or a cloud manager this is null, and both signs are hidden. With one, both
	// can show together.
	const HwCloudSaveManager *cloud = Game::Instance ? Game::Instance->CloudSaveManager.get() : nullptr;
	SetShown(Container_Spinner, cloud && cloud->isSyncing());
	SetShown(Container_SyncFailed, cloud && cloud->IsFallingBehind());
}

void HUD_Button_CloudSettings::Describe(engine::Description<HUD_Button_CloudSettings> &d) {
	using Button = HUD_Button_CloudSettings;
	d.Field("Container_Connected", &Button::Container_Connected);
	d.Field("Container_Disconnected", &Button::Container_Disconnected);
	d.Field("Container_Spinner", &Button::Container_Spinner);
	d.Field("Container_SyncFailed", &Button::Container_SyncFailed);
}
REGISTER_COMPONENT(HUD_Button_CloudSettings)
