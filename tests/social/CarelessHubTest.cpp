// Careless fingers in the friend hub and on visits. TOUCHES and SEED in the environment ask for other runs.

#include "Hub.h"
#include "app/Game.h"
#include "engine/core/Engine.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Button.h"
#include "support/services/Arrivals.h"
#include "support/services/FullFriendService.h"
#include "support/services/Visits.h"
#include "ui/dialogs/DialogClosers.h"

#include <random>
#include <set>

using namespace Hub;
using namespace testing;

namespace {

// Plays long runs of random touches on the friend hub and checks that the game reports nothing
// unexpected and still finds its way home. One seeded generator picks the touches and the pauses
// and, in the last test, also the service's answers, so the order of the draws decides the whole
// run. Play makes a touch, lets its callback act for the service, runs the game for a moment and
// looks at the reports. The last test also keeps its own count of claimed gifts and compares it
// with the orbs in the camp.
class Fingers {
public:
	size_t Below(size_t count) { return m_random() % count; }

	// Between two touches the world may do something as well.
	void Play(Journey &journey, const std::function<void()> &meanwhile) {
		for (int touch = 0; touch < Setting("TOUCHES", 400); touch++) {
			SCOPED_TRACE("touch " + std::to_string(touch));
			Touch();
			// A touch that was meant for a closing dialog may lead out of the camp.
			if (Game::GameState == GameStateID::WorldMap || Game::GameState == GameStateID::LoadingWorldMap) {
				journey.Arrive();
				journey.Enter("Level_Home");
			}
			meanwhile();
			Journey::Run(0.1f * float(Below(4)), 0.1f);
			// A friend who was just blocked keeps the gift button until the list comes anew.
			ASSERT_THAT(journey.Reports(), Each("Failed to send gift, result=ServerError"));
		}
		// Nothing is stuck: the back key leads to the own camp, and the hub opens there.
		Journey::Run(1);
		for (int tries = 0; tries < 30 && (ModalDialogCounter::AreAnyPopupsShowing() || !IsAtHome()); tries++) {
			if (!Game::IsChangingScenes)
				PressBack();
			Journey::Run(0.6f, 0.1f);
		}
		ASSERT_TRUE(IsAtHome()) << TextOnScreen();
		Open();
		EXPECT_TRUE(IsShown("FriendsTab")) << TextOnScreen();
		EXPECT_THAT(journey.Reports(), IsEmpty());
	}

private:
	static int Setting(const char *name, int usual) { return std::getenv(name) ? std::atoi(std::getenv(name)) : usual; }
	static bool IsAtHome() { return Game::GameState == GameStateID::InLevel && !Game::IsChangingScenes; }

	// With a dialog open, 26 of the 30 whims tap a random button. Without one it is 27, since whim
	// 0 then falls through to the buttons.
	void Touch() {
		if (Game::IsChangingScenes)
			return;
		const bool isUnderDialog = ModalDialogCounter::AreAnyPopupsShowing();
		if (IsAtHome() && !isUnderDialog) {
			ShowButton();
			return TapAt(OnScreen(Shown("OpenHub")));
		}
		auto buttons = Shown(isUnderDialog ? "Modals" : "HUD")->GetAllBelow<engine::Button>();
		const size_t whim = Below(30);
		if (whim == 0 && isUnderDialog)
			PressBack();
		else if (whim == 1)
			engine::Engine::Pause(true), engine::Engine::Pause(false);
		else if (whim == 2)
			DragFromTo({640, 200}, {640, 200 + float(Below(300))});
		else if (whim == 3)
			engine::Input::FeedText(OTTER);
		else if (!buttons.empty()) {
			// The place is taken before the first tap, which may destroy the button. Whims 4 to 9
			// tap it again, on whatever is there by then.
			const engine::Vec2 place = OnScreen(buttons[Below(buttons.size())]->Object());
			TapAt(place);
			if (whim < 10 && isUnderDialog && ModalDialogCounter::AreAnyPopupsShowing())
				TapAt(place);
		}
	}

