/*
 * Checks which events the analytics service passes to the partner and in what form, and what
 * becomes of revenue while the service isn't ready. For the first, Reported sends one event, waits
 * for the network and takes the parameters back out of the loopback server's journal. For the
 * second, an adapter that merely adds up amounts stands in for a real back end; it also shows how
 * settings are read from the context.
 */
#include "analytics/AnalyticsService.h"

#include "analytics/AnalyticsAdapters.h"
#include "engine/web/Web.h"
#include "framework/Context.h"
#include "framework/user/UserData.h"
#include "platform/local/LoopbackServer.h"

#include <gmock/gmock.h>

using testing::MatchesRegex;

namespace {

// What the partner got, without the time, or nothing.
std::string Reported(AnalyticsService &service, const AnalyticsParameters &data) {
	LoopbackServer::ClearJournal();
	service.TrackEvent("name", data);
	// The event goes out in the background, so the journal is complete only when no request is
	// running.
	while (engine::Web::Running())
		engine::Web::Poll(10);
	std::string all;
	for (const LoopbackServer::Request &request : LoopbackServer::Journal()) {
		EXPECT_EQ(request.method + " " + request.path, "POST /OtherApi/track_event_report");
		// Joined like this, the comparison also proves that the body is empty; the data are all in
		// the query.
		EXPECT_EQ(request.Header("Content-Type") + request.body, "application/x-www-form-urlencoded");
		EXPECT_THAT(request.query, MatchesRegex("user_id=12&channel_id=41&ctime=[0-9]+&.*"));
		// The time differs from run to run, so everything up to the first ampersand after it is
		// cut off.
		all += request.query.substr(request.query.find('&', request.query.find("ctime=")) + 1);
	}
	return all;
}

TEST(AnalyticsTest, ThePartnerGetsSomeEvents) {
	UserData::nUserID = 12;
	UserData::nUserType = 41;
	AnalyticsService service;
	EXPECT_EQ(Reported(service, {}), "count=0");
	EXPECT_EQ(Reported(service, {{"level", "A&B 1"}}), "key0=level&value0=A%26B%201&count=1");
	EXPECT_EQ(Reported(service, {{"screen", "x"}, {"type", ""}}), "key0=screen&value0=x&key1=type&value1=&count=2");
	// These must not be sent at all. The order of the parameters counts: screen before type has
	// just passed, while type before screen doesn't.
	for (const AnalyticsParameters &unwanted : std::vector<AnalyticsParameters>{{{"payload", "x"}, {"a", "b"}},
																				{{"type", "x"}, {"screen", "y"}},
																				{{"type", "x"}, {"step", "y"}},
																				{{"level", "x"}, {"d_power", "y"}}})
		EXPECT_EQ(Reported(service, unwanted), "");

	AnalyticsParameters ten;
	std::string first;
	// Only the first eight parameters get numbered fields. The last two are joined into track_key
	// and track_value, each followed by a bar (%7C), and count stays at 8.
	for (int i = 0; i < 10; i++) {
		std::string n = std::to_string(i);
		ten.emplace_back("k" + n, "v" + n);
		if (i < 8)
			first += "key" + n + "=k" + n + "&value" + n + "=v" + n + "&";
	}
	EXPECT_EQ(Reported(service, ten), first + "count=8&track_key=k8%7Ck9%7C&track_value=v8%7Cv9%7C");
	engine::Web::Shutdown();
	LoopbackServer::Stop();
}

class Ledger final : public AbstractAnalyticsAdapter {
public:
	// Handing back the bare amount lets the test see which adapter was asked.
	std::any CreateServerRevenueEvent(int amount, const AnalyticsParameters &) override { return amount; }
	void TrackRevenue(int amount, const AnalyticsParameters &) override { total += amount; }
	void TrackEvent(const std::string &, const AnalyticsParameters &) override {}
	void AddConfigFromContext(const std::string &, std::function<std::string()>) override {}
	void RemoveConfigFromContext(const std::string &) override {}
	std::string GetImplementationId() const override { return "Ledger"; }
	void DestroyAnalyticsData() override { total = 0; }
	using AbstractAnalyticsAdapter::SetConfigFromContext;

	int total = 0;
};

TEST(AnalyticsTest, MoneyWaitsUntilAllBackEndsAreReady) {
	auto ledger = std::make_shared<Ledger>();
	AnalyticsService service({ledger});
	service.TrackRevenue(499, {});
	// The revenue is held back while the service isn't ready, so the ledger has seen nothing yet.
	EXPECT_EQ(ledger->total, 0);
	// A server event is made on the spot by the adapter with that id, ready or not; an empty or
	// unknown id gives an empty result.
	EXPECT_EQ(std::any_cast<int>(service.CreateServerRevenueEvent("Ledger", 499, {})), 499);
	EXPECT_FALSE(service.CreateServerRevenueEvent("", 499, {}).has_value());
	EXPECT_FALSE(service.CreateServerRevenueEvent("Other", 499, {}).has_value());

	ContextBuilder().BeginContext("AnalyticsService").PutData("token", "abc").PutData("number", 5);
	// Only number starts with a value, to show whether a call has touched it.
	std::optional<std::string> token, number = "before";
	EXPECT_TRUE(ledger->SetConfigFromContext(token, "token", ConfigOptions::Required));
	EXPECT_EQ(token, "abc");
	// The context holds the number 5, not a text. That fails without options, but under Nullable
	// it succeeds and empties the target. A missing key under Nullable succeeds too, yet leaves
	// the target as it was.
	EXPECT_FALSE(ledger->SetConfigFromContext(number, "number", ConfigOptions::None));
	number = "before";
	EXPECT_FALSE(ledger->SetConfigFromContext(number, "missing", ConfigOptions::Required));
	EXPECT_TRUE(ledger->SetConfigFromContext(number, "missing", ConfigOptions::Nullable));
	EXPECT_EQ(number, "before");
	EXPECT_TRUE(ledger->SetConfigFromContext(number, "number", ConfigOptions::Nullable));
	EXPECT_FALSE(number);
	// The context is shared by the process, so its data would otherwise reach later tests.
	Context::Destroy();
}

} // namespace
