#pragma once

// What kind of live event a level belongs to.
enum class EventTypeID { NONE, Type1_ResourceCollection, Type2_ScorePuzzle };
