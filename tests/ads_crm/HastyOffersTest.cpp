// Careless fingers on the screens of offers and gifts, while more of them arrive and others run out. TOUCHES and SEED
// in the environment make a longer or another run.

#include "ads_crm/crm/CRMRedeemHandlers.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/Modal_CRMOffer.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/widgets/Button.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "support/Journey.h"
#include "support/Owned.h"
#include "support/services/Offers.h"
#include "ui/dialogs/DialogClosers.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <random>

using engine::Ref;
using testing::IsEmpty;

namespace {

// A seeded random walk through the camp and the map mixes taps on offer buttons with new offers,
// gifts, pauses and the back key, and then balances the books. Each step looks up the live buttons
// afresh, takes one action, lets some frames pass and demands that nothing was reported. At the
// end the gems spent and the items owned must match the stored list of purchases and the count of
// gifts, so a double payment or a lost item shows as a difference.
constexpr const char *CAMP = "Level_Home";
constexpr const char *SOLD = "Sun_Lantern_3";
constexpr const char *GIVEN = "Treasure_Chest_Royal";
constexpr int GEMS = 10000;

std::vector<Ref<engine::SceneObject>> ButtonsOfOffers() {
	std::vector<Ref<engine::SceneObject>> buttons;
	for (Ref<engine::Button> button : engine::Scenes::FindAll<engine::Button>()) {
		// The names from the button up to the root are strung together, so a button counts as soon
		// as one of its ancestors bears an owner's name. One that matches two owners is listed
		// twice and is picked more often.
		std::string path;
		for (Ref<engine::SceneObject> part = button->Object(); part; part = part->Parent())
			path += part->Name();
		for (const char *owner : {"CRM", "OfferButton", "OfferMenu", "ConfirmPurchase"})
			if (button->Object()->IsActive() && path.find(owner) != path.npos)
				buttons.push_back(button->Object());
	}
	return buttons;
}

void Assign(int number) {
	// Number 15 gives a one-time offer of 30 seconds, which can run out during the walk, and
	// number 16 a lasting one of two hours. The step number keeps the ids apart.
	engine::Json changes = {{"Seconds", number % 2 ? 30 : 7200},
							{"One Time", number % 5 == 0},
							{"Items", {{{"ItemId", SOLD}, {"Amount", 1}}}}};
	AssignOffer("offer" + std::to_string(number), changes.dump());
}

void Give() {
	CRMServiceRedeemGiftImpl().CompleteRedeem(
		{std::make_shared<RedeemGiftData>(RedeemGiftData{"gift", 1, CRMProducts::ITEM, "WAITING", {{GIVEN, 1}}})});
}

void CloseDialogs() {
	Journey::Run(0.5f, 0.1f);
	// The limit on tries lets a dialog that won't close fail the test instead of hanging it.
	for (int tries = 0; tries < 50 && ModalDialogCounter::AreAnyPopupsShowing(); tries++) {
		PressBack();
		Journey::Run(0.4f, 0.1f);
	}
}

TEST(OffersAndGifts, HastyFingersPayOnceForEachAndLoseNothing) {
	Journey journey({.place = CAMP, .tips = false});
	Currencies::SetPremium(GEMS);
	const char *count = std::getenv("TOUCHES"), *seed = std::getenv("SEED");
	std::mt19937 random(seed ? uint32_t(std::atoi(seed)) : 1);
	int gifts = 0;
	for (int i = 0; i < (count ? std::atoi(count) : 150); i++) {
		SCOPED_TRACE("touch " + std::to_string(i));
		std::vector<Ref<engine::SceneObject>> buttons = ButtonsOfOffers();
		// Of the 24 values, 0 to 3 assign an offer, 4 gives a gift, 5 pauses for 30 seconds and 6
		// and 7 press back. Without a popup those last two fall through to a tap, like the rest.
		uint32_t whim = random() % 24;
		if (i % 50 == 49)
			Journey::Place() == CAMP ? journey.LeaveForMap() : journey.Enter(CAMP);
		else if (whim < 4)
			Assign(i);
		else if (whim == 4)
			Give(), gifts++;
		else if (whim == 5)
			engine::Engine::Pause(true), journey.SkipTime(30), engine::Engine::Pause(false);
		else if (whim < 8 && ModalDialogCounter::AreAnyPopupsShowing())
			PressBack();
		else if (!buttons.empty())
			TapAt(OnScreen(buttons[random() % buttons.size()]));
		// A price is paid only once the finger has rested.
		Journey::Run(random() % 6 == 0 ? 1.2f : 0.1f * float(random() % 4), 0.1f);
		ASSERT_THAT(journey.Reports(), IsEmpty());
	}

	journey.Enter(CAMP);
	CloseDialogs();
	journey.Run(3, 0.1f);
	EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing() || Modal_CRMOffer::IsShowingOffer()) << TextOnScreen();
	int bought = int(engine::ReadJson(HwServices::GetDB()->GetString("purchased_crm_offers", "[]")).size());
	// A run that bought nothing would meet the sums below without proving them.
	EXPECT_GT(bought, 0);
	// Each purchase costs 40 gems, so three of them leave 9880.
	EXPECT_EQ(Currencies::Premium(), GEMS - 40 * bought);
	EXPECT_EQ(Owned(SOLD), bought);
	EXPECT_EQ(Owned(GIVEN), gifts);
}

} // namespace
