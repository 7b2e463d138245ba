/*
 * Steps through a list of scenes and times each load with the engine's stopwatch. A request, by
 * key or button, is served in Update, which notes the time, loads the scene and sets a flag. The
 * next Update finds the flag and shows the time, so the component has to outlive the scene change.
 * The labels and the list have to be set before Start.
 */
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Label.h"

#include <utility>

// Loads the scenes of its list in turn, at the key N or its button, and shows how long each took. It has to hang below
// an object that is kept over scenes.
class PerfTest_LoadScene : public engine::Component {
public:
	// The button only leaves a request, and the load itself waits for the next Update.
	void GoToNextScene() { _goToNextScene = true; }
	static std::string GetShortSceneName(const std::string &name) { return engine::Replace(name, "perftest_", ""); }

	static void Describe(engine::Description<PerfTest_LoadScene> &d);

private:
	void Start() override;
	void Update() override;
	void ShowLoadTime();
	void ShowNextScene() { _textButton->SetText(GetShortSceneName(_sceneList.at(NextIndex()))); }
	// The sum is made as an int, so the starting index of -1 gives 0. With three scenes, 2 is
	// followed by 0 again.
	size_t NextIndex() const { return size_t(_sceneIndex + 1) < _sceneList.size() ? size_t(_sceneIndex + 1) : 0; }

	std::vector<std::string> _sceneList;
	engine::Ref<engine::Label> _textStopwatchLabel;
	engine::Ref<engine::Label> _textStopwatch;
	engine::Ref<engine::Label> _textButton;
	int _sceneIndex = -1;
	bool _goToNextScene = false;
	bool _didLoadNextScene = false;
	// What the engine's stopwatch showed when the load began.
	double _stopwatch = 0;
};

void PerfTest_LoadScene::Start() {
	_textStopwatchLabel->SetText("");
	_textStopwatch->SetText("");
	ShowNextScene();
}

void PerfTest_LoadScene::Update() {
	// This comes before a new request is looked at, as that would overwrite the index and the
	// start time that the figures need.
	if (std::exchange(_didLoadNextScene, false))
		ShowLoadTime();
	// The exchange clears the button's request as it reads it, so one click loads one scene.
	if (!std::exchange(_goToNextScene, false) && !engine::Input::KeyPressed(engine::Key('n')))
		return;
	_sceneIndex = int(NextIndex());
	const std::string &scene = _sceneList.at(size_t(_sceneIndex));
	engine::Log::Info("Loading scene: " + scene);
	// The time is taken right before the load, so that the logging above doesn't count.
	_stopwatch = engine::Clock::Stopwatch();
	engine::Scenes::Load(scene);
	_didLoadNextScene = true;
}

void PerfTest_LoadScene::ShowLoadTime() {
	// The figure runs up to this update, not just to the return of Load. Fractions are cut off:
	// 1.2345 seconds show as 1234 ms.
	int milliseconds = int((engine::Clock::Stopwatch() - _stopwatch) * 1000);
	engine::Log::Info("  >> scene load time: " + engine::ToText(milliseconds));
	_textStopwatchLabel->SetText("Time to load " + GetShortSceneName(_sceneList.at(size_t(_sceneIndex))) + ":");
	_textStopwatch->SetText(engine::Format("{0} ms", milliseconds));
	ShowNextScene();
}

void PerfTest_LoadScene::Describe(engine::Description<PerfTest_LoadScene> &d) {
	d.Field("sceneList", &PerfTest_LoadScene::_sceneList);
	d.Field("textStopwatchLabel", &PerfTest_LoadScene::_textStopwatchLabel);
	d.Field("textStopwatch", &PerfTest_LoadScene::_textStopwatch);
	d.Field("textButton", &PerfTest_LoadScene::_textButton);
	d.Operation("GoToNextScene", &PerfTest_LoadScene::GoToNextScene);
}
REGISTER_COMPONENT(PerfTest_LoadScene)
