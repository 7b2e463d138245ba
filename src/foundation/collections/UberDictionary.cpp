/*
 * Words the error reports for keys that are missing or added twice.
 */
#include "foundation/collections/UberDictionary.h"

#include "foundation/DEBUG.h"
#include "foundation/Reports.h"

void ReportMissingKey(std::string_view key, const char *name, const char *location) {
	// Leaves before the message is put together, as lookups may miss often.
	if (!DEBUG::CheckForMissingOrDupedKeys)
		return;
	std::string text(key);
	Globals::ReportError("*** Key Not Found: " + text + "\n--> In dictionary: " + location + "::" + name + "[" + text +
						 "]");
}

// Does not ask the switch that silences missing keys.
void ReportDuplicateKey(std::string_view key, const char *name, const char *location) {
	Globals::ReportError("*** Trying to add Duplicate Key: " + std::string(key) + "\n--> In dictionary: " + name + "[" +
						 location + "]");
}
