#include "careless/Witness.h"

#include "engine/files/Files.h"
#include "engine/log/LogSink.h"
#include "engine/text/Strings.h"

#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <csignal>
#include <fstream>
#include <mutex>
#include <utility>
#include <vector>

namespace careless {

namespace {

constexpr unsigned SECONDS_OF_A_HANG = 120;

// The words by which the game reports that a service has failed it.
constexpr const char *EXCUSES[] = {
	"ERROR_NO_CONNECTION",
	"登录接口访问错误",
	"微信登陆失败",
	"微信登录请求令牌失败",
	"用户信息反序列化异常",
	"VyrEventException",
	"Tried to show friend profile UI, but user model is null",
	"下单接口访问错误",
	"Exception while deserialing data",
	"[Billing] The mall's answer can't be read.",
	"[Nakama] session not authenticated!",
	"[Nakama] child lock failed",
	"The game server answered ",
	"The game server's answer is no JSON object.",
	"parse_error: [json.exception.parse_error",
	// No service is behind the rest. A level that is saved in its first five frames sets its director up at its next
	// load.
	"NullEnemyDirector",
	// A dragon or a thief that is far out over the sea when the game is saved gets a place on the board in that save.
	"Fixing a position that is out of level bounds for Dragon_",
	"Fixing a position that is out of level bounds for Grubbet_Pilferer",
};

void PrintStackAndDie(int signal) {
	std::signal(SIGALRM, SIG_DFL);
	std::signal(signal, SIG_DFL);
	// The names are looked up on the heap, whose lock the game may hold.
	alarm(10);
	std::fprintf(stderr, "%s\n", engine::StackTrace::Here().Text().c_str());
	std::raise(signal);
}

std::string InTheGame(const engine::StackTrace &stack) {
	std::string text = stack.Text();
	return text.substr(0, text.find("careless::"));
}

// Reports that differ in their numbers alone are one fault.
std::string WithoutNumbers(std::string_view report) {
	std::string text;
	for (char letter : report.substr(0, 240))
		if (!std::isdigit(uint8_t(letter)))
			text += letter;
		else if (!text.ends_with('#'))
			text += '#';
	return text;
}

} // namespace

struct Witness::Sink final : engine::LogSink {
	void Write(const engine::LogMessage &message) override {
		std::scoped_lock lock(mutex);
		file << message.text << '\n';
		if (message.type != engine::LogType::Log && message.type != engine::LogType::Warning)
			reports.emplace_back(message.text, message.stack);
	}

	std::mutex mutex;
	std::ofstream file{engine::Files::Join(engine::Files::DataFolder(), "every-line.log")};
	std::vector<std::pair<std::string, engine::StackTrace>> reports;
};

Witness::Witness() : m_sink(std::make_shared<Sink>()) {
	engine::Log::Add(m_sink);
	// A sanitizer that has taken a signal keeps it.
	for (int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT, SIGALRM})
		if (struct sigaction former; sigaction(signal, nullptr, &former) == 0 && former.sa_handler == SIG_DFL)
			std::signal(signal, PrintStackAndDie);
	alarm(SECONDS_OF_A_HANG);
}

Witness::~Witness() {
	engine::Log::Remove(m_sink);
}

void Witness::Testify(Diary &diary, const std::string &circumstances) {
	alarm(SECONDS_OF_A_HANG);
	std::scoped_lock lock(m_sink->mutex);
	m_sink->file.flush();
	for (const auto &[text, stack] : std::exchange(m_sink->reports, {})) {
		auto excuse =
			std::ranges::find_if(EXCUSES, [&text = text](auto words) { return engine::Contains(text, words); });
		if (excuse != std::end(EXCUSES))
			diary.excused[*excuse]++;
		else if (std::string fault = WithoutNumbers(text); !diary.faults.contains(fault))
			diary.faults[fault] = text + "\n" + circumstances + "\n" + InTheGame(stack);
	}
}

} // namespace careless
