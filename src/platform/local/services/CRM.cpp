// The maker's CRM: it hands each user each gift and each code once, and knows their segments and attributes. It signs
// its replies with the shared secret.

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "platform/local/LocalService.h"
#include "platform/local/PersonalData.h"

#include <algorithm>

using namespace LocalService;

namespace {

// For each user, the day of their first request and what they have been given.
constexpr const char *USERS = "crm/users";
constexpr int64_t SECONDS_PER_DAY = 86400;
constexpr int NOT_FOUND = 10001, INVALID_REQUEST = 10006, ALREADY_FOUND = 10008;

Reply Error(const Call &call, int status, int code, const char *message) {
	return {{{"responseTimestamp", call.now}, {"status", "error"}, {"errorCode", code}, {"errorMessage", message}},
			status};
}

// The signature covers the reply's time and these fields.
Reply Signed(const Call &call, const std::vector<std::string> &fields, const char *name, const Json &value) {
	std::string text = std::to_string(call.now) + "-";
	for (const std::string &field : fields)
		text += field + "-";
	text += call.Setting("rest.shared_secret") + (call.signsWrongly ? "?" : "");
	return Json{{"responseTimestamp", call.now},
				{"header", engine::ToBase64(engine::ToHex(engine::Md5(text)))},
				{"status", "ok"},
				{name, value}};
}

Reply SignedByCount(const Call &call, const char *name, const Json &entries) {
	return Signed(call, {std::to_string(entries.size())}, name, entries);
}

bool Holds(const Json &list, const Json &value) {
	return std::ranges::find(list, value) != list.end();
}

// Whoever asks. Their first request enters them.
class User {
public:
	explicit User(Call &call) : m_call(call), m_id(call.JsonBody().at("userId")) {
		if (m_id.empty())
			throw Refusal{Error(call, 400, INVALID_REQUEST, "The request names no user.")};
		m_record = call.state.Get(USERS, m_id);
		if (m_record.is_null()) {
			m_record = {{"firstDay", call.now / SECONDS_PER_DAY}, {"gifts", Json::array()}, {"codes", Json::array()}};
			call.state.Put(USERS, m_id, m_record);
		}
	}

	const std::string &Id() const { return m_id; }
	// The day of the first request is 1, and each ends at midnight UTC.
	int64_t Day() const {
		return std::max<int64_t>(m_call.now / SECONDS_PER_DAY - m_record.at("firstDay").get<int64_t>(), 0) + 1;
	}
	// Notes a block as given. False when it was given before.
	bool Take(const char *list, const Json &block) {
		if (Holds(m_record.at(list), block.at("name")))
			return false;
		m_record[list].push_back(block.at("name"));
		m_call.state.Put(USERS, m_id, m_record);
		return true;
	}
	// The request says how many answers with gifts the game has had. If it said the same when gifts were last given,
	// their answer got lost, as when the game was killed, and they are still to be given.
	void TakeBackLostGifts(const std::string &answers) {
		auto &gifts = m_record.at("gifts").get_ref<Json::array_t &>();
		if (answers == m_record.value("askedWith", ""))
			gifts.resize(m_record.at("arrivedBefore"));
		m_record["askedWith"] = answers;
		m_record["arrivedBefore"] = gifts.size();
	}

private:
	Call &m_call;
	std::string m_id;
	Json m_record;
};

std::string ProductOf(const Json &block) {
	return "bright_marrow_" + block.at("Product").get<std::string>();
}

// A kind that a gift lists several times is given so many times.
Json PayloadOf(const Json &things) {
	Json payload = Json::array();
	for (auto kind = things.begin(); kind != things.end(); ++kind)
		if (std::find(things.begin(), kind, *kind) == kind)
			payload.push_back({{"id", *kind}, {"amount", std::ranges::count(things, *kind)}});
	return payload;
}

Reply RedeemGift(Call &call) {
	User user(call);
	Json gifts = Json::array();
	std::string answers = call.Header("X-Gift-Answers");
	// A game that still awaits another answer says no number. What it was given now could get lost, or come twice.
	if (answers.empty())
		return SignedByCount(call, "gifts", gifts);
	user.TakeBackLostGifts(answers);
	for (const Json &gift : call.Offers("crm_gift"))
		if (gift.value("Day", 1) <= user.Day() && gift.value("User", user.Id()) == user.Id() &&
			user.Take("gifts", gift))
			gifts.push_back({{"id", gift.at("name")},
							 {"amount", gift.value("Amount", 1)},
							 {"product", ProductOf(gift)},
							 {"status", "WAITING"},
							 {"payload", PayloadOf(gift.value("Things", Json::array()))}});
	return SignedByCount(call, "gifts", gifts);
}

Reply RedeemCode(Call &call) {
	User user(call);
	Json asked = call.JsonBody();
	std::string value = asked.at("value"), appId = asked.at("appId"), platform = asked.at("platform");
	for (const Json &code : call.Offers("crm_code")) {
		if (code.at("name") != value)
			continue;
		if (!user.Take("codes", code))
			return Error(call, 409, ALREADY_FOUND, "The code has been used.");
		int amount = code.at("Amount");
		std::string product = ProductOf(code);
		return Signed(
			call, {std::to_string(amount), appId, platform, product, value}, "code",
			{{"value", value}, {"amount", amount}, {"product", product}, {"appId", appId}, {"platform", platform}});
	}
	return Error(call, 404, NOT_FOUND, "There is no such code.");
}

std::vector<Json> SegmentsOfUser(Call &call) {
	User user(call);
	std::vector<Json> segments;
	for (const Json &segment : call.Offers("crm_segment"))
		if (segment.value("Everybody", false) || Holds(segment.value("Users", Json::array()), user.Id()))
			segments.push_back(segment);
	return segments;
}

Reply GiveSegments(Call &call) {
	Json names = Json::array();
	for (const Json &segment : SegmentsOfUser(call))
		names.push_back(segment.at("name"));
	return SignedByCount(call, "userSegments", names);
}

Reply GiveAttributes(Call &call) {
	Json attributes = Json::object();
	for (const Json &segment : SegmentsOfUser(call))
		attributes.update(segment.value("Attributes", Json::object()));
	return SignedByCount(call, "data", attributes);
}

Json TellOfUser(LocalState &state, const std::string &userId) {
	return state.Get(USERS, userId);
}

void ForgetUser(LocalState &state, const std::string &userId) {
	state.Erase(USERS, userId);
}

const PersonalData::Entry GIFTS({"gifts", TellOfUser, ForgetUser});

const Entry CRM({
	.name = "crm",
	.routes = {{"POST", "/v1/redeem/code", RedeemCode},
			   {"POST", "/v1/redeem/gift", RedeemGift},
			   {"POST", "/v1/user-segmentation/segments", GiveSegments},
			   {"POST", "/v1/user-attributes", GiveAttributes}},
	.masked = {"*userId", "value"},
});

} // namespace
