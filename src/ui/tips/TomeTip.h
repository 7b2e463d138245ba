#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Ref.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/ids/LoadScriptID.h"
#include "ui/tips/GameTipTypeID.h"
#include "ui/tips/HelpArrowTypeID.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Component_TomeTipObj;
class ExcelRow;
class ExcelTextDatabase;
struct SaveData_Tutorial;
enum class CinematicTimingID;

// One page of a tip.
class TomeTipStep {
public:
	std::string Header() const;
	std::string Text() const;
	bool HasSpeaker() const { return !SpeakerPrefab.empty(); }
	bool HasFocalObject() const { return !FocalObjectPrefab.empty(); }

	std::string m_locKey_header;
	std::string m_locKey_body;
	std::string SpeakerPrefab;
	std::string FocalObjectPrefab;
	HelpArrowTypeID ArrowID = HelpArrowTypeID::NONE;
	int PageNumber = 1;
};

// A tip of the guide, of one page or more, from the sheet of dialogs. What was read to its end is remembered.
class TomeTip {
public:
	static constexpr const char *k_DataResourceFileName = "_Data_Dialogs";
	static constexpr int k_rowsToLoadPerFrame = 5000;

	static UberDictionary<std::string, engine::Def<TomeTip>> tipsRegular;
	static UberDictionary<std::string, engine::Def<TomeTip>> &Tips() { return tipsRegular; }
	// The ids of the tips that were read to their end, in that order. They are saved.
	static std::vector<std::string> TipsShownBefore;
	static inline engine::Ref<Component_TomeTipObj> s_mostRecentTomeTipObjectComponent;

	// Shows a tip if it may be shown now. False when it may not.
	static bool ShowDialog(std::string_view id);
	static bool ShowGameTip(std::string_view tipID) { return ShowDialog(tipID); }
	static bool ShowGameTip(GameTipTypeID tipID);
	static engine::Def<TomeTip> GetTip(GameTipTypeID id);
	static bool EverShown(GameTipTypeID id);
	static bool AnyTutorialShowing();
	// Does what the button does that leads on from the shown page. False if no tip is shown.
	static bool LeadOn();
	static void ResetAllProgress();

	// Load script 6, in slices.
	static void LoadTips(DataLoadStateID &loadState, float &scriptLoadPercent);
	static void Init();
	static void CleanUpAfterLoad();
	static DataLoadStateID LoadRow(int index);
	static SaveData_Tutorial GetSaveDataObject();
	static void InitFromSaveData(const SaveData_Tutorial &data);

	bool Show() { return Show(nullptr, false, true); }
	bool Show(engine::Ref<Component_TomeTipObj> tomeTipObjectComponent, bool tipRequestedManuallyByPlayer,
			  bool showCinematic);
	void Advance();
	void GoBackOnePage();
	void SaveCompletedState();
	void TomeTipFinishedShowing();
	void TryToShowCinematics(CinematicTimingID timing, engine::Callback<> onCinematicComplete);
	void ShowDoubleTapArrowOnFlower();
	void AddStep(const std::string &speakerPrefab, const std::string &focalObjectPrefab, HelpArrowTypeID arrowID,
				 const std::string &locKeyHeader, const std::string &locKeyText);
	void ClearProgress() { EverViewed = false; }

	bool HasMultiplePages() const { return !Steps.empty(); }
	int NumPages() const { return Steps.empty() ? 1 : int(Steps.size()); }
	bool OnLastPage() const { return CurrentStep && CurrentStep->PageNumber == NumPages(); }

	std::string ID = "UNSET";
	// The level after which the world map offers the tip.
	std::string m_showInWorldMapAfterLevel;
	std::string m_locKey_header;
	std::string m_cinematicsID;
	int NumSteps = 0;
	bool AutoWin = false;
	bool OnlyOnce = false;
	bool LockInput = false;
	bool DeleteOnDone = false;
	bool ForceEvenIfTutorialIsOff = false;
	bool EverViewed = false;
	std::shared_ptr<TomeTipStep> CurrentStep;
	// All pages. A tip of one page has none here.
	std::vector<std::shared_ptr<TomeTipStep>> Steps;
	bool DialogComplete = false;

private:
	// Starts the tip's cinematic if it belongs to that moment. True when it plays now.
	bool StartCinematic(CinematicTimingID timing, engine::Callback<> onCinematicComplete);
	void GoToPage(int pageNumber);
	void SendPageEvent() const;

	static std::shared_ptr<ExcelTextDatabase> dbForLoad;
	static inline int s_currentLoadRow = 0;
	static inline engine::Def<TomeTip> s_lastTipCreated;
};
