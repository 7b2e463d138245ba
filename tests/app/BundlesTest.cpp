/*
 * Checks where the asset bundle service takes a bundle from, what it tells when one fails, and
 * which asset map it follows. The fixture writes bundles and a map into a temporary game folder,
 * starts the engine on it and lets a loopback server play the network. The services outlive a
 * single test, so the fixture unloads the bundles and reads the map again each time. A test calls
 * Load, steps the game with Wait until the answer is there, and then compares the names, the error
 * and the paths that the server noted.
 */
#include "engine/bytes/Hash.h"
#include "engine/files/Preferences.h"
#include "engine/resources/Resources.h"
#include "framework/HwServices.h"
#include "framework/IAssetBundleService.h"
#include "framework/ServiceLocator.h"
#include "framework/bundles/AssetBundle.h"
#include "framework/bundles/AssetBundleService.h"
#include "framework/bundles/AssetBundleUtility.h"
#include "framework/bundles/AssetMap.h"
#include "platform/local/LoopbackServer.h"
#include "support/DataFolder.h"
#include "support/LoadSteps.h"
#include "support/StepUntil.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using engine::Files::Join;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

// A bundle that holds one text.
std::string Pack(const std::string &asset, const std::string &text) {
	// The layout is a version line, a size and name for each file, an empty line, and then the
	// contents in the same order. For "Extra" and "more" the index has 17 bytes and the text 4.
	std::string index = "text\t" + asset + "\ta.txt\n";
	return "bundle 1\n" + std::to_string(index.size()) + " index.txt\n" + std::to_string(text.size()) + " a.txt\n\n" +
		   index + text;
}

nlohmann::json Entry(const std::string &name, const std::string &bytes, std::vector<std::string> assets,
					 std::vector<std::string> deps = {}) {
	// The checksum and size come from the given bytes, so an entry fits its file until a test
	// changes one of the two.
	return {{"name", name},          {"version", 1},     {"crc", engine::Crc32(bytes)},
			{"bytes", bytes.size()}, {"assets", assets}, {"deps", deps}};
}

std::string Map(int64_t version, nlohmann::json bundles) {
	return nlohmann::json{{"version", version}, {"bundles", std::move(bundles)}, {"other", 1}}.dump();
}

// A game with a baked bundle, one that must be fetched, and one that needs an unknown one.
class BundlesTest : public testing::Test {
protected:
	BundlesTest() {
		using namespace engine;
		Files::Write(Join(shipped, "baked"), baked);
		Files::Write(Join(shipped, "extra"), extra);
		Files::Write(Join(network, "extra"), extra);
		// The line for "extra" is commented out, so that bundle has to be fetched although the
		// game folder holds a copy to fall back on. The line ends and the empty line must not end
		// up in the names.
		Files::Write(Join(folder.path, "game/include_bundles.txt"), "\r\n# extra\r\nbaked\r\n");
		// "Both" is listed in two bundles, and "missing" has no entry of its own. Version 5 turns
		// up again in the paths of the requests.
		Files::Write(Join(folder.path, "game/assetmap_a.json"),
					 Map(5, {Entry("baked", baked, {"Greeting", "Both"}), Entry("extra", extra, {"Extra", "Both"}),
							 Entry("needy", baked, {"Needy"}, {"missing", "baked"})}));
		Files::Write(Join(folder.path, "game/index.txt"),
					 "text\tassetmap_a\tassetmap_a.json\ntext\tinclude_bundles\tinclude_bundles.txt\n");
		Engine::Start({.dataFolder = Join(folder.path, "game"), .picture = false, .window = false, .sound = false});
		LoopbackServer::SetContentFolder(network);
		LoopbackServer::SetMode("content", "");
		// The locator keeps its services after the engine stops, so they are loaded by the first
		// test and reused by the later ones.
		if (!ServiceLocator::Instance().HasService<IAssetBundleService>())
			ServiceLocator::Instance().LoadServices(
				ServiceBatch()
					.Add<IAnalyticsService>(std::make_shared<LoadSteps>())
					.Add<IAssetBundleService>(std::make_shared<AssetBundleService>()));
		service = HwServices::GetAssetBundleService();
		service->UnloadAllAssetBundles();
		if (AssetBundleUtility::GetAssetBundlePlatform() != AssetBundlePlatform::Android)
			AssetBundleUtility::SetAssetBundlePlatform(AssetBundlePlatform::Android);
		AssetMap::Reload();
		// Must come last, so that the journal holds just the requests of the test itself.
		LoopbackServer::ClearJournal();
	}
	~BundlesTest() override { engine::Engine::Stop(); }

