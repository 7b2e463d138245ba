/*
 * Ties the fields of the two records to their JSON keys, one list for each record.
 */
#include "framework/user/WeChatData.h"

#include "foundation/text/HwJson.h"

void WeChatData::Members(JsonMembers &json) {
	json("access_token", access_token);
	json("refresh_token", refresh_token);
	json("openid", openid);
	json("scope", scope);
	// Some answers have it as a number.
	JsonText seconds{"\"" + expires_in + "\""};
	json("expires_in", seconds);
	// JsonText holds JSON text, quotes included. With them stripped, 7200 and "7200" both leave
	// 7200 in expires_in.
	std::erase(seconds.text, '"');
	expires_in = seconds.text;
}

void WeChatUserData::Members(JsonMembers &json) {
	json("openid", openid);
	json("nickname", nickname);
	json("sex", sex);
	json("province", province);
	json("city", city);
	json("country", country);
	json("headimgurl", headimgurl);
	json("privilege", privilege);
	json("unionid", unionid);
}
