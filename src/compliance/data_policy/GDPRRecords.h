#pragma once

// What the game and the data-policy service say to each other.

#include "foundation/text/HwJson.h"
#include "framework/web/HwREST.h"

#include <map>

// What every request to the service has. A field without a value is null on the wire.
class GDPRRequest : public HwRESTBaseRequest {
public:
	using Text = std::optional<std::string>;

	bool Validate() const override { return HwRESTBaseRequest::Validate() && IsGiven(Language); }
	void Members(JsonMembers &json) override;
	// Sets the signature wherever the request carries it.
	virtual void Sign(const Text &signature) { Header = signature; }

	// The name of the system's language, such as "English".
	Text Language;

protected:
	static bool IsGiven(const Text &field) { return field && !field->empty(); }
};

// Tells that the player has accepted or refused the use of their data.
class GDPRConsentRequest : public GDPRRequest {
public:
	bool Validate() const override { return GDPRRequest::Validate() && IsGiven(Locale); }
	void Members(JsonMembers &json) override;

	Text Locale;
};

// A request about the data of one player, who may be known by an e-mail address.
class GDPREmailRequest : public GDPRRequest {
public:
	bool Validate() const override { return GDPRRequest::Validate() && IsGiven(Email); }
	void Members(JsonMembers &json) override;

	Text Email;
};

// Confirms the address with the code that was sent there.
class VerifyEmailForShowPersonalDataRESTRequest final : public GDPREmailRequest {
public:
	bool Validate() const override { return GDPREmailRequest::Validate() && IsGiven(EmailVerificationCode); }
	void Members(JsonMembers &json) override;

	Text EmailVerificationCode;
};

// Asks for all phrases of the privacy dialogs in one language. The game has its own, and never asks.
class GetLanguageContentRESTRequest : public GDPRRequest {
public:
	void Members(JsonMembers &json) override;
	void Sign(const Text &signature) override { Header = Hash = signature; }

	Text Hash;
};

// Asks for a single phrase.
class GetTextRESTRequest final : public GetLanguageContentRESTRequest {
public:
	bool Validate() const override { return GDPRRequest::Validate() && IsGiven(TextKey); }
	void Members(JsonMembers &json) override;

	Text TextKey;
};

using AcceptToSRESTRequest = GDPRRequest;
using AcceptConsentRESTRequest = GDPRConsentRequest;
using DenyConsentRESTRequest = GDPRConsentRequest;
using ShowPersonalDataRequestRESTRequest = GDPREmailRequest;
using DeletePersonalDataRequestRESTRequest = GDPREmailRequest;
using GetUserDataRESTRequest = GDPREmailRequest;

// What the service keeps of a user. All requests but the two for texts are answered with it.
class GetUserDataRESTResponse final : public HwRESTBaseResponse {
public:
	bool Validate() const override;
	std::string CreateValidationString(std::string_view sharedSecret) const override;
	void Members(JsonMembers &json) override;

	// An entry in its text form: a text as it is, a number in decimal. None when it is absent or null.
	std::optional<std::string> TextOf(const std::string &name) const;
	// Whether the entry is the boolean true.
	bool IsTrue(const std::string &name) const;

	std::map<std::string, JsonText> UserData;
};

using AcceptToSRESTResponse = GetUserDataRESTResponse;
using AcceptConsentRESTResponse = GetUserDataRESTResponse;
using DenyConsentRESTResponse = GetUserDataRESTResponse;
using ShowPersonalDataRequestRESTResponse = GetUserDataRESTResponse;
using VerifyEmailForShowPersonalDataRESTResponse = GetUserDataRESTResponse;
using DeletePersonalDataRequestRESTResponse = GetUserDataRESTResponse;

// A single phrase.
class GetTextRESTResponse final : public HwRESTBaseResponse {
public:
	bool Validate() const override;
	std::string CreateValidationString(std::string_view sharedSecret) const override;
	void Members(JsonMembers &json) override;

	std::string Language;
	std::string TextKey;
	std::string TextValue;
};

// All phrases in one language.
class GetLanguageContentRESTResponse final : public HwRESTBaseResponse {
public:
	bool Validate() const override { return HwRESTBaseResponse::Validate() && LanguageTextStr(); }
	std::string CreateValidationString(std::string_view sharedSecret) const override;
	void Members(JsonMembers &json) override;

	// The phrases as JSON, and by their keys. Both are none when the answer has none.
	std::optional<std::string> LanguageTextStr() const;
	std::optional<std::map<std::string, std::string>> LanguageTextDict() const;

	std::string Language;
	JsonText LanguageText;
};
