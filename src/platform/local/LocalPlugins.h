#pragma once

#include "platform/PlatformPlugin.h"

#include <string>
#include <string_view>
#include <vector>

// This machine's own stand-ins for the publisher's kit: "WeChat" signs everybody in and takes pretend payments,
// "AppLog" and the switch for test ads take note.
namespace LocalPlugins {

// One call that a plug-in has taken note of.
struct Call {
	std::string plugin;
	std::string method;
	PlatformArguments arguments;
};

// Gives none for another name.
std::shared_ptr<PlatformPlugin> Find(std::string_view name);

// What the next sign-ins and payments end with. "failed" is a refused sign-in, any other text its code; a payment
// without a result of its own shows the pay window, and ends as the player decides there.
void SetLoginResult(std::string_view result);
void SetPayResult(std::string_view result);

// All calls so far, in order.
const std::vector<Call> &Calls();

} // namespace LocalPlugins
