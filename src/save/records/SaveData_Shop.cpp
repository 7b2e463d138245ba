/*
 * Turns the shop's records into bytes and documents and back, some from a list of fields and some
 * by hand. SaveData_Shop holds the daily pass and the limited offers; the price increments and the
 * star counter are records beside it. When their bytes can't be read, the star counter and the
 * daily pass catch the failure themselves and fill in defaults.
 */
#include "save/records/SaveData_Shop.h"

#include "foundation/Reports.h"
#include "foundation/values/HwDate.h"
#include "save/TimeStamp.h"
#include "save/records/RecordFields.h"

void SaveData_TimedShopEntry::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_timedShopId);
	f(1, m_prefabId);
	f(2, m_saleLimit);
	f(3, m_timesPurchased);
}
RECORD_FROM_FIELDS(SaveData_TimedShopEntry)

void SaveData_ShopLimitedItem::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_prefabId);
	f(1, m_totalPurchased);
}
RECORD_FROM_FIELDS(SaveData_ShopLimitedItem)

void SaveData_PermaCostIncs::Write(HwBinaryWriter &writer) const {
	writer.Int32(Format);
	writer.Int32(int(PermaIncrements.Count()));
	for (const auto &[tag, increment] : PermaIncrements) {
		writer.Text(tag);
		writer.Int32(increment);
	}
}

void SaveData_PermaCostIncs::Read(HwBinaryReader &reader) {
	RecordFields f("SaveData_PermaCostIncs", reader);
	f.VersionOrReport(Format);
	// Emptied before the version is judged, so a record with a version below 1 leaves no old
	// increments.
	PermaIncrements.Clear();
	if (f.StoredVersion() < 1)
		return;
	for (int left = reader.Int32(); left > 0; left--) {
		// The tag needs a statement of its own: as two arguments of one call, the reads could run
		// in either order.
		std::string tag = reader.Text();
		PermaIncrements.Set(tag, reader.Int32());
	}
}

HwSyncObject SaveData_PermaCostIncs::Export() const {
	HwSyncObject increments;
	for (const auto &[tag, increment] : PermaIncrements)
		increments.SetValue(tag, increment);
	HwSyncObject document;
	document.SetValue(0, std::move(increments));
	return document;
}

void SaveData_PermaCostIncs::Import(const HwSyncObject &document) {
	PermaIncrements.Clear();
	HwSyncObject increments = document.GetSyncObjectReference(0);
	for (const std::string &tag : increments.GetKeys())
		PermaIncrements.Set(tag, increments.GetInt(tag));
}

void SaveData_PurpleStarManager::Write(HwBinaryWriter &writer) const {
	writer.Int32(Format);
	writer.Int32(m_purpleStarsLeft);
	m_purpleStarAppt.Write(writer);
}

void SaveData_PurpleStarManager::Read(HwBinaryReader &reader) {
	try {
		RecordFields f("SaveData_PurpleStarManager", reader);
		f.VersionOrReport(Format);
		f.InBytes(m_purpleStarsLeft);
		f.InBytes(m_purpleStarAppt);
	} catch (const std::exception &failure) {
		Globals::ReportError(failure, "Failed to load Purple Star Manager data. Filling with defaults.");
		m_purpleStarsLeft = 0;
		// 8 * 3600 gives 28800 seconds, which is eight hours.
		m_purpleStarAppt = TimeStamp(8 * int(TimeStamp::k_SECONDS_IN_HOUR)).GetSaveDataObject();
	}
}

HwSyncObject SaveData_PurpleStarManager::Export() const {
	HwSyncObject document;
	document.SetValue(0, m_purpleStarAppt.Export());
	document.SetValue(1, m_purpleStarsLeft);
	return document;
}

void SaveData_PurpleStarManager::Import(const HwSyncObject &document) {
	m_purpleStarAppt.Import(document.GetSyncObjectReference(0));
	m_purpleStarsLeft = document.GetInt(1);
}

