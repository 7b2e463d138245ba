// Grubbets do their mischief, and dragons shoot at them.

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "creatures/Component_ProjectileLauncher.h"
#include "creatures/ProjectileDefinition.h"
#include "creatures/enemies/Enemy.h"
#include "creatures/enemies/EnemyDefinition.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "support/Dragons.h"
#include "support/Lawn.h"
#include "support/Tapping.h"
#include "ui/motion/ParticleManager.h"

#include <gmock/gmock.h>

#include <set>

using engine::Ref;
using testing::ElementsAre;
using testing::FloatNear;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

constexpr const char *BREAKER = "Grubbet_1_Root";
constexpr const char *LAND_KILLER = "Grubbet_2_Root";
constexpr const char *KING = "Grubbet_4_Root";
// Five milliseconds, so that a shot's time is known far more finely than the 0.04 seconds, or
// eight such frames, by which it may be off.
constexpr float FINE_FRAME = 1 / 200.f;

Ref<Enemy> Grubbet(const std::string &kind, engine::Vec2 place) {
	Ref<Enemy> grubbet = DrawnObject::Create(kind)->AsEnemy();
	grubbet->SetRootPosition(place);
	// Comes after the placing, so that the grubbet is already at its own place when it is
	// initialized.
	grubbet->MainInitialization();
	return grubbet;
}

Ref<Enemy> Grubbet(const std::string &kind, int x = 4) {
	return Grubbet(kind, Lawn::At(x, 3)->Center());
}

// It stays where it is, and does nothing.
Ref<Enemy> IdleGrubbet(const std::string &kind, int x = 4) {
	Ref<Enemy> grubbet = Grubbet(kind, x);
	grubbet->m_idleTimer = Timer(1000);
	return grubbet;
}

// It fights only when it is told to.
Ref<Monster> MeekDragon(const std::string &kind = HATCHLING) {
	Ref<Monster> dragon = Hatch(kind);
	dragon->Definition->AttackInitiationRange = 0;
	ProjectileDefinition &shot = *dragon->Definition->ProjectileDef_BasicAttack();
	// Both ends of the range are the same, which leaves nothing to chance in the rhythm. The
	// launcher is then initialized again, so that it starts out from the new values.
	shot.SecondsToFireRange = {0.5f, 0.5f};
	dragon->m_projectileLauncher->Init(dragon);
	return dragon;
}

// After how many seconds each shot of that kind left its launcher.
std::vector<float> TimesOfShots(const std::string &kind, float seconds) {
	// A shot hangs on its launcher as long as its root has a parent, so it counts as gone in the
	// first frame in which it has none. The GUIDs make each shot count once, though it is seen in
	// many frames. Times are worked out from the frame number instead of being summed up, so
	// rounding errors don't pile up.
	std::vector<float> times;
	std::set<uint64_t> seen;
	for (int frame = 1; float(frame) * FINE_FRAME <= seconds; frame++) {
		Journey::Run(FINE_FRAME, FINE_FRAME);
		for (Ref<DrawnObject> shot : ThingsOf(kind))
			if (!shot->Root()->Parent() && seen.insert(shot->GUID()).second)
				times.push_back(float(frame) * FINE_FRAME);
	}
	return times;
}

auto About(float seconds) {
	return FloatNear(seconds, 0.04f);
}

bool WaitFor(Ref<Enemy> grubbet, EnemyStateID state, float seconds = 600) {
	return Journey::Wait([&] { return grubbet->EnemyState == state; }, seconds);
}

bool WaitUntilClaimed(Ref<DrawnObject> thing) {
	return Journey::Wait([&] { return thing->MatchState() == MatchStateID::ReservedByEnemy; }, 600);
}

} // namespace

