// Words over a real board: how large they grow, where they stand, how long they stay, and in which language.

#include "ui/text/FloatingText.h"
#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "devtools/BoardPreview.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/text/TextMesh.h"
#include "engine/time/DateTime.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/event/ui/Component_Lumo_EventBar.h"
#include "support/Built.h"
#include "support/LogListener.h"
#include "ui/text/FloatingTextManager.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "ui/text/Shouts.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Puts words on a running board and measures them: their size, their place, how long they stay and
// what they say in two languages. The fixture starts the engine without picture or sound, loads a
// preview board, turns the language to Chinese and keeps one drawn object as an anchor for texts.
// Tests then create texts, let simulated time pass with Run and look at the objects that result.
// Errors logged meanwhile gather in m_errors, which is emptied once after loading, so what a test
// finds there later comes from its own calls.
class FloatingTextTest : public testing::Test {
protected:
	FloatingTextTest() {
		engine::Engine::Start({.dataFolder = BuiltData(), .picture = false, .sound = false});
		BoardPreview::Map = "Level_Grasslands_1";
		engine::Scenes::Load("Board_Preview");
		engine::Engine::Steps(2);
		LanguageManager::SetCurrentLangaugeCode("zh-CN");
		// A board alone has no goals for its fog.
		m_errors.Take();
		// The loop does not stop at the first match, so the last object that has a renderer is
		// kept. Entries that are null or have no renderer are passed over.
		for (const auto &[guid, object] : DrawnObject::GuidMap)
			if (object && object->Renderer())
				thing = object;
	}
	~FloatingTextTest() override {
		// The board is taken down while the engine still runs; stopping has to come last.
		DrawnObject::SceneChangeCleanup();
		Game::Instance->SetLevel(nullptr);
		engine::Engine::Stop();
	}

	// Counts sixty steps to a second. The added half rounds to the nearest step, so 0.45 s gives
	// 27 steps even if the product falls just short of 27.
	static void Run(float seconds) { engine::Engine::Steps(int(seconds * 60 + 0.5f)); }
	static Ref<engine::Template> Points() { return FloatingTextManager::Instance()->PointsAmountPrefabs.at(0); }
	static std::string TextOf(Ref<SceneObject> object) { return object->GetBelow<engine::TextMesh>()->Text(); }

	Ref<DrawnObject> thing;

	// Built before the constructor's body runs, so it is already there when the engine starts, and
	// it is destroyed only after the engine has stopped.
	Errors m_errors;
};

TEST_F(FloatingTextTest, WhatIsWorthMoreGrowsLarger) {
	auto matched = [&](int points) { return FloatingText::CreateObjectMatchedPointsText(points, Points(), thing); };
	auto power = [&](int amount) { return FloatingText::CreateDragonPowerUpAtLocation({}, amount); };
	auto coins = [&](int level) {
		return FloatingText::CreateCurrencyFloatingText("+3", CurrencyID::Emblems, {}, level);
	};
	// The smallest sums share a lowest size: 0 and 1 points both end at 0.85, while 525000 points
	// reach three times that. A negative amount of power does not shrink its text below 1 either.
	const std::vector<std::pair<FloatingText::Text, float>> texts = {
		{matched(525000), 2.55f}, {matched(1), 0.85f}, {matched(0), 0.85f}, {power(4200), 4},
		{power(-3), 1},           {coins(1), 1},       {coins(6), 2}};
	EXPECT_EQ(TextOf(texts[0].first->Object()), "+525000");
	// Long enough for the growth to end, and well within the two seconds after which the texts
	// would be gone and could not be asked for their scale.
	Run(0.6f);
	for (const auto &[text, scale] : texts)
		EXPECT_NEAR(text->Object()->LocalScale().x, scale, 0.001f) << TextOf(text->Object());
	EXPECT_THAT(m_errors.All(), IsEmpty());
}

TEST_F(FloatingTextTest, TheyAreGoneAfterTwoSecondsOrFlyOn) {
	// Shared by both texts, so it stands at 1 after the first has ended and at 2 after the second.
	int ended = 0;
	FloatingText::Text stays = FloatingText::CreateEventCurrencyAtLocation({}, 5);
	stays->AddCompleteCallback([&] { ended++; });
	Run(1.9f);
	EXPECT_TRUE(stays);
	EXPECT_EQ(ended, 0);
	// The end must fall between 1.9 and 2.1 s. The reference turns false with its object, and the
	// callback has run exactly once.
	Run(0.2f);
	EXPECT_FALSE(stays);
	EXPECT_EQ(ended, 1);

	// The bar comes only now, because the first text had to find nowhere to fly to.
	Ref<SceneObject> bar = SceneObject::Create("Bar", engine::Instantiate("UIRoot"));
	bar->Add<Component_Lumo_EventBar>();
	bar->SetLocalPosition({700, 500});
	FloatingText::Text flies = FloatingText::CreateEventCurrencyAtLocation({}, 5);
	flies->AddCompleteCallback([&] { ended++; });
	// The position is noted shortly before the two seconds are over. At 1.95 + 0.45 = 2.4 s the
	// text must still exist and have moved, and by 2.6 s it must be gone.
	Run(1.95f);
	Vec3 before = flies->Object()->Position();
	Run(0.45f);
	// Depth is left out, so only movement across the picture counts.
	EXPECT_GT((flies->Object()->Position().XY() - before.XY()).Length(), 1);
	EXPECT_EQ(ended, 1);
	Run(0.2f);
	EXPECT_FALSE(flies);
	EXPECT_EQ(ended, 2);
	EXPECT_THAT(m_errors.All(), IsEmpty());
}

