/*
 * Saves a picture as "screenshot-set.png" in the data folder one frame after TakeSet, and reports
 * itself busy while that routine runs.
 */
#include "engine/core/Routine.h"
#include "engine/files/Files.h"
#include "engine/graphics/Graphics.h"
#include "platform/ScreenshotTool.h"

namespace {

engine::RoutineHandle s_taking;

engine::Routine TakeNextFrame() {
	co_await engine::NextFrame{};
	engine::Graphics::SavePicture(engine::Files::Join(engine::Files::DataFolder(), "screenshot-set.png"));
}

} // namespace

void ScreenshotTool::TakeSet() {
	s_taking = engine::Routines::Start(TakeNextFrame(), "ScreenshotTool");
}

bool ScreenshotTool::IsBusy() {
	return s_taking.Running();
}
