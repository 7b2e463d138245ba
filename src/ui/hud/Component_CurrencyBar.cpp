/*
 * Counts the label's number toward the amount in the wallet and keeps the bar in step with what
 * the label shows. Each frame the number moves first, through GuiManager, and the result tells
 * whether the fill has to be worked out anew. The fill reads its value back from the label's text,
 * so that text is the state the two steps share. A changed cap also renews the fill, which is why
 * the cap of the frame before is kept.
 */
#include "ui/hud/Component_CurrencyBar.h"

#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/UISprite.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "ui/GuiManager.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>

using engine::Ref;
using engine::ToText;

int Component_CurrencyBar::MaxValue() const {
	const int *cap = Currencies::CurrencyCaps.TryGetValue(m_currencyType);
	// A currency without an entry has a cap of 0, which Update_Fill shows as an empty bar.
	return cap ? *cap : 0;
}

int Component_CurrencyBar::CurrencyAmount() const {
	return Currencies::GetCurrencyAmount(m_currencyType);
}

int Component_CurrencyBar::TryGetIntValueOfLabel() const {
	// The text may hold commas, so "1,250" reads as 1250. Text that is no number is reported and
	// counts as 0.
	if (std::optional<int> value = engine::ParseIntWithCommas(m_valueLabel->Text()))
		return *value;
	Globals::ReportError("Error trying to convert " + Name() + " number label to an int: " + m_valueLabel->Text());
	return 0;
}

void Component_CurrencyBar::Start() {
	m_previousMax = MaxValue();
	m_valueLabel->SetText(ToText(CurrencyAmount(), "n0"));
	// The fill must be forced here: m_previousMax already equals the cap, so an unforced call
	// would return at once.
	Update_Fill(true);
}

void Component_CurrencyBar::Update() {
	Update_Fill(Update_NumberLabel());
	// This comes after the fill, which compares the new cap with the old one. Stored earlier, a
	// change of the cap would go unseen.
	m_previousMax = MaxValue();
}

bool Component_CurrencyBar::Update_NumberLabel() {
	std::string name = ToText(m_currencyType);
	if (!GuiManager::Exists() ||
		!GuiManager::Instance()->UpdateUINumberIncrementally(m_valueLabel, CurrencyAmount(), name, true))
		return false;
	Ref<engine::SceneObject> icon = m_iconSprite->Object();
	if (const std::string *particles = PrefabDB::s_currencyHitUIParticles.TryGetValue(m_currencyType))
		Globals::CreateUIParticles(*particles, icon);
	if (AudioManager::Exists())
		if (auto *sound = AudioManager::Instance()->CurrencyHitUI_SFX.TryGetValue(m_currencyType))
			AudioManager::Instance()->PlayAt(*sound, GuiManager::GetWorldPositionOfGUI(icon));
	Tween::PunchScale(icon, "Punch " + name, 1.0f, 0.25f);
	return true;
}

// The fill follows the number that is shown, not the wallet.
void Component_CurrencyBar::Update_Fill(bool forceUpdate) {
	int max = MaxValue();
	if (!forceUpdate && max == m_previousMax)
		return;
	// A label of 30 against a cap of 120 fills a quarter; 150 against 100 is cut to 100 and fills
	// the bar.
	int value = std::min(TryGetIntValueOfLabel(), max);
	if (value < 0) {
		Globals::ReportError("Error in " + Name() + ": amount (" + ToText(value) + ") is negative.");
		value = 0;
	}
	m_progressBar->SetValue(max > 0 ? float(value) / float(max) : 0);
}

void Component_CurrencyBar::Describe(engine::Description<Component_CurrencyBar> &d) {
	d.Field("m_valueLabel", &Component_CurrencyBar::m_valueLabel);
	d.Field("m_iconSprite", &Component_CurrencyBar::m_iconSprite);
	d.Field("m_progressBar", &Component_CurrencyBar::m_progressBar);
	d.Field("m_currencyType", &Component_CurrencyBar::m_currencyType);
}
REGISTER_COMPONENT(Component_CurrencyBar)
