/*
 * Holds the one record of metrics for the whole process: Init binds or replaces it, and Data makes
 * a new one if none is bound.
 */
#include "analytics/InnerMetrics.h"

#include "save/records/SaveData_InnerMetrics.h"

namespace InnerMetrics {

namespace {

std::shared_ptr<SaveData_InnerMetrics> record;

} // namespace

void Init(std::shared_ptr<SaveData_InnerMetrics> data) {
	record = data ? std::move(data) : std::make_shared<SaveData_InnerMetrics>();
}

// Null until Init or Data has run, since this getter creates nothing.
std::shared_ptr<SaveData_InnerMetrics> GetSaveDataObject() {
	return record;
}

SaveData_InnerMetrics &Data() {
	// Keeps the reference valid without Init. A later Init may free the record behind it, so don't
	// store it.
	if (!record)
		Init(nullptr);
	return *record;
}

} // namespace InnerMetrics
