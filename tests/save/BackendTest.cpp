// The game backend from its modules down to the local service, without the rest of the game.

#include "support/services/Backend.h"

#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/text/Strings.h"
#include "framework/Context.h"
#include "framework/HwException.h"
#include "framework/HwServices.h"
#include "framework/PushNotificationService.h"
#include "framework/ServiceLocator.h"
#include "framework/store/IPersistencyService.h"
#include "framework/store/PersistencyService.h"
#include "framework/store/PlayerPrefsAdapter.h"
#include "framework/user/UserService.h"
#include "platform/BackendClient.h"
#include "platform/Deployment.h"
#include "platform/SocialKit.h"
#include "platform/local/LocalPush.h"
#include "platform/local/LocalSocialKit.h"
#include "support/Built.h"
#include "support/Lives.h"
#include "support/LogListener.h"
#include "support/StepUntil.h"
#include "sync/backend/AuthenticationGBSModule.h"
#include "sync/backend/CommonGBSModule.h"
#include "sync/backend/GameBackend.h"
#include "sync/backend/GameBackendService.h"
#include "sync/backend/PersistencyGBSModule.h"
#include "sync/backend/PushNotificationGBSModule.h"

#include <gmock/gmock.h>

using namespace GameBackendServiceConsts;
using namespace testing;
using Text = const std::string &;
using Stored = const std::optional<std::string> &;

