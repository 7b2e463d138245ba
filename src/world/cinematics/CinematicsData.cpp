/*
 * Fills the shared dictionary with one definition for each row of the sheet that has an ID, under
 * that ID.
 */
#include "world/cinematics/CinematicsData.h"

#include "foundation/MakeDef.h"
#include "foundation/sheets/ExcelTextDatabase.h"

void CinematicsData::LoadData() {
	// Emptied first, so that a second load doesn't add to the rows of the one before.
	CinematicsDefinitions.Clear();
	for (const ExcelRow &row : ExcelTextDatabase({kDataResourceFileName}).Rows) {
		if (!row["Cinematics ID"].HasValue())
			continue;
		engine::Def<CinematicsData> data = MakeDef<CinematicsData>();
		data->ID = row["Cinematics ID"].String();
		data->screenTakeoverId = row["Screen Takeover ID"].String();
		// A row without a timing keeps the default of its field, Before.
		if (row["Timing"].HasValue())
			data->CinematicsTiming = row["Timing"].Enum<Timing>();
		data->ScreenPositionX = row["ScreenPositionX"].Float();
		data->ScreenPositionY = row["ScreenPositionY"].Float();
		data->Zoom = row["Zoom"].Float();
		data->TargetName = row["Target Name"].String();
		data->LevelId = row["Level ID"].String();
		data->TransitionDuration = row["Transition Duration"].Float();
		data->CinematicDuration = row["Cinematic Duration"].Float();
		data->CustomAnimationId = row["Custom Call"].String();
		CinematicsDefinitions.Add(data->ID, data);
	}
}
