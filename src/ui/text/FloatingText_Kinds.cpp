// What is said in floating texts, and how each kind looks and moves.

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Renderer.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/values/Chance.h"
#include "liveops/event/ui/Component_Lumo_EventBar.h"
#include "ui/text/FloatingText.h"
#include "ui/text/FloatingTextManager.h"
#include "ui/text/Localization_TextObjectToggler.h"

#include <algorithm>
#include <cmath>

using engine::Ref;
using engine::SceneObject;
using engine::ToText;
using engine::Vec3;

namespace {

// These strings are looked up in PrefabDB by name, so each must match the name of a prefab.
constexpr const char *DRAGON_POWER = "FloatingTextPro_DragonPower_Up";
constexpr const char *EVENT_CURRENCY = "FloatingTextPro_EngagementEventCurrency";
constexpr float FLIGHT_SECONDS = 0.5f;

// Each threefold of the amount is a step of the same size.
float GrownScale(int amount, float log3Max, float maxIncrease) {
	// Amounts below 1 count as 1, whose logarithm is 0, so the scale starts at 1. The full
	// maxIncrease is reached at 3 to the power of log3Max and isn't capped there. With log3Max 4
	// and maxIncrease 0.5, an amount of 9 gives 1 + 2 / 4 * 0.5 = 1.25, and 81 gives 1.5.
	return 1 + std::log(float(std::max(amount, 1))) / std::log(3.0f) / log3Max * maxIncrease;
}
float PointsScale(int points) {
	return GrownScale(points, FloatingText::k_log3MaxPoints, FloatingText::k_maxScaleIncreasePointsText);
}

// Gives an empty list while there is no manager, so that callers needn't ask for one first.
std::vector<Ref<engine::Template>> ChainTemplates() {
	return FloatingTextManager::Exists() ? FloatingTextManager::Instance()->ChainTextPrefabs
										 : std::vector<Ref<engine::Template>>();
}

} // namespace

FloatingText::Text FloatingText::CreateOverheadSpeech(const std::string &text, Ref<engine::Template> textPrefab,
													  Vec3 position, Ref<SceneObject> attachTo) {
	// Create puts the speech at its place first, and only then is it hung on attachTo. A speech
	// that wasn't created is passed on as null.
	Text speech = Create(text, TextTypeID::Text, textPrefab, position, 0.25f, 0.1f, 2, 1);
	if (speech)
		speech->Object()->SetParent(attachTo);
	return speech;
}

FloatingText::Text FloatingText::CreateChainText(const std::string &textLocKey, int chainCount,
												 Vec3 mostRecentMatchLeaderPosition) {
	std::vector<Ref<engine::Template>> templates = ChainTemplates();
	// Longer chains than there are templates use the last one: with five templates a chainCount of
	// 2 picks index 2, 9 picks 4 and -1 picks 0. The inner max keeps the subtraction from wrapping
	// around when the list is empty; the index is then 0 and isn't used, as a null template is
	// passed instead.
	size_t place = std::min(size_t(std::max(chainCount, 0)), std::max(templates.size(), size_t(1)) - 1);
	return Create(textLocKey, TextTypeID::LocKey, templates.empty() ? nullptr : templates[place],
				  mostRecentMatchLeaderPosition, 1.5f, 0.2f, 22, 1.2f);
}

FloatingText::Text FloatingText::CreateCelebrationText(Vec3 positionOfThingToCelebrate) {
	// Term and template are drawn separately, so any words can come in the look of any chain text.
	const char *term =
		K_CELEBRATION_TEXT_KEYS.at(size_t(Globals::RandomInt(0, int(K_CELEBRATION_TEXT_KEYS.size()) - 1)));
	return Create(term, TextTypeID::LocKey, Globals::RandomElement(ChainTemplates()), positionOfThingToCelebrate, 1.5f,
				  0.2f, 22, 1.2f);
}

FloatingText::Text FloatingText::CreateDragonPowerUp(Ref<DrawnObject> dragonPowerOwner) {
	// The other overload makes the same check, but here the owner's definition is read before that
	// one is reached.
	if (!dragonPowerOwner || !DrawnObject::Verify(dragonPowerOwner))
		return nullptr;
	return CreateDragonPowerUp(dragonPowerOwner, dragonPowerOwner->Definition->DragonPower);
}

