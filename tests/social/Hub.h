/*
 * Works the friend hub through its widgets and reads it back as plain texts that a test can
 * compare whole. The free functions press, wait and read, while Somebody, Gift and Wish build the
 * models to feed in. Prompter takes the place of the friend service: a request from the hub leaves
 * its text in one list, which Asked hands over and empties, and its callbacks in fields that the
 * test calls when it wants an answer. Prompted joins them, with the services hired first, then the
 * camp, then the hub opened.
 */
#pragma once

// The friend hub as a test sees it.

#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "engine/widgets/TextInput.h"
#include "framework/ServiceLocator.h"
#include "social/HwGiftManager.h"
#include "social/HwRequestModels.h"
#include "social/gameserver/HwNakamaFriendService.h"
#include "social/ui/Component_Lumo_FriendHubButton.h"
#include "social/ui/Component_Lumo_FriendScrollItem.h"
#include "support/Dragons.h"
#include "support/Journey.h"
#include "support/services/Spy.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace Hub {

using Row = engine::Ref<Component_Lumo_FriendScrollItem>;
using Texts = std::vector<std::string>;

inline constexpr const char *MESSAGE = "ModalDialogGeneric1Button";

// Only the view is copied into the condition, so the text behind it must last until the wait ends.
inline bool Comes(std::string_view name) {
	return Journey::Wait([=] { return IsShown(name); });
}

inline bool Goes(std::string_view name) {
	return Journey::Wait([=] { return !IsShown(name); });
}

// Gives the camp the dragon power that friends need, and shows the button as no shipped HUD does.
inline void ShowButton() {
	// The total is read anew before each hatching, so a camp that already has 8 gets no further
	// dragon.
	while (DrawnObject::TotalDragonPower < 8)
		Hatch("Dragon_Crimson_2_Root");
	engine::Scenes::Find("Interface")->GetBelow<Component_Lumo_FriendHubButton>(true)->Object()->SetActive(true);
	Journey::Run(0.1f);
}

// Doesn't check that the hub came, so a test can also press the button and expect nothing.
inline void Open() {
	if (!IsShown("OpenHub"))
		ShowButton();
	Tap("OpenHub");
	Journey::Run(0.5f);
}

inline void Close() {
	Tap("FriendHub/Close");
	Goes("FriendHub");
}

// Reads the message that lies over the hub, and sends it away.
inline std::string Dismiss(const std::string &dialog = MESSAGE) {
	// A text instead of a failure here makes the caller's comparison fail and print what happened.
	if (!Comes(dialog))
		return "no message";
	Journey::Run(0.3f);
	// Read before the press on Confirm, which sends the dialog away.
	std::string text = TextOf(dialog + "/View/Text");
	Tap(dialog + "/Confirm");
	Journey::Run(0.5f);
	return text;
}

inline std::vector<Row> Rows(bool withHidden = false) {
	return Shown("FriendHub")->GetAllBelow<Component_Lumo_FriendScrollItem>(withHidden);
}

// Each row that shows, as its name and its height.
inline Texts List() {
	// Rows keep the order in which the scene yields them and aren't sorted by height. Neighbours
	// lie 152 apart, as in 245, 93, -59.
	Texts rows;
	for (Row row : Rows())
		rows.push_back(row->User()->Name + " " + engine::ToText(row->Object()->LocalPosition().y));
	return rows;
}

// Takes the first visible row of that name, so names in a test should differ. A name without a row
// throws, which ends the test there instead of handing on an empty reference.
inline engine::Ref<engine::SceneObject> PartOf(const std::string &name, std::string_view part) {
	for (Row row : Rows())
		if (row->User()->Name == name)
			return row->Object()->Find(part);
	throw std::runtime_error("No row shows " + name);
}

// The field is emptied before the text is fed, so that nothing of an earlier search stays in front
// of it.
inline void Search(const std::string &typed) {
	Tap("FindTab/Input");
	Shown("FindTab/Input")->Get<engine::TextInput>()->SetValue("");
	engine::Input::FeedText(typed);
	Tap("FindTab/Search");
}

