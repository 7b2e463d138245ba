#pragma once

// Writes the values of this deployment into the contexts, before any service starts.
namespace ContextInitializer {
void Initialize();
}