namespace {

// The services that the backend needs, started as the game starts them. The game's time stands still throughout.
class Device {
public:
	// Starts the engine first, then sets the clock and the log, then loads the services, and asks
	// for the sign-in last, since that goes through them. A null adapter leaves KEY__ADAPTER out
	// of the context altogether.
	explicit Device(const char *adapter = ADAPTER__GAMESPARKS) {
		engine::Engine::Start({.dataFolder = BuiltData(), .picture = false, .window = false, .sound = false});
		engine::Clock::SetUtcTicks(engine::DateTime::FromUnixSeconds(1'800'000'000).Ticks());
		engine::Clock::SetTimeScale(0);
		HwErrorRepository::Start();
		HwLogger::GetPluginContainer().AddPlugin(m_log);
		ContextBuilder context;
		context.BeginContext(CONTEXT_NAME)
			.PutData(KEY__ENABLED_MODULES, std::vector{BackendModuleType::Of<PersistencyGBSModule>(),
													   BackendModuleType::Of<PushNotificationGBSModule>()});
		if (adapter)
			context.BeginContext(CONTEXT_NAME).PutData(KEY__ADAPTER, adapter);
		auto store = std::make_shared<PersistencyService>(
			std::vector<std::shared_ptr<IDataStoreAdapter>>{std::make_shared<PlayerPrefsAdapter>()});
		ServiceLocator::Instance().LoadServices(ServiceBatch()
													.Add<IPersistencyService>(store)
													.Add<IUserService>(std::make_shared<UserService>())
													.Add<IGameBackendService>(service)
													.Add<IPushNotification>(push));
		// These callbacks stay in use: they are called again when the connection is lost or found,
		// which is how signIns can come to read -+-+. They hold this, so the Device must outlive
		// the last step that can call them.
		GameBackend::AuthenticationModule()->Authenticate([this] { signIns += "+"; },
														  [this](auto &) { signIns += "-"; });
	}
	~Device() {
		if (!Lives::IsInOne())
			engine::Engine::Stop();
	}

	// Lets all requests end, and those that follow from them. No time passes.
	static void Settle() {
		// A reply can cause the next request, as the ping does the sign-in and the sign-in the
		// mapping, so one wait is not enough. The two further steps let callbacks run and new
		// requests appear before the count is asked for again.
		do {
			StepUntil([] { return engine::Web::Running() == 0; }, 0);
			engine::Engine::Step(0);
			engine::Engine::Step(0);
		} while (engine::Web::Running() > 0);
	}
	// Steps by single seconds, so that a test can stop one second before a timer is due. It does
	// not wait for answers.
	static void Pass(int seconds) {
		for (int i = 0; i < seconds; i++)
			engine::Engine::Step(1);
	}
	// What the callbacks have been told since the last question.
	std::string Heard() {
		// Settles first, so the answers to whatever was just asked are included. A test that must
		// not settle reads the field heard itself.
		Settle();
		return std::exchange(heard, "");
	}
	std::string Logged() const {
		std::string lines;
		for (const LogFormatter &line : m_log->stack)
			lines += line.message + "\n";
		return lines;
	}

	// Made before the constructor's body runs, as are push and m_log, so none of them finds a
	// started engine.
	std::shared_ptr<GameBackendService> service = std::make_shared<GameBackendService>();
	std::shared_ptr<IPushNotification> push = PushNotificationService::GetPlatformService();
	// A plus for each success of the sign-in, and a minus for each failure.
	std::string signIns;
	// One text for all callbacks, each of which adds its own piece, so a comparison checks the
	// order and the number of calls along with their values.
	std::string heard;
	engine::Callback<> done = [this] { heard += "done;"; };
	engine::Callback<Text> text = [this](Text value) { heard += value + ";"; };
	engine::Callback<Text, Text> texts = [this](Text a, Text b) { heard += a + "=" + b + ";"; };
	engine::Callback<Text, Stored> value = [this](Text key, Stored stored) { texts(key, stored.value_or("none")); };
	engine::Callback<const IPersistencyRemoteAdapter::RemoteData &> data = [this](auto &entries) {
		for (const auto &[key, stored] : entries)
			texts(key, stored);
		done();
	};
	PlayerActiveCallback active = [this](bool isActive, Text reason) { texts(isActive ? "yes" : "no", reason); };
	ICommonRemoteAdapter::TimeCallback time = [this](Text payload, auto seconds, auto milliseconds) {
		texts(payload,
			  std::to_string(int64_t(seconds.value_or(-1))) + "," + std::to_string(int64_t(milliseconds.value_or(-1))));
	};
	ICommonRemoteAdapter::SettingsCallback settings = [this](const RemoteAppSettings &read) {
		texts(read.CurrentVersion, read.DataMap.at("channel"));
	};
	// The raw reply, if there is one, is added without a closing semicolon, so whatever is heard
	// next joins it directly.
	BackendErrorCallback error = [this](const GameBackendServiceException &failure) {
		heard +=
			std::string("ERROR ") + failure.what() + (failure.rawAsJSON.empty() ? ";" : " raw " + failure.rawAsJSON);
	};

private:
	std::shared_ptr<TestPlugin> m_log = std::make_shared<TestPlugin>();
};

PersistencyGBSModule &Store() {
	return *GameBackend::PersistencyModule();
}

CommonGBSModule &Common() {
	return *GameBackend::CommonModule();
}

std::string LogIn() {
	LocalSocialKit::LogIn("7001");
	return SocialKit::CurrentAccessToken()->TokenString;
}

std::string ErrorObject(const std::string &type) {
	return R"({"result":{"status":"error","type":")" + type + R"("}})";
}

std::string JournalFile() {
	return engine::Files::Read(engine::Files::Join(engine::Files::DataFolder(), "loopback.log")).value();
}

} // namespace

TEST(BackendSignIn, KeepsItsPlayerAndMapsThemUntilThatHasWorked) {
	std::string player = Live([] {
		// The mapping fails while the sign-in itself works, so signIns still gets its plus. The
		// second life therefore maps again, now with newUser False, and the third, after a mapping
		// that worked, does without it.
		Backend::FixError("mapUserWithTarnquill", "ERROR_BUSY");
		Device device;
		device.Settle();
		EXPECT_THAT(Backend::Names(), ElementsAre("ping", "sign-in", "mapUserWithTarnquill"));
		EXPECT_THAT(
			Backend::Requests("mapUserWithTarnquill").at(0).attributes,
			ElementsAre(Pair("newUser", "True"), Pair("tarnquillUserID", HwServices::GetUserService()->GetUserID())));
		EXPECT_EQ(device.signIns, "+");
		Tell(GameBackend::AuthenticationModule()->PlayerId());
	});
	Live([] {
		Device device;
		device.Settle();
		EXPECT_THAT(Backend::Requests("mapUserWithTarnquill").at(0).attributes, Contains(Pair("newUser", "False")));
	});

	// Each data folder is a device of its own, so one that has moved reports another id.
	std::string before = engine::Files::DataFolder(), moved = before + "-moved";
	ASSERT_EQ(std::rename(before.c_str(), moved.c_str()), 0);
	Live([&] {
		engine::Files::SetDataFolder(moved);
		Device device;
		device.Settle();
		EXPECT_THAT(Backend::Names(), ElementsAre("ping", "sign-in"));
		EXPECT_EQ(GameBackend::AuthenticationModule()->PlayerId(), player);
		std::string stored = HwServices::GetDB()->GetString(DB__DEVICE_ID), current = BackendClient::DeviceId();
		EXPECT_NE(stored, current);
		EXPECT_THAT(device.Logged(), HasSubstr("Stored device ID: " + stored.substr(0, 4) +
											   "... | current device ID: " + current.substr(0, 4) + "..."));
	});
	std::rename(moved.c_str(), before.c_str());
}

TEST(BackendSignIn, IsNotTriedAgainWithAWrongSecret) {
	Device device;
	LoopbackServer::SetSetting("game_backend.secret", "another");
	device.Settle();
	// Four times the 15 seconds after which a lost connection is tried again, yet a refused
	// sign-in is not repeated. The service still counts as available, since it did answer.
	device.Pass(60);
	Store().GetData("k", device.value, device.error);
	EXPECT_EQ(device.Heard(), "ERROR You must authenticate to the backend service first;");
	EXPECT_THAT(Backend::Names(), ElementsAre("ping", "sign-in"));
	EXPECT_EQ(device.signIns, "-");
	EXPECT_TRUE(device.service->IsAvailable());
}

TEST(BackendSignIn, NeedsNothingButAToken) {
	Live([] {
		Backend::FixAnswer("sign-in", R"({"authToken":"t"})");
		Backend::FixData("mapUserWithTarnquill", "{}");
		Device device;
		device.Settle();
		EXPECT_EQ(device.signIns, "+");
		EXPECT_THAT(Backend::Requests("mapUserWithTarnquill").at(0).attributes, Contains(Pair("newUser", "True")));
	});
	// An answer with no token, one whose token breaks the line and so could not stand in a header,
	// and one that is not an object: each leaves the device neither signed in nor available.
	for (const char *answer : {R"({"userId":"u"})", R"({"authToken":"t\r\nX-Evil: 1"})", "[]"})
		Live([&] {
			Backend::FixAnswer("sign-in", answer);
			Device device;
			device.Settle();
			EXPECT_FALSE(device.service->IsAuthenticated() || device.service->IsAvailable()) << answer;
		});
}

TEST(BackendConnection, IsGivenUpAndFoundAgain) {
	for (std::string mode : {"offline", "slow", "error", "broken", "[1]"})
		Live([&] {
			SCOPED_TRACE(mode);
			LoopbackServer::SetMode(Backend::SERVICE, mode);
			Device device;
			// Lets the connection fail. In the other modes that has happened once the requests
			// have settled. A slow one is given up after 30 seconds, counted from when the request
			// has reached the service: after 29 nothing has been heard, and the thirtieth brings
			// the failure.
			auto fail = [&](size_t requests) {
				if (mode != "slow")
					return device.Settle();
				StepUntil([&] { return Backend::Names().size() == requests; }, 0);
				device.Pass(29);
				EXPECT_EQ(device.heard, "");
				EXPECT_THAT(device.signIns, Not(EndsWith("-")));
				device.Pass(1);
			};
			// The next attempt comes 15 seconds after the failure, so for 14 of them the service
			// works again without being noticed.
			auto comeBack = [&] {
				LoopbackServer::SetMode(Backend::SERVICE, "");
				device.Pass(14);
				device.Settle();
				EXPECT_FALSE(device.service->IsAvailable());
				device.Pass(1);
				device.Settle();
				EXPECT_TRUE(device.service->IsAuthenticated());
			};
			fail(1);
			EXPECT_EQ(device.signIns, "-");
			comeBack();

			LoopbackServer::SetMode(Backend::SERVICE, mode);
			// Leaves just the requests of the second outage in the journal. The mapping is not
			// among them, as the first return has already done it.
			LoopbackServer::ClearJournal();
			Store().SetData("k", "v", device.done, device.error);
			EXPECT_EQ(device.heard, "");
			fail(1);
			std::string lost = ErrorObject("ERROR_NO_CONNECTION");
			EXPECT_EQ(device.heard, "ERROR Could not set game data for k. Error details: " + lost + " raw " + lost);
			EXPECT_FALSE(device.service->IsAuthenticated());
			comeBack();
			EXPECT_EQ(device.signIns, "-+-+");
			EXPECT_THAT(Backend::Names(), ElementsAre("setGameData", "ping", "sign-in"));
		});
}

TEST(BackendConnection, PingsOnWhileAPingIsSilentAndIsNotEndedByIt) {
	// The first ping loses its answer, which gives the minus. The second, 15 seconds later, is
	// held; the third, after 15 more, is answered and gives the plus. The last 60 seconds run past
	// the 30 that a silent request is given, and the end of the second ping does not take the new
	// connection down. No fourth ping follows once the device is signed in.
	Backend::LoseAnswer("ping");
	Backend::HoldAnswer("ping");
	Device device;
	device.Settle();
	device.Pass(15);
	StepUntil([] { return LoopbackServer::HeldAnswers() == 1; }, 0);
	device.Pass(15);
	device.Settle();
	device.Pass(60);
	device.Settle();
	EXPECT_EQ(device.signIns, "-+");
	EXPECT_THAT(Backend::Requests("ping"), SizeIs(3));
}

TEST(BackendConnection, ALostAnswerFailsAllThatIsUnderWayOnce) {
	Device device;
	device.Settle();
	Backend::HoldAnswer("getGameData");
	Backend::LoseAnswer("setGameData");
	Store().GetData("k", device.value, [&](auto &) { device.text("get"); });
	StepUntil([] { return LoopbackServer::HeldAnswers() == 1; }, 0);
	Store().SetData("k", "v", device.done, [&](auto &) { device.text("set"); });
	// The write whose answer was lost fails first and takes the waiting read with it, for a single
	// minus in signIns. Failure here means that the answer is missing, not that nothing happened:
	// the value is stored.
	EXPECT_EQ(device.Heard(), "set;get;");
	EXPECT_EQ(Backend::Stored("", "k"), "v");
	// The answer to the read comes after its caller has been told of the failure, and must not
	// call anything a second time.
	LoopbackServer::ReleaseAnswers();
	EXPECT_EQ(device.Heard(), "");
	EXPECT_EQ(device.signIns, "+-");
}

TEST(BackendModules, EachOperationComesBackFilled) {
	Device device;
	device.Settle();
	// The answer gives the time that Device has set, 1800000000 in seconds and a thousand times
	// that in milliseconds. The p passed in comes back as the first argument.
	Common().GetCurrentServerUTC("p", device.time, device.error);
	EXPECT_EQ(device.Heard(), "p=1800000000,1800000000000;");
	Common().GetApplicationSettings("brightmarrowa", device.settings, device.error);
	EXPECT_EQ(device.Heard(), "1.0.0=local;");
	Common().GetClientIP("q", device.texts, device.error);
	EXPECT_EQ(device.Heard(), "q=127.0.0.1;");
	GameBackend::AuthenticationModule()->IsPlayerActive(device.active, device.error);
	EXPECT_EQ(device.Heard(), "yes=;");
	GameBackend::PushNotificationModule()->RegisterClient("push", device.text, device.error);
	EXPECT_THAT(device.Heard(), MatchesRegex("[-0-9a-f]{36};"));
	BackendClient::LogEventRequest("fixDeviceMappings").Send([&](auto &reply) { device.text(reply.JSONString()); });
	EXPECT_THAT(device.Heard(), HasSubstr(R"("status":"ok","type":"WARNING_MAPPING_NOT_REQUIRED")"));
}

TEST(BackendModules, KeepDataUnderKeysAndNamespaces) {
	for (const char *adapter : {ADAPTER__GAMESPARKS, ADAPTER__MOCK})
		Live([&] {
			Device device(adapter);
			device.Settle();
			// Settles before it asks, so that the write before it has ended; the done of that
			// write therefore stands in front of the value read.
			auto read = [&](Text key) {
				device.Settle();
				Store().GetData(key, device.value, device.error);
				return device.Heard();
			};
			Store().SetNamespace("ns");
			Store().SetData("k", R"({"a":"1","b":"2"})", device.done, device.error);
			EXPECT_EQ(read("k"), R"(done;k={"a":"1","b":"2"};)");
			Store().SetDataPartially("k", R"({"b":"3"})", device.done, device.error);
			// The mock puts the part in place of the whole, while the service merges it: a stays
			// and b becomes 3. The comparison is one of pointers, which works because the loop
			// takes the very same constant.
			EXPECT_EQ(read("k"), adapter == ADAPTER__MOCK ? R"(done;k={"b":"3"};)" : R"(done;k={"a":"1","b":"3"};)");
			Store().ClearData("k", device.done, device.error);
			EXPECT_EQ(read("k"), "done;k=none;");

			// The form with one more argument joins namespace and key with an underscore: written
			// as k, the value is found by the plain read under ns_k. The shorter form above has
			// used k as it stands, in spite of SetNamespace.
			Store().SetData("k", "龙", "", device.done, device.error);
			EXPECT_EQ(read("ns_k"), "done;ns_k=龙;");
			Store().ClearData("k", "", device.done, device.error);
			EXPECT_EQ(read("ns_k"), "done;ns_k=none;");
			Store().SetDataPartially("k", R"({"c":"4"})", "other", device.done, device.error);
			device.Settle();
			Store().GetData(
				"k", "other", [&](Text space, Text key, Stored value) { device.value(space + " " + key, value); },
				device.error);
			EXPECT_EQ(device.Heard(), R"(done;other k={"c":"4"};)");
		});
}

TEST(BackendModules, TellOfRepliesThatAreErrorsOrLackSomething) {
	Device device;
	device.Settle();
	const std::string details = ". Error details: " + ErrorObject("NO") + " raw " + ErrorObject("NO");
	const std::string unread = "ERROR Could not read response of ";
	// Each case is tried first with an error reply, which has to give its exact failure text, then
	// with the data in odd. A missing field can have a default, as no for isActive or -1 for the
	// milliseconds; one of the wrong type makes the reply unreadable.
	const struct {
		const char *event;
		std::function<void()> ask;
		std::string failure;
		// Data that the reply may hold, and how what the caller hears then begins.
		std::map<std::string, std::string> odd;
	} cases[] = {
		{"isPlayerActive",
		 [&] { GameBackend::AuthenticationModule()->IsPlayerActive(device.active, device.error); },
		 "Failed to tell whether the player is active or not due to an error from the backend",
		 {{R"({"reason":"gone"})", "no=gone;"}, {"null", unread}, {R"({"isActive":"yes"})", unread}}},
		{"getGameData",
		 [&] { Store().GetData("k", device.value, device.error); },
		 "Could not get game data for k",
		 {{"[]", unread + "GetData"}, {R"({"k":5})", unread + "GetData"}}},
		{"setGameDataPartially",
		 [&] { Store().SetDataPartially("k", "{}", device.done, device.error); },
		 "Could not set game data for k",
		 {{"null", "done;"}}},
		{"syncDataWithFacebookAuth",
		 [&] { Store().SyncDataWithFacebookAuth("secret", device.data, device.error); },
		 "Could not sync game data",
		 {{"7", "done;"}, {R"({"a":{"b":1}})", R"(a={"b":1};done;)"}}},
		{"getCurrentServerUTC",
		 [&] { Common().GetCurrentServerUTC("p", device.time, device.error); },
		 R"(Error received from GameSparks event "getCurrentServerUTC")",
		 {{R"({"serverUTCAsS":5})", "=5,-1;"}, {R"({"serverUTCAsS":"5"})", unread}}},
		{"commonGetApplicationSettings",
		 [&] { Common().GetApplicationSettings("a", device.settings, device.error); },
		 R"(Error received from GameSparks event "commonGetApplicationSettings")",
		 {{"{}", unread}, {R"({"settings":3})", unread}}},
		{"getClientIP",
		 [&] { Common().GetClientIP("p", device.texts, device.error); },
		 R"(Error received from GameSparks event "getClientIP")",
		 {{"{}", unread}}},
		{"pushNotificationsRegisterClient",
		 [&] { GameBackend::PushNotificationModule()->RegisterClient("p", device.text, device.error); },
		 "Could not register the client for push notifications",
		 {{"{}", unread + "RegisterClient"}}},
	};
	Complaints complaints;
	for (const auto &[event, ask, failure, odd] : cases) {
		Backend::FixError(event, "NO");
		ask();
		EXPECT_EQ(device.Heard(), "ERROR " + failure + details);
		// Exactly one complaint for each error reply. Unreadable data adds none, or the next case
		// would find it here.
		EXPECT_THAT(complaints.Take(), ElementsAre(std::string("[GameBackend] ") + event + " brought nothing: NO"));
		for (const auto &[data, heard] : odd) {
			Backend::FixData(event, data);
			ask();
			EXPECT_THAT(device.Heard(), StartsWith(heard)) << event << data;
		}
	}
	// Neither an error reply nor odd data is taken for a lost connection, so no sign-in has failed
	// or been repeated.
	EXPECT_EQ(device.signIns, "+");
}

TEST(BackendModules, SendNothingWithTheMocks) {
	for (const char *adapter : {ADAPTER__MOCK, "Other", static_cast<const char *>(nullptr)})
		Live([&] {
			Device device(adapter);
			Store().SetData("k", "v", device.done, device.error);
			Store().SyncDataWithFacebookAuth("t", device.data, device.error);
			GameBackend::AuthenticationModule()->IsPlayerActive(device.active, device.error);
			GameBackend::PushNotificationModule()->RegisterClient("p", device.text, device.error);
			EXPECT_THROW(Common().GetCurrentServerUTC("p", device.time, device.error), engine::Exception);
			// Read without settling, so the mocks have to call back within the calls. The sync
			// hands out the k=v that SetData has just put in.
			EXPECT_EQ(device.heard, "done;k=v;done;yes=;MockRegistrationIdFromClient;");
			EXPECT_EQ(GameBackend::AuthenticationModule()->PlayerId(), "mockPlayerId");
			// An unknown adapter still gives mocks to the modules, but the service cannot tell
			// whether it is available and throws. With no adapter at all it counts as available.
			if (adapter && adapter != ADAPTER__MOCK)
				EXPECT_THROW(device.service->IsAvailable(), GameBackendServiceException);
			else
				EXPECT_TRUE(device.service->IsAvailable());
			device.Pass(20);
			device.Settle();
			EXPECT_THAT(Backend::Names(), IsEmpty());
		});
}

TEST(BackendModules, ComeAndGo) {
	Device device;
	IGameBackendService &service = *device.service;
	std::shared_ptr<CommonGBSModule> first = GameBackend::CommonModule();
	// Adding a kind that is there already keeps the old module. A type that is no module, or an
	// empty one, is passed over without an exception.
	service.AddModule<CommonGBSModule>();
	service.AddModule<std::string>();
	service.AddModule(BackendModuleType());
	EXPECT_EQ(service.GetModule<CommonGBSModule>(), first);
	service.RemoveModule<CommonGBSModule>();
	EXPECT_EQ(service.GetModule<CommonGBSModule>(), nullptr);
	service.AddModule<CommonGBSModule>();
	// first still owns the removed module, so the new one cannot have been given its address.
	EXPECT_NE(service.GetModule<CommonGBSModule>(), first);

	// A reply that is under way finds its module gone.
	device.Settle();
	Store().GetData("k", device.value, [&](auto &) { device.text("failed"); });
	service.Destroy();
	// Destroy reaches the modules that the service still has. The one removed earlier stays as it
	// was, so a removal alone does not end a module.
	EXPECT_EQ(first->Status(), EnumModuleStatus::STARTED);
	EXPECT_EQ(Store().Status(), EnumModuleStatus::DESTROYED);
	// After Destroy the modules can still be called, and they tell the error callback that their
	// adapter is gone.
	Store().GetData("k", device.value, device.error);
	GameBackend::AuthenticationModule()->Authenticate(device.done, device.error);
	EXPECT_THAT(device.Heard(), StartsWith("ERROR Persistency module adapter is not set.;"
										   "ERROR Authentication adapter is not set. Try again later.;"));
	device.Pass(20);
	EXPECT_EQ(device.signIns, "+");
}

TEST(BackendSecrets, ReachNeitherLogNorJournalFile) {
	Device device;
	device.Settle();
	std::string token = LogIn(), pushToken = device.push->GetToken();
	Store().SyncDataWithFacebookAuth(token, device.data, device.error);
	device.Settle();
	Store().SetData("save_data", R"({"file":"abcdef","save_metadata":"{}"})", device.done, device.error);
	device.Settle();
	Complaints complaints;
	// Puts the token into the reply of the service itself, where it has to come out as ***.
	Backend::FixError("syncDataWithFacebookAuth", "no such " + token);
	Store().SyncDataWithFacebookAuth(token, device.data, device.error);

	std::string written = device.Heard() + device.Logged() + JournalFile() + complaints.Take().at(0);
	// The last 20 characters are compared, so that a word in front of the session in the header
	// cannot keep it from being found. The header must be at least that long.
	std::string session = LoopbackServer::Journal().back().Header("Authorization");
	for (const std::string &secret : {token, pushToken, session.substr(session.size() - 20), std::string("abcdef"),
									  BackendClient::DeviceId().substr(0, 12), Deployment::Get().game_backend.secret})
		EXPECT_THAT(written, Not(HasSubstr(secret)));
	// These two show that the write and the failed sync did reach the text that was searched, so
	// the absences above mean something. The value of save_data is 38 bytes long and is replaced
	// by that length.
	EXPECT_THAT(written, HasSubstr(R"x("dataValue":"(38 bytes)")x"));
	EXPECT_THAT(written, HasSubstr("no such ***"));
}

TEST(PushToken, TwoBeforeTheSignInMakeOneRegistration) {
	Device device;
	// Neither token is sent before the sign-in, and the newer replaces the older: one request goes
	// out, with second.
	LocalPush::RefreshToken("first");
	LocalPush::RefreshToken("second");
	EXPECT_FALSE(device.push->IsRegistered());
	device.Settle();
	EXPECT_EQ(device.push->GetToken(), "second");
	device.Settle();
	auto sent = Backend::Requests("pushNotificationsRegisterClient");
	ASSERT_THAT(sent, SizeIs(1));
	EXPECT_THAT(sent[0].attributes, IsSupersetOf({Pair("pushID", "second"), Pair("clientPlatform", "android")}));
	EXPECT_TRUE(device.push->IsRegistered());

	// A second start leaves the one listener, and the end takes it away.
	device.push->Start();
	device.push->Destroy();
	device.Pass(1);
	EXPECT_FALSE(engine::Scenes::Find("FirebaseInstanceIDService"));
}

TEST(PushToken, ARegistrationThatFailedWaitsForAnotherToken) {
	Errors errors;
	// The first ping gets no answer, so the start has no connection. When it is back after 15
	// seconds, the token held since the start is not sent; registering waits for a different one.
	Backend::LoseAnswer("ping");
	Backend::FixError("pushNotificationsRegisterClient", "NO");
	Device device;
	std::string own = device.push->GetToken();
	EXPECT_THAT(own, Not(IsEmpty()));
	device.Settle();
	device.Pass(15);
	device.Settle();
	EXPECT_EQ(device.push->GetToken(), own);
	EXPECT_THAT(Backend::Requests("pushNotificationsRegisterClient"), IsEmpty());

	for (bool isAccepted : {false, true}) {
		LocalPush::SetToken(isAccepted ? "third" : "second");
		// Called for its effect: this question makes the service notice the other token and
		// register it. The first turn meets the fixed error, the second is accepted.
		device.push->GetToken();
		device.Settle();
		EXPECT_EQ(device.push->IsRegistered(), isAccepted);
	}
	EXPECT_THAT(errors.Take(), ElementsAre(HasSubstr("[PushService] Error while registering device")));

	for (int state : {0, 1, 2, 3, 9, 16, 18}) {
		LocalPush::SetServicesState(state);
		EXPECT_EQ(device.push->IsAvailable(), state == 0 || state == 2 || state == 18) << state;
	}
	LocalPush::SetBroken(true);
	EXPECT_FALSE(device.push->IsAvailable());
	EXPECT_EQ(device.push->GetToken(), "third");
}