TEST(Shots, LeaveInTheirRhythmAndTheThirdKills) {
	Lawn lawn;
	Ref<Enemy> grubbet = IdleGrubbet(BREAKER);
	Ref<Monster> dragon = MeekDragon();
	Monster::TrySendAttackerToTarget(grubbet);
	EXPECT_THAT(TimesOfShots("Shot_Fire", 3.55f), ElementsAre(About(0.5f), About(2), About(3.5f)));
	// It began with 6, and two hits took 2 each. The third shot left at about 3.5 seconds and is
	// still in the air at 3.55; the next 0.6 seconds let it arrive.
	EXPECT_EQ(grubbet->HP, 2);
	TakePicture("fight-third-shot");
	lawn.Run(0.6f);
	TakePicture("fight-burst");
	EXPECT_FALSE(grubbet);
	EXPECT_THAT(Enemy::Enemies, IsEmpty());
	EXPECT_FALSE(dragon->m_projectileLauncher->HasTargets());
	// Shots come every 1.5 seconds, so a launcher that went on without a target would fire again
	// within this time.
	lawn.Run(3);
	EXPECT_THAT(ThingsOf("Shot_Fire"), IsEmpty());
	EXPECT_EQ(ThingsOf("Magic_Coin_1_Root").size(), 1u);
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Shots, ComeInVolleysFromASharpDragon) {
	Lawn lawn;
	Ref<Enemy> king = IdleGrubbet(KING);
	MeekDragon("Dragon_Sharp_1_Root");
	Monster::TrySendAttackerToTarget(king);
	EXPECT_THAT(TimesOfShots("Shot_Shard", 3.5f),
				ElementsAre(About(0.5f), About(0.7f), About(0.9f), About(3.02f), About(3.22f), About(3.42f)));
	lawn.Run(1);
	// Two volleys of three shots have hit, each shot for 2, which leaves 88 of 100. The volleys
	// begin about 2.5 seconds apart, so the extra second lets the last shots land without a third
	// volley starting.
	EXPECT_EQ(king->HP, 88);
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Shots, GoWithTheirTargetOrTheirOwner) {
	Lawn lawn;
	Ref<Monster> dragon = MeekDragon();
	// The dragon is put back at the far end each time, as it may have moved during the last
	// attack. The long way to column 8 keeps the shot from landing before the check.
	auto attackFor = [&](float seconds) {
		Ref<Enemy> grubbet = IdleGrubbet(BREAKER, 8);
		dragon->SetRootPosition(Lawn::At(0, 3)->Center());
		Monster::TrySendAttackerToTarget(grubbet);
		lawn.Run(seconds);
		EXPECT_EQ(ThingsOf("Shot_Fire").size(), 1u);
		return grubbet;
	};
	// A shot leaves after 0.5 seconds. At 0.7 it is in flight when its target goes, and at 0.2 it
	// is still on the launcher; it must vanish in both cases.
	for (float seconds : {0.7f, 0.2f}) {
		attackFor(seconds)->DestroyDrawnObject();
		lawn.Run(0.1f);
		EXPECT_THAT(ThingsOf("Shot_Fire"), IsEmpty()) << "after " << seconds << " s";
		EXPECT_EQ(dragon->m_projectileLauncher->State(), ProjectileLauncherStateID::Off);
	}
	Ref<Enemy> grubbet = attackFor(0.1f);
	// Now the owner goes instead, after 0.1 seconds and so before the shot has left. The grubbet's
	// full 6 HP show that nothing hit it.
	dragon->DestroyDrawnObject();
	lawn.Run(3);
	EXPECT_THAT(ThingsOf("Shot_Fire"), IsEmpty());
	EXPECT_EQ(grubbet->HP, 6);
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Shots, ThatAreNoProjectilesAreReportedOnceAndLeaveNothing) {
	Lawn lawn;
	Ref<Enemy> grubbet = IdleGrubbet(KING);
	Ref<Monster> dragon = MeekDragon();
	Monster::TrySendAttackerToTarget(grubbet);
	lawn.Run(1);
	// Changed in the middle of the fight, after the first good shot has left at 0.5 seconds. The
	// following 8 seconds have room for several more tries, yet exactly one report is allowed.
	dragon->Definition->ProjectileDef_BasicAttack()->PrefabName = "Firefly_1";
	lawn.Run(8);
	EXPECT_THAT(lawn.Reports(),
				ElementsAre(HasSubstr("needs a Component_Projectile component added to it: Firefly_1")));
	EXPECT_THAT(ThingsOf("Firefly_1"), IsEmpty());
	EXPECT_EQ(dragon->m_projectileLauncher->State(), ProjectileLauncherStateID::Off);
}

