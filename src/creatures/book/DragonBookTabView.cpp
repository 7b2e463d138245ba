/*
 * Draws the ribbon of one breed from what the setters are told. The state decides which parts are
 * seen, and whether the breed's egg may be drawn. SetIcon, SetState and OnEnable can each come
 * last, so all three ask ShouldLoadIcon, and the one that completes the conditions draws the egg.
 */
#include "creatures/book/DragonBookTabView.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"

#include <utility>

void DragonBookTabView::Awake() {
	icon->Object()->SetActive(false);
}

// A breed may have been discovered while the book was shut.
void DragonBookTabView::OnEnable() {
	if (ShouldLoadIcon())
		LoadIcon(iconName);
}

void DragonBookTabView::Init(const std::string &breedId, TapCallback onTap) {
	m_id = breedId;
	tapCallback = std::move(onTap);
}

void DragonBookTabView::SetState(State newState) {
	m_state = newState;
	activeContainer->SetActive(m_state == State::Focused);
	// The three containers exclude each other, so exactly one is on after each call.
	inactiveContainer->SetActive(m_state == State::Unfocused);
	undiscoveredContainer->SetActive(m_state == State::Undiscovered);
	dpContainer->SetActive(m_state != State::Undiscovered);
	breedName->Object()->SetActive(m_state != State::Undiscovered);
	// The count is seen only on an unfocused ribbon, while the power is seen on a focused one too.
	itemCount->Object()->SetActive(m_state == State::Unfocused);
	dpAmount->SetColor(m_state == State::Focused ? focusedDPColor : unfocusedDPColor);
	// The icon is also hidden when the name is still empty or the book is shut. OnEnable or
	// SetIcon then brings it later.
	if (ShouldLoadIcon())
		LoadIcon(iconName);
	else
		icon->Object()->SetActive(false);
}

void DragonBookTabView::SetIcon(const std::string &name) {
	// The exchange stores the new name and hands back the old one, so the same name twice draws
	// once. An undiscovered breed keeps its name for a later SetState.
	if (std::exchange(iconName, name) != name && ShouldLoadIcon())
		LoadIcon(name);
}

bool DragonBookTabView::ShouldLoadIcon() const {
	// IsActive has to hold for the ribbon, so nothing is drawn while it is switched off.
	return !iconName.empty() && m_state != State::Undiscovered && Object()->IsActive();
}

void DragonBookTabView::LoadIcon(const std::string &prefabName) {
	icon->Object()->SetActive(true);
	// The last argument asks for the egg, as a card does for Type::Egg.
	DrawnObject::CreateIcon_ForLumo(prefabName, icon, true);
}

void DragonBookTabView::SetBorder(const std::string &name) {
	border->SetSpriteName(name);
	// Border and background share one sprite name, so both change together.
	background->SetSpriteName(name);
}

void DragonBookTabView::SetEventBadge(bool isShown) {
	eventBadge->SetActive(isShown);
}

void DragonBookTabView::SetNewBadge(bool isShown) {
	newBadge->SetActive(isShown);
}

void DragonBookTabView::SetIsMergeable(bool isShown) {
	mergeIndicator->SetActive(isShown);
}

void DragonBookTabView::SetBreed(const std::string &localizedBreed, engine::Color color) {
	breedName->SetText(localizedBreed);
	breedName->SetColor(color);
}

void DragonBookTabView::SetItemCount(int count) {
	itemCount->SetText("x" + engine::ToText(count));
}

void DragonBookTabView::SetDragonPower(int power) {
	dpAmount->SetText(engine::ToText(power));
}

void DragonBookTabView::Describe(engine::Description<DragonBookTabView> &d) {
#define FIELD(name) d.Field(#name, &DragonBookTabView::name)
	FIELD(activeContainer);
	FIELD(inactiveContainer);
	FIELD(undiscoveredContainer);
	FIELD(newBadge);
	FIELD(eventBadge);
	FIELD(dpContainer);
	FIELD(mergeIndicator);
	FIELD(border);
	FIELD(background);
	FIELD(icon);
	FIELD(breedName);
	FIELD(dpAmount);
	FIELD(itemCount);
#undef FIELD
	d.Operation("OnTap", &DragonBookTabView::OnTap);
}
REGISTER_COMPONENT(DragonBookTabView)
