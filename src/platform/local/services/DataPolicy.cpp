// The data-policy service: it keeps each user's answers and e-mail address, writes them letters, and deletes what the
// services of this machine know of them.

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/bytes/SecureRandom.h"
#include "engine/files/Files.h"
#include "engine/text/Format.h"
#include "platform/local/LocalService.h"
#include "platform/local/PersonalData.h"

using namespace LocalService;
namespace Files = engine::Files;

std::string LocalService::MailFolder() {
	return Files::Join(Files::DataFolder(), "mail");
}

namespace {

// One object for each user, with the answers given so far: the terms, the consent, the address and
// whether it is verified.
constexpr const char *USERS = "data_policy/users";
// The newest code of each user, until it is used.
constexpr const char *CODES = "data_policy/codes";
constexpr int INVALID_REQUEST = 10006, INVALID_DATA = 10007;

// Ends the request by throwing, so callers can go on as if their check had held.
[[noreturn]] void Refuse(int code, const std::string &message) {
	throw Refusal{Reply({{"status", "error"}, {"errorCode", code}, {"errorMessage", message}}, 400)};
}

// Each field is followed by a hyphen and the secret comes last: the fields "a" and "b" give the
// MD5 of "a-b-" and the secret. The Base64 is of the hex digits, not of the raw hash. A wrong
// signature leaves the secret out.
std::string Sign(const Call &call, std::initializer_list<std::string> fields, bool isWrong = false) {
	std::string text;
	for (const std::string &field : fields)
		text += field + "-";
	return engine::ToBase64(
		engine::ToHex(engine::Md5(text + (isWrong ? "" : call.Setting("data_policy.hash_secret")))));
}

// A request whose signature is right. Any other is refused as it is read.
class Asked {
public:
	explicit Asked(Call &call) : m_call(call), m_body(engine::TryReadJson(call.body)) {
		// The order matters, since looking up a name works only in an object. There a missing
		// timestamp reads as null, which is no integer, and is refused too.
		if (!m_body.is_object() || !m_body["requestTimestamp"].is_number_integer())
			Refuse(INVALID_REQUEST, "The body is no request");
		// The order of the fields is part of the signature. Text refuses the request if one of
		// them is missing, before anything is compared.
		std::string signature = Sign(call, {Text("appId"), Text("appVersion"), Text("language"), Text("platform"),
											m_body["requestTimestamp"].dump(), Text("sdkVersion"), User()});
		if (!engine::SameDigest(signature, Text("header")))
			Refuse(INVALID_REQUEST, "The signature is wrong");
	}

	// A member that must be there.
	std::string Text(const std::string &name) const {
		// An empty text counts as missing, as does a member of another type.
		auto member = m_body.find(name);
		if (member == m_body.end() || !member->is_string() || member->get_ref<const std::string &>().empty())
			Refuse(INVALID_REQUEST, "The request lacks " + name);
		return *member;
	}
	std::string User() const { return Text("userId"); }
	// A user with no record yet gets an empty object, so that callers can add to it or look things
	// up.
	Json Kept() const {
		Json kept = m_call.state.Get(USERS, User());
		return kept.is_object() ? kept : Json::object();
	}
	// Merges the changes into the record: keeping "consent" leaves an earlier "termsAccepted" as
	// it was.
	void Keep(const Json &changes) const {
		Json kept = Kept();
		kept.update(changes);
		m_call.state.Put(USERS, User(), kept);
	}

