// Commands that set what the player has: currencies, their caps, stars and dragon power.

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "devtools/commands/Subjects.h"
#include "economy/Component_EnergyAppointment.h"
#include "economy/Currencies.h"
#include "engine/core/Scenes.h"
#include "engine/log/Log.h"
#include "level/LevelDataManager.h"

#include <algorithm>

namespace ConsoleCommandsNew {
namespace {

template <CurrencyID CURRENCY>
void SetAmount(int amount) {
	Currencies::MakeSureCapIsAtLeast(CURRENCY, amount);
	Currencies::SetCurrencyAmount(CURRENCY, amount, true);
}

// A cap below 0 would take the amount down with it, and that would be saved.
template <CurrencyID CURRENCY>
void SetCap(int amount) {
	Currencies::DEBUG_CheatCapTo(CURRENCY, std::max(amount, 0));
}

void SetEnergySecsLeft(int secondsLeft) {
	Currencies::s_nextEnergyTime = TimeStamp(secondsLeft);
	if (auto appointment = engine::Scenes::FindFirst<Component_EnergyAppointment>())
		appointment->Cheat_ApptChanged();
}

void SetStars(int numStars) {
	LevelDataManager::TotalLevelStarsEarned = numStars;
	Currencies::UpdateShopPips();
}

} // namespace

void AddWalletCommands(CommandTable &table) {
	table.OnlyWhen(Game::IsLoaded)
		.Add("SetPremium", SetAmount<CurrencyID::Premium>)
		.Add("SetStone", SetAmount<CurrencyID::Stone>)
		.Add("SetCoins", SetAmount<CurrencyID::Emblems>)
		.Add("SetEnergy", SetAmount<CurrencyID::Energy>)
		.Add("SetCapCoins", SetCap<CurrencyID::Emblems>)
		.Add("SetCapStone", SetCap<CurrencyID::Stone>)
		.Add("SetEnergySecsLeft", SetEnergySecsLeft)
		.Add("SetStars", SetStars)
		.Add("SetDragonPower", DrawnObject::CheatDragonPowerTo);
	table.Always().Add("SetLifeSecsLeft", +[](int) { engine::Log::Error("'Life' currency is deprecated!"); });
}

} // namespace ConsoleCommandsNew