TEST_F(FloatingTextTest, WhatRisesAtTheEdgeOfTheViewCanStillBeRead) {
	engine::Bounds view = engine::Camera::Main()->View();
	// The two upper corners, where a text would leave the view both sideways and upwards.
	for (Vec3 corner : {view.max, Vec3(view.min.x, view.max.y)}) {
		FloatingText::Text text = FloatingText::CreateDragonPowerUpAtLocation(corner, 12345);
		// Looked at late in its life, when it has nearly finished rising.
		Run(1.8f);
		engine::Bounds seen = Globals::GetTotalBounds(text->Object());
		EXPECT_GT(seen.min.x, view.min.x - 0.15f);
		EXPECT_LT(seen.max.x, view.max.x + 0.15f);
		// The top edge is stricter than the sides: a twentieth of the height has to stay free. In
		// a view 10 high that ends at y = 5, the text must stay below 4.5.
		EXPECT_LT(seen.max.y, view.max.y - 0.05f * view.Size().y);
	}
	EXPECT_THAT(m_errors.All(), IsEmpty());
}

TEST_F(FloatingTextTest, PointsOfMatchesCanBeMuted) {
	engine::Clock::SetUtcTicks(engine::DateTime(2026, 5, 1, 12).Ticks());
	auto matched = [&] { return bool(FloatingText::CreateObjectMatchedPointsText(7, Points(), thing)); };
	EXPECT_TRUE(matched());
	FloatingText::MuteFor(1);
	EXPECT_FALSE(matched());
	// Only the points of matches are muted; a currency text still appears at the same moment.
	EXPECT_TRUE(FloatingText::CreateCurrencyFloatingText("+1", CurrencyID::Stone, {}, 1));
	Run(1.1f);
	EXPECT_TRUE(matched());
	// The clock is set through static calls and does not belong to the fixture, so the test hands
	// it back itself.
	engine::Clock::UseSystemTime();
}

TEST_F(FloatingTextTest, HintsStandBesideTheirObject) {
	// Filled anew by show, so the expectations after a call compare the object and the hint of
	// that call.
	engine::Bounds object, text;
	auto show = [&](TextAppearLocationID place) {
		object = Globals::GetTotalBounds(thing->Root());
		FloatingText::Text hint = FloatingText::CreateInfoText("没有位置", InfoTextColorID::Red, thing, place);
		Run(0.6f);
		text = Globals::GetTotalBounds(hint->Object());
		hint->DestroyFloatingText();
	};
	// It has risen a little until it can be read.
	constexpr float RISEN = 0.166f;
	// Sideways the hint touches its object edge to edge. Above and below, the rise has to be
	// added: it opens a gap over the object, but carries a hint that began underneath 0.166 up
	// into it.
	show(TextAppearLocationID::Left);
	EXPECT_NEAR(text.max.x, object.min.x, 0.001f);
	show(TextAppearLocationID::Right);
	EXPECT_NEAR(text.min.x, object.max.x, 0.001f);
	show(TextAppearLocationID::Above);
	EXPECT_NEAR(text.min.y, object.max.y + RISEN, 0.003f);
	show(TextAppearLocationID::Below);
	EXPECT_NEAR(text.max.y, object.min.y + RISEN, 0.003f);

	// The lower edge of other texts begins where they are put.
	FloatingText::Text cheer = FloatingText::CreateChainText("Misc/Combo_4B", 99, {1, 2});
	EXPECT_EQ(TextOf(cheer->Object()), "妙极了！");
	// Put at y = 2 and examined before any step, the object already stands higher, so the given
	// place is not simply taken over as its position.
	EXPECT_GT(cheer->Object()->Position().y, 2.2f);
	EXPECT_LT(cheer->Object()->Position().y, 2.6f);
	EXPECT_THAT(m_errors.All(), IsEmpty());
}

