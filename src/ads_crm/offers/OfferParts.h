#pragma once

#include "engine/core/Callback.h"

#include <memory>
#include <string>

class PremiumCurrencyPackDefinition;
class QDCRMOffer;
namespace engine {
class Label;
class SceneObject;
} // namespace engine

// What the service, the dialog, the button and the menu's rows all need of an offer.
namespace OfferParts {

// The catalogue's pack that prices the offer; none when the catalogue lacks it.
engine::Def<PremiumCurrencyPackDefinition> PackOf(const QDCRMOffer &offer);
// The service's current record of an offer that has been shown; none once it has ended.
std::shared_ptr<QDCRMOffer> Running(const QDCRMOffer &offer);
// Tells the makers of a step. What that throws is reported, and stops nothing.
void SendStep(const char *step, std::shared_ptr<QDCRMOffer> offer);

// Writes the gems on the label and shows the gem beside it, or else the money that an order would ask for now.
void ShowPrice(engine::Ref<engine::Label> label, engine::Ref<engine::SceneObject> gem, const QDCRMOffer &offer);
// Writes "-35%" on the label, and shows its parent, the badge, only where something is saved.
void ShowSaving(engine::Ref<engine::Label> label, const QDCRMOffer &offer);

// The look of an offer on the HUD's button and in the menu.
struct Sprites {
	const char *button;
	const char *icon;
};
// Land, gems alone and all else each have a look of their own.
Sprites SpritesOf(const QDCRMOffer &offer);

// Follows one offer's countdown on the bus. Its owner stops it when it is destroyed.
class Countdown {
public:
	// The first callback takes the seconds that are left. A countdown that was followed before is given up.
	void Follow(const std::string &offerID, engine::Callback<double> onUpdated, engine::Callback<> onEnded);
	void Stop();

private:
	std::string m_updateListener;
	std::string m_expireListener;
};

} // namespace OfferParts