void SaveData_DailyPass::Fields(RecordFields &f) {
	// Passes a time through the list as ticks, and puts it back only on loading, marked as UTC. If
	// the record is too old to hold it, the ticks come back as they went in.
	auto time = [&](int key, engine::DateTime &value, int since = 1) {
		int64_t ticks = value.Ticks();
		f(key, ticks, since);
		if (f.IsLoading())
			value = engine::DateTime(ticks, engine::DateTime::Kind::Utc);
	};
	f.DocumentVersion(-1, Format);
	f.Version(Format);
	f(0, GemsPerDay);
	f(1, TotalDaysStartedWith);
	f(2, DaysCollected);
	f(3, DaysLeftToCollect);
	time(4, CreationTime);
	time(5, LastCollectedTime);
	// Version 1 has no time of the last update, so that of the last collection stands in. It must
	// be set before the next call, which leaves it alone for that version.
	if (f.StoredVersion() < 2)
		LastUpdatedTime = LastCollectedTime;
	time(6, LastUpdatedTime, 2);
}
RECORD_SAVING_FROM_FIELDS(SaveData_DailyPass)

void SaveData_DailyPass::Read(HwBinaryReader &reader) {
	RecordFields fields("SaveData_DailyPass", reader);
	TryToLoad(fields);
}

void SaveData_DailyPass::Import(const HwSyncObject &document) {
	RecordFields fields("SaveData_DailyPass", document);
	// After a failure the times are already a fresh UTC now, and key -1 marks a document that
	// holds UTC; neither may be shifted. Otherwise the ticks are relabelled as local and
	// converted: 12:00 in a zone two hours ahead becomes 10:00.
	if (!TryToLoad(fields) || document.ContainsKey(-1))
		return;
	// These were times of the device's own zone.
	for (engine::DateTime *time : {&CreationTime, &LastUpdatedTime, &LastCollectedTime})
		*time = time->WithKind(engine::DateTime::Kind::Local).ToUtc();
}

// A damaged pass must not cost the player the rest.
bool SaveData_DailyPass::TryToLoad(RecordFields &f) {
	try {
		Fields(f);
		return true;
	} catch (const std::exception &failure) {
		Globals::ReportError(failure, "Failed to load Daily Pass data. Filling with defaults.");
		// The failure may come halfway through the list, so all seven members are set anew, and
		// they agree: 0 days collected and 30 left of 30.
		GemsPerDay = 25;
		TotalDaysStartedWith = DaysLeftToCollect = 30;
		DaysCollected = 0;
		CreationTime = LastCollectedTime = LastUpdatedTime = HwDate::UtcNow();
		return false;
	}
}

void SaveData_Shop::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, UnlocksActivatedByPlayer);
	f(1, HardCoinIDsPurchased, 2);
	bool hasDailyPass = m_dailyPass.has_value();
	// On saving, the flag comes from the optional; on loading, Has fills it in. The pass is
	// visited only when it is true.
	if (f.Has(hasDailyPass, 2, 3))
		f(2, m_dailyPass);
	f(3, DidPurchasePremiumLand, 4);
	f(4, DidPurchaseStarterPack, 5);
	f(5, EventTimedOffersPurchased, 6);
	f(6, PurchasedTimedBundleChests, 7);
	f(7, PurchasedProgressionDupes, 8);
	f.KeyedIfAny(8, SmartTimedShopEntries, [](const SaveData_TimedShopEntry &entry) { return entry.m_timedShopId; }, 9);
	f(9, DidPurchasePremiumLand2, 10);
	f(10, DidPurchasePremiumLand3, 10);
	f.KeyedIfAny(11, ShopLimitedItems, [](const SaveData_ShopLimitedItem &item) { return item.m_prefabId; }, 11);
}
RECORD_FROM_FIELDS(SaveData_Shop)