TEST_F(FloatingTextTest, WhatIsMissingIsReported) {
	EXPECT_FALSE(FloatingText::CreateCurrencyFloatingText("+1", CurrencyID::Life, {}, 1));
	EXPECT_FALSE(FloatingText::CreateDeathHealedPointsText(3, nullptr, {}));
	// A plain number can't follow the language.
	EXPECT_FALSE(FloatingText::Create("Misc/Combo_4B", TextTypeID::LocKey, Points(), {}, 1, 0, 0, 1));
	// Without an object there is no text and no report either, which is why four failed calls
	// leave only three messages.
	EXPECT_FALSE(FloatingText::CreateDragonPowerUp(nullptr));
	EXPECT_THAT(m_errors.All(), ElementsAre(HasSubstr("Could not find a floating text prefab for currency ID: Life"),
											HasSubstr("Could not instantiate Text from FloatingText::Create(): +3"),
											HasSubstr("FloatingText::Create(): Misc/Combo_4B. It needs one.")));
}

TEST_F(FloatingTextTest, TextsInTheWorldFollowTheLanguage) {
	Ref<SceneObject> object = engine::Instantiate("FloatingTextPro_InfoNormal_Blue");
	Ref<Localization_TextObjectToggler> label = object->Get<Localization_TextObjectToggler>();
	// The label looks for a new language by itself only when this is set.
	label->m_pollForLanguageUpdate = true;
	label->SetText_ByLocKey("Misc/Combo_4B", "(", ")");
	EXPECT_EQ(label->GetText(), "(妙极了！)");
	// Which of its text objects is in use depends on the language: Plain for Chinese here, Rich
	// for English below.
	EXPECT_EQ(label->GetActiveTextObject()->Name(), "Plain");
	Ref<SceneObject> sign = SceneObject::Create("Sign");
	sign->Add<Localization_ObjectHiderShower>()->m_pollForLanguageUpdate = true;
	EXPECT_TRUE(sign->IsActive());

	LanguageManager::SetCurrentLangaugeCode("en");
	EXPECT_EQ(ScriptLocalization::Get("Misc/Combo_4B"), "Marvellous!");
	// The change is noticed by polling and not at once; 21 steps are 0.35 s.
	engine::Engine::Steps(21);
	EXPECT_EQ(label->GetText(), "(Marvellous!)");
	EXPECT_EQ(label->GetActiveTextObject()->Name(), "Rich");
	EXPECT_FALSE(sign->IsActive());

	// What needs no translation stays until the language changes.
	label->SetText("7");
	EXPECT_EQ(label->GetText(), "7");
	label->SetText_ByLocKey("");
	LanguageManager::SetCurrentLangaugeCode("zh-TW");
	engine::Engine::Steps(21);
	EXPECT_EQ(label->GetText(), "7");

	// Added by hand, it has no text objects to choose from, and adding it is enough to cause the
	// report.
	SceneObject::Create("Empty")->Add<Localization_TextObjectToggler>();
	EXPECT_THAT(m_errors.All(), ElementsAre(HasSubstr("has no m_corvaTextObjs set")));
}

TEST_F(FloatingTextTest, CreaturesShoutInTheLanguageOfTheMoment) {
	Shouts::LoadShouts();
	// The quotation marks take two bytes, so more than four asks for at least three bytes of
	// speech between them.
	for (ShoutCategoryID category :
		 {ShoutCategoryID::EnemyAppear, ShoutCategoryID::UserDirect, ShoutCategoryID::BattleCry, ShoutCategoryID::Hi})
		EXPECT_GT(Shouts::GetShout(category).size(), 4u);
	// With a single key in the set the choice is certain. The set holds the key and not the words,
	// so the same entry is spoken in English after the change below.
	Shouts::ShoutSets.Set(ShoutCategoryID::Hi, {"Misc/Combo_4B"});
	EXPECT_EQ(Shouts::GetShout(ShoutCategoryID::Hi), "\"妙极了！\"");
	LanguageManager::SetCurrentLangaugeCode("en");
	Shouts::Shout(ShoutCategoryID::Hi, ShoutPrefabID::FloatingTextPro_ShoutRed, thing);
	Ref<FloatingText> speech = engine::Scenes::FindFirst<FloatingText>();
	EXPECT_EQ(TextOf(speech->Object()), "\"Marvellous!\"");
	// The speech hangs below the creature's root.
	EXPECT_TRUE(speech->Object()->IsBelow(*thing->Root()));
	EXPECT_THAT(m_errors.All(), IsEmpty());

	Shouts::ShoutSets.Clear();
	Shouts::Shout(ShoutCategoryID::Hi, ShoutPrefabID::FloatingTextPro_ShoutRed, thing);
	EXPECT_THAT(m_errors.All(), ElementsAre(HasSubstr("No shout exists of category: Hi")));
}

} // namespace
