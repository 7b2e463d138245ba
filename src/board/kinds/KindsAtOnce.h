#pragma once

// Reads all kinds with their loot and recipes in one go, for boards without a loading screen.
void LoadKindsAtOnce();
