/*
 * Words the error messages for dictionary keys that are missing or added twice, and shows them
 * through GuiManager. Missing keys are reported only while the debug switch is on; duplicates are
 * always reported.
 */
#include "app/foundation/UberDictionary.h"

#include "devtools/DEBUG.h"
#include "ui/GuiManager.h"

void ReportMissingKey(std::string_view key, const char *name, const char *location) {
	if (!DEBUG::CheckForMissingOrDupedKeys)
		return;
	std::string text(key);
	GuiManager::ErrorMessage(
		"*** Key Not Found: " + text + "\n--> In dictionary: " + location + "::" + name + "[" + text + "]");
}

void ReportDuplicateKey(std::string_view key, const char *name, const char *location) {
	GuiManager::ErrorMessage("*** Trying to add Duplicate Key: " + std::string(key) + "\n--> In dictionary: " + name +
							 "[" + location + "]");
}
