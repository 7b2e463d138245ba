/*
 * Compares the reminders that wait while the game is paused, each written as an id and a delay in
 * seconds, and the desktop notices that they turn into when their time has come. Minimise pauses,
 * reads the list and resumes, which empties it, so it can be called again after each change to
 * energy, dragons or settings. The test of a start runs each start in a process of its own and
 * passes the count of push requests back as text. The last test plays a desktop with a bare
 * socket.
 */
#include "app/Game.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "economy/Currencies.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/WhileAway.h"
#include "engine/files/Files.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwNotifications.h"
#include "framework/PushNotificationService.h"
#include "framework/ServiceLocator.h"
#include "platform/NotificationPlugin.h"
#include "platform/local/DesktopNotices.h"
#include "support/Dragons.h"

#include <gmock/gmock.h>

#include <sys/socket.h>
#include <sys/un.h>

#include <cstdlib>

using NotificationPlugin::Notification;
using testing::IsEmpty;

namespace {

// Each entry ends with a space and the order is kept, so the expected texts depend on both. An
// empty list gives an empty text.
std::string Listed(const std::vector<Notification> &reminders) {
	std::string text;
	for (const Notification &one : reminders)
		text += std::to_string(one.id) + ":" + std::to_string(int(one.delay.TotalSeconds())) + " ";
	return text;
}

// What the plug-in gets when the window is minimised. The window comes back afterwards.
std::string Minimise() {
	engine::Engine::Pause(true);
	std::string reminders = Listed(LocalNotifications::Waiting());
	engine::Engine::Pause(false);
	EXPECT_THAT(LocalNotifications::Waiting(), IsEmpty());
	return reminders;
}

struct CountingDevice final : PushNotificationServiceMock {
	// The local pointer ends with this call, so the reference is good only as long as the locator
	// holds the device. It has to be hired before the game starts, or requests made by the start
	// would be missed.
	static CountingDevice &Hire() {
		auto device = std::make_shared<CountingDevice>();
		ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IPushNotification>(device));
		return *device;
	}
	void Register() override { requests++; }
	int requests = 0;
};

} // namespace

TEST(Reminders, TellOfEnergyAbsenceAndDragonsOnceTheyAreSwitchedOn) {
	EmptyCamp camp;
	EXPECT_EQ(Minimise(), "");
	camp.LeaveForMap();
	Tap("Place_Settings/Settings");
	Tap("Rows/Notifications");
	PressBack();
	camp.Enter("Level_Home");
	// Energy is at its cap of 7, so there is nothing to tell about it, and only the reminders
	// after one day and after seven days remain.
	Currencies::DEBUG_CheatCapTo(CurrencyID::Energy, 7);
	Currencies::SetEnergy(7);
	EXPECT_EQ(Minimise(), "1001:86400 1002:604800 ");

	std::vector<engine::Ref<Monster>> dragons = {Hatch(), Hatch("Dragon_Grass_1_Root"), Hatch("Dragon_Rock_1_Root")};
	for (engine::Ref<Monster> dragon : dragons)
		dragon->ForceSleep();
	ASSERT_TRUE(camp.Wait(
		[&] { return std::ranges::all_of(dragons, [](auto dragon) { return bool(dragon->HomeCurrentlyInside); }); }));
	engine::Ref<Component_MonsterHome> home = dragons[0]->HomeCurrentlyInside;
	// All three sleep in one home, and one reminder, 1004, stands for them together.
	ASSERT_EQ(home->Sleepers.size(), 3u);
	camp.Run(0.1f);
	camp.SkipTime(home->sleepAppointmentFinishTime->SecondsLeft() - 120);
	// Four of 7 are missing. The first comes in 600 seconds and the other three take 1800 each:
	// 600 + 3 * 1800 = 6000, the delay of 1003.
	Currencies::SetEnergy(3);
	Currencies::k_energyEveryNSeconds = 1800;
	Currencies::s_nextEnergyTime = TimeStamp(600);
	engine::Clock::SetLocalOffsetMinutes(120);
	EXPECT_EQ(Minimise(), "1003:6000 1001:86400 1002:604800 1004:720 ");

	engine::Engine::Pause(true);
	// The steps add up to 719, 720 and 6000 seconds, so each reminder is tried at its very second,
	// and the first one also a second before.
	for (auto [seconds, shown] : {std::pair{719, ""}, {1, "1004:720 "}, {5280, "1004:720 1003:6000 "}}) {
		camp.SkipTime(seconds);
		engine::WhileAway.Fire();
		EXPECT_EQ(Listed(LocalNotifications::Shown()), shown);
	}
	EXPECT_EQ(LocalNotifications::Shown().at(0).title, "Wyrmhold!");
	EXPECT_EQ(LocalNotifications::Shown().at(0).text, ScriptLocalization::Script::Notifications_Dragons_Awake());
	engine::Engine::Pause(false);
	EXPECT_THAT(LocalNotifications::Shown(), IsEmpty());
	EXPECT_THAT(Minimise(), testing::Not(testing::HasSubstr("1004"))) << "they have slept enough";
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Reminders, AStartClearsThemAndAsksOnceWhoHasUsedTheSwitch) {
	auto requestsOfAStart = [](bool usesSwitch) {
		return std::stoi(Live([&] {
			CountingDevice &device = CountingDevice::Hire();
			NotificationPlugin::Schedule({.id = 1001});
			Journey journey;
			EXPECT_THAT(LocalNotifications::Waiting(), IsEmpty());
			int requests = device.requests;
			// The count is told before the switch is used, so that it holds only what the start
			// itself asked for.
			Tell(std::to_string(requests));
			if (!usesSwitch)
				return;
			// Two toggles restore the setting, and exactly one of them switches it on, whichever
			// state it began in.
			Game::Instance->Notifications->ToggleLocalNotifications();
			Game::Instance->Notifications->ToggleLocalNotifications();
			EXPECT_EQ(device.requests, requests + 1) << "only switching on asks";
		}));
	};
	// The order matters, for each start finds what the one before has stored: the first has no use
	// of the switch to go by, the second asks, and the third knows that it has asked.
	EXPECT_EQ(requestsOfAStart(true), 0);
	EXPECT_EQ(requestsOfAStart(false), 1);
	EXPECT_EQ(requestsOfAStart(false), 0);
}

TEST(Reminders, NeverWaitForADesktopThatDoesntAnswer) {
	sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
	// The last byte is left out of the copy and stays zero, which ends the path even if it had to
	// be cut.
	engine::Files::Join(engine::Files::DataFolder(), "bus").copy(address.sun_path, sizeof address.sun_path - 1);
	setenv("DBUS_SESSION_BUS_ADDRESS", (std::string("unix:path=") + address.sun_path).c_str(), 1);
	// No socket exists at this path yet, so the attempt fails and the future can be waited for.
	EXPECT_FALSE(DesktopNotices::Show("Wyrmhold!", "Nobody is there.", "").get());

	int bus = socket(AF_UNIX, SOCK_STREAM, 0);
	// Connections succeed as soon as the socket listens, but none is accepted or answered.
	ASSERT_EQ(bind(bus, reinterpret_cast<sockaddr *>(&address), sizeof address), 0);
	ASSERT_EQ(listen(bus, 1), 0);
	std::future<bool> shown = DesktopNotices::Show("Wyrmhold!", "Somebody is there, and says nothing.", "");
	DesktopNotices::TakeBackAll();
	EXPECT_EQ(shown.wait_for(std::chrono::seconds(0)), std::future_status::timeout);
	// The test ends all the same, as the game does.
}
