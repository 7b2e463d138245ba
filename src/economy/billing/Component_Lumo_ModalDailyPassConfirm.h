#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

class PremiumCurrencyPackDefinition;

// Tells what the daily pass gives, before it is paid for.
class Component_Lumo_ModalDailyPassConfirm : public engine::Component {
public:
	void ShowForSubscription(engine::Def<PremiumCurrencyPackDefinition> pack) { NotBuilt("shops"); }
};
