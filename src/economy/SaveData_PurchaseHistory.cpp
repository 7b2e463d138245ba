/*
 * Saves and restores how often each shop item was bought, in two forms: a binary stream and a
 * keyed sync document. The object holds no counts itself: Write and Export read them from
 * PurchaseHistoryManager, and Read and Import set them there. Names that the loaded data lacks are
 * left untouched.
 */
#include "economy/PurchaseHistoryManager.h"
#include "save/records/RecordFields.h"
#include "save/records/SaveData_Shop.h"

std::shared_ptr<SaveData_PurchaseHistory> SaveData_PurchaseHistory::GetSaveDataObject() {
	return std::make_shared<SaveData_PurchaseHistory>();
}

void SaveData_PurchaseHistory::Write(HwBinaryWriter &writer) const {
	// Read depends on this layout: the number of entries, then a name and its count for each.
	writer.Int32(PurchaseHistoryManager::Count());
	for (const std::string &name : PurchaseHistoryManager::GetPurchasedItemsNames()) {
		writer.Text(name);
		writer.Int32(PurchaseHistoryManager::GetPurchaseCount(name));
	}
}

void SaveData_PurchaseHistory::Read(HwBinaryReader &reader) {
	// Entries are gathered first and applied afterwards, so a read that throws midway has set
	// nothing.
	std::vector<std::pair<std::string, int>> counts;
	for (int left = reader.Int32(); left > 0; left--) {
		// The name is read in its own statement because the evaluation order of function arguments
		// isn't fixed.
		std::string name = reader.Text();
		counts.emplace_back(name, reader.Int32());
	}
	for (const auto &[name, count] : counts)
		PurchaseHistoryManager::SetPurchaseCount(name, count);
}

HwSyncObject SaveData_PurchaseHistory::Export() const {
	HwSyncObject document, counts;
	for (const std::string &name : PurchaseHistoryManager::GetPurchasedItemsNames())
		counts.SetValue(name, PurchaseHistoryManager::GetPurchaseCount(name));
	if (!counts.IsEmpty())
		document.SetValue(0, std::move(counts));
	return document;
}

void SaveData_PurchaseHistory::Import(const HwSyncObject &document) {
	HwSyncObject counts = document.GetSyncObjectReference(0);
	for (const std::string &name : counts.GetKeys())
		PurchaseHistoryManager::SetPurchaseCount(name, counts.GetInt(name));
}
