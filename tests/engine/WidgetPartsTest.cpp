// The parts that all panels and dialogs are made of, as data describes them.

#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/files/Files.h"
#include "engine/graphics/Graphics.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "support/Built.h"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace engine;

namespace {

// To look at it: WIDGET_PICTURE=gallery.png ./test_engine --gtest_filter='WidgetParts*'
TEST(WidgetPartsTest, AllStandAndTheirTextsFit) {
	// Neither window nor sound is opened, so the test also runs where there is no display.
	Engine::Start({.dataFolder = BuiltData(), .width = 1600, .height = 900, .window = false, .sound = false});
	TemplateFile gallery(Files::Read(Checkout() + "/tests/engine/WidgetGallery.txt").value(), "WidgetGallery.txt");
	// The template and the scene are registered first, because Load finds the scene by its name.
	Resources::Add("template", gallery.Read("Row"));
	Resources::Add("scene", gallery.Read("WidgetGallery"));
	Scenes::Load("WidgetGallery");
	Engine::Steps(5);

	std::vector<Ref<Label>> labels = Scenes::FindAll<Label>();
	// Without this, a gallery that came up empty would pass the loop below unchecked.
	EXPECT_GT(labels.size(), 10u);
	for (Ref<Label> label : labels) {
		// One unit is allowed for rounding.
		EXPECT_LE(label->PrintedSize().x, label->Width() + 1) << label->Text();
		EXPECT_LE(label->PrintedSize().y, label->Height() + 1) << label->Text();
		// A text can also fit because it was shrunk. This makes sure that it stays readable.
		EXPECT_GE(label->FinalFontSize(), 30) << label->Text();
	}
	for (Ref<UISprite> sprite : Scenes::FindAll<UISprite>())
		EXPECT_TRUE(sprite->Sprite_()) << sprite->SpriteName();
	// The picture has to be saved while the engine still runs.
	if (const char *file = std::getenv("WIDGET_PICTURE"))
		Graphics::SavePicture(file);
	Engine::Stop();
}

} // namespace
