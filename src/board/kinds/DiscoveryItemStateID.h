#pragma once

// Whether the player has seen a kind of object.
enum class DiscoveryItemStateID { NONE, Undiscovered, JustDiscoveredAndUnlockable, Discovered };
