#include "awaited/Awaited.h"
#include "board/behaviours/Component_ObjectLabel.h"
#include "board/object/DrawnObject.h"
#include "board/object/TapsLeft_Visualizer.h"
#include "ui/text/FloatingText.h"
#include "ui/tips/TomeTip.h"

using engine::Ref;

AWAITED Ref<Component_ObjectLabel> Component_ObjectLabel::Create(Ref<DrawnObject> drawnObject, const std::string &label) {
	return nullptr;
}
AWAITED void Component_ObjectLabel::SetLabel(const std::string &label) {}
AWAITED void Component_ObjectLabel::Destroy() {}
AWAITED void TapsLeft_Visualizer::OnDestroy() {}
AWAITED void TapsLeft_Visualizer::TapAmountChanged() {}

AWAITED FloatingText::Text FloatingText::CreateDragonPowerUp(Ref<DrawnObject> dragonPowerOwner) {
	return nullptr;
}
AWAITED FloatingText::Text FloatingText::CreateDragonPowerUpAtLocation(engine::Vec3 locationToShow, int deltaToShow) {
	return nullptr;
}
AWAITED FloatingText::Text FloatingText::CreateObjectMatchedPointsText(int points, Ref<engine::Template> textPrefab,
	Ref<DrawnObject> overObject) {
	return nullptr;
}
AWAITED FloatingText::Text FloatingText::CreateChainText(const std::string &textLocKey, int chainCount,
	engine::Vec3 mostRecentMatchLeaderPosition) {
	return nullptr;
}
AWAITED FloatingText::Text FloatingText::CreateCelebrationText(engine::Vec3 positionOfThingToCelebrate) {
	return nullptr;
}
AWAITED FloatingText::Text FloatingText::CreateInfoText(const std::string &text, InfoTextColorID infoColor,
	Ref<DrawnObject> showOver, bool parentToObject, bool moveX, bool moveY, bool rotate,
	TextAppearLocationID textAppearLocation) {
	return nullptr;
}
AWAITED bool TomeTip::ShowDialog(std::string_view id) {
	return false;
}
