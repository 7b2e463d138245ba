// Tips of the guide: their pages, when they are refused, and what is remembered.

#include "support/DialogFixture.h"

#include "devtools/BoardPreview.h"
#include "engine/core/Description.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "save/records/SaveData_Discoveries.h"
#include "ui/tips/Lumo_TomeTipDialog.h"
#include "ui/tips/TomeTip.h"
#include "world/map/WorldMap_UIEventHandler.h"

using engine::Def;
using engine::Ref;
using testing::ElementsAre;

namespace {

// Gives the tips a map interface to find their window through, without loading the map scene. It
// has nothing of its own to describe.
class MapInterface : public WorldMap_UIEventHandler {
public:
	static void Describe(engine::Description<MapInterface> &d) {}
};
REGISTER_COMPONENT(MapInterface)

class TipTest : public DialogFixture {
protected:
	// Tips are static and outlive a test, so both the list and the memory of shown ones are
	// emptied first. The kinds must be loaded before the sheet is read, because one page names a
	// statue.
	TipTest() {
		BoardPreview::LoadKinds();
		TomeTip::tipsRegular.Clear();
		TomeTip::ResetAllProgress();
		// A row without a name in its first cell is a further page of the tip above. So
		// Tip_DoubleTap has three pages and Again has one. The x stands under "Once Only?", which
		// Again leaves empty.
		ReadSheet("d:Tip_DoubleTap\nd:Head\nd:One\ne:1\nd:x\n"
				  "ROW:\ne:2\nd:Two\nd:Wyrm_Statue_2\ne:1\n"
				  "ROW:\ne:1\nd:Tip/Fog\nd:Three\ne:2\n"
				  "ROW:\nd:Again\nd:Head\nd:One\ne:2\n");
		Game::GameState = GameStateID::WorldMap;
		Ref<MapInterface> map = engine::SceneObject::Create("Map")->Add<MapInterface>();
		map->TomeTipWindowComponent = engine::Instantiate("TomeTipContainer", Modals())->Get<Lumo_TomeTipDialog>();
		dialog = map->TomeTipWindowComponent;
	}
	// The state is global, so it is put back for the next test.
	~TipTest() override { Game::GameState = GameStateID::GameLoad; }