FloatingText::Text FloatingText::CreateDragonPowerUp(Ref<DrawnObject> dragonPowerOwner, int overrideAmount) {
	if (!dragonPowerOwner || !DrawnObject::Verify(dragonPowerOwner))
		return nullptr;
	// The text starts at the object's own position, not at its top centre as the points of a match
	// do.
	return CreateDragonPowerUpAtLocation(dragonPowerOwner->Object()->Position(), overrideAmount);
}

FloatingText::Text FloatingText::CreateDragonPowerUpAtLocation(Vec3 locationToShow, int deltaToShow) {
	// The plus sign is written whatever the amount is, and amounts of 1 or less keep the scale of
	// 1.
	return Create("+" + ToText(deltaToShow), TextTypeID::Text, PrefabDB::GetPrefab(DRAGON_POWER), locationToShow, 1,
				  0.1f, 0, GrownScale(deltaToShow, k_log3MaxDragonPower, k_maxScaleIncreaseDragonPower));
}

FloatingText::Text FloatingText::CreateEventCurrencyAtLocation(Vec3 locationToShow, int deltaToShow) {
	Text text = Create("+" + ToText(deltaToShow), TextTypeID::Text, PrefabDB::GetPrefab(EVENT_CURRENCY), locationToShow,
					   1, 0.1f, 0, 1.5f);
	// Without an event bar there is nothing to fly to, and the text is left to the motion that
	// Create gave it.
	if (text && Component_Lumo_EventBar::Exists())
		text->FlyToUIElement(Component_Lumo_EventBar::Instance()->Object(), FLIGHT_SECONDS);
	return text;
}

FloatingText::Text FloatingText::CreateCurrencyFloatingText(const std::string &text, CurrencyID currencyID,
															Vec3 position, int itemLevelForScale) {
	// Needs the manager to exist, unlike the chain texts. A currency without a template shows
	// nothing, and the caller gets null.
	Ref<engine::Template> textPrefab = FloatingTextManager::Instance()->GetCurrencyFloatingText(currencyID);
	if (!textPrefab)
		return nullptr;
	// Each level above the first adds 0.2 to the scale, without a limit: level 1 gives 1, level 3
	// gives 1.4.
	return Create(text, TextTypeID::Text, textPrefab, position, 0.5f, 0.1f, 6, 1 + float(itemLevelForScale - 1) * 0.2f);
}

FloatingText::Text FloatingText::CreateBonusPointsText(const std::string &text, int points,
													   Ref<engine::Template> textPrefab, Vec3 position, int) {
	// The scale comes from points alone, while the words are whatever the caller passes.
	return Create(text, TextTypeID::Text, textPrefab, position, 0.5f, 0.1f, 6, PointsScale(points));
}

FloatingText::Text FloatingText::CreateObjectMatchedPointsText(int points, Ref<engine::Template> textPrefab,
															   Ref<DrawnObject> overObject) {
	// Asked first, so that a muted text costs neither a scale nor a random number.
	if (IsMuted())
		return nullptr;
	// Half of this scale also goes into the motion below, so bigger scores move differently as
	// well: a scale of 2 passes a random value from 0.5 to 1 and then 1.
	float scale = PointsScale(points) * k_pointsScale;
	return Create("+" + ToText(points), TextTypeID::Text, textPrefab, overObject->PositionTopCenter(),
				  Globals::Random(0.5f, scale / 2), scale / 2, 6, scale);
}

FloatingText::Text FloatingText::CreateDeathHealedPointsText(int points, Ref<engine::Template> textPrefab,
															 Vec3 position) {
	// The scale stays 1 here, however many points there are.
	return Create("+" + ToText(points), TextTypeID::Text, textPrefab, position, Globals::Random(0.5f, 1), 0.5f, 6, 1);
}

// ---- Hints beside board objects ----

