/*
 * Turns the strength of a board object into energy, gems or points. Each component reads the
 * DrawnObject on its own object; energy and gems go through Collect to the purse, points go
 * straight to the level.
 */
#include "economy/Pickups.h"

#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "level/Level.h"

namespace {

void Collect(CurrencyID currency, engine::Ref<DrawnObject> pickup) {
	// The pickup goes along as the source, so the event can name its kind and id.
	Currencies::Credit(currency, int(pickup->Strength()), EnumEconEarnType::COLLECT, pickup);
}

} // namespace

void Component_Energy::Event_EnergyHitUI() {
	Collect(CurrencyID::Energy, Get<DrawnObject>());
}

void Component_PremiumCurrency::Event_PremiumCurrencyHitUI() {
	Collect(CurrencyID::Premium, Get<DrawnObject>());
}

void Component_PointsObject::Event_PointsHitUI() {
	DrawnObject::CurrentLevel()->UpdatePointsCount(int(Get<DrawnObject>()->Strength()), true);
}

REGISTER_COMPONENT(Component_Energy)
REGISTER_COMPONENT(Component_PremiumCurrency)
REGISTER_COMPONENT(Component_PointsObject)
