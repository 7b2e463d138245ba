// Things whose content is still on its way when they are made.

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Template.h"
#include "framework/ServiceLocator.h"
#include "framework/bundles/AssetBundleService.h"
#include "framework/bundles/AssetMap.h"
#include "support/Lawn.h"

#include <gmock/gmock.h>

#include <utility>

using engine::Ref;
using testing::IsEmpty;

namespace {

// The content of one kind comes from the network, and only when the test lets it.
class LateBundle : public AssetBundleService {
public:
	// Each override treats only the chosen kind in its own way and passes every other name on to
	// the real service.
	bool IsAssetBundled(std::string_view assetName) override {
		return assetName == kind || AssetBundleService::IsAssetBundled(assetName);
	}
	bool IsAssetBundleLoaded(std::string_view bundleName) override {
		return bundleName == bundle.name ? hasArrived : AssetBundleService::IsAssetBundleLoaded(bundleName);
	}
	// Gives out the address of a member, so the service has to outlive whoever keeps the pointer.
	engine::Def<const AssetMapBundle> GetBundleInfoForAsset(std::string_view assetName) override {
		return assetName == kind ? &bundle : AssetBundleService::GetBundleInfoForAsset(assetName);
	}
	Ref<engine::Resource> GetAssetOfKind(std::string_view resourceKind, std::string_view assetName) override {
		if (assetName != kind)
			return AssetBundleService::GetAssetOfKind(resourceKind, assetName);
		// Fails the test if anyone fetches the content before it has arrived.
		EXPECT_TRUE(hasArrived) << "the log would call it an error";
		return engine::Resources::Get(resourceKind, assetName);
	}
	void GetAssetsOfKindAsync(std::string_view resourceKind, const std::vector<std::string> &assetNames,
							  AssetBundleProgressEvent progress,
							  engine::Callback<const AssetsByName &, const std::string &> response) override {
		// Only a request for exactly this one name is held back; a longer list that contains it
		// goes to the base.
		if (assetNames == std::vector{kind})
			waiting.push_back(response);
		else
			AssetBundleService::GetAssetsOfKindAsync(resourceKind, assetNames, progress, response);
	}
	// Plays the end of the download. The flag has to be set first, because GetAssetOfKind checks
	// it. The waiting list is swapped for an empty one before the responses run, so a response
	// that asks again can't change the list being walked.
	void Arrive() {
		hasArrived = true;
		for (auto &response : std::exchange(waiting, {}))
			response({{kind, GetAssetOfKind(engine::Template::KIND, kind)}}, "");
	}

	std::string kind;
	AssetMapBundle bundle{.name = "late_bundle"};
	bool hasArrived = false;
	std::vector<engine::Callback<const AssetsByName &, const std::string &>> waiting;
};

class LateKinds : public testing::Test {
protected:
	// Members are initialised before this body runs, so the network exists when it is registered,
	// and the tests make their Lawn only afterwards.
	LateKinds() { ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IAssetBundleService>(network)); }

	// Shared with the service locator, so that the test can still steer the service the game uses.
	std::shared_ptr<LateBundle> network = std::make_shared<LateBundle>();
};

} // namespace

TEST_F(LateKinds, APlaceholderStandsInUntilTheyCome) {
	Lawn lawn;
	struct {
		const char *asked;
		// What the asked name turns into. LEVEL_EGG is no kind itself but stands for one of the
		// level's eggs, and the content that is late is that of the egg.
		const char *made;
	} cases[] = {{"Green_Tree_1", "Green_Tree_1"}, {"LEVEL_EGG", "Dragon_Crimson_0"}};
	for (auto &late : cases) {
		SCOPED_TRACE(late.asked);
		network->kind = late.made;
		network->hasArrived = false;
		// With a single name in the list the choice of the egg is certain.
		Board::Instance()->LevelEggPrefabNames = {"Dragon_Crimson_0"};
		Ref<DrawnObject> placeholder =
			DrawnObject::CreateAtPointAndSwoopToFreeCell(late.asked, Lawn::At(5, 3)->Center());
		lawn.Run(2);
		ASSERT_TRUE(placeholder && placeholder->IsTemporary);
		// Copied while the placeholder lives, since it is gone once the content arrives and the
		// new thing has to be looked up by its place.
		MetaCell place = placeholder->m_metaCell;

		network->Arrive();
		lawn.Run(1);
		EXPECT_FALSE(placeholder);
		EXPECT_EQ(place.GetOccupants().at(0)->Definition->PrefabName, late.made);
	}
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST_F(LateKinds, AStoredThingIsAfterwardsWhatItWas) {
	Lawn lawn;
	// The content is there at first, so the chest that gets its taps and loot is a real one.
	network->hasArrived = true;
	network->kind = "Lamplighter_Chest";
	Ref<DrawnObject> chest = Lawn::PutAt(network->kind, 5, 3);
	lawn.Run(1);
	uint64_t guid = chest->GUID();
	chest->m_tapsLeft = 1;
	chest->CustomLootBundle()->AddLoot("Plum");
	lawn.LeaveForMap();

	// On the return the content is missing, and a placeholder has to carry the stored state under
	// the same GUID.
	network->hasArrived = false;
	lawn.Enter(Lawn::LEVEL);
	EXPECT_TRUE(DrawnObject::TryGetFromGuidMap(guid)->IsTemporary);
	network->Arrive();
	lawn.Run(1);
	// Looked up anew, because the placeholder has given way to another object with that GUID.
	chest = DrawnObject::TryGetFromGuidMap(guid);
	ASSERT_TRUE(chest && !chest->IsTemporary);
	EXPECT_EQ(chest->m_tapsLeft, 1);
	EXPECT_TRUE(chest->HasCustomLoot());
	EXPECT_EQ(Lawn::At(5, 3)->Occupant(), chest);
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}
