#pragma once

#include "liveops/event/ui/EverySecond.h"
#include "ui/dialogs/ModalDialogDefinition.h"

class HwEventDefinition;
namespace engine {
class Grid;
class Label;
} // namespace engine

// The live event's offer for money: its items, its price and the time left. The dialog closes when the event ends, and
// doesn't wait for a payment.
class Component_Lumo_ModalEventTimedOffer : public EverySecond, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void Purchase();
	void Hide();

	static void Describe(engine::Description<Component_Lumo_ModalEventTimedOffer> &d);

private:
	void Start() override { Tick(); }
	void Tick() override;
	bool IsStillOffered() const;

	std::shared_ptr<HwEventDefinition> m_event;
	engine::Ref<engine::Label> m_timeLeft;
	engine::Ref<engine::Grid> m_rewardGrid;
	engine::Ref<engine::Label> m_price;
	engine::Ref<engine::Label> m_discount;
};
