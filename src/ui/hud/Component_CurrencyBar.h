#pragma once

#include "engine/core/Component.h"
#include "foundation/ids/CurrencyID.h"

#include <string>

namespace engine {
class Label;
class Slider;
class UISprite;
} // namespace engine

// One currency of the wallet: a number that counts toward the amount, and a bar against the cap.
class Component_CurrencyBar : public engine::Component {
public:
	int MaxValue() const;
	int CurrencyAmount() const;
	int TryGetIntValueOfLabel() const;

	static void Describe(engine::Description<Component_CurrencyBar> &d);

	engine::Ref<engine::Label> m_valueLabel;
	engine::Ref<engine::UISprite> m_iconSprite;
	engine::Ref<engine::Slider> m_progressBar;
	CurrencyID m_currencyType = CurrencyID::NONE;

private:
	void Start() override;
	void Update() override;
	bool Update_NumberLabel();
	void Update_Fill(bool forceUpdate);

	int m_previousMax = 0;
};
