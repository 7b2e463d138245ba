// What the records of dialogs say: which template, and who hears of the answer.

#include "engine/log/LogSink.h"
#include "support/DialogFixture.h"

#include "app/Game.h"
#include "engine/core/Clock.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/dialogs/Modal_Battery.h"
#include "ui/dialogs/MyModalDialog.h"

namespace {

using Presets = ModalDialogDefinition::Presets;

class RecordTest : public DialogFixture {
protected:
	// The switch is static and outlives the fixture. Resetting it here keeps purchases on for
	// later tests, even when a check has failed.
	~RecordTest() override { Game::NoPurchaseModeOn = false; }
};

TEST_F(RecordTest, PurchasesThatAreOffGiveANotice) {
	// Real callbacks, though they do nothing: the notice has to drop them, and with null ones the
	// checks at the end would prove nothing.
	auto nothing = [] {};
	auto ask = [&](CurrencyID currency) {
		return Presets::PurchaseConfirmation("Buy", "Buy it?", currency, 5, true, nullptr, false, nothing, nothing);
	};
	EXPECT_EQ(ask(CurrencyID::Premium)->PrefabName, "ModalDialogConfirmPurchase");
	Game::NoPurchaseModeOn = true;
	// With purchases off, paying in stone still asks as usual. Only the premium currency and the
	// starter pack turn into a notice.
	EXPECT_EQ(ask(CurrencyID::Stone)->PrefabName, "ModalDialogConfirmPurchase");
	for (const ModalDialogDefinition::Shared &notice :
		 {ask(CurrencyID::Premium),
		  Presets::StarterPackPurchaseConfirmation("Buy", "Buy it?", "1 €", true, nullptr, false, nothing, nothing)}) {
		EXPECT_EQ(notice->PrefabName, "ModalDialogGeneric1Button");
		EXPECT_EQ(std::static_pointer_cast<ModalGeneric1ButtonDefinition>(notice)->HeaderText,
				  ScriptLocalization::Get("Script/Dialog_PurchaseFail_NoPurchaseMode_Title"));
		EXPECT_FALSE(notice->ConfirmCallback);
		EXPECT_FALSE(notice->CloseCallback);
	}
}

// The queue waits for a template that is missing, so ours must be there.
TEST_F(RecordTest, OurTemplatesExist) {
	using One = ModalGeneric1ButtonDefinition::Presets;
	// The records are only built, never shown. Each preset names its template, and a wrong name
	// would otherwise surface only when a dialog fails to appear.
	for (const ModalDialogDefinition::Shared &record :
		 {One::Simple1Button("", ""), One::Simple1Button("", "", "", true, nullptr, true, nullptr, nullptr),
		  One::Scrollable1Button("", ""),
		  ModalGeneric2ButtonDefinition::Presets::Simple2Button("", "", "", true, nullptr)})
		EXPECT_TRUE(PrefabDB::GetPrefab(record->PrefabName)) << record->PrefabName;
	EXPECT_TRUE(PrefabDB::GetPrefab("ScreenBackdrop"));
	EXPECT_TRUE(PrefabDB::GetPrefab(PrefabDB::kPrefabName_TomeTipWindow));
}

TEST_F(RecordTest, TheNoticeOfTheStartCallsTheLastWhoAsked) {
	// The log has to reach the terminal before stderr is captured. No dialog is in the scene yet,
	// so Show can only log that it is absent or inactive.
	engine::Log::ShowInTerminal(engine::Log::Terminal::Everything);
	testing::internal::CaptureStderr();
	MyModalDialog::Show("", "", "", nullptr);
	EXPECT_THAT(testing::internal::GetCapturedStderr(),
				testing::HasSubstr("当前场景不存在MyModalDialog，或者该节点未激活!"));

	engine::Ref<engine::SceneObject> notice = engine::Instantiate("MyModalDialog", Modals());
	std::string called;
	// Both calls come before any tap. The second takes over the dialog, and the first caller must
	// never hear of the answer.
	MyModalDialog::Show("", "", "", [&] { called += "first "; });
	MyModalDialog::Show("Title", "Text", "Yes", [&] { called += "second "; });
	Run(0.3f);
	// There is no close button, and neither a tap beside the dialog nor the back key may dismiss
	// it. Confirming is the only way out.
	EXPECT_FALSE(notice->Find("Holder/Dialog/Close"));
	TapBeside();
	PressBack();
	EXPECT_TRUE(notice->Find("Holder")->IsActive());
	Tap("Dialog/Confirm");
	// Only the holder is switched off, the notice itself stays in the scene.
	EXPECT_FALSE(notice->Find("Holder")->IsActive());
	EXPECT_EQ(called, "second ");
}

TEST_F(RecordTest, FrameRateFollowsTheStoredChoice) {
	// The two values sit on either side of the limit: 0.5 already gives 60 frames, 0.49 still 30.
	// The choice is set first and then applied.
	for (auto [stored, rate] : {std::pair{0.5f, 60}, {0.49f, 30}}) {
		Modal_Battery::InitPerformanceWithFloat(stored);
		Modal_Battery::SetApplicationFrameRate();
		EXPECT_EQ(engine::Clock::TargetFrameRate(), rate);
	}
}

} // namespace
