// Pictures of every dialog.

#include "devtools/DialogGallery.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Texture.h"
#include "engine/widgets/Label.h"
#include "foundation/text/LanguageManager.h"
#include "support/Built.h"
#include "ui/dialogs/DialogClosers.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

using engine::Ref;

namespace {

// Opens every dialog that the gallery can name, in three shapes of the screen, three languages and
// with short and long texts, and checks that the labels fit. The engine starts anew for each
// shape, while languages and dialogs change within one run. If a folder is given, the same pass
// also captures the dialogs and joins them into sheets. A second test reads single pixels to
// follow how a dialog and the darkness behind it fade.
struct Shape {
	const char *name;
	int width, height;
};
// The height stays at 720, so only the width tells the shapes apart.
constexpr Shape k_shapes[] = {{"16x9", 1280, 720}, {"4x3", 960, 720}, {"2x1", 1440, 720}};

// Text is as large as it should be and stays inside of what holds it, and that inside of the screen.
void CheckTexts() {
	for (Ref<engine::Label> label : engine::Scenes::FindAll<engine::Label>()) {
		// Adds the label's words to any failure below, next to the shape, language and dialog
		// named by the caller.
		SCOPED_TRACE(label->Text());
		EXPECT_LE(label->PrintedSize().x, label->Width() + 1);
		EXPECT_LE(label->PrintedSize().y, label->Height() + 1);
		EXPECT_GE(label->FinalFontSize(), 40);
	}
}

// All pictures side by side, at half their size.
engine::Picture MakeSheet(const std::vector<engine::Picture> &pictures, int columns) {
	// The first picture sets the size for all, so the list must not be empty and its pictures must
	// be equally large.
	int width = pictures.front().width, height = pictures.front().height;
	// Rounds up, so that a last row that is not full still gets its place: 13 pictures in 6
	// columns need 18 / 6 = 3 rows.
	int rows = (int(pictures.size()) + columns - 1) / columns;
	engine::Picture sheet{width * columns, height * rows, {}};
	// Four bytes to a pixel, all at 255: cells without a picture stay white and opaque.
	sheet.pixels.assign(size_t(sheet.width) * size_t(sheet.height) * 4, 255);
	for (size_t i = 0; i < pictures.size(); i++)
		for (int y = 0; y < height; y++) {
			// Counted in pixels, and turned into bytes only when copying. With pictures of 640 x
			// 360 in 6 columns, picture 7 stands in row 1 and column 1, so its first line begins
			// at 360 * 3840 + 640 = 1383040.
			size_t line =
				size_t(int(i) / columns * height + y) * size_t(sheet.width) + size_t(int(i) % columns * width);
			std::copy_n(&pictures[i].pixels[size_t(y) * size_t(width) * 4], size_t(width) * 4, &sheet.pixels[line * 4]);
		}
	return sheet;
}

// PICTURES=folder saves one sheet for each language and shape of the screen:
// PICTURES=/tmp/sheets ./test_ui --gtest_filter='Gallery*'
TEST(GalleryTest, EveryDialogHoldsItsTexts) {
	// Null when the variable is not set; the engine then runs without a picture and only the texts
	// are checked.
	const char *folder = std::getenv("PICTURES");
	for (const Shape &shape : k_shapes) {
		engine::Engine::Start({.dataFolder = BuiltData(),
							   .width = shape.width,
							   .height = shape.height,
							   .picture = folder != nullptr,
							   .window = false,
							   .sound = false});
		engine::Scenes::Load("Dialog_Gallery");
		engine::Engine::Steps(3);
		engine::Scenes::Find("Interface/HUD")->SetActive(false);
		Ref<DialogGallery> gallery = engine::Scenes::FindFirst<DialogGallery>();
		for (const char *language : {"zh-CN", "zh-TW", "en"}) {
			LanguageManager::SetCurrentLangaugeCode(language);
			std::vector<engine::Picture> pictures;
			// Short texts come before long ones, so a sheet shows the whole series twice in the
			// same order.
			for (bool isLong : {false, true})
				for (const std::string &name : DialogGallery::Names()) {
					SCOPED_TRACE(std::string(shape.name) + " " + language + " " + name + (isLong ? " long" : " short"));
					gallery->SetLong(isLong);
					gallery->Show(name);
					// One and a half seconds, so that the texts are measured on a dialog that has
					// finished opening.
					engine::Engine::Steps(6, 0.25f);
					CheckTexts();
					if (folder)
						pictures.push_back(engine::Graphics::Capture().Halved());
					gallery->Close();
					engine::Engine::Steps(4, 0.1f);
				}
			if (folder)
				engine::Files::Write(std::string(folder) + "/" + shape.name + " " + language + ".png",
									 MakeSheet(pictures, 6).ToPng());
		}
		engine::Engine::Stop();
	}
}

// A dialog fades on when its object is gone, and the screen behind stays as dark when another one follows.
TEST(GalleryTest, DialogsGoSoftlyAndTheBackdropDoesNotBlink) {
	engine::Engine::Start({.dataFolder = BuiltData(), .width = 640, .height = 360, .window = false, .sound = false});
	engine::Scenes::Load("Dialog_Gallery");
	engine::Engine::Steps(3);
	engine::Scenes::Find("Interface/HUD")->SetActive(false);
	Ref<DialogGallery> gallery = engine::Scenes::FindFirst<DialogGallery>();
	// Beside the dialog, and on its panel.
	auto look = [](int x, int y) { return int(engine::Graphics::Capture().At(x, y)[0]); };
	// What the screen looks like without a dialog, taken first because the end of the test must
	// return to exactly these values.
	int bright = look(10, 10), ground = look(250, 180);
	gallery->Show("Message");
	engine::Engine::Steps(4, 0.1f);
	int dark = look(10, 10), panel = look(250, 180);
	EXPECT_LT(dark, bright - 30);
	EXPECT_GT(panel, 240);

	// The next dialog is asked for before the first is closed, so the backdrop has no reason to
	// brighten between them.
	gallery->Show("Message");
	gallery->Close();
	// Looks after each of twelve short frames, since a blink of a single frame would be missed by
	// one look at the end.
	for (int frame = 0; frame < 12; frame++) {
		engine::Engine::Step(0.02f);
		EXPECT_NEAR(look(10, 10), dark, 3) << frame;
	}
	gallery->Close();
	// After 0.06 s no dialog counts as showing any more, yet the panel is still seen halfway
	// between its own brightness and that of the ground.
	engine::Engine::Steps(2, 0.03f);
	EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
	EXPECT_GT(look(250, 180), ground + 20);
	EXPECT_LT(look(250, 180), panel);
	EXPECT_GT(look(10, 10), dark);
	engine::Engine::Steps(4, 0.1f);
	EXPECT_EQ(look(250, 180), ground);
	EXPECT_EQ(look(10, 10), bright);
	engine::Engine::Stop();
}

} // namespace