FloatingText::Text FloatingText::CreateInfoText(const std::string &text, InfoTextColorID infoColor,
												Ref<DrawnObject> showOver, TextAppearLocationID textAppearLocation) {
	// With all four flags off the text isn't attached to the object and gets neither sideways
	// motion nor rotation.
	return CreateInfoText(text, infoColor, showOver, false, false, false, false, textAppearLocation);
}

FloatingText::Text FloatingText::CreateInfoText(const std::string &text, InfoTextColorID infoColor,
												Ref<DrawnObject> showOver, bool parentToObject, bool moveX, bool moveY,
												bool rotate, TextAppearLocationID textAppearLocation) {
	// The order of the steps matters: the object must exist to receive its text, and the text must
	// be set before GetPositionForText can measure it.
	Ref<SceneObject> textObj = CreateTextObject(infoColor);
	if (!textObj) {
		Globals::ReportError("Could not instantiate EasyText from FloatingText::CreateInfoText(): " +
							 ToText(infoColor));
		return nullptr;
	}
	Ref<Localization_TextObjectToggler> toggler = InitTextToggler(textObj, text);
	if (!toggler) {
		Globals::ReportError("Could not get a Localization_TextObjectToggler in FloatingText::CreateInfoText(): " +
							 text + ". It needs one.");
		// The object is already in the scene by now and would stay there without its text.
		engine::Destroy(textObj);
		return nullptr;
	}
	Vec3 position = GetPositionForText(toggler, showOver, textAppearLocation);
	// The parent is the animated part of the object, so the text goes along with its motion. This
	// comes after the measuring and before FinishCreation gets the position.
	if (parentToObject)
		textObj->SetParent(showOver->LocalPositionAnimTarget());
	// A text without moveY still gets the small value of 0.2, whereas the flags for sideways
	// motion and rotation switch theirs to 0.
	return FinishCreation(textObj, text, TextTypeID::Text, position, moveY ? Globals::Random(0.5f, 1) : 0.2f,
						  moveX ? 0.5f : 0, rotate ? 6 : 0, 1, false);
}

Ref<SceneObject> FloatingText::CreateTextObject(InfoTextColorID infoColor) {
	// The prefab's name is the base with the colour's text form at its end, so a new colour needs
	// a prefab named that way.
	return Globals::CreateFromPrefab(PrefabDB::kPrefabName_TextInfoNormal_Base + ToText(infoColor));
}

Ref<Localization_TextObjectToggler> FloatingText::InitTextToggler(Ref<SceneObject> obj, const std::string &text) {
	Ref<Localization_TextObjectToggler> toggler = obj->GetBelow<Localization_TextObjectToggler>();
	if (toggler)
		toggler->SetText(text);
	return toggler;
}

Vec3 FloatingText::GetPositionForText(Ref<Localization_TextObjectToggler> textObjectToggler,
									  Ref<DrawnObject> relativeToObj, TextAppearLocationID appearLocation) {
	Ref<SceneObject> textObject = textObjectToggler->GetActiveTextObject();
	// The caller goes on with this fixed place, so the text still appears, but not beside its
	// object.
	if (!textObject) {
		Globals::ReportError("Found null text mesh object in TextObjectToggler in FloatingText::GetPositionForText()");
		return {1, 1, 1};
	}
	// Half the text's size is the distance from its middle to its edge. If the object's right edge
	// is at 3 and the text is 2 wide, Right puts its middle at 4, so that the two just touch. Only
	// the axis of the chosen side changes; the others keep the object's position.
	Vec3 half = Globals::GetTotalBounds(textObject).Size() * 0.5f;
	Vec3 place = relativeToObj->Object()->Position();
	engine::Bounds object = engine::WorldBoundsBelow(*relativeToObj->Root());
	// What can't be seen has its mere place.
	if (object.IsEmpty())
		object = {place, place};
	switch (appearLocation) {
	case TextAppearLocationID::Left:
		place.x = object.min.x - half.x;
		break;
	case TextAppearLocationID::Right:
		place.x = object.max.x + half.x;
		break;
	case TextAppearLocationID::Above:
		place.y = object.max.y + half.y;
		break;
	case TextAppearLocationID::Below:
		place.y = object.min.y - half.y;
		break;
	case TextAppearLocationID::OverlapObject:
		break;
	}
	return place;
}