// The kinds in each labelled orb of the camp, joined by blanks.
inline Texts Orbs() {
	Texts orbs;
	for (engine::Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (thing->HasCategory(CategoryID::LootOrbs) && thing->HasLabel()) {
			// The reference into the vector holds because no orb is added until its kinds are all
			// joined.
			std::string &kinds = orbs.emplace_back();
			for (engine::Def<MatchObjectDefinition> kind : thing->CustomLootBundle()->Kinds())
				kinds += (kinds.empty() ? "" : " ") + kind->PrefabName;
		}
	return orbs;
}

// The types of the events about friends since the last question.
inline Texts Events(Spy &spy) {
	Texts types;
	// The exchange takes everything heard, so events under other names are dropped by this call as
	// well.
	for (const auto &[name, report] : std::exchange(spy.heard, {}))
		if (name.starts_with("friends"))
			types.push_back(report["type"]);
	return types;
}

// One string serves as id, name and camp name, which lets tests find rows and requests by it.
// Stars are a whole-number division: power 12345 gives 1371, and the default 50 gives 5.
template <class Model = HwUserModel>
std::shared_ptr<Model> Somebody(const std::string &name, int portrait = 3, int power = 50) {
	auto user = std::make_shared<Model>();
	user->Id = user->Name = user->CampName = name;
	user->Tag = "TAG OF " + name;
	user->ProfilePicUrl = "Profile_picture_" + std::to_string(portrait);
	user->DragonPower = power;
	user->StarCount = power / 9;
	return user;
}

// Both have their sender's name as their key.
inline std::shared_ptr<HwBaseRequestModel> Gift(const std::string &from, const std::string &kind = "Dreamflower_1") {
	// The first letter picks a portrait from 1 to 10: 'A' is 65, so "Ash" gets 1 + 5 = 6.
	return std::make_shared<HwGiftRequestModel>(Somebody<HwUserModel::Friend>(from, 1 + from[0] % 10), nullptr, from,
												kind);
}

inline std::shared_ptr<HwBaseRequestModel> Wish(const std::string &from) {
	return std::make_shared<HwFriendRequestModel>(Somebody(from, 1 + from[0] % 10), nullptr, from, "", 0);
}

// A signed-in facade that notes each request, and leaves its answer to the test: late, failed, twice or never.
class Prompter final : public HwNakamaFriendService {
public:
	// Call it before the journey.
	static Prompter &Hire() {
		auto service = std::make_shared<Prompter>();
		ServiceLocator::Instance().LoadServices(ServiceBatch().Add<ISocialModuleFriendService>(service));
		return *service;
	}
	Prompter() : HwNakamaFriendService(nullptr) {
		_isAuthenticated = true;
		_myUser = Somebody<HwUserModel::Player>("Fern's Nook", 10, 8);
		// Replaces the tag that Somebody made with one of ten characters and no blanks, which the
		// search test types in small letters and with blanks.
		_myUser->Tag = "K7TQ2MWX9A";
	}
	void Start() override {}
	Texts Asked() { return std::exchange(m_asked, {}); }

	bool IsSuggestionsCacheExpired() override { return false; }
	int GetRequestCount() override { return requestCount; }
	// Lists are kept without a note, so Asked doesn't show them. The callback stays after use, and
	// a test may call it again as a repeated answer.
	void GetFriendLists(engine::Callback<const Friends &> success, engine::Callback<> error) override {
		friends = success;
		failFriends = error;
	}
	void GetRequestsList(engine::Callback<const Requests &> success, engine::Callback<> error) override {
		inbox = success;
		failInbox = error;
	}
	void GetFindFriendsList(int, engine::Callback<const Users &> success, engine::Callback<> error) override {
		suggest = success;
		failSuggestions = error;
	}
	// An answer with a user goes through find. Here succeed is left empty, and fail means that
	// nobody was found.
	void GetUserByTag(const std::string &tag, engine::Callback<User> success, engine::Callback<> error) override {
		find = success;
		Note("find " + tag, nullptr, error);
	}
	void VisitCamp(User user, engine::Callback<> success, engine::Callback<> error) override {
		Note("visit " + user->Name, success, error);
	}
	// The refusal carries a code, so it has its own field, and fail is empty while a gift is the
	// last request.
	void SendGiftToUser(User user, const HwGiftModel &, engine::Callback<> success,
						engine::Callback<int> error) override {
		refuseGift = error;
		Note("gift to " + user->Name, success, nullptr);
	}
	void InviteFriend(User user, const std::string &source,
					  engine::Callback<std::shared_ptr<HwFriendRequestModel>> success,
					  engine::Callback<> error) override {
		Note("invite " + user->Name + " " + source, [=] { success(nullptr); }, error);
	}
	// Goes through the bulk call, so one gift is noted in the same form as many: "gifts 1 Ash".
	void RespondGiftRequest(const std::string &key, int response, engine::Callback<const Keys &> success,
							engine::Callback<> error) override {
		RespondGiftRequestBulk({key}, response, success, error);
	}
	void RespondGiftRequestBulk(const Keys &keys, int response, engine::Callback<const Keys &> success,
								engine::Callback<> error) override {
		std::string request = "gifts " + std::to_string(response);
		for (const std::string &key : keys)
			request += " " + key;
		// The capture copies the keys, as the answer comes long after the caller's list may be
		// gone. It reports all of them as done.
		Note(request, [=] { success(keys); }, error);
	}
	void RespondFriendRequest(std::shared_ptr<HwFriendRequestModel> request, int response,
							  engine::Callback<const std::string &> success, engine::Callback<> error) override {
		Note("request " + std::to_string(response) + " " + request->RequestKey, [=] { success(""); }, error);
	}
	// Leaves succeed and fail alone, so a request made along with the block can still be answered.
	void BlockPlayer(User user, engine::Callback<>, engine::Callback<>) override {
		m_asked.push_back("block " + user->Name);
	}
	void UnblockPlayer(User user, engine::Callback<>, engine::Callback<>) override {
		m_asked.push_back("unblock " + user->Name);
	}
	void SocialInviteSent(engine::Callback<bool> callback) override { callback(false); }
	void TryClaimSocialDragon(engine::Callback<bool> callback) override {
		Note("dragon", [=] { callback(true); }, [=] { callback(false); });
	}
	void SetUserStats(int power, int stars, int score, int discovered, const std::string &level, engine::Callback<>,
					  engine::Callback<>) override {
		stats = {std::to_string(power), std::to_string(stars), std::to_string(score), std::to_string(discovered),
				 level};
	}

	// These two answer the last request that is none of the lists.
	engine::Callback<> succeed, fail;
	engine::Callback<const Friends &> friends;
	engine::Callback<const Requests &> inbox;
	engine::Callback<const Users &> suggest;
	engine::Callback<> failFriends, failInbox, failSuggestions;
	engine::Callback<User> find;
	engine::Callback<int> refuseGift;
	int requestCount = 0;
	Texts stats;

private:
	// Overwrites the callbacks of the request before, answered or not. A test that needs both must
	// copy the first ones.
	void Note(const std::string &request, engine::Callback<> success, engine::Callback<> error) {
		m_asked.push_back(request);
		succeed = success;
		fail = error;
	}

	Texts m_asked;
};

// A camp whose hub is open, with a prompter behind it.
struct Prompted {
	// The members below are built before this body runs, so the hub opens on the hired services.
	// Without a tab it stays on the one it opens with.
	explicit Prompted(const char *tab = nullptr) {
		Open();
		if (tab)
			Tap(tab);
	}

	// Declaration order is building order: both services must be hired before the camp exists.
	Spy &spy = Spy::Hire();
	Prompter &service = Prompter::Hire();
	EmptyCamp camp;
};

} // namespace Hub
