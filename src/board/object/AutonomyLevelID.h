#pragma once

// Whether a creature chose its task itself or was sent by the player.
enum class AutonomyLevelID { Autonomous, UserDirected };
