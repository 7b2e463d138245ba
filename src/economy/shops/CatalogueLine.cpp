/*
 * Keeps the price, lock and picture of a line in step with its row, and turns a tap into an unlock
 * or a purchase. UpdateInfo is the common refresh: the lock first, then the cost, then the label
 * and button that depend on it. The picture waits for ShowIcons, and after that it is remade when
 * the lock opens or closes.
 */
#include "economy/shops/CatalogueLine.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/shops/CatalogueRow.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/LevelDataManager.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/hud/HudParts.h"
#include "ui/motion/Component_BaseAnimTween.h"
#include "ui/sound/AudioManager.h"

using engine::ToText;

void CatalogueLine::UpdateInfo() {
	const CatalogueRow &row = Row();
	UpdateLockedState();
	UpdateCost();
	m_labelCost->SetText(ToText(CurrentCost, "n0"));
	// A price in gems that is too high leads to the gem store.
	bool isInGems = m_currency == CurrencyID::Premium;
	bool isForSale = row.Unlocked() && (isInGems || Currencies::CanAfford(m_currency, CurrentCost));
	// A row that is ready to unlock enables the button whatever its price, since that tap pays
	// nothing. For a price in gems, Game::CanMakePurchase must hold even then.
	SetButtonEnabled((!isInGems || Game::CanMakePurchase()) && (isForSale || row.ReadyToUnlock()));
}

void CatalogueLine::UpdateCost() {
	CurrentCost = Row().GetCurrentCost();
}

void CatalogueLine::UpdateLockedState() {
	const CatalogueRow &row = Row();
	// Read before SetShown changes it, so that the comparison at the end can tell whether the lock
	// has flipped.
	bool wasLocked = m_lockedContainer->IsActiveSelf();
	SetShown(m_lockedContainer, !row.Unlocked());
	SetShown(m_unlockedContainer, row.Unlocked());
	SetShown(m_rays, row.Unlocked() && IsRare());
	SetShown(m_tapToUnlock, row.ReadyToUnlock());
	m_lockPulse->SetEnabled(row.ReadyToUnlock());
	m_labelUnlockStars->SetText(ToText(LevelDataManager::TotalStarsEarned()) + "/" + ToText(row.StarsToUnlock));
	m_labelUnlockText->SetText(row.ReadyToUnlock() ? ScriptLocalization::Script::TapToUnlock()
												   : ScriptLocalization::Get("Shop/EarnStars"));
	if (wasLocked != m_lockedContainer->IsActiveSelf())
		UpdateLockedGraphics();
}

void CatalogueLine::ShowIcons() {
	m_hasIcons = true;
	ShowCurrencyIcon();
	UpdateLockedGraphics();
}

// A picture that was painted black can only be made anew.
void CatalogueLine::UpdateLockedGraphics() {
	if (!m_hasIcons)
		return;
	if (m_drawnMainIcon->HasDrawnObject())
		m_drawnMainIcon->DrawnObj()->DestroyDrawnObject_UI_Icon();
	// The picture is first made in its normal look, and blackened below only while the locked
	// container shows.
	ShowItemIcon();
	if (!m_lockedContainer->IsActiveSelf())
		return;
	Globals::RemoveAllParticleSystemsFrom(m_drawnMainIcon->Object());
	Globals::SetMaterialOnAll(m_drawnMainIcon->Object(), Globals::HSV_BLACK_Material(), MaterialTypeID::SharedMaterial,
							  MaterialTypeID::SharedMaterial);
}

void CatalogueLine::Press() {
	// With 10 stars to unlock and 7 earned, the tap ends here. At 10 the row is no longer Locked,
	// so one tap unlocks it and the next starts the purchase.
	if (Row().Locked() || IsSoldOut || IsPurchaseInProgress())
		return;
	if (Row().ReadyToUnlock())
		Unlock();
	else
		StartPurchase();
}

void CatalogueLine::Unlock() {
	AudioManager::Play(&AudioManager::SFX_Unlock);
	PlayUnlockFanfare();
	// Must come before UpdateInfo, because Unlocked() asks ShopSaveManager. The refresh then sees
	// the lock open and remakes the picture without the black.
	ShopSaveManager::NewUnlockActivated(Row().SaveID);
	UpdateInfo();
	Globals::CreateParticlesOverUI(PrefabDB::kPrefabName_Particles_ChestUnlock, m_labelName, m_button->Object());
	Currencies::UpdateShopPips();
}

void CatalogueLine::Describe(engine::Description<CatalogueLine> &d) {
	d.Base<ShopLine>();
	d.Field("m_unlockedContainer", &CatalogueLine::m_unlockedContainer);
	d.Field("m_lockedContainer", &CatalogueLine::m_lockedContainer);
	d.Field("m_tapToUnlock", &CatalogueLine::m_tapToUnlock);
	d.Field("m_labelUnlockStars", &CatalogueLine::m_labelUnlockStars);
	d.Field("m_labelUnlockText", &CatalogueLine::m_labelUnlockText);
	d.Field("m_lockPulse", &CatalogueLine::m_lockPulse);
}
REGISTER_COMPONENT(CatalogueLine)
