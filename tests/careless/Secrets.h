#pragma once

#include "careless/Diary.h"

namespace careless {

// Notes the tokens, openids and device ids of the requests since the last call, and empties the services' journal.
void NoteSentSecrets(Diary &diary);
// Notes the keys of this deployment.
void NoteSettledSecrets(Diary &diary);
// Notes a fault for each log of the data folder that holds one of the diary's secrets.
void SearchLogsForSecrets(Diary &diary);

} // namespace careless
