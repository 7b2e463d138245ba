// The makers' client on a small stage: its records, its two files, and all that can go wrong with either.

#include "support/LogListener.h"

#include "analytics/AdjustAdapter.h"
#include "analytics/AnalyticsService.h"
#include "analytics/MockAnalyticsAdapter.h"
#include "analytics/VeskAnalyticsAdapter.h"
#include "analytics/client/ClientFiles.h"
#include "analytics/client/DictionaryFile.h"
#include "analytics/client/Zv.h"
#include "app/start/ContextInitializer.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/files/Files.h"
#include "engine/text/Strings.h"
#include "framework/Context.h"
#include "framework/HwServices.h"
#include "framework/HwUtils.h"
#include "framework/ServiceLocator.h"
#include "framework/store/IPersistencyService.h"
#include "framework/store/PersistencyService.h"
#include "framework/store/PlayerPrefsAdapter.h"
#include "framework/user/UserService.h"
#include "platform/Deployment.h"
#include "platform/local/LocalAttribution.h"
#include "platform/local/LocalService.h"
#include "platform/local/LoopbackServer.h"
#include "support/FullDisk.h"
#include "support/Lives.h"
#include "support/StepUntil.h"
#include "support/services/Arrivals.h"

#include <gmock/gmock.h>

#include <csignal>
#include <random>
#include <set>

#include <sys/wait.h>

using engine::Engine::Pause;
using engine::Engine::Quit;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using Zv::ClientFiles::PathOf;
namespace Files = engine::Files;

namespace {

// The buffer holds records, one encrypted line each, until they are delivered. The store holds
// what the client remembers between starts, with a signature in a file beside it.
const std::string BUFFER = "vesk_analytics_buffer", STORE = "vesk_analytics_store";

// The clerk stands in for the makers where a test needs an odd answer, or a list that outlasts a kill.
LocalService::Reply Note(LocalService::Call &call) {
	// Writes one record per line to a file, not to memory, so that the list outlives the process.
	// The settings are read at each call, so a test can change the answer between two records.
	Files::Append(call.Setting("clerk.list"), call.body + "\n");
	return LocalService::Reply::Bytes(call.Setting("clerk.answer"), "text/plain");
}
const LocalService::Entry CLERK({.name = "clerk", .routes = {{"POST", "/", Note}}});

// Called before the client starts, so that it finds the clerk's address in the settings from its
// first record on.
void PostToClerk(const char *answer) {
	LoopbackServer::SetSetting("clerk.list", PathOf("list"));
	LoopbackServer::SetSetting("clerk.answer", answer);
	Files::Write(PathOf("settings"), R"({"analytics":{"address":")" + LoopbackServer::Address("clerk") + "\"}}");
	Deployment::Load(PathOf("settings"));
}

