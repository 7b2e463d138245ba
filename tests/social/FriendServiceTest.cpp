// The friend service as it is shipped, its limits, and what the screens about friends share.

#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/files/Preferences.h"
#include "engine/random/Random.h"
#include "engine/web/Web.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/HwDate.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "platform/Clipboard.h"
#include "social/HwFriendUtils.h"
#include "social/HwGiftManager.h"
#include "social/HwNativeShare.h"
#include "social/gameserver/HwNakamaCloudService.h"
#include "social/gameserver/HwNakamaFriendService.h"
#include "support/Journey.h"
#include "support/services/GameServer.h"
#include "ui/dialogs/PopupManager.h"

#include <gmock/gmock.h>

using namespace LocalGameServer;
using namespace testing;
using Friend = HwUserModel::Friend;

namespace {

// Exercises the friend service in a running game by moving the clock, fixing single server answers
// and reading back limits, caches and stored texts, then checks the helpers for gifts, lists and
// dialogs that the friend screens use. A test starts its Journey before it asks for a service, and
// an answer is fixed before the call that should receive it. Friends casts to the game server's
// kind of service and throws std::bad_cast if another one is in place.
HwNakamaFriendService &Friends() {
	return dynamic_cast<HwNakamaFriendService &>(*HwServices::GetFriendService());
}

template <class T = HwUserModel>
std::shared_ptr<T> User(const std::string &id) {
	auto user = std::make_shared<T>();
	user->Id = id;
	return user;
}

// A tick is 100 nanoseconds, so a millisecond adds 10,000 of them.
void SetClock(int64_t unixSeconds, int milliseconds = 0) {
	engine::Clock::SetUtcTicks(HwDate::FromUnixTime(unixSeconds).Ticks() + milliseconds * 10'000);
}

// Sends one invitation and waits until the service says whether it counted. The callback shares
// ownership of the slot, since an answer may still come after the wait has given up. No answer
// fails the test and reads as false.
bool CountsAnInvitation() {
	auto counts = std::make_shared<std::optional<bool>>();
	Friends().SocialInviteSent([counts](bool answer) { *counts = answer; });
	EXPECT_TRUE(Journey::Wait([&] { return counts->has_value(); }));
	return counts->value_or(false);
}

TEST(FriendService, AsShippedHasOneFriendAndLeavesNineteenRequestsUnanswered) {
	Journey journey;
	// What the start of the game asks must be answered and gone from the journal first, or Names
	// would list it below.
	Journey::AwaitReplies();
	LoopbackServer::ClearJournal();
	ISocialModuleFriendService &friends = Friends();
	int answers = 0;
	// Takes arguments of any number and type, so one counter serves the success and failure
	// callbacks of each request.
	auto hear = [&](auto...) { answers++; };
	auto user = User("u");
	friends.SetUserStats(1, 2, 3, 4, "Level_Start_2", hear, hear);
	friends.SetProfileInfo("Camp", "Profile_picture_1", hear, hear);
	friends.GetFriendLists(hear, hear);
	friends.VisitCamp(user, hear, hear);
	friends.GetUserByTag("FERN4HOLLY", hear, hear);
	friends.SendGiftToUser(user, {"u", "Grass_1"}, hear, hear);
	friends.InviteFriend(user, "INGAME", hear, hear);
	friends.GetRequestsList(hear, hear);
	friends.RespondGiftRequest("key", 1, hear, hear);
	friends.RespondGiftRequestBulk({"key"}, 1, hear, hear);
	friends.RespondFriendRequest(std::make_shared<HwFriendRequestModel>(user, user, "key", "", 0), 0, hear, hear);
	friends.BlockPlayer(user, hear, hear);
	friends.UnblockPlayer(user, hear, hear);
	friends.GetFindFriendsList(5, hear, hear);
	friends.SetUserShowHideStatus(user, true, hear, hear);
	friends.TryClaimSocialDragon(hear);
	friends.LinkFacebook(hear);
	friends.SetAsSecondaryDevice("TAG", hear);
	friends.HijackFacebookLink(hear);
	Journey::AwaitReplies();
	EXPECT_EQ(answers, 0);
	EXPECT_THAT(Names(), IsEmpty());

	ISocialModuleFriendService::Friends builtIn;
	friends.GetNPCs([&](const ISocialModuleFriendService::Friends &all) { builtIn = all; }, hear);
	ASSERT_THAT(builtIn, SizeIs(1));
	EXPECT_EQ(builtIn[0]->ToString(), "Id: 10000000000000000000000000000001, Tag: AAAAAAAAAA, Name: Mirt's Camp");
	EXPECT_TRUE(builtIn[0]->ShouldAppear(false));
	EXPECT_EQ(friends.GetRequestCount(), 0);
	EXPECT_TRUE(friends.IsSocialModuleEnabled());
	HwServices::GetDB()->SetBool("friendsEnabledField", false);
	EXPECT_FALSE(friends.IsSocialModuleEnabled());
}

TEST(FriendService, TheGiftPeriodEndsJustAfterItsLastWholeSecond) {
	// The milliseconds are cut off, which leaves second 1800003725. That is 3725 seconds after the
	// first clock below, or 1h 2m 5s. Two recipients of five leave three gifts.
	FixCall("get_metadata", R"({"payload": {"gifts": {"recipients": ["a", "b"], "reset_timestamp": 1800003725999}}})");
	Journey journey;
	HwNakamaFriendService &friends = Friends();
	SetClock(1'800'000'000);
	EXPECT_EQ(friends.GetNumberOfGiftsLeftToSend(), 3);
	EXPECT_THAT(friends.GetFormattedGiftCooldown(), EndsWith("\n1h 2m 5s"));
	EXPECT_FALSE(friends.HasUserBeenSentGift(User("c")) || friends.HasUserBeenSentGift(nullptr));

	SetClock(1'800'003'725);
	EXPECT_EQ(friends.GetNumberOfGiftsLeftToSend(), 3);
	EXPECT_TRUE(friends.IsGiftingInCooldown() && friends.HasUserBeenSentGift(User("b")));
	// Seven recipients are more than the five allowed, and the rest must be 0, not -2.
	friends.GetMyUserModel()->GiftRecipients.resize(7, "x");
	EXPECT_EQ(friends.GetNumberOfGiftsLeftToSend(), 0);

	// The recipients are still in the model, but a list whose period is over no longer counts, so
	// all five gifts are back.
	SetClock(1'800'003'725, 1);
	EXPECT_EQ(friends.GetNumberOfGiftsLeftToSend(), 5);
	EXPECT_FALSE(friends.IsGiftingInCooldown() || friends.HasUserBeenSentGift(User("b")));
	EXPECT_THAT(friends.GetFormattedGiftCooldown(), EndsWith("\n0s"));

	// A time beyond every calendar is only a long wait.
	friends.GetMyUserModel()->InviteResetTimestamp = INT64_MAX / 1000;
	// In ticks this time wouldn't fit into 64 bits, so a plain conversion would overflow and could
	// end the wait.
	EXPECT_TRUE(friends.IsSocialInviteInCooldown());
	EXPECT_THAT(journey.Reports(), IsEmpty());

	// Without a user the limits look untouched and the cooldown texts are empty, without a report.
	// Of the questions below, only the last one reports something, though it still answers false.
	friends.Logout();
	EXPECT_EQ(friends.GetNumberOfGiftsLeftToSend(), 5);
	EXPECT_EQ(friends.GetFormattedGiftCooldown() + friends.GetFormattedInviteCooldown(), "");
	EXPECT_FALSE(friends.IsGiftingInCooldown() || friends.IsSocialInviteInCooldown() || friends.CanClaimSocialDragon());
	EXPECT_THAT(journey.Reports(), IsEmpty());
	EXPECT_FALSE(friends.HasUserBeenSentGift(User("a")));
	EXPECT_THAT(journey.Reports(), SizeIs(1));
}

TEST(FriendService, AnInvitationCountsOnceIn23HoursAlsoOverARestart) {
	Live([] {
		Journey journey;
		HwNativeShare::Share("Come and see 我的营地");
		EXPECT_EQ(Clipboard::Text(), "Come and see 我的营地");
		// This answer has no payload. The invitation doesn't count and starts no wait, so the next
		// one, which the server answers itself, counts at once.
		FixCall("send_social_network_invite", R"({"status_code": 0})");
		EXPECT_FALSE(CountsAnInvitation());
		EXPECT_TRUE(CountsAnInvitation());
		EXPECT_THAT(Friends().GetFormattedInviteCooldown(), HasSubstr("22"));
	});
	Journey journey({.later = 22 * 3600});
	EXPECT_TRUE(Friends().IsSocialInviteInCooldown());
	EXPECT_FALSE(CountsAnInvitation());
	// The refused invitation above added nothing, so the count starts at 1. Three more make four,
	// and only then can the dragon be claimed.
	for (int sent = 1; sent < 4; sent++) {
		EXPECT_EQ(Friends().GetSocialInvitesSent(), sent);
		EXPECT_FALSE(Friends().CanClaimSocialDragon());
		journey.SkipTime(23 * 3600);
		EXPECT_FALSE(Friends().IsSocialInviteInCooldown());
		EXPECT_TRUE(CountsAnInvitation());
	}
	EXPECT_TRUE(Friends().CanClaimSocialDragon());
}

TEST(FriendService, SuggestionsAreKeptForFourHoursAndADamagedCacheIsEmpty) {
	Journey journey;
	HwNakamaFriendService &friends = Friends();
	auto ann = User("a");
	ann->CampName = "Ann's \"Nook\"";
	ann->DragonPower = 77;
	friends.ResetSuggestionsCampTimestamp();
	friends.CacheSuggestions({User("b"), ann});
	friends.RemoveCachedSuggestion("b");
	friends.RemoveCachedSuggestion("nobody");
	// The list is read back from what was stored, not from memory, so the quotes in the camp name
	// must survive the writing.
	engine::Preferences::Reload();
	EXPECT_THAT(friends.ReadCachedSuggestions(), ElementsAre(Pointee(AllOf(Field(&HwUserModel::CampName, ann->CampName),
																		   Field(&HwUserModel::DragonPower, 77)))));
	// 10735 of the 14400 seconds pass, which leaves 3665, or 1h 1m 5s. At exactly four hours the
	// cache is still good, and a millisecond later it has expired.
	journey.SkipTime(3 * 3600 - 65);
	EXPECT_EQ(friends.GetFormattedFindFriendsCooldown(), "1h 1m 5s");
	journey.SkipTime(3665);
	EXPECT_FALSE(friends.IsSuggestionsCacheExpired());
	journey.SkipTime(0.001);
	EXPECT_TRUE(friends.IsSuggestionsCacheExpired());

	// Each text serves as list and as timestamp. The last one is valid JSON but no list, and as a
	// time it leaves no room for adding four hours.
	for (const char *damaged : {"[{", "[null]", "soon", "9223372036854775807"}) {
		engine::Preferences::SetText("__friends_cache", damaged);
		engine::Preferences::SetText("__friends_cache_timestamp", damaged);
		EXPECT_THAT(friends.ReadCachedSuggestions(), IsEmpty()) << damaged;
		EXPECT_TRUE(friends.IsSuggestionsCacheExpired()) << damaged;
		EXPECT_EQ(friends.GetFormattedFindFriendsCooldown(), "0s");
	}
}

TEST(FriendService, StoresTextsOnlyWhileSignedIn) {
	using Texts = ICloudService::Texts;
	Journey journey;
	auto resultOf = [](auto pending) {
		EXPECT_TRUE(Journey::Wait(pending.Done));
		return pending.Result();
	};
	ICloudService &cloud = *HwServices::GetCloudService();
	// An empty set has nothing to store and succeeds without a request. A missing set and a
	// download of no keys fail, also without a request.
	EXPECT_TRUE(resultOf(cloud.Upload(Texts())));
	EXPECT_FALSE(resultOf(cloud.Upload(std::nullopt)) || resultOf(cloud.Download({})));
	EXPECT_THAT(Names(), Not(Contains(StartsWith("save_"))));

	EXPECT_TRUE(resultOf(cloud.Upload(Texts{{"a", "1"}, {"b", "\"龙\"\n"}})));
	EXPECT_TRUE(resultOf(cloud.Upload(Texts{{"a", "2"}})));
	EXPECT_EQ(resultOf(cloud.Download({"a", "b", "c"})), (Texts{{"a", "2"}, {"b", "\"龙\"\n"}}));
	// Fixed answers are used in order, one for each call. Status 0 isn't enough, since an answer
	// without the expected payload fails too.
	FixCall("save_upload", R"({"status_code": 0})");
	FixCall("save_download", R"({"status_code": 0, "payload": {}})");
	FixCall("save_download", R"({"status_code": 1, "payload": {"a": 2}})");
	EXPECT_FALSE(resultOf(cloud.Upload(Texts{{"a", "3"}})));
	EXPECT_FALSE(resultOf(cloud.Download({"a"})) || resultOf(cloud.Download({"a"})));
	EXPECT_THAT(journey.Reports(), IsEmpty());
	Friends().Logout();
	EXPECT_FALSE(resultOf(cloud.Upload(Texts())) || resultOf(cloud.Download({"a"})));

	// The mark is kept while uploading is switched off and shows as soon as the setting is on.
	HwNakamaCloudSave::SetDirty(true);
	EXPECT_FALSE(HwNakamaCloudSave::IsDirty());
	HwServices::GetDB()->SetBool("upload_camp_to_nakama_enabled", true);
	EXPECT_TRUE(HwNakamaCloudSave::IsDirty());
	HwNakamaCloudSave::SetDirty(false);
	EXPECT_FALSE(HwNakamaCloudSave::IsDirty());
}

TEST(FriendUtils, GiftsAreDrawnByWeightAndDropInOneOrb) {
	Journey journey({.place = "Level_Home", .tips = false});
	const std::pair<double, const char *> draws[] = {{0, "Dreamflower_3"},
													 {0.5, "Life_Orb_1_Root"},
													 {0.834, "Autumn_Tree_Leaf"},
													 {0.835, "Dragon_Friend_0"},
													 {0.999, "Dragon_Friend_0_Fragment"},
													 {1, "Dreamflower_3"}};
	// A draw of 1 gives the same gift as 0, so the upper end can't run off the table.
	for (auto [draw, kind] : draws) {
		engine::Random::SetNextDraws({draw});
		EXPECT_EQ(HwGiftManager::GetRandomGift().rewardId, kind) << draw;
	}

	EXPECT_FALSE(HwFriendUtils::DropGiftsInCamp({}) || HwFriendUtils::DropGiftsInCamp({"Nothing"}));
	// An unknown gift at the front is reported and skipped, and the known ones still share one
	// orb.
	std::vector<std::string> gifts = {"Teapot"};
	for (const HwGiftVO &gift : HwGiftManager::GiftData)
		if (gift.chance > 0)
			gifts.push_back(gift.rewardId);
	engine::Ref<DrawnObject> orb = HwFriendUtils::DropGiftsInCamp(gifts);
	ASSERT_TRUE(orb && orb->HasLabel());
	EXPECT_EQ(orb->CustomLootBundle()->Count(), 11);
	EXPECT_THAT(journey.Reports(),
				ElementsAre(HasSubstr("Tried to collect friend gift but definition does not exist: Nothing"),
							HasSubstr("Tried to collect friend gift but definition does not exist: Teapot")));
}

TEST(FriendUtils, WhoIsListedAndWhoCanBeBlocked) {
	Journey journey({.place = "map", .tips = false});
	struct Case {
		void (*make)(Friend &);
		// In the list; in edit mode with reporting and without it; and whether the block dialog opens.
		bool isListed, isEdited, isEditedWithoutReporting, canBeBlocked;
	};
	// Disabled outweighs blocked: a blocked friend shows in edit mode, a blocked and disabled one
	// nowhere.
	const Case cases[] = {
		{[](Friend &) {}, true, false, true, true},
		{[](Friend &f) { f.IsHidden = true; }, false, false, true, true},
		{[](Friend &f) { f.IsBlocked = true; }, false, true, true, false},
		{[](Friend &f) { f.IsBlocked = f.Disabled = true; }, false, false, false, false},
		{[](Friend &f) { f.ProfileType = Friend::BUILT_IN; }, true, false, false, false},
	};
	for (const Case &one : cases) {
		SCOPED_TRACE(&one - cases);
		auto user = User<Friend>("u");
		one.make(*user);
		HwServices::GetDB()->SetBool("reporting_enabled", false);
		EXPECT_EQ(user->ShouldAppear(true), one.isEditedWithoutReporting);
		EXPECT_FALSE(HwFriendUtils::ShowBlockOrReportUserPopup(user, nullptr));
		HwServices::GetDB()->SetBool("reporting_enabled", true);
		EXPECT_EQ(user->ShouldAppear(false), one.isListed);
		EXPECT_EQ(user->ShouldAppear(true), one.isEdited);
		EXPECT_EQ(HwFriendUtils::ShowBlockOrReportUserPopup(user, nullptr), one.canBeBlocked);
		// Takes the queued dialogs away, so the next case counts only its own.
		EXPECT_EQ(std::exchange(PopupManager::ModalDialogs, {}).size(), one.canBeBlocked ? 1u : 0u);
		HwFriendUtils::GetDefaultBlockAction(user)();
		EXPECT_TRUE(user->IsBlocked);
	}
	// Reporting is still on here. The stranger is refused for being a plain HwUserModel and no
	// Friend.
	EXPECT_FALSE(HwFriendUtils::ShowBlockOrReportUserPopup(User("stranger"), nullptr));
	EXPECT_FALSE(HwFriendUtils::ShowBlockOrReportUserPopup(nullptr, nullptr));
}

TEST(FriendUtils, TheErrorDialogTellsAMissingNetworkFromOtherFailures) {
	using namespace ScriptLocalization;
	Journey journey({.place = "map", .tips = false});
	for (bool isOnline : {true, false}) {
		engine::Web::SetReachable(isOnline);
		HwFriendUtils::ShowGenericError();
		journey.Run(1);
		TakePicture(isOnline ? "friends-error" : "friends-offline-error");
		const std::string &text = isOnline ? Script::Friend_Generic_Error() : Dialogs::Friends_Connection_Error();
		// An empty text is part of any other, so the check below would pass on it.
		EXPECT_THAT(text, Not(IsEmpty()));
		EXPECT_THAT(TextOnScreen(), HasSubstr(text));
		PressBack();
		journey.Run(1);
	}
}

} // namespace
