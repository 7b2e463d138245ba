/*
 * Maps the messages of the data-policy service to their JSON names, checks replies and reads
 * loosely typed values from them. Each Members calls that of its base first, so a request carries
 * the fields of its whole chain. The validation strings join chosen values with dashes and end in
 * the shared secret; their order is fixed, and changing it changes the string.
 */
#include "compliance/data_policy/GDPRRecords.h"

#include "engine/text/Json.h"
#include "engine/text/Strings.h"

#include <algorithm>

#include <nlohmann/json.hpp>

namespace {

// Validate asks only that these entries exist. One that is null passes, and reads as empty in the
// validation string.
constexpr const char *SIGNED_ENTRIES[] = {"appId", "appVersion", "language", "platform", "sdkVersion", "userId"};

std::optional<std::string> TextForm(const JsonText &value) {
	engine::Json json = engine::TryReadJson(value.text);
	if (json.is_discarded() || json.is_null())
		return std::nullopt;
	// A JSON string loses its quotes, so "en" gives en, while a number or an object is printed as
	// JSON. Text that can't be read counts as absent, like null.
	return json.is_string() ? json.get<std::string>() : engine::PrintJson(json);
}

} // namespace

void GDPRRequest::Members(JsonMembers &json) {
	HwRESTBaseRequest::Members(json);
	json("language", Language);
}

void GDPRConsentRequest::Members(JsonMembers &json) {
	GDPRRequest::Members(json);
	json("locale", Locale);
}

void GDPREmailRequest::Members(JsonMembers &json) {
	GDPRRequest::Members(json);
	json("email", Email);
}

void VerifyEmailForShowPersonalDataRESTRequest::Members(JsonMembers &json) {
	GDPREmailRequest::Members(json);
	json("emailVerificationCode", EmailVerificationCode);
}

void GetLanguageContentRESTRequest::Members(JsonMembers &json) {
	GDPRRequest::Members(json);
	json("hash", Hash);
}

void GetTextRESTRequest::Members(JsonMembers &json) {
	// Goes through the request for a whole language, so the hash is sent here too.
	GetLanguageContentRESTRequest::Members(json);
	json("textKey", TextKey);
}

bool GetUserDataRESTResponse::Validate() const {
	return HwRESTBaseResponse::Validate() &&
		   std::ranges::all_of(SIGNED_ENTRIES, [&](const char *name) { return UserData.contains(name); });
}

std::string GetUserDataRESTResponse::CreateValidationString(std::string_view sharedSecret) const {
	// Without user data the result is empty, not a row of dashes around the timestamp and the
	// secret.
	if (UserData.empty())
		return {};
	auto entry = [&](const char *name) { return TextOf(name).value_or(""); };
	// The timestamp stands between platform and sdkVersion. An absent entry keeps its dashes: a,
	// 1, en, ios, time 5, no sdkVersion, user 7 and secret s give "a-1-en-ios-5--7-s".
	return engine::Join({entry("appId"), entry("appVersion"), entry("language"), entry("platform"),
						 std::to_string(ResponseTimestamp), entry("sdkVersion"), entry("userId"),
						 std::string(sharedSecret)},
						"-");
}

void GetUserDataRESTResponse::Members(JsonMembers &json) {
	HwRESTBaseResponse::Members(json);
	json("userdata", UserData);
}

std::optional<std::string> GetUserDataRESTResponse::TextOf(const std::string &name) const {
	auto entry = UserData.find(name);
	return entry == UserData.end() ? std::nullopt : TextForm(entry->second);
}

bool GetUserDataRESTResponse::IsTrue(const std::string &name) const {
	auto entry = UserData.find(name);
	// Compares the raw JSON, so only a bare true matches. The string "true" still has its quotes
	// here and doesn't.
	return entry != UserData.end() && entry->second.text == "true";
}

bool GetTextRESTResponse::Validate() const {
	return HwRESTBaseResponse::Validate() && !Language.empty() && !TextKey.empty() && !TextValue.empty();
}

std::string GetTextRESTResponse::CreateValidationString(std::string_view sharedSecret) const {
	// Language en, key title, value Hi, time 5 and secret s give "en-title-Hi-5-s".
	return engine::Join({Language, TextKey, TextValue, std::to_string(ResponseTimestamp), std::string(sharedSecret)},
						"-");
}

void GetTextRESTResponse::Members(JsonMembers &json) {
	HwRESTBaseResponse::Members(json);
	json("language", Language);
	json("textKey", TextKey);
	json("textValue", TextValue);
}

std::string GetLanguageContentRESTResponse::CreateValidationString(std::string_view sharedSecret) const {
	// The language itself isn't part of this string, only its phrases.
	return engine::Join({LanguageTextStr().value_or(""), std::to_string(ResponseTimestamp), std::string(sharedSecret)},
						"-");
}

void GetLanguageContentRESTResponse::Members(JsonMembers &json) {
	HwRESTBaseResponse::Members(json);
	json("language", Language);
	json("languageText", LanguageText);
}

std::optional<std::string> GetLanguageContentRESTResponse::LanguageTextStr() const {
	// The phrases may come as a JSON object or as a string that holds one. Both end up as JSON
	// text, which LanguageTextDict then reads into a map.
	return TextForm(LanguageText);
}

std::optional<std::map<std::string, std::string>> GetLanguageContentRESTResponse::LanguageTextDict() const {
	std::optional<std::string> text = LanguageTextStr();
	return text ? HwJson::Deserialize<std::map<std::string, std::string>>(*text) : std::nullopt;
}