// The clock stands still, at so many seconds after the first start.
void SetClock(int64_t seconds) {
	// Short takes the same 1,800,000,000 off again, so its texts show the seconds given here.
	engine::Clock::SetUtcTicks(TimeUtils::FromEpochSeconds(1'800'000'000 + seconds).Ticks());
}

// All that the client reads at its start has to be in place when Boot is called: the clock, the
// offset and the context with its buffer type. The offset of eight hours is what the installation
// record shows as 08:00:00.
void Prepare(BufferType type, int64_t seconds) {
	engine::Engine::Start({.picture = false, .window = false, .sound = false});
	SetClock(seconds);
	engine::Clock::SetLocalOffsetMinutes(8 * 60);
	ContextBuilder().BeginContext("AnalyticsService").PutData("BufferType", type);
	ContextInitializer::Initialize();
}

// The service has the makers' adapter alone, so it gets ready.
AnalyticsService &Boot() {
	// The reference that is returned stays valid because the service locator keeps the service
	// after this pointer is gone.
	auto service = std::make_shared<AnalyticsService>(
		std::vector<std::shared_ptr<IAnalyticsAdapter>>{std::make_shared<VeskAnalyticsAdapter>()});
	ServiceBatch batch;
	batch
		.Add<IPersistencyService>(std::make_shared<PersistencyService>(
			std::vector<std::shared_ptr<IDataStoreAdapter>>{std::make_shared<PlayerPrefsAdapter>()}))
		.Add<IUserService>(std::make_shared<UserService>())
		.Add<IAnalyticsService>(service);
	ServiceLocator::Instance().LoadServices(batch);
	return *service;
}

void Deliver() {
	// Frames of zero seconds let requests go on without game time passing.
	StepUntil([] { return !Zv::HasPendingEvents(); }, 0);
}

// Writes each record as its type, its session and the second in which it was made.
std::vector<std::string> Short(const std::vector<std::string> &records) {
	// For example, "l2@1000" is a record of type l from session 2, made 1000 s after the first
	// start. The session's index must be the first of its pairs.
	std::vector<std::string> texts;
	for (const std::string &json : records) {
		Zv::Event record = Zv::Event::FromJson(json);
		texts.push_back(record.typeCode + record.session.at(0).second + "@" +
						std::to_string(record.time - 1'800'000'000));
	}
	return texts;
}

// Reads the file itself, with the client's own cipher, and so shows what a later start would find.
// Reading ends at the first line that gives nothing.
std::vector<std::string> Buffered() {
	std::vector<std::string> records;
	EncryptedLocalReader reader(PathOf(BUFFER), Zv::ClientFiles::Cipher());
	while (std::optional<std::string> line = reader.ReadLine())
		records.push_back(*line);
	return records;
}

std::vector<std::string> Lines(const std::string &text) {
	std::vector<std::string> lines;
	for (std::string_view line : engine::Split(text, '\n'))
		if (!line.empty())
			lines.emplace_back(line);
	return lines;
}

// Everything happens in lives, for the client lasts as long as its process.
class Client : public testing::TestWithParam<BufferType> {
protected:
	static AnalyticsService &Start(int64_t seconds, const char *mode = "") {
		Prepare(GetParam(), seconds);
		// The mode has to be set before Boot, since the client begins to send as soon as it
		// starts.
		LoopbackServer::SetMode("analytics", mode);
		return Boot();
	}
	// Waits until the server has seen a request, so the records have been tried at least once,
	// then quits and leaves them in the file.
	static void StartAndQuitOffline(int64_t seconds) {
		Live([seconds] {
			Start(seconds, "offline");
			StepUntil([] { return !ArrivedAt("analytics").empty(); }, 0);
			Quit();
		});
	}
};
INSTANTIATE_TEST_SUITE_P(, Client, testing::Values(BufferType::ASYNC, BufferType::SYNC),
						 [](const auto &info) { return info.param == BufferType::SYNC ? "SYNC" : "ASYNC"; });

} // namespace

TEST_P(Client, TellsOfTheInstallationOnceAndOfEachSession) {
	Live([] {
		Start(0);
		Deliver();
		std::string user = HwServices::GetUserService()->GetUserID();
		// Braces are special characters in a regular expression, hence the backslashes. The user's
		// id is put in as it is.
		std::string head = R"(\{"t":1800000000,"u":")" + user + R"(","a":"[^"]+","e":")";
		EXPECT_THAT(
			ArrivedAt("analytics"),
			ElementsAre(
				testing::MatchesRegex(head +
									  R"(i","s":\{"i":"1","st":"0"\},"d":\{"idfa_gaid":"","device":".+","os":".+",)"
									  R"("app_version":"9.9.9","tz":"08:00:00"\},"p":null\})"),
				testing::MatchesRegex(
					head +
					R"(l","s":\{"i":"1","st":"0"\},"d":\{"app_version":"9.9.9","sdk_version":"2.0.1"\},"p":null\})")));
		for (const LoopbackServer::Request &request : LoopbackServer::Journal())
			EXPECT_EQ(request.Header("Content-Type"), "application/x-www-form-urlencoded");
		// The server's log may name the fields of a record but not the user.
		EXPECT_THAT(Files::Read(PathOf("loopback.log")).value(),
					testing::AllOf(HasSubstr("sdk_version"), Not(HasSubstr(user))));

		ForgetArrivals();
		// The first pause lasts 299 s and keeps the session; the second runs from 299 to 599,
		// which is 300 s, and starts session 2. The limit itself thus counts as too long.
		for (int64_t back : {299, 599}) {
			Pause(true);
			SetClock(back);
			Pause(false);
		}
		Deliver();
		EXPECT_THAT(Short(ArrivedAt("analytics")), ElementsAre("l2@599"));
		// A quit during a pause doesn't lengthen the session.
		Pause(true);
		SetClock(630);
		Quit();
		// The session ended when the pause began, at 599, and not at the quit at 630.
		EXPECT_EQ(Zv::DictionaryFile(STORE).GetLong("lastSessionEndTime", 0), 1'800'000'599);
	});
	Live([] {
		// Only 690 - 599 = 91 s have passed, less than the 300 that start a new session, so the
		// new process still reports session 2, with 91 as its st.
		Start(690);
		Deliver();
		EXPECT_THAT(ArrivedAt("analytics"), ElementsAre(HasSubstr(R"("e":"l","s":{"i":"2","st":"91"})")));
	});
}

TEST_P(Client, KeepsWhatItCannotSendAndSendsItOldestFirst) {
	// The starts lie 1000 s apart, so each is a session of its own; only the first one also makes
	// an installation record.
	for (int64_t seconds : {0, 1000, 2000})
		StartAndQuitOffline(seconds);
	Live([] {
		EXPECT_THAT(Short(Buffered()), ElementsAre("i1@0", "l1@0", "l2@1000", "l3@2000"));
		Start(3000);
		Deliver();
		EXPECT_THAT(Short(ArrivedAt("analytics")), ElementsAre("i1@0", "l1@0", "l2@1000", "l3@2000", "l4@3000"));
		// A record leaves the file once it is delivered, so nothing may be left over for the next
		// start to send twice.
		EXPECT_EQ(Files::Size(PathOf(BUFFER)), 0u);
	});
}

TEST_P(Client, PostsEachOfAStreamOfRecordsOnce) {
	Live([] {
		Start(0);
		for (int i = 1; i <= 60; i++) {
			Zv::TrackRevenue(i, {});
			// Between zero and three frames pass after each record, so new ones arrive at
			// different stages of a request that is under way.
			for (int frames = i % 4; frames > 0; frames--) {
				engine::Web::Poll(1);
				engine::Engine::Step(0);
			}
		}
		Deliver();
		std::vector<std::string> records = ArrivedAt("analytics");
		// The 60 revenues follow the records of the installation and the session, hence 62 in all
		// and the shift of the index by one below.
		ASSERT_EQ(records.size(), 62u);
		for (size_t i = 1; i <= 60; i++)
			EXPECT_THAT(records[i + 1], HasSubstr(R"("amount":")" + std::to_string(i) + '"'));
	});
}

TEST_P(Client, TakesNothingButOkForAnAnswer) {
	Live([] {
		// An exact "ok" clears the two records of the start, so the cases below have the file to
		// themselves.
		PostToClerk("ok");
		Start(0);
		Deliver();
		FrameworkLog log;
		struct Case {
			const char *mode, *answer, *code;
		};
		int amount = 0;
		// Status 200 isn't enough: capitals or a line break after the word make the answer a
		// failure too.
		for (Case c : {Case{"error", "", "500"}, {"broken", "", "200"}, {"", "OK", "200"}, {"", "ok\n", "200"}}) {
			SCOPED_TRACE(std::string(c.mode) + c.answer);
			ForgetArrivals();
			LoopbackServer::SetMode("clerk", c.mode);
			LoopbackServer::SetSetting("clerk.answer", c.answer);
			// A new record sets off one more attempt, but the oldest goes first, so amount 1 is
			// what arrives in all four rounds.
			Zv::TrackRevenue(++amount, {});
			std::string warning;
			StepUntil(
				[&] {
					for (const std::string &line : log.Take())
						if (line.starts_with("[Zv, HTTP] There was an error sending event"))
							warning = line;
					return !warning.empty();
				},
				0);
			EXPECT_THAT(warning, testing::EndsWith(std::string(" Code: ") + c.code));
			// Fifty more frames would bring any second attempt to light.
			engine::Engine::Steps(50, 0);
			// The first record was built online, and says otherwise since it has failed.
			EXPECT_THAT(ArrivedAt("clerk"),
						testing::AllOf(Not(IsEmpty()), testing::Each(testing::AllOf(
														   HasSubstr(R"("amount":"1")"),
														   HasSubstr(amount == 1 ? R"("o":"1")" : R"("o":"0")")))));
			EXPECT_EQ(ArrivedAt("clerk").size(), 1u) << "nothing is tried again";
		}
		// No record was confirmed, so all four still stand in the file.
		EXPECT_EQ(Buffered().size(), 4u);
	});
}

TEST_P(Client, QuitsWithoutAnAnswerAndLeavesEveryRecordInTheFile) {
	Live([] {
		Start(0, "slow");
		// The server has the first record but hasn't answered when the game quits.
		StepUntil([] { return !LoopbackServer::Journal().empty(); }, 0);
		Zv::TrackEvent("late", {});
		Quit();
		// A record is taken out only when its answer has come, so the one under way stays, and the
		// one tracked just before the quit is written as well.
		EXPECT_THAT(Short(Buffered()), ElementsAre("i1@0", "l1@0", "c1@0"));
	});
	// No frame runs, so the first SEND still waits, with tasks behind it.
	Live([] {
		Start(1000);
		Zv::TrackEvent("late", {});
		Quit();
		// The records of the earlier life keep their place before the new ones.
		EXPECT_THAT(Short(Buffered()), ElementsAre("i1@0", "l1@0", "c1@0", "l2@1000", "c2@1000"));
	});
}

TEST_P(Client, SendsWhatStandsBeforeADamagedLineAndStartsAnewFromAnEditedStore) {
	StartAndQuitOffline(0);
	std::vector<std::string> lines = Lines(Files::Read(PathOf(BUFFER)).value());
	// The file now has a whole line, one that lacks its first four characters and can't be read,
	// and a good copy of the second line.
	Files::Write(PathOf(BUFFER), lines.at(0) + "\n" + lines.at(1).substr(4) + "\n" + lines.at(1) + "\n");
	Live([] {
		FrameworkLog log;
		Start(1000);
		Deliver();
		EXPECT_THAT(log.Take(), Contains(testing::StartsWith("Failed to load from buffer: ")));
		// Reading stops at the damaged line, so the good copy behind it is lost too; the new
		// session's record follows the one that could be read.
		EXPECT_THAT(Short(ArrivedAt("analytics")), ElementsAre("i1@0", "l2@1000"));
		Quit();
		// The text is encrypted correctly, but the signature beside it still belongs to the old
		// contents. It is written after the quit, so that the client doesn't write over it.
		EncryptedLocalWriter(PathOf(STORE), Zv::ClientFiles::Cipher()).WriteLine(R"({"installSent":"True"})");
	});
	Live([] {
		FrameworkLog log;
		Start(2000);
		Deliver();
		EXPECT_THAT(log.Take(), Not(Contains(HasSubstr("Successfully restored"))));
		// The edited store is refused as a whole, even its claim that the installation was sent,
		// so the client counts from session 1 again.
		EXPECT_THAT(Short(ArrivedAt("analytics")), ElementsAre("i1@2000", "l1@2000"));
		Quit();
	});
	Live([] {
		// Under another key the old files can't be read, which has the same effect as an edited
		// store.
		Files::Write(PathOf("settings"), R"({"analytics":{"key":"00112233445566778899aabbccddeeff"}})");
		Deployment::Load(PathOf("settings"));
		Start(3000);
		Deliver();
		EXPECT_THAT(Short(ArrivedAt("analytics")), ElementsAre("i1@3000", "l1@3000"));
	});
}

TEST_P(Client, SendsFromMemoryWhileTheDiskIsFull) {
	StartAndQuitOffline(0);
	Live([] {
		auto files = [] { return std::vector{Files::Read(PathOf(BUFFER)), Files::Read(PathOf(STORE))}; };
		// Taken before the start, so that the files can be compared byte for byte while the disk
		// is full.
		auto before = files();
		Prepare(GetParam(), 1000);
		OnAFullDisk([&] {
			Boot();
			StepUntil([] { return !LoopbackServer::Journal().empty(); }, 0);
			// The new session's record exists in memory alone by now; a failed write must not have
			// harmed the old files.
			EXPECT_EQ(files(), before);
			Deliver();
		});
		EXPECT_THAT(Short(ArrivedAt("analytics")), ElementsAre("i1@0", "l1@0", "l2@1000"));
		// Attempts to write that failed must not leave half-made files behind.
		EXPECT_THAT(Files::List(Files::DataFolder()), Not(Contains(testing::EndsWith(".tmp"))));
	});
}

TEST_P(Client, LosesNothingOfItsFilesToAKill) {
	constexpr int KILLS = 10;
	StartAndQuitOffline(0);
	// A fixed seed gives the same lifetimes in each run of the test.
	std::mt19937 chance(18);
	std::set<std::string> wereInTheFile;
	int64_t lastIndex = 1;
	for (int64_t life = 1; life <= KILLS; life++) {
		// A single shot after 1,000 to 30,000,999 ns, so at most about 30 ms; the empty first part
		// means that it doesn't repeat.
		itimerspec lifetime = {{}, {0, 1000 + long(chance() % 30'000'000)}};
		// A plain fork and not Live, because this child never ends by itself: it loops until the
		// signal kills it.
		pid_t child = fork();
		if (child == 0) {
			PostToClerk("ok");
			Prepare(GetParam(), 0);
			sigevent end = {.sigev_signo = SIGKILL, .sigev_notify = SIGEV_SIGNAL};
			timer_t timer;
			// A child doesn't inherit its parent's timers, so it makes its own. It is set only
			// after Prepare, so the kill falls into the client's start or the rounds after it.
			timer_create(CLOCK_MONOTONIC, &end, &timer);
			timer_settime(timer, 0, &lifetime, nullptr);
			SetClock(life * 10'000'000);
			Boot();
			// Each round is a pause of 300 s, just long enough for a new session, so both files
			// are being written nearly all the time.
			for (int64_t round = 1;; round++) {
				for (int frame = 0; frame < 3; frame++) {
					engine::Web::Poll(1);
					engine::Engine::Step(0);
				}
				Pause(true);
				SetClock(life * 10'000'000 + round * 300);
				Pause(false);
			}
		}
		// The files may be read only when the child is gone.
		waitpid(child, nullptr, 0);
		// The first line told is the index of the last session, and the rest are the records in
		// the buffer.
		std::vector<std::string> found = Lines(Live([] {
			Zv::DictionaryFile store(STORE);
			EXPECT_TRUE(store.GetBool("installSent", false));
			Tell(store.GetString("lastSessionIndex", "0") + "\n" + engine::Join(Buffered(), "\n"));
		}));
		// The exchange hands out the index of the life before and keeps the new one: it may stay
		// the same but must not fall, as it would if the store had been lost.
		EXPECT_LE(std::exchange(lastIndex, std::stoll(found.at(0))), std::stoll(found.at(0)));
		wereInTheFile.insert(found.begin() + 1, found.end());
	}
	// The last life isn't killed, so it can deliver all that the others have left.
	Live([] {
		PostToClerk("ok");
		Start(-1);
		Deliver();
	});
	std::vector<std::string> arrived = Lines(Files::Read(PathOf("list")).value());
	std::set<std::string> different(arrived.begin(), arrived.end());
	// Each record that stood in the file after some kill must have arrived in the end.
	EXPECT_TRUE(std::ranges::includes(different, wereInTheFile));
	// A kill between the answer and the record's removal from the file makes that record go out
	// again, so one copy too many is allowed for each kill.
	EXPECT_LE(arrived.size(), different.size() + KILLS);
}

TEST_P(Client, LeavesNoFileOnceItsDataAreDestroyed) {
	Live([] {
		AnalyticsService &service = Start(0);
		// The data are destroyed while a request is under way, so its answer must not bring
		// anything back either.
		StepUntil([] { return engine::Web::Running() > 0; }, 0);
		// A half-made file from an earlier write has to go with the others.
		Files::Write(PathOf(STORE + ".signature.tmp"), "left by a kill");
		service.DestroyAnalyticsData();
		EXPECT_FALSE(Zv::HasPendingEvents());
		EXPECT_FALSE(Zv::CreateServerRevenueEvent(1, {}));
		// From here on a revenue, a pause long enough for a new session and a quit must all pass
		// without writing a file.
		Zv::TrackRevenue(1, {});
		Pause(true);
		SetClock(1000);
		Pause(false);
		ForgetArrivals();
		engine::Engine::Steps(5, 0);
		Quit();
		// The list is made after the engine has stopped, so that files written on the way out
		// would show as well.
		engine::Engine::Stop();
		EXPECT_THAT(Files::List(Files::DataFolder()), Not(Contains(HasSubstr("vesk_analytics"))));
	});
}

TEST(ClientStore, IsTheOldOrTheNewOneWhereverAWriteWasCutShort) {
	const std::string data = PathOf("s"), signature = PathOf("s.signature");
	// Gives the bytes of both files after a whole write, from which the cases below put together
	// the states in between.
	auto write = [&](int value) {
		Zv::DictionaryFile("s").SetInt("n", value, true);
		return std::pair(Files::Read(data).value(), Files::Read(signature).value());
	};
	auto [oldData, oldSignature] = write(1);
	auto [newData, newSignature] = write(2);
	struct Case {
		std::string data, nextData, nextSignature;
		int loaded;
	};
	// The states follow the order of a write: new data beside the old, new signature beside the
	// old, then each moved into place. While either new file is cut off at nine bytes, the old
	// value 1 counts. Once both are whole the new value 2 does, even if the data have already
	// moved and only the signature is left to follow.
	for (const Case &c : {Case{oldData, newData.substr(0, 9), "", 1},
						  {oldData, newData, newSignature.substr(0, 9), 1},
						  {oldData, newData, newSignature, 2},
						  {newData, "", newSignature, 2}}) {
		Files::Write(data, c.data);
		Files::Write(signature, oldSignature);
		if (!c.nextData.empty())
			Files::Write(data + ".tmp", c.nextData);
		if (!c.nextSignature.empty())
			Files::Write(signature + ".tmp", c.nextSignature);
		EXPECT_EQ(Zv::DictionaryFile("s").GetInt("n", 0), c.loaded);
		// Loading also finishes or drops the interrupted write, so no temporary file is left.
		EXPECT_FALSE(Files::Exists(data + ".tmp") || Files::Exists(signature + ".tmp"));
	}
}

TEST(ClientCipher, ReadsWhatAnotherProgramWrote) {
	Crypter crypter("000102030405060708090a0b0c0d0e0f", "0123456789abcdef");
	// The text, four bytes of filler, and their count with itself.
	EXPECT_EQ(crypter.decrypt("UxQwn2Ya1se35F99f1QDsQ=="), "hello world");
	// The same text gives a different result each time, so encrypted texts can't be compared with
	// each other.
	EXPECT_NE(crypter.encrypt("a"), crypter.encrypt("a"));
	// Blank text becomes an empty string, so its spaces are lost and don't come back.
	EXPECT_EQ(crypter.encrypt(" \t"), "");
	EXPECT_THROW(crypter.decrypt("no base64!"), engine::Exception);
	// Two digits make a byte, so an odd count of them is refused.
	EXPECT_THROW(Crypter::fromHexString("abc"), engine::Exception);
}

TEST(Adapters, PassAnAttributionOnOnceAndRevenueAlways) {
	Live([] {
		Prepare(BufferType::ASYNC, 0);
		AnalyticsService &service = Boot();
		ASSERT_TRUE(service.IsReady());
		Deliver();
		ForgetArrivals();
		AdjustAdapter adjust;
		// This adapter isn't among those given to Boot, so it has to be told by hand which service
		// gets its attribution.
		adjust.SetService(&service);
		ASSERT_TRUE(adjust.ReadConfiguration());
		// Of the three calls only the success of the session makes a record: the failure has no
		// id, and ad2 comes after an id has been passed on.
		LocalAttribution::Listener()->OnSessionFailure();
		LocalAttribution::Listener()->OnSessionSuccess("ad1");
		LocalAttribution::Listener()->OnEventSuccess("ad2");
		EXPECT_THAT(
			ArrivedAt("analytics"),
			ElementsAre(HasSubstr(R"("d":{"ev":"id_mapping","app_version":"9.9.9"},)"
								  R"("p":{"adid":"ad1","idfa":"","platform":"android","o":"1","t":"1800000000"})")));
		EXPECT_EQ(LoopbackServer::Journal().at(0).path, "/id-mapping");

		// Added values follow the given ones in the order in which they were added, so z stands
		// before a. For mine the value given with the event wins, and gone has been taken out
		// again.
		for (const char *key : {"z", "gone", "mine", "a"})
			service.AddConfigFromContext(key, [] { return "added"; });
		service.RemoveConfigFromContext("gone");
		service.TrackRevenue(499, {{"mine", "given"}});
		Deliver();
		EXPECT_THAT(ArrivedAt("analytics").back(),
					HasSubstr(R"("p":{"mine":"given","z":"added","a":"added","o":"1",)"));

		// Amounts are whole hundredths, so 499 goes out as 4.99 USD. An event without a token of
		// its own, like unknown, isn't passed on.
		adjust.TrackRevenue(499, {});
		adjust.TrackEvent("event_day_7", {});
		adjust.TrackEvent("unknown", {});
		const auto &tokens = Deployment::Get().attribution;
		EXPECT_THAT(LocalAttribution::Tracked(), ElementsAre(Attribution::Event{tokens.revenue_token, 4.99f, "USD"},
															 Attribution::Event{.token = tokens.event_tokens[0]}));

		FrameworkLog log;
		MockAnalyticsAdapter().TrackRevenue(499, {});
		EXPECT_THAT(log.Take(), ElementsAre("Tracking Revenue: 499"));
	});
}

TEST(Adapters, StartNoClientWithoutAnApplicationId) {
	Live([] {
		Prepare(BufferType::ASYNC, 0);
		// Removed after Prepare has filled the context and before Boot, when the adapter looks for
		// it.
		Context::GetInstance().RemoveData("AnalyticsService", "ApplicationId");
		FrameworkLog log;
		EXPECT_FALSE(Boot().IsReady());
		EXPECT_THAT(log.Take(), Contains(HasSubstr("mandatory property 'ApplicationId'")));
		// The client isn't started at all, so it has no configuration and leaves no store on the
		// disk.
		EXPECT_FALSE(Zv::Config());
		EXPECT_FALSE(Files::Exists(PathOf(STORE)));
	});
}

TEST(AnalyticsOfThisMachine, RefusesWhatIsNoRecord) {
	// A record is an object with all seven fields and a known type. The array has seven entries
	// but no names, the third body lacks p, and the last has the unknown type x.
	for (const char *body : {"", "[1,2,3,4,5,6,7]", R"({"t":1,"u":"","a":"","e":"i","s":{},"d":{}})",
							 R"({"t":1,"u":"","a":"","e":"x","s":{},"d":{},"p":null})"}) {
		auto reply = engine::Web::PostJson(LoopbackServer::Address("analytics") + "/", body);
		ForgetArrivals();
		EXPECT_EQ(reply->Status(), 400) << body;
	}
}
