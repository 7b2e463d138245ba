// A dragon is held back on its way into a home, or called out of it.

#include "Homes.h"
#include "engine/core/SceneObject.h"
#include "foundation/QDConsts.h"
#include "framework/Context.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::IsEmpty;
using testing::SizeIs;

// Stops dragons on their way into a home and calls sleepers out of one. In the first test a dragon
// shrinks as it goes in, is stopped halfway by a hand or by the loss of its home, and must be
// idle, visible and full-sized a second later. In the second, a double tap on a flower fetches a
// sleeper only once the setting for it is on.
TEST(Doorway, ADragonThatIsStoppedInItGetsItsSizeBack) {
	EmptyCamp camp;
	const std::pair<const char *, void (*)(Ref<Monster>)> STOPS[] = {
		{"held", [](Ref<Monster> dragon) { dragon->Select(); }},
		{"home gone", [](Ref<Monster> dragon) { dragon->ActionTarget()->DestroyDrawnObject(); }},
	};
	for (auto [name, stop] : STOPS) {
		SCOPED_TRACE(name);
		OnlyHome();
		Ref<Monster> dragon = Hatch();
		// Measured against the resting size, so 1 is full size for a dragon of any level.
		auto width = [&] { return dragon->Object()->LocalScale().x / dragon->m_restingScale.x; };
		camp.Run(2);
		ASSERT_TRUE(dragon->TrySendToSleep());
		ASSERT_TRUE(camp.Wait([&] { return width() < 0.5f; }));
		stop(dragon);
		camp.Run(1);
		EXPECT_EQ(dragon->MonsterState, MonsterStateID::Idle);
		EXPECT_TRUE(dragon->IsActive());
		EXPECT_NEAR(width(), 1, 0.02f);
		dragon->DestroyDrawnObject();
	}
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Doorway, ADoubleTapWakesASleeperOnlyWithTheSleepControl) {
	EmptyCamp camp;
	Ref<Component_MonsterHome> home = OnlyHome();
	ASSERT_TRUE(SendToBed(HatchMany(2)));
	Ref<Monster> first = home->Sleepers.front();
	Ref<DrawnObject> flower = PutAtRest("Dreamflower_2");
	flower->DoubleTapped();
	EXPECT_THAT(home->Sleepers, SizeIs(2));

	// The same tap on the same flower follows, so the setting alone makes the difference.
	Context::GetInstance().PutData(QDConsts::SETTINGS__CONTEXT_KEY,
								   QDConsts::AB_TEST_KEY__DRAGON_SLEEP_MANUAL_CONTROL_ENABLED, true, true);
	flower->DoubleTapped();
	EXPECT_THAT(home->Sleepers, SizeIs(1));
	EXPECT_EQ(first->ActionTarget(), flower);
	EXPECT_TRUE(WaitUntilAtWork(first, MonsterStateID::Harvest));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}