	// Of each row only the first columns.
	static void ReadSheet(const std::string &firstCells) {
		// Each row given has five cells, and e:8 stands for eight empty ones: 5 + 8 = 13, the
		// number of columns announced. The replacement closes every row but the last, which gets
		// its filling at the end.
		std::string rows = engine::Replace(firstCells, "ROW:", "e:8\nROW:") + "e:8\n";
		std::string columns = "Num Columns: 13\nDialog ID\nKey - Header\nKey - Body\nFocal Object Prefab\nOnce Only?\n"
							  "Speaker Prefab\nShow In World Map After Level\nCinematics ID\nAuto Win?\nLock Input?\n"
							  "Delete on Done?\nForce?\nArrow ID\nROW:\n";
		engine::Resources::Add("text",
							   std::make_unique<engine::TextResource>(TomeTip::k_DataResourceFileName, columns + rows));
		DataLoadStateID state = DataLoadStateID::MoreDataToLoad;
		// LoadTips reports after each call whether more is to come, so it is called until the
		// whole sheet is read.
		for (float share = 0; state == DataLoadStateID::MoreDataToLoad;)
			TomeTip::LoadTips(state, share);
		TomeTip::CleanUpAfterLoad();
	}
	// Clicks the control itself and not a place on the screen, so it also reaches a button that is
	// hidden by then.
	void Press(const char *control) {
		dialog->Object()->Find(control)->Get<engine::Button>()->Click();
		Run(0.1f);
	}
	// The page, and which controls it shows.
	std::string Page() const {
		// For example "2/3 back next narrow". A tip of one page shows no count, so its text is "
		// done" with the space in front.
		std::string shown = dialog->m_obj_pageCount->IsActive() ? dialog->m_label_pageCount->Text() : "";
		shown += dialog->m_obj_prevArrow->IsActive() ? " back" : "";
		shown += dialog->m_obj_nextArrow->IsActive() ? " next" : "";
		shown += dialog->m_obj_doneCheckmark->IsActive() ? " done" : "";
		return shown + (dialog->m_obj_textNarrow->IsActive() ? " narrow" : "");
	}
	Ref<Lumo_TomeTipDialog> dialog;
};

TEST_F(TipTest, PagesForwardAndBackAndIsRemembered) {
	ASSERT_TRUE(TomeTip::ShowGameTip(GameTipTypeID::Tip_DoubleTap));
	Run(0.3f);
	EXPECT_EQ(Page(), "1/3 next");
	// While one tip is open another is refused.
	EXPECT_FALSE(TomeTip::ShowDialog("Again"));
	Press("Controls/Next");
	// This page names a statue to show, which leaves the narrow text.
	EXPECT_EQ(Page(), "2/3 back next narrow");
	Press("Controls/Previous");
	EXPECT_EQ(Page(), "1/3 next");
	Press("Controls/Next");
	Press("Controls/Next");
	EXPECT_EQ(Page(), "3/3 back done");
	EXPECT_EQ(TomeTip::Tips()["Tip_DoubleTap"]->m_locKey_header, "Tip/Fog");
	Press("Controls/Done");
	EXPECT_FALSE(dialog->IsShowing());
	// A late second press finds the window closed and must not record the tip twice.
	Press("Controls/Done");
	EXPECT_THAT(TomeTip::TipsShownBefore, ElementsAre("Tip_DoubleTap"));
	Run(0.3f);

	// Also after it was saved and loaded.
	SaveData_Tutorial saved = TomeTip::GetSaveDataObject();
	// Emptying the memory first makes sure that the refusal below comes from the saved data.
	TomeTip::ResetAllProgress();
	TomeTip::InitFromSaveData(saved);
	EXPECT_FALSE(TomeTip::ShowGameTip(GameTipTypeID::Tip_DoubleTap));
	EXPECT_TRUE(TomeTip::EverShown(GameTipTypeID::Tip_DoubleTap));
	TomeTip::ResetAllProgress();
	EXPECT_TRUE(TomeTip::ShowGameTip(GameTipTypeID::Tip_DoubleTap));
	EXPECT_EQ(Page(), "1/3 next");
}

TEST_F(TipTest, OneThatMayRepeatComesAgain) {
	for (int i = 0; i < 2; i++) {
		ASSERT_TRUE(TomeTip::ShowDialog("Again"));
		Run(0.3f);
		EXPECT_EQ(Page(), " done");
		Press("Controls/Done");
		Run(0.3f);
	}
	// Shown twice but remembered once.
	EXPECT_THAT(TomeTip::TipsShownBefore, ElementsAre("Again"));
	// With the tutorial off the usual way refuses even a tip that may repeat, while Show with both
	// flags set still opens it.
	Game::TutorialOn = false;
	EXPECT_FALSE(TomeTip::ShowDialog("Again"));
	EXPECT_TRUE(TomeTip::Tips()["Again"]->Show(nullptr, true, true));
	Game::TutorialOn = true;
}

TEST_F(TipTest, UnknownTipsAndLostPages) {
	testing::internal::CaptureStderr();
	// Asking by name for an unknown tip is quietly refused, whereas a missing game tip is also
	// reported on stderr.
	EXPECT_FALSE(TomeTip::ShowDialog("No such tip"));
	EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::IsEmpty());
	testing::internal::CaptureStderr();
	EXPECT_FALSE(TomeTip::ShowGameTip(GameTipTypeID::Tip_EggBank));
	EXPECT_THAT(testing::internal::GetCapturedStderr(),
				testing::HasSubstr("Trying to show gameTip that isn't in the Tips Dictionary: Tip_EggBank"));
	TomeTip::tipsRegular.Clear();
	// The first row has no name and no tip above it to belong to. It must be dropped without harm
	// to the tip that follows.
	ReadSheet("e:2\nd:A page of no tip\ne:2\nROW:\nd:Later\nd:Head\nd:One\ne:2\n");
	EXPECT_THAT(TomeTip::Tips().Keys(), ElementsAre("Later"));
}

} // namespace