	std::mt19937 m_random{uint32_t(Setting("SEED", 1))};
};

} // namespace

TEST(CarelessHub, WithTheOlderService) {
	ChooseOlderFriendService();
	EmptyCamp camp;
	OlderFriendService();
	Hatch("Dragon_Crimson_3_Root");
	camp.Enter("Level_Home");
	Fingers().Play(camp, [] { ArrivedAt("game_backend"); });
}

TEST(CarelessHub, WithTheGameServer) {
	FullFriendService &friends = FullFriendService::Hire();
	EmptyCamp camp;
	friends.NameCamp("Fern's Nook");
	friends.Befriend(FERN);
	friends.Befriend(OTTER);
	Fingers().Play(camp, [] { ArrivedAt("game_server"); });
}

TEST(CarelessHub, WithAnswersInAnyOrderEachClaimedGiftComesOnce) {
	Prompted hub;
	Prompter &service = hub.service;
	Fingers fingers;
	struct Asked {
		std::string request;
		engine::Callback<> succeed, fail;
	};
	std::vector<Asked> open;
	ISocialModuleFriendService::Requests inbox;
	std::multiset<std::string> claimed;
	// Keys never repeat, and the brackets keep the search in answer exact: "<1>" isn't found in
	// "<12>", though 1 is found in 12.
	int lastKey = 0;

	auto answer = [&](const Asked &asked) {
		if (fingers.Below(5) == 0)
			return asked.fail();
		std::erase_if(
			inbox, [&](const auto &request) { return asked.request.find(request->RequestKey) != std::string::npos; });
		// The prefix has 8 characters, so "gifts 1 <3> <7>" leaves the keys <3> and <7>.
		if (asked.request.starts_with("gifts 1 "))
			for (std::string_view key : engine::Split(std::string_view(asked.request).substr(8), ' '))
				claimed.emplace(key);
		asked.succeed();
	};
	auto list = [&] {
		// The bound is drawn anew in each pass, so the inbox ends with 1 to 8 entries.
		while (inbox.size() < 1 + fingers.Below(8)) {
			const std::string key = "<" + std::to_string(++lastKey) + ">";
			inbox.push_back(fingers.Below(3) ? Gift(key) : Wish(key));
		}
		service.inbox(inbox);
		service.friends({Somebody<HwUserModel::Friend>("Ash"), Somebody<HwUserModel::Friend>("Birch")});
		service.suggest({Somebody("Cedar"), Somebody("Dune")});
		service.find(Somebody("Elm"));
	};
	fingers.Play(hub.camp, [&] {
		for (const std::string &request : service.Asked())
			if (!request.starts_with("block") && !request.starts_with("unblock"))
				open.push_back(
					{request, std::exchange(service.succeed, nullptr), std::exchange(service.fail, nullptr)});
		const size_t whim = fingers.Below(24);
		if (whim < 6)
			list();
		else if (whim == 6)
			service.failInbox(), service.failFriends(), service.failSuggestions();
		else if (whim < 14 && !open.empty()) {
			std::swap(open[fingers.Below(open.size())], open.back());
			// answer takes a reference, so the entry is copied before pop_back destroys it.
			Asked asked = open.back();
			open.pop_back();
			answer(asked);
		}
	});

	size_t dropped = 0;
	for (const std::string &orb : Orbs())
		dropped += engine::Split(orb, ' ').size();
	// Without a single claim the comparisons below would hold for nothing.
	EXPECT_GT(dropped, 0u);
	EXPECT_EQ(dropped, claimed.size());
	// A multiset keeps a key that is claimed twice and a set doesn't, so equal sizes mean no
	// repeats.
	EXPECT_EQ(std::set(claimed.begin(), claimed.end()).size(), claimed.size());
}