	// Adds the status, the time and the signature to the members of an answer.
	Reply Signed(Json answer, std::initializer_list<std::string> fields) const {
		answer["status"] = "ok";
		answer["responseTimestamp"] = m_call.now;
		answer["header"] = Sign(m_call, fields, m_call.signsWrongly);
		return answer;
	}
	Reply UserData() const {
		// The request's own fields are laid over the kept ones. The signature covers those and the
		// time of the answer, but not the kept answers.
		Json data = Kept();
		for (const char *name : {"appId", "appVersion", "language", "platform", "sdkVersion", "userId"})
			data[name] = Text(name);
		return Signed({{"userdata", data}}, {Text("appId"), Text("appVersion"), Text("language"), Text("platform"),
											 std::to_string(m_call.now), Text("sdkVersion"), User()});
	}

private:
	Call &m_call;
	Json m_body;
};

// Writes a letter of `data/services/pages.txt`, with the value in its text and the rest below it.
void WriteLetter(Call &call, const std::string &to, const char *letter, const std::string &value,
				 const std::string &rest = {}) {
	Json block = call.Offer("letter", letter);
	std::string text = engine::Format("To: {0}\nSubject: {1}\n", to, call.Text(block.at("Subject")));
	for (const Json &paragraph : block.at("Text"))
		text += "\n" + engine::Format(call.Text(paragraph), value) + "\n";
	std::string name = engine::Format("{0:0000}.txt", call.state.Next("data_policy/letters"));
	// The rest is added after formatting, because it can hold JSON, whose braces would otherwise
	// be read as places for values.
	Files::WritePrivate(Files::Join(call.Setting("mail.folder"), name), text + rest);
}

std::string NewCode() {
	// Eight random bytes make one number, whose last six decimal digits are the code. Zeros fill
	// it up on the left, so 42 becomes "000042".
	uint64_t chance = 0;
	for (unsigned char byte : engine::SecureRandomBytes(8))
		chance = chance << 8 | byte;
	return engine::Format("{0:000000}", chance % 1'000'000);
}

Reply AcceptTerms(Call &call) {
	Asked asked(call);
	asked.Keep({{"termsAccepted", true}});
	return asked.UserData();
}

template <bool isGiven>
Reply TakeConsent(Call &call) {
	Asked asked(call);
	asked.Keep({{"consent", isGiven}});
	return asked.UserData();
}

// Sends only a code; the data follows once SendData gets that code back. A new request replaces
// the earlier code and makes the address unverified again, even if it is the same one.
Reply SendCode(Call &call) {
	Asked asked(call);
	std::string email = asked.Text("email"), code = NewCode();
	asked.Keep({{"email", email}, {"emailIsVerified", false}});
	call.state.Put(CODES, asked.User(), code);
	WriteLetter(call, email, "code", code);
	return asked.UserData();
}

Reply SendData(Call &call) {
	Asked asked(call);
	std::string email = asked.Text("email"), given = asked.Text("emailVerificationCode");
	Json code = call.state.Get(CODES, asked.User());
	// The address must still be the one that the code was sent to. Without a waiting code every
	// attempt is refused.
	if (!code.is_string() || !engine::SameDigest(code.get<std::string>(), given) || asked.Kept()["email"] != email)
		Refuse(INVALID_DATA, "The code is wrong");
	// Kept before the shares are gathered, so the letter already tells of the address as verified.
	asked.Keep({{"emailIsVerified", true}});
	// A code works once; asking for the data again takes a new one.
	call.state.Erase(CODES, asked.User());

	std::string kept;
	for (const PersonalData &share : PersonalData::All()) {
		Json data = share.tell(call.state, asked.User());
		// A share with nothing kept shows "-". Bytes that are no valid UTF-8 are replaced, where
		// the default would throw and no letter would be written.
		kept += "\n" + call.Text(call.Offer("share", share.name).at("Title")) + "\n" +
				(data.is_null() ? "-" : data.dump(2, ' ', false, Json::error_handler_t::replace)) + "\n";
	}
	WriteLetter(call, email, "data", asked.User(), kept);
	return asked.UserData();
}

Reply Delete(Call &call) {
	Asked asked(call);
	for (const PersonalData &share : PersonalData::All())
		share.forget(call.state, asked.User());
	// A data folder has one player, so all of its letters are theirs.
	Files::Delete(call.Setting("mail.folder"));
	// The user's record is gone by now, so the answer holds just what the request itself named.
	return asked.UserData();
}

Reply GiveUserData(Call &call) {
	return Asked(call).UserData();
}

// These are the phrases that came with the game. A language that they lack gets the English ones.
Json Phrases(const Call &call, const std::string &language) {
	std::string path = Files::Join(call.surroundings->dataFolder, "lists/DataPolicyPhrases.json");
	Json all = engine::ReadJson(Files::Read(path).value());
	return all.at(all.contains(language) ? language : "English");
}

Reply GiveText(Call &call) {
	Asked asked(call);
	std::string language = asked.Text("language"), key = asked.Text("textKey");
	// An unknown key and an empty phrase end alike, in a refusal.
	std::string text = Phrases(call, language).value(key, "");
	if (text.empty())
		Refuse(INVALID_DATA, "There is no such text");
	return asked.Signed({{"language", language}, {"textKey", key}, {"textValue", text}},
						{language, key, text, std::to_string(call.now)});
}

Reply GiveLanguage(Call &call) {
	Asked asked(call);
	Json phrases = Phrases(call, asked.Text("language"));
	// The answer names the language that was asked for, even when the phrases are the English
	// ones. The signature covers the phrases as PrintJson writes them, and the time.
	return asked.Signed({{"language", asked.Text("language")}, {"languageText", phrases}},
						{engine::PrintJson(phrases), std::to_string(call.now)});
}

Json TellOfUser(LocalState &state, const std::string &userId) {
	return state.Get(USERS, userId);
}

// The waiting code goes too, so one that was sent before the deletion can't be used after it.
void ForgetUser(LocalState &state, const std::string &userId) {
	state.Erase(USERS, userId);
	state.Erase(CODES, userId);
}

const PersonalData::Entry ANSWERS({"answers", TellOfUser, ForgetUser});

const Entry DATA_POLICY({
	.name = "data_policy",
	.routes = {{"POST", "/v2/accept", AcceptTerms},
			   {"POST", "/v2/consent/accept", TakeConsent<true>},
			   {"POST", "/v2/consent/deny", TakeConsent<false>},
			   {"POST", "/v2/personal-data/show", SendCode},
			   {"POST", "/v2/personal-data/verify-email", SendData},
			   {"POST", "/v2/personal-data/delete", Delete},
			   {"POST", "/v2/get-user-data", GiveUserData},
			   {"POST", "/v2/get-text", GiveText},
			   {"POST", "/v2/get-language-content", GiveLanguage}},
	.masked = {"email*", "userId", "header", "hash"},
});

} // namespace
