// Coins and stone go into the purse in the same way.

#include "board/behaviours/Component_MagicEmblem.h"
#include "board/behaviours/Component_Stone.h"
#include "board/object/DrawnObject.h"
#include "board/object/Placement.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/widgets/UISprite.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/values/Arithmetic.h"
#include "ui/GuiManager.h"
#include "ui/hud/Component_CurrencyBar.h"
#include "ui/hud/InLevel_UIEventHandler.h"

using engine::Ref;

namespace {

// The answer is what did not fit.
int Collect(Ref<DrawnObject> pickup, CurrencyID currency) {
	return Currencies::Credit(currency, Globals::WholePart(pickup->Strength()), EnumEconEarnType::COLLECT, pickup);
}

void Overflow(Ref<Component_CurrencyBar> bar, const char *kind, int remainder) {
	Globals::HandleCurrencyRemainderCreation(GuiManager::GetWorldPositionOfGUI(bar->m_iconSprite->Object()), kind,
											 float(remainder));
}

} // namespace

void Component_MagicEmblem::Event_EmblemHitUI() {
	int remainder = Collect(Get<DrawnObject>(), CurrencyID::Emblems);
	if (remainder < 1)
		return;
	try {
		Overflow(InLevel_UIEventHandler::Instance()->Bar_Coins, PrefabDB::kPrefabName_Currency_CoinsOverflow,
				 remainder);
	} catch (const std::exception &e) {
		Globals::RecordException(e);
	}
}

void Component_Stone::Event_StoneHitUI() {
	if (int remainder = Collect(Get<DrawnObject>(), CurrencyID::Stone); remainder >= 1)
		Overflow(InLevel_UIEventHandler::Instance()->Bar_Stone, PrefabDB::kPrefabName_Currency_StoneOverflow,
				 remainder);
}

// A template has nothing to set in it.
void Component_MagicEmblem::Describe(engine::Description<Component_MagicEmblem> &d) {}
REGISTER_COMPONENT(Component_MagicEmblem)

// A template has nothing to set in it.
void Component_Stone::Describe(engine::Description<Component_Stone> &d) {}
REGISTER_COMPONENT(Component_Stone)
