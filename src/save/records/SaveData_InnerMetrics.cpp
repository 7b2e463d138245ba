/*
 * Stores the customer metrics as bytes or as a document, with Fields as the common layout. Bytes
 * follow the order of the calls, while documents go by key, so a new field belongs at the end,
 * with an unused key and a higher format. Write first makes sure that the stamp of the last spend
 * exists where Fields will store it.
 */
#include "save/records/SaveData_InnerMetrics.h"

#include "engine/text/Numbers.h"
#include "foundation/Reports.h"
#include "save/records/RecordFields.h"
#include "save/records/SaveData_TimeStamp.h"

void SaveData_InnerMetrics::Fields(RecordFields &f) {
	// Carries a TimeStamp through its stored form. When loading yields no data, the stamp isn't
	// touched.
	auto stamp = [&](int key, TimeStamp &time, int since = 1) {
		std::optional data = time.GetSaveDataObject();
		f(key, data, since);
		if (f.IsLoading() && data)
			time.InitFromSaveData(*data);
	};
	f.Version(Format);
	f(0, GemsSpent);
	f(1, GemsPurchased);
	f(2, NumPurchasesMade);
	f(3, NumAdsWatched);
	f(4, MetricsOn);
	stamp(5, TimeStamp_FirstSession);
	// Bytes hold this stamp only after a purchase, so NumPurchasesMade must have been read before.
	// With 0 the next field follows at once; with 3 a stamp comes first. Documents pass through
	// here in either case.
	if (f.IsDocument() || NumPurchasesMade > 0) {
		std::optional<SaveData_TimeStamp> data;
		if (TimeStamp_MostRecentSpend)
			data = TimeStamp_MostRecentSpend->GetSaveDataObject();
		f(6, data);
		if (f.IsLoading() && data)
			TimeStamp_MostRecentSpend = TimeStamp(*data);
	}
	stamp(7, TimeStamp_MostRecentAdDialog, 2);
	f(9, DollarsSpent, 3);
	f(8, PurchaseFlag, 3);
	f(12, eventSentLevel10Complete, 4);
	f(10, eventSentLevel20Complete, 4);
	f(11, eventSentLevel30Complete, 4);
	f(13, eventSentLevel100Complete, 4);
	f(14, eventSentFirstPurchase, 4);
	f(15, eventSentDay30, 4);
	f(16, eventSentDay7, 4);
	f(17, DollarsSpentCounted, 5);
	f(18, eventSentLevel1Complete, 6);
	f(19, eventSentLevel5Complete, 6);
	f(20, eventSentHomeUnlocked, 6);
	f(21, chestOpenWithGem, 7);
	f(22, eventSent5PlusChestsOpenedWithGem, 7);
	f(23, eventSent7PlusChestsOpenedWithGem, 7);
	f(24, eventSentLevel15Complete, 8);
	f(25, eventSentDragonPower30Reached, 8);
}

void SaveData_InnerMetrics::Write(HwBinaryWriter &writer) const {
	// Fields stores the stamp whenever there are purchases. With 2 purchases and no stamp, a
	// default one is put in, which changes the record even though Write is const.
	if (NumPurchasesMade > 0 && !TimeStamp_MostRecentSpend) {
		Globals::ReportError("NumPurchasesMade is " + engine::ToText(NumPurchasesMade) +
							 ", but TimeStamp_MostRecentSpend is null. Setting to default value of now.");
		TimeStamp_MostRecentSpend.emplace();
	}
	RecordFields fields("SaveData_InnerMetrics", writer);
	// Fields isn't const because it also loads; with a writer its loading branches don't run.
	const_cast<SaveData_InnerMetrics *>(this)->Fields(fields);
}

void SaveData_InnerMetrics::Read(HwBinaryReader &reader) {
	RecordFields fields("SaveData_InnerMetrics", reader);
	Fields(fields);
	if (fields.StoredVersion() >= 5 && DollarsSpentCounted == 0 && DollarsSpent >= 1)
		DollarsSpentCounted = DollarsSpent / 2;
}

HwSyncObject SaveData_InnerMetrics::Export() const {
	HwSyncObject document;
	RecordFields fields("SaveData_InnerMetrics", document, RecordFields::ForExport());
	const_cast<SaveData_InnerMetrics *>(this)->Fields(fields);
	// Fields adds key 9 before 8 and key 12 before 10, so the keys are put in order afterwards.
	fields.SortDocument();
	return document;
}

void SaveData_InnerMetrics::Import(const HwSyncObject &document) {
	RecordFields fields("SaveData_InnerMetrics", document);
	Fields(fields);
}
