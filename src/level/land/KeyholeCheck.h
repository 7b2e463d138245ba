#pragma once

struct SaveData_Level;

// A check for developers: reports each locked keyhole of the board that would not get its silhouette back from this
// record of the level.
void DEBUG_DumpKeyholeState(const SaveData_Level &save);
