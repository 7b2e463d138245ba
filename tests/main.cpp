// Runs each test in a process of its own and on a machine of its own, for the game keeps much in statics: nothing that
// a test leaves behind reaches another one, or the player's own game.

#include "engine/files/Files.h"
#include "engine/log/LogSink.h"
#include "support/Built.h"

#include <gtest/gtest.h>

#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <string>
#include <vector>

// The linker leads each reading of a file here, so that a short sound can stand in for a piece of music.
std::optional<std::string>
RealFile(std::string_view path) asm("__real__ZN6engine5Files4ReadB5cxx11ESt17basic_string_viewIcSt11char_traitsIcEE");
std::optional<std::string> ShortenedFile(std::string_view path) asm(
	"__wrap__ZN6engine5Files4ReadB5cxx11ESt17basic_string_viewIcSt11char_traitsIcEE");
std::optional<std::string> ShortenedFile(std::string_view path) {
	constexpr uintmax_t BYTES_OF_MUSIC = 2'000'000;
	std::error_code ignored;
	if (!HearsRealMusic && path.ends_with(".wav") && std::filesystem::file_size(path, ignored) > BYTES_OF_MUSIC &&
		!ignored)
		return RealFile(std::filesystem::path(path).replace_filename("defeat.wav").string());
	return RealFile(path);
}

// The game opens addresses with this function of SDL's. Here it opens none, so that no test that forgets to watch them
// starts the browser or the mail program of whoever runs it.
extern "C" int SDL_OpenURL(const char *) {
	return 0;
}

namespace {

// An English device on which nothing is stored yet.
class Machine {
public:
	Machine() {
		if (!mkdtemp(m_home.data()))
			std::abort();
		for (const char *folder : {"XDG_DATA_HOME", "XDG_CONFIG_HOME"})
			setenv(folder, m_home.c_str(), 1);
		for (const char *language : {"LANGUAGE", "LC_ALL", "LC_MESSAGES"})
			unsetenv(language);
		setenv("LANG", "en_US.UTF-8", 1);
		// No reminder of a test appears on the desktop of whoever runs it.
		setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", 1);
	}
	~Machine() {
		std::error_code ignored;
		std::filesystem::remove_all(m_home, ignored);
	}

private:
	std::string m_home = testing::TempDir() + "wyrmhold_test_XXXXXX";
};

// Prints a test without the lines that open and close a whole run.
class OneOfMany : public testing::EmptyTestEventListener {
public:
	explicit OneOfMany(testing::TestEventListener *printer) : m_printer(printer) {}

	void OnTestStart(const testing::TestInfo &test) override { m_printer->OnTestStart(test); }
	void OnTestPartResult(const testing::TestPartResult &result) override { m_printer->OnTestPartResult(result); }
	void OnTestEnd(const testing::TestInfo &test) override { m_printer->OnTestEnd(test); }

private:
	std::unique_ptr<testing::TestEventListener> m_printer;
};

// The library marks the tests that the filter asks for while it lists them.
std::vector<std::string> NamesOfAsked() {
	int terminal = dup(STDOUT_FILENO), nowhere = open("/dev/null", O_WRONLY);
	dup2(nowhere, STDOUT_FILENO);
	GTEST_FLAG_SET(list_tests, true);
	(void)RUN_ALL_TESTS();
	GTEST_FLAG_SET(list_tests, false);
	std::fflush(stdout);
	dup2(terminal, STDOUT_FILENO);
	close(terminal);
	close(nowhere);

	std::vector<std::string> names;
	const testing::UnitTest &all = *testing::UnitTest::GetInstance();
	for (int i = 0; i < all.total_test_suite_count(); i++)
		for (int j = 0; j < all.GetTestSuite(i)->total_test_count(); j++)
			if (const testing::TestInfo &test = *all.GetTestSuite(i)->GetTestInfo(j); test.should_run())
				names.push_back(std::string(test.test_suite_name()) + "." + test.name());
	return names;
}

bool PassesApart(const std::string &name) {
	Machine machine;
	std::fflush(stdout);
	pid_t child = fork();
	if (child == 0) {
		// The names are those of one shard already, and as the only test it would belong to the first.
		unsetenv("GTEST_TOTAL_SHARDS");
		unsetenv("GTEST_SHARD_INDEX");
		GTEST_FLAG_SET(filter, name);
		GTEST_FLAG_SET(repeat, 1);
		testing::TestEventListeners &listeners = testing::UnitTest::GetInstance()->listeners();
		listeners.Append(new OneOfMany(listeners.Release(listeners.default_result_printer())));
		std::exit(RUN_ALL_TESTS());
	}
	int end = -1;
	waitpid(child, &end, 0);
	if (child > 0 && WIFSIGNALED(end))
		std::printf("[ CRASHED  ] %s: %s\n", name.c_str(), strsignal(WTERMSIG(end)));
	return end == 0;
}

} // namespace

std::string Checkout() {
	return CHECKOUT;
}

int main(int argc, char **argv) {
	bool wantsHelp = argc > 1 && std::string_view(argv[1]) == "--help";
	testing::InitGoogleTest(&argc, argv);
	if (wantsHelp || GTEST_FLAG_GET(list_tests))
		return RUN_ALL_TESTS();

	if (!std::getenv("WHOLE_LOG"))
		engine::Log::ShowInTerminal(engine::Log::Terminal::Errors);
	std::vector<std::string> names = NamesOfAsked();
	int rounds = GTEST_FLAG_GET(repeat);
	// A single test has this process to itself, where a debugger finds it.
	if (names.size() <= 1 && rounds == 1) {
		Machine machine;
		return RUN_ALL_TESTS();
	}
	std::vector<std::string> failed;
	for (int round = 0; round < rounds; round++)
		for (const std::string &name : names)
			if (!PassesApart(name))
				failed.push_back(name);
	std::printf("[==========] %zu tests ran, %zu failed.\n", names.size() * size_t(std::max(rounds, 0)), failed.size());
	for (const std::string &name : failed)
		std::printf("[  FAILED  ] %s\n", name.c_str());
	return failed.empty() ? 0 : 1;
}
