/*
 * Describes the six panel references to the engine by name, so that a scene can fill them in;
 * other code then reaches them through the singleton.
 */
#include "ui/UIPanelManager.h"

#include "engine/core/Description.h"
#include "engine/widgets/Panel.h"

void UIPanelManager::Describe(engine::Description<UIPanelManager> &d) {
	d.Field("HUDPanel", &UIPanelManager::HUDPanel);
	d.Field("ModalPanel", &UIPanelManager::ModalPanel);
	d.Field("ObjectInfoBarPanel", &UIPanelManager::ObjectInfoBarPanel);
	d.Field("TomeTipPanel", &UIPanelManager::TomeTipPanel);
	d.Field("ShopPanel", &UIPanelManager::ShopPanel);
	d.Field("PremiumPanel", &UIPanelManager::PremiumPanel);
}
REGISTER_COMPONENT(UIPanelManager)
