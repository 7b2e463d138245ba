// Texts of templates follow the language.

#include "FoundationTest.h"

#include "engine/core/SceneObject.h"
#include "engine/widgets/Label.h"
#include "foundation/text/LanguageManager.h"
#include "ui/text/LabelTerm.h"

namespace {

struct LabelTermTest : FoundationTest {
	LabelTermTest() {
		// The texts must be in the resources before Initialize is called.
		AddText("texts", "Script/Button_Okay\n\ten: Okay\n\tzh-CN: 好的\n");
		LanguageManager::Initialize();
	}
};

TEST_F(LabelTermTest, ShowsItsTermInTheCurrentLanguage) {
	LanguageManager::SetCurrentLangaugeCode("en");
	engine::Ref<engine::SceneObject> object = engine::SceneObject::Create("Label");
	engine::Ref<engine::Label> label = object->Add<engine::Label>();
	engine::Ref<LabelTerm> term = object->Add<LabelTerm>();
	label->SetText("as it was");
	// A step without a term must leave the label's own text alone.
	engine::Engine::Steps(1);
	EXPECT_EQ(label->Text(), "as it was");
	// SetTerm shows the text at once, with no step between. After a change of language the test
	// grants one step before it looks at the label.
	term->SetTerm("Script/Button_Okay");
	EXPECT_EQ(label->Text(), "Okay");
	LanguageManager::SetCurrentLangaugeCode("zh-CN");
	engine::Engine::Steps(1);
	EXPECT_EQ(label->Text(), "好的");
}

} // namespace
