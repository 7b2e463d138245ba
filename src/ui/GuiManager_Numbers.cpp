// Number labels that count towards a new value: in large steps first, by ones at the end.

#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "ui/GuiManager.h"

// An unreadable text is reported here together with the label's debug name, so callers only have
// to stop on an empty result.
static std::optional<int> ReadNumber(const engine::Label &label, const std::string &nameOfLabelDebug) {
	std::optional<int> number = engine::ParseIntWithCommas(label.Text());
	if (!number)
		GuiManager::ErrorMessage("Error trying to convert " + nameOfLabelDebug +
								 " number label to an int: " + label.Text());
	return number;
}

bool GuiManager::UpdateUINumberIncrementally(engine::Ref<engine::Label> numberLabel, int targetAmount,
											 const std::string &nameOfLabelDebug) {
	return UpdateUINumberIncrementally(numberLabel, targetAmount, nameOfLabelDebug, k_numUINumberSteps);
}

bool GuiManager::UpdateUINumberIncrementally(engine::Ref<engine::Label> numberLabel, int targetAmount,
											 const std::string &nameOfLabelDebug, int numberOfSteps) {
	std::optional<int> shown = ReadNumber(*numberLabel, nameOfLabelDebug);
	if (!shown || *shown == targetAmount)
		return false;
	// Taken in 64 bits, since the distance between two ints can exceed an int.
	int64_t rest = int64_t(targetAmount) - *shown;
	// From 0 to 100 with 25 steps the first step is 4 and the next 96 / 25 = 3; below a distance
	// of 50 it is 1, so the count takes more than 25 calls. The minimum of 1 keeps it from
	// stalling. numberOfSteps must not be 0.
	int64_t step = std::max<int64_t>(std::abs(rest) / numberOfSteps, 1);
	numberLabel->SetText(engine::ToText(*shown + (rest > 0 ? step : -step), "n0"));
	return true;
}

bool GuiManager::UpdateUINumberIncrementally(engine::Ref<engine::Label> numberLabel, int targetAmount,
											 const std::string &nameOfLabelDebug, bool decreaseStepsForNegativeDeltas) {
	int steps = k_numUINumberSteps;
	if (decreaseStepsForNegativeDeltas) {
		std::optional<int> shown = ReadNumber(*numberLabel, nameOfLabelDebug);
		if (!shown)
			return false;
		// With a divisor of 2 a falling number loses about half of the rest each time: 100, 50,
		// 25, 13.
		if (*shown >= targetAmount)
			steps = k_numUINumberStepsForNegativeDeltas;
	}
	return UpdateUINumberIncrementally(numberLabel, targetAmount, nameOfLabelDebug, steps);
}
