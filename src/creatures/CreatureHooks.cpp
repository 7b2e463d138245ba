// The hooks of dragon homes, portals, monuments and the nests of enemies.
#include "board/behaviours/Component_OnTapBehavior.h"
#include "board/behaviours/CustomCalls.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/MonsterTypeID.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "creatures/dragons/WyrmholdMonument.h"
#include "creatures/enemies/EnemySpawnNexus.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "save/records/SaveData_DrawnObject.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/text/FloatingText.h"
#include "world/map/HwIvroHud.h"

using engine::Ref;

// ---- Homes and monuments ----

void Component_OnTapBehavior::CustomCall_MonsterHomeTapped() {
	// A tap on an object without a home component does nothing.
	if (m_owner->m_homeComponent)
		m_owner->m_homeComponent->Tapped();
}

void Component_OnTapBehavior::CustomCall_TapMonument() {
	if (Ref<WyrmholdMonument> monument = Get<WyrmholdMonument>())
		monument->Tapped();
}

namespace CustomCalls {

// Sheets name it, but a new home needs nothing done.
void Created_Home(Ref<DrawnObject>) {}

// The home's dragons have to come out before it is gone. The reason for its end makes no
// difference, and an object without the component is reported rather than passed over.
void Destroyed_MonsterHome(Ref<DrawnObject> obj, DeathReasonID) {
	if (Ref<Component_MonsterHome> home = obj->Get<Component_MonsterHome>())
		home->EjectAllMonstersWithoutRest();
	else
		Globals::ReportError("Could not find Component_MonsterHome on what is supposed to be a Monster Home in the "
							 "custom Destroyed_MonsterHome method. " +
							 obj->ToString());
}

// ---- Nests of enemies ----

namespace {

// Shared by the four hooks below. The enemy's name goes into the report as well, so that it shows
// which nest was set up wrongly.
void InitEnemyNexus(Ref<DrawnObject> obj, const std::string &enemy) {
	Ref<EnemySpawnNexus> nexus = obj->Get<EnemySpawnNexus>();
	if (!nexus)
		return Globals::ReportError("Enemy Spawn Nexus is null on an object that should have one: " + obj->ToString() +
									" -- a nexus for " + enemy);
	nexus->InitGrubbetType_NoPositionChange(enemy);
	// The HUD's handler is asked for only after Exists has confirmed it, and the guide may be
	// missing too. The nest works without either.
	if (Ref<HwIvroHud> guide = InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->ivroHud : nullptr)
		guide->SetExpression(HwIvroHud::Expression::Worried, 1);
}

} // namespace

// A hook receives nothing but the object, so each grade of enemy has a function of its own that
// supplies the prefab name.
void Created_EnemyNexus_Grubbet1(Ref<DrawnObject> obj) {
	InitEnemyNexus(obj, PrefabDB::kPrefabName_Enemy_Grubbet_1_Root);
}

void Created_EnemyNexus_Grubbet2(Ref<DrawnObject> obj) {
	InitEnemyNexus(obj, PrefabDB::kPrefabName_Enemy_Grubbet_2_Root);
}

void Created_EnemyNexus_Grubbet3(Ref<DrawnObject> obj) {
	InitEnemyNexus(obj, PrefabDB::kPrefabName_Enemy_Grubbet_3_Root);
}

void Created_EnemyNexus_Grubbet4(Ref<DrawnObject> obj) {
	InitEnemyNexus(obj, PrefabDB::kPrefabName_Enemy_Grubbet_4_Root);
}

// ---- Portals ----

void SummonDragonFromPortal(Ref<DrawnObject> portal, MonsterTypeID type, bool isFallback) {
	// A portal that came about in some other way than by a match summons nobody.
	if (!portal->CreatedByMatch)
		return;
	// At the end of a level all guests fly home, and whoever came after that would be left behind.
	Ref<Level> level = DrawnObject::CurrentLevel();
	std::shared_ptr<SaveData_DrawnObject> record;
	// Without a level, or outside of play, the record stays null and the code below treats it as
	// if no dragon were to be had.
	if (level && level->State() == LevelStateID::Playing)
		record = OwnedMonsterManager::GetMonsterOfTypeFromHomeArea(type, false);
	if (!record) {
		// If no Harvester is found, for example, the function calls itself once with RANDOM. If
		// that finds nobody either, the red text appears and the calls end, because RANDOM has no
		// further fallback.
		if (type == MonsterTypeID::RANDOM)
			FloatingText::CreateInfoText(ScriptLocalization::Script::NoDragonsToSummon(), InfoTextColorID::Red, portal);
		else
			SummonDragonFromPortal(portal, MonsterTypeID::RANDOM, true);
		return;
	}
	// Its place in the camp may lie far outside of this board, and would be reported as damaged.
	record = std::make_shared<SaveData_DrawnObject>(*record);
	// Only the copy gets the portal's position; the position in the camp's own record stays as it
	// was.
	record->m_position = portal->Root()->Position();
	Ref<DrawnObject> guest = DrawnObject::LoadFromSave_Entity(record, false);
	// The load can fail, and then there is nothing to show or announce.
	if (!guest)
		return;
	// A dragon whose picture is still on its way comes as a placeholder.
	if (Ref<Monster> dragon = guest->AsMonster())
		dragon->InitLevelIDs();
	ObjectAnim::PlayNewObjectAppear(guest);
	DrawnObject::CreateMatchParticlesFor(guest);
	// After a fallback the dragon isn't known to be of the portal's own type, so the green text is
	// left out.
	if (!isFallback)
		FloatingText::CreateInfoText(ScriptLocalization::Script::SummonedFromCamp(), InfoTextColorID::Green, guest);
}

// RANDOM is the direct request here and not a fallback, so a successful summons is announced.
void Created_DragonPortal_Random(Ref<DrawnObject> obj) {
	SummonDragonFromPortal(obj, MonsterTypeID::RANDOM, false);
}

// This hook and the three after it ask for a certain type first and settle for a random dragon if
// there is none.
void Created_DragonPortal_Harvester(Ref<DrawnObject> obj) {
	SummonDragonFromPortal(obj, MonsterTypeID::Harvester, false);
}

void Created_DragonPortal_Trophy(Ref<DrawnObject> obj) {
	SummonDragonFromPortal(obj, MonsterTypeID::Trophy, false);
}

void Created_DragonPortal_Defender(Ref<DrawnObject> obj) {
	SummonDragonFromPortal(obj, MonsterTypeID::Defender, false);
}

// Like its siblings it passes false; the value true comes from the second call that
// SummonDragonFromPortal makes to itself.
void Created_DragonPortal_Zoomer(Ref<DrawnObject> obj) {
	SummonDragonFromPortal(obj, MonsterTypeID::Zoomer, false);
}

} // namespace CustomCalls
