#pragma once

// The port to the tool that takes the pictures for a store's page. This machine's form saves one picture,
// "screenshot-set.png" in the data folder.
namespace ScreenshotTool {

// The pictures are taken in later frames, and the tool is busy until then.
void TakeSet();
bool IsBusy();

} // namespace ScreenshotTool