	// How a request ended: the names that came, and the error.
	struct Answer {
		std::vector<std::string> names;
		std::string error = "none yet";
		AssetBundleHandle last;
	};
	std::shared_ptr<Answer> Load(const std::vector<std::string> &names) {
		// The answer is shared with the callback, which may run inside the call or many steps
		// later. Names come in the order of an unordered map, so compare several of them without
		// order.
		auto answer = std::make_shared<Answer>();
		service->LoadAssetBundlesAsync(
			names, nullptr,
			[answer](const std::unordered_map<std::string, AssetBundleHandle> &bundles, const std::string &error) {
				for (const auto &[name, bundle] : bundles) {
					answer->names.push_back(name);
					answer->last = bundle;
				}
				answer->error = error;
			});
		return answer;
	}
	static void Wait(std::shared_ptr<Answer> answer) {
		// An empty error means success, so the wait looks for the starting text instead.
		StepUntil([&] { return answer->error != "none yet"; }, 0.01f);
	}
	static std::vector<std::string> Requests() {
		std::vector<std::string> paths;
		for (const LoopbackServer::Request &request : LoopbackServer::Journal())
			paths.push_back(request.path);
		return paths;
	}
	std::string TextOf(const char *asset) {
		// Gives an empty text while no loaded bundle has the asset, which the tests use as the
		// sign for not loaded.
		engine::Ref<engine::TextResource> text = service->GetAsset<engine::TextResource>(asset);
		return text ? text->text : "";
	}

	// Has to stay before shipped and network, which are built from its path when the members are
	// initialized in this order.
	DataFolder folder;
	const std::string shipped = Join(folder.path, "game/bundles/Android");
	const std::string network = Join(folder.path, "network");
	const std::string baked = Pack("Greeting", "hello");
	const std::string extra = Pack("Extra", "more");
	IAssetBundleService *service = nullptr;
};

TEST_F(BundlesTest, WhatCameWithTheGameNeedsNoNetwork) {
	EXPECT_TRUE(service->IsAssetBundled("Greeting"));
	EXPECT_FALSE(service->IsAssetBundled("greeting"));
	EXPECT_EQ(service->GetBundleInfoForAsset("Both")->name, "baked");
	EXPECT_EQ(TextOf("Greeting"), "");

	// An unknown name that is asked for directly is passed over without an error, and a repeated
	// one is delivered once. An unknown name that a bundle depends on does give an error, as
	// "needy" shows below.
	std::shared_ptr<Answer> answer = Load({"unknown", "baked", "baked"});
	Wait(answer);
	EXPECT_THAT(answer->names, ElementsAre("baked"));
	EXPECT_EQ(answer->error, "");
	EXPECT_EQ(TextOf("Greeting"), "hello");
	EXPECT_THAT(Requests(), IsEmpty());

	// Now the answer comes inside the call. What a bundle needs, and nobody has, is told.
	EXPECT_EQ(Load({"baked"})->error, "");
	engine::Ref<engine::TextResource> text = service->GetAsset<engine::TextResource>("Greeting");
	std::shared_ptr<Answer> needy = Load({"needy"});
	Wait(needy);
	EXPECT_EQ(needy->error, "failed to download one or more asset bundles, requested unknown bundles");
	EXPECT_THAT(needy->names, ElementsAre("baked"));
	service->UnloadAllAssetBundles();
	EXPECT_FALSE(service->IsAssetBundleLoaded("baked"));
	// The reference taken before the unloading keeps the text alive.
	EXPECT_EQ(text->text, "hello");
}

TEST_F(BundlesTest, TheNetworkIsTriedThreeTimesAndThenTheCopyOfTheGame) {
	std::string flipped = extra;
	// Flips the lowest bit of the last byte, so "more" becomes "mord". The size still fits, and
	// just the checksum can tell.
	flipped.back() ^= 1;
	for (const char *fault : {"error", "offline", "broken", "flipped"}) {
		SCOPED_TRACE(fault);
		service->UnloadAllAssetBundles();
		LoopbackServer::ClearJournal();
		// For this fault the server works normally and the file itself is wrong.
		if (fault == std::string("flipped"))
			engine::Files::Write(Join(network, "extra"), flipped);
		LoopbackServer::SetMode("content", fault == std::string("flipped") ? "" : fault);
		std::shared_ptr<Answer> answer = Load({"extra"});
		Wait(answer);
		EXPECT_EQ(answer->error, "");
		EXPECT_EQ(TextOf("Extra"), "more");
		EXPECT_THAT(Requests(), ElementsAre("/Android/5/extra", "/Android/5/extra", "/Android/5/extra"));
	}
	service->UnloadAllAssetBundles();
	// The network still has the flipped file from the last round, so now both sources are bad.
	// "baked" must arrive in spite of the error.
	engine::Files::Write(Join(shipped, "extra"), flipped);
	std::shared_ptr<Answer> answer = Load({"extra", "baked"});
	Wait(answer);
	EXPECT_EQ(answer->error, "failed to download one or more asset bundles");
	EXPECT_THAT(answer->names, ElementsAre("baked"));
}

