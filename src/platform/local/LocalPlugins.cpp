/*
 * Plays the publisher's kit inside the game's own process. JavaInterface::GetPlugin leads through
 * LocalPlugins::Find to a plug-in object, whose Call notes the request in s_calls and returns an
 * empty value. Results come later and by another way: a routine waits a frame, then hands
 * "OnLoginResult" or "OnPayResult" to a component in the scene. The preset results are read during
 * the call itself, so they must be set before it.
 */
#include "platform/local/LocalPlugins.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Exception.h"
#include "engine/core/Guard.h"
#include "engine/core/Routine.h"
#include "engine/core/Scenes.h"
#include "platform/Deployment.h"
#include "platform/local/LocalOrder.h"
#include "platform/local/LocalPayWindow.h"

#include <array>

namespace {

std::string s_loginResult = "local-code";
std::string s_payResult;
std::vector<LocalPlugins::Call> s_calls;

// Calls the first component of the scene that has such an operation.
void CallScene(const std::string &operation, const std::string &argument) {
	for (size_t i = 0; i < engine::Scenes::Roots().size(); i++)
		for (engine::Ref<engine::Component> component : engine::Scenes::Roots()[i]->GetAllBelow<engine::Component>()) {
			if (const engine::OperationCall *call = component->Type().Operation(operation)) {
				(*call)(*component, argument);
				// One answer reaches a single component, even if several have the operation. With
				// none in the scene it is dropped without an error.
				return;
			}
		}
}

// The answer comes as from the real kit, when the player is back in the game.
engine::Routine AnswerNextFrame(std::string operation, std::string argument) {
	// Both texts are taken by value, for the coroutine outlives the caller's strings by a frame.
	co_await engine::NextFrame{};
	CallScene(operation, argument);
}

void AnswerPayment(const std::string &result) {
	engine::Routines::Start(AnswerNextFrame("OnPayResult", result));
}

void TakePayment(const PlatformArguments &arguments) {
	// A preset result skips both the pay window and the reading of the order.
	if (!s_payResult.empty())
		return AnswerPayment(s_payResult);
	// Turns true only once the window is shown. An order that can't be taken thus ends as "-1",
	// and the game isn't left without an answer.
	bool isAsked = false;
	engine::Guarded("sendPayReqEx", [&] {
		std::vector<std::string> fields;
		for (const PlatformValue &argument : arguments)
			fields.push_back(std::get<std::string>(argument));
		if (std::optional<LocalOrder> order = LocalOrder::Take(fields, Deployment::Get().messaging.app_secret)) {
			// The window answers later through this callback: "0" when paid, "-2" when not.
			LocalPayWindow::Show(*order, [](bool isPaid) { AnswerPayment(isPaid ? "0" : "-2"); });
			isAsked = true;
		}
	});
	if (!isAsked)
		AnswerPayment("-1");
}

// A platform plug-in of this machine. It takes note of each call, and answers sign-ins and payments.
class LocalPlugin : public PlatformPlugin {
public:
	LocalPlugin(std::string name, std::vector<std::string_view> methods)
		: m_name(std::move(name)), m_methods(std::move(methods)) {}

	const std::string &Name() const { return m_name; }

	PlatformValue Call(std::string_view method, const PlatformArguments &arguments) override {
		// Refused before it is noted, so Calls() holds only methods that the plug-in has.
		if (std::ranges::find(m_methods, method) == m_methods.end())
			throw engine::Exception("The plug-in \"" + m_name + "\" has no method \"" + std::string(method) + "\".");
		s_calls.push_back({m_name, std::string(method), arguments});
		if (method == "login")
			engine::Routines::Start(AnswerNextFrame("OnLoginResult", s_loginResult));
		if (method == "sendPayReqEx")
			TakePayment(arguments);
		return {};
	}

private:
	std::string m_name;
	// These are views, so the texts behind them must outlive the plug-in. The literals in Find do.
	std::vector<std::string_view> m_methods;
};

} // namespace

std::shared_ptr<PlatformPlugin> LocalPlugins::Find(std::string_view name) {
	// Made at the first search and kept, so the same name gives the same object each time.
	static const std::array plugins = {
		std::make_shared<LocalPlugin>("WeChat", std::vector<std::string_view>{"setAppId", "login", "sendPayReqEx"}),
		std::make_shared<LocalPlugin>("AppLog", std::vector<std::string_view>{"setUserUniqueID", "onRegister",
																			  "onLogin", "onPurchase", "customEvent"}),
		std::make_shared<LocalPlugin>("com.hollowmir.framework.ads.FacebookUtil",
									  std::vector<std::string_view>{"toogleTestMode"}),
	};
	auto found = std::ranges::find(plugins, name, &LocalPlugin::Name);
	return found == plugins.end() ? nullptr : *found;
}

void LocalPlugins::SetLoginResult(std::string_view result) {
	s_loginResult = result;
}

void LocalPlugins::SetPayResult(std::string_view result) {
	s_payResult = result;
}

const std::vector<LocalPlugins::Call> &LocalPlugins::Calls() {
	// This is the live list: a later plug-in call may move its elements, so don't keep references
	// to them.
	return s_calls;
}

// The kit of this machine is part of the game.
void JavaInterface::Init() {}

std::shared_ptr<PlatformPlugin> JavaInterface::GetPlugin(std::string_view pluginName) {
	return LocalPlugins::Find(pluginName);
}