TEST(Grubbets, DrawOneDragonWithATapAndAllWithTwo) {
	Lawn lawn;
	// It still stands in its nexus, on top of its burrow.
	Lawn::At(4, 3)->MakeDead(1);
	Lawn::PutAt("Grubbet_Burrow_1", 4, 3);
	DrawnObject::Create("Nexus_Grubbet1_Root")->SetRootPosition(Lawn::At(4, 3)->Center());
	Ref<Enemy> king = IdleGrubbet(KING);
	for (const char *kind : {HATCHLING, "Dragon_Grass_1_Root", "Dragon_Rock_1_Root"})
		MeekDragon(kind)->SetRootPosition(Lawn::At(0, 3)->Center());
	auto attackers = [&] {
		return std::ranges::count_if(Monster::Monsters,
									 [&](Ref<Monster> dragon) { return dragon->ActionTarget() == king; });
	};
	TapThing(king);
	lawn.Run(0.1f);
	EXPECT_EQ(attackers(), 1);
	// This tap is a tenth of a second later and a little beside the first, and must still call the
	// others. The three attackers include the one that the first tap sent.
	TapAt(OnScreen(king->Object()) + engine::Vec2(0, 20));
	lawn.Run(0.1f);
	EXPECT_EQ(attackers(), 3);
	lawn.Run(3.7f);
	TakePicture("fight-all");
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Grubbets, TheWeakestIsHurtByLifeParticles) {
	Lawn lawn;
	// The king stands nearest to the orb, two columns off, and must not be touched. Of the two
	// with 15 HP, the one three columns off is hurt and the one five columns off is not.
	Ref<Enemy> strong = IdleGrubbet(KING, 1), first = IdleGrubbet(LAND_KILLER, 6), second = IdleGrubbet(LAND_KILLER, 8);
	TapThing(Lawn::PutAt("Life_Orb_1_Root", 3, 4));
	EXPECT_TRUE(lawn.Wait([&] { return first->HP < 15; }, 15));
	EXPECT_EQ(second->HP, 15);
	EXPECT_EQ(strong->HP, 100);
}