TEST_F(BundlesTest, ADownloadHasItsOwnNameAndNoMoreThanItsListedSize) {
	// The space and the signs have a meaning in a web address, so the file is found just when the
	// name is escaped in the request.
	const std::string name = "what? #1 100%";
	engine::Files::Write(Join(network, name), extra);
	// The checksum fits in both rounds. With one byte less listed the download is refused, and the
	// game folder has no copy to replace it.
	for (size_t listed : {extra.size() - 1, extra.size()}) {
		nlohmann::json entry = Entry(name, extra, {"Extra"});
		entry["bytes"] = listed;
		AssetMap::SetCachedAssetMapJson(Map(6, nlohmann::json::array({entry})));
		AssetMap::Reload();
		Wait(Load({name}));
		EXPECT_EQ(TextOf("Extra"), listed == extra.size() ? "more" : "");
	}
}

TEST_F(BundlesTest, TwoRequestsShareOneDownload) {
	std::shared_ptr<Answer> first = Load({"extra", "baked"});
	std::shared_ptr<Answer> second = Load({"extra"});
	Wait(second);
	// "extra" is there, the first request still waits for "baked".
	std::shared_ptr<Answer> late = Load({"extra"});
	Wait(first);
	Wait(late);
	EXPECT_THAT(first->names, UnorderedElementsAre("extra", "baked"));
	EXPECT_TRUE(second->last);
	// Both requests hold the same bundle, and the single path below shows that it was fetched
	// once.
	EXPECT_EQ(second->last, late->last);
	EXPECT_THAT(Requests(), ElementsAre("/Android/5/extra"));
}

TEST_F(BundlesTest, TheNewerAssetMapIsUsed) {
	const std::string evil = Map(9, {Entry("../../save", "", {}), Entry("a/b", "", {}), Entry("good", "", {})});
	const struct {
		std::string cached;
		const char *source;
		int64_t version;
	} CASES[] = {
		{"", "L", 5},
		{Map(4, nlohmann::json::array()), "L", 5},
		{Map(5, nlohmann::json::array()), "C", 5},
		{"{\"version\":99", "L", 5},
		{evil, "C", 9},
	};
	for (const auto &test : CASES) {
		SCOPED_TRACE(test.cached);
		AssetMap::SetCachedAssetMapJson(test.cached);
		AssetMap::Reload();
		EXPECT_EQ(AssetMap::VersionSource(), test.source);
		EXPECT_EQ(AssetMap::GetVersion(), test.version);
	}
	// The last case is still in force here, so it has to stay last. Its names with a slash are
	// left out, as a name also becomes part of a path.
	EXPECT_THAT(AssetMap::GetAllAssetBundleNames(), ElementsAre("good"));
	AssetBundleUtility::ClearCache();
	AssetMap::Reload();
	EXPECT_EQ(AssetMap::VersionSource(), "L");
}

TEST(AssetBundleTest, WhatIsNoBundleIsRefused) {
	std::string good = Pack("Greeting", "hello");
	EXPECT_TRUE(AssetBundle::Open("good", good)->Get("text", "Greeting"));
	// Besides foreign and shortened data this tries sizes that a number cannot hold.
	// 18446744073709551615 is the largest 64-bit value, and adding 5 wraps round to 4, so a plain
	// sum would seem to fit the five bytes of "hello".
	for (const std::string &bytes : {std::string(), std::string("<html>"), good.substr(0, good.size() - 1),
									 std::string("bundle 1\n\n"), std::string("bundle 1\n99999999999999999999 a\n\n"),
									 std::string("bundle 1\n18446744073709551615 a\n5 b\n\nhello")})
		EXPECT_THROW(AssetBundle::Open("bad", bytes), engine::Exception) << bytes;
}

} // namespace
