#pragma once

#include <string>
#include <vector>

class JsonMembers;

// The messaging platform's answer to a sign-in.
struct WeChatData {
	void Members(JsonMembers &json);

	std::string access_token;
	std::string expires_in;
	std::string refresh_token;
	std::string openid;
	std::string scope;
};

// The player's public profile at the messaging platform.
struct WeChatUserData {
	void Members(JsonMembers &json);

	std::string openid;
	std::string nickname;
	int sex = 0;
	std::string province;
	std::string city;
	std::string country;
	std::string headimgurl;
	std::vector<std::string> privilege;
	std::string unionid;
};

// How a payment has ended, in the plug-in's own numbers.
enum class PayResultState { Succeed = 0, Fail = -1, Cancel = -2 };