TEST(Grubbets, BreakOnlyWhatIsSmallEnough) {
	Lawn lawn;
	Ref<DrawnObject> flower = Lawn::PutAt("Dreamflower_2", 6, 3);
	Ref<DrawnObject> tree = Lawn::PutAt("Green_Tree_3", 2, 3);
	Ref<DrawnObject> lantern = Lawn::PutAt("Sun_Lantern_1", 3, 2);
	Ref<Enemy> grubbet = Grubbet(BREAKER);
	ASSERT_TRUE(WaitUntilClaimed(flower));
	EXPECT_TRUE(grubbet->m_EyesEvil->IsActive());
	lawn.Run(2);
	TakePicture("grubbet-breaks");
	ASSERT_TRUE(lawn.Wait([&] { return !flower; }, 200));
	lawn.Run(0.2f);
	EXPECT_EQ(ThingsOf("Dreamflower_1").size(), 2u);
	EXPECT_FALSE(grubbet->m_EyesEvil->IsActive());
	// Long enough for the grubbet to go for the tree or the lantern if it could. The longer frames
	// of 0.1 seconds keep the number of updates down.
	lawn.Run(200, 0.1f);
	EXPECT_EQ(tree->HP, tree->Definition->StartingHP);
	EXPECT_TRUE(lantern);
	EXPECT_THAT(Board::Instance()->DeadCells, IsEmpty());
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Grubbets, ReleaseTheirOwnClaimAndNoOther) {
	Lawn lawn;
	Ref<DrawnObject> tree = Lawn::PutAt("Green_Tree_2", 8, 3);
	lawn.Run(0.1f);
	// Gives the tree far more HP than it needs, so that it outlasts the whole row of grubbets.
	tree->HP = 1000;
	// Returns a grubbet that has chosen the tree but not reached it. It is set back to column 0,
	// eight columns away, which leaves time to change the tree's state before it arrives.
	auto onItsWay = [&] {
		Ref<Enemy> grubbet = Grubbet(BREAKER, 0);
		EXPECT_TRUE(WaitFor(grubbet, EnemyStateID::BreakSomething));
		grubbet->SetRootPosition(Lawn::At(0, 3)->Center());
		return grubbet;
	};
	// Somebody else comes first, and the grubbet is killed on its way or arrives in vain.
	for (MatchStateID taken : {MatchStateID::ReservedForMatch, MatchStateID::ReservedByEnemy})
		for (bool arrives : {false, true}) {
			Ref<Enemy> grubbet = onItsWay();
			tree->SetMatchState(taken);
			if (arrives)
				EXPECT_TRUE(WaitFor(grubbet, EnemyStateID::Idle));
			grubbet->DoDamage(100);
			lawn.Run(0.2f);
			// The case of ReservedByEnemy is the hard one, for the tree then looks just as if this
			// grubbet had claimed it. The state alone can't tell whose claim it is, so a grubbet
			// must know whether it made one.
			EXPECT_EQ(tree->MatchState(), taken);
			// Freed by hand, or the next grubbet would find no tree to choose.
			tree->SetMatchState(MatchStateID::Idle);
		}

	Ref<Enemy> grubbet = onItsWay();
	ASSERT_TRUE(WaitUntilClaimed(tree));
	grubbet->DoDamage(100);
	lawn.Run(2);
	EXPECT_TRUE(tree->Idle());

	grubbet = onItsWay();
	// Goes through a copy, because each pillar takes a square out of the list itself.
	for (Ref<Cell> cell : std::vector(Board::Instance()->EmptyLivingCells))
		Lawn::PutAt("Old_Pillar", cell->m_xIndex, cell->m_yIndex);
	EXPECT_TRUE(WaitFor(grubbet, EnemyStateID::Idle));
	EXPECT_TRUE(tree->Idle()) << "the board is too full for the pieces";
	EXPECT_FALSE(grubbet->m_projectileLauncher->HasTargets());
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Grubbets, KillASquareInTheirTimeAndTakeTheirSpellAlong) {
	Lawn lawn;
	Ref<Enemy> grubbet = Grubbet(LAND_KILLER);
	auto channels = [&] {
		return grubbet->BeingSubState_InteractingWithCellState == BeingSubState_InteractWithCellID::Interacting;
	};
	std::string spell =
		ParticleManager::GetKey(grubbet->EnemyDef()->ChannelSpellPrefabEffectName, grubbet->GUID_String());
	ASSERT_TRUE(lawn.Wait(channels, 600));
	// Kept now, as the grubbet will have another target by the time of the second spell.
	Ref<Cell> cell = grubbet->m_targetCell;
	lawn.Run(5);
	TakePicture("grubbet-spell");
	// Together with the 5 seconds before, 13.8 have passed and the square still lives; at 14.2 it
	// must be dead. So the spell takes 14 seconds, give or take 0.2.
	lawn.Run(8.8f);
	EXPECT_FALSE(cell->Dead());
	lawn.Run(0.4f);
	EXPECT_TRUE(cell->Dead());
	EXPECT_FALSE(ParticleManager::AttachedParticles.TryGetValue(spell));

	ASSERT_TRUE(lawn.Wait(channels, 600));
	EXPECT_TRUE(ParticleManager::AttachedParticles.TryGetValue(spell));
	grubbet->DoDamage(100);
	// Longer than a whole spell, so a spell that went on without its grubbet would kill a second
	// square and be noticed in the count below.
	lawn.Run(20);
	EXPECT_FALSE(ParticleManager::AttachedParticles.TryGetValue(spell));
	EXPECT_EQ(Board::Instance()->DeadCells.size(), 1u);
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Grubbets, SpareAnEventItsLastThirtySquaresAndAllWhileNoDragonIsOut) {
	Lawn lawn;
	Journey::Current()->Data->EventType = EventTypeID::Type1_ResourceCollection;
	// A reference, not a copy: the size follows the board as squares die, both in the loop and in
	// the checks.
	const std::vector<Ref<Cell>> &living = Board::Instance()->LivingCells;
	while (living.size() > 32)
		Ref<Cell>(living.back())->MakeDead(1);
	Grubbet(LAND_KILLER)->EnemyDef()->Chance_EvilAction = 1;
	lawn.Run(120, 0.1f);
	EXPECT_EQ(living.size(), 32u);
	MeekDragon();
	lawn.Run(300, 0.1f);
	// At some 14 seconds a square, 300 seconds would do for many more than two, so it is the limit
	// that stops the grubbet at 30.
	EXPECT_EQ(living.size(), 30u);
}

TEST(Grubbets, BehaveInTheCampAndAsIcons) {
	EmptyCamp camp;
	Ref<DrawnObject> flower = PutAtRest("Dreamflower_1");
	Ref<Enemy> grubbet = Grubbet("Grubbet_3_Root", flower->Position2D());
	Ref<DrawnObject> icon = DrawnObject::CreateIcon_ForInWorld(BREAKER);
	EXPECT_TRUE(WaitFor(grubbet, EnemyStateID::Wander));
	EXPECT_EQ(Enemy::CountNumInState(EnemyStateID::Wander), 1);
	Enemy::TryForceAllEnemiesToIdle();
	EXPECT_EQ(grubbet->EnemyState, EnemyStateID::Idle);
	EXPECT_FALSE(camp.Wait([&] { return grubbet->m_EyesEvil->IsActive(); }, 120));
	// The icon is of a grubbet's kind too, yet it must not be listed among the enemies.
	EXPECT_THAT(Enemy::Enemies, ElementsAre(grubbet));
	icon->DestroyDrawnObject_UI_Icon();
	EXPECT_THAT(camp.Reports(), IsEmpty());
}
