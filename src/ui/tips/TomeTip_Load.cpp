// Tips as the sheet gives them.

#include "foundation/MakeDef.h"
#include "foundation/Reports.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "ui/tips/TomeTip.h"

std::shared_ptr<ExcelTextDatabase> TomeTip::dbForLoad;

void TomeTip::Init() {
	dbForLoad = std::make_shared<ExcelTextDatabase>(std::vector<std::string>{k_DataResourceFileName});
	s_currentLoadRow = 0;
	s_lastTipCreated = nullptr;
}

// Reads up to 5000 rows per call and resumes at s_currentLoadRow. With 12000 rows, three calls
// read 5000, 5000 and 2000, and the percent goes to about 0.42, 0.83 and 1. The state, not the
// percent, tells when loading is over: with exactly 5000 rows the first call gives 1 but still
// MoreDataToLoad.
void TomeTip::LoadTips(DataLoadStateID &loadState, float &scriptLoadPercent) {
	if (!dbForLoad)
		Init();
	loadState = DataLoadStateID::AllDataLoaded;
	for (int i = 0; i < k_rowsToLoadPerFrame; i++) {
		loadState = LoadRow(s_currentLoadRow);
		if (loadState == DataLoadStateID::AllDataLoaded)
			break;
	}
	size_t rows = dbForLoad->Rows.size();
	// An empty sheet counts as fully loaded, which also avoids a division by zero.
	scriptLoadPercent = rows ? float(s_currentLoadRow) / float(rows) : 1;
}

void TomeTip::CleanUpAfterLoad() {
	dbForLoad.reset();
}

DataLoadStateID TomeTip::LoadRow(int index) {
	if (!dbForLoad || size_t(index) >= dbForLoad->Rows.size())
		return DataLoadStateID::AllDataLoaded;
	// Moves on before the row is checked, so that a skipped row isn't read again and again.
	s_currentLoadRow++;
	const ExcelRow &row = dbForLoad->Rows.at(size_t(index));
	std::string body = row["Key - Body"].String();
	// A row without a body key makes neither a tip nor a page, even if it has a Dialog ID.
	if (body.empty())
		return DataLoadStateID::MoreDataToLoad;
	std::string header = row["Key - Header"].String();
	ExcelCell arrow = row["Arrow ID"];
	ExcelCell id = row["Dialog ID"];
	if (id.HasValue()) {
		engine::Def<TomeTip> tip = MakeDef<TomeTip>();
		tip->ID = id.String();
		tip->m_showInWorldMapAfterLevel = row["Show In World Map After Level"].String();
		tip->m_locKey_header = header;
		tip->m_cinematicsID = row["Cinematics ID"].String();
		tip->AutoWin = row["Auto Win?"].Bool();
		tip->OnlyOnce = row["Once Only?"].Bool();
		tip->LockInput = row["Lock Input?"].Bool();
		tip->DeleteOnDone = row["Delete on Done?"].Bool();
		tip->ForceEvenIfTutorialIsOff = row["Force?"].Bool();
		tipsRegular.Add(tip->ID, tip);
		// Later rows without an id add their pages to this tip, so the order of the rows matters.
		s_lastTipCreated = tip;
	} else if (!s_lastTipCreated) {
		Globals::ReportError("A page in " + std::string(k_DataResourceFileName) + " belongs to no tip: " + body);
		return DataLoadStateID::MoreDataToLoad;
	}
	s_lastTipCreated->AddStep(row["Speaker Prefab"].String(), row["Focal Object Prefab"].String(),
							  arrow.HasValue() ? arrow.Enum<HelpArrowTypeID>() : HelpArrowTypeID::NONE, header, body);
	return DataLoadStateID::MoreDataToLoad;
}

void TomeTip::AddStep(const std::string &speakerPrefab, const std::string &focalObjectPrefab, HelpArrowTypeID arrowID,
					  const std::string &locKeyHeader, const std::string &locKeyText) {
	auto step = std::make_shared<TomeTipStep>();
	step->SpeakerPrefab = speakerPrefab;
	step->FocalObjectPrefab = focalObjectPrefab;
	step->ArrowID = arrowID;
	step->m_locKey_header = locKeyHeader;
	// The marker becomes an empty key, so Text() gives nothing and Show can tell that there is no
	// body to read.
	step->m_locKey_body = locKeyText == "CINEMATIC_ONLY" ? "" : locKeyText;
	step->PageNumber = ++NumSteps;
	// The first page stands only in CurrentStep. The second one puts both into Steps, so that page
	// n is at index n - 1, as GoToPage expects.
	if (!CurrentStep) {
		CurrentStep = step;
		return;
	}
	if (Steps.empty())
		Steps.push_back(CurrentStep);
	Steps.push_back(step);
}
