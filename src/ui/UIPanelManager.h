#pragma once

#include "foundation/Singleton.h"

namespace engine {
class Panel;
}

// The panels of the scene's interface, one over the other. Dialogs are made under the modal one.
class UIPanelManager : public Singleton<UIPanelManager> {
public:
	engine::Ref<engine::Panel> HUDPanel;
	engine::Ref<engine::Panel> ModalPanel;
	engine::Ref<engine::Panel> ObjectInfoBarPanel;
	engine::Ref<engine::Panel> TomeTipPanel;
	engine::Ref<engine::Panel> ShopPanel;
	engine::Ref<engine::Panel> PremiumPanel;

	static void Describe(engine::Description<UIPanelManager> &d);
};
