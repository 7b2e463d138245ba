#pragma once

#include "engine/core/Vector.h"
#include "save/records/SaveRecord.h"

#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

struct SaveData_DrawnObject;

template <class T>
concept SaveRecord = requires(T &record, HwBinaryReader &reader) { record.Read(reader); };

// Lists the fields of a save record once, for its bytes and its document, for writing and for reading:
//
//	void SaveData_Goal::Fields(RecordFields &f) {
//		f.Version(Format);
//		f(0, m_localID);
//		f(1, m_timesDoneSoFar);
//		f(3, m_everViewed, 2);
//	}
//	RECORD_FROM_FIELDS(SaveData_Goal)
//
// Each has its key in the document and the first version of the bytes that holds it. The calls come in the order of the
// bytes; documents are sorted by their keys. What old bytes lack keeps its value; what a document lacks becomes 0,
// false or empty.
class RecordFields {
public:
	RecordFields(const char *record, HwBinaryWriter &writer) : m_record(record), m_writer(&writer) {}
	RecordFields(const char *record, HwBinaryReader &reader) : m_record(record), m_reader(&reader) {}
	struct ForExport {};
	RecordFields(const char *record, HwSyncObject &document, ForExport) : m_record(record), m_exported(&document) {}
	RecordFields(const char *record, const HwSyncObject &document) : m_record(record), m_imported(&document) {}

	bool IsDocument() const { return m_exported || m_imported; }
	bool IsLoading() const { return m_reader || m_imported; }
	// The version of the bytes that are being read.
	int StoredVersion() const { return m_version; }

	// A record's bytes begin with its version. Nothing is read from bytes that are older than version 1.
	void Version(int current);
	// Does the same, and reports such bytes.
	void VersionOrReport(int current);
	// Reads even such bytes, as if they were of version 1.
	void AnyVersion(int current);
	// The few documents that hold their version do so under a key of its own.
	void DocumentVersion(int key, int current);
	// Notes the one key of a document that is out of order, and the key that it follows.
	void PlaceBehind(int key, int previous);
	void SortDocument();

	template <class T>
	void operator()(int key, T &value, int since = 1) {
		if (m_writer)
			Write(value);
		else if (m_exported)
			Export(key, value);
		else if (m_imported)
			Import(key, value);
		else if (m_version >= since)
			Read(value);
	}

	// Whether the record has what follows. Bytes hold the flag itself; a document has the key, or not.
	bool Has(bool &exists, int key, int since = 1);
	// A part whose key is always there: an empty document stands for none.
	template <class T>
	void HasFilled(bool &exists, int key, T &part) {
		if (m_exported)
			m_exported->SetValue(key, exists ? Get(part).Export() : HwSyncObject());
		else if (m_imported)
			exists = !m_imported->GetSyncObjectReference(key).IsEmpty();
		else
			(*this)(key, exists);
		if (exists && !m_exported)
			(*this)(key, part);
	}

	// Handles a value that only documents hold, and only when it isn't 0, false or empty. The form of the bytes is
	// fixed.
	template <class T>
	void IfAny(int key, T &value) {
		if (m_imported || (m_exported && value != T()))
			(*this)(key, value);
	}

	// An empty text is null in the document.
	void TextOrNull(int key, std::string &text, int since = 1);
	// A missing text is null in the document, and an empty text in bytes.
	void TextOrNull(int key, std::optional<std::string> &text, int since = 1);
	// Handles a list that has a byte 0 before it in bytes.
	void OldList(int key, std::vector<std::string> &texts, int since = 1);
	// Handles a value that only bytes hold.
	template <class T>
	void InBytes(T &value, int since = 1) {
		if (m_writer)
			Write(value);
		else if (m_reader && m_version >= since)
			Read(value);
	}
	// Reads a value that bytes held up to that version. No record keeps it any more.
	template <class T>
	T Retired(int lastVersion) {
		T value{};
		if (m_reader && m_version <= lastVersion)
			Read(value);
		return value;
	}
	void RetiredList(int lastVersion);
	// Keeps the place of a value that nobody needs any more. Bytes go on holding an empty one.
	template <class T>
	void Reserved(int since) {
		T value{};
		InBytes(value, since);
	}
	// Handles a part that may be missing. Bytes hold an empty one in its place.
	template <class T>
	void AlwaysInBytes(int key, std::optional<T> &value, int since) {
		std::optional<T> filled = value ? value : T();
		if (m_writer)
			Write(filled);
		else
			(*this)(key, value, since);
	}

	// Records that a document holds under keys made from them. Nobody reads those keys; of two records with the same
	// key the later one stays.
	template <class T, class GetKey>
	void Keyed(int key, std::vector<T> &records, GetKey &&getKey, int since = 1) {
		if (!IsDocument()) {
			(*this)(key, records, since);
		} else if (m_exported) {
			HwSyncObject list;
			for (const T &record : records)
				list.SetValue(getKey(Get(record)), Get(record).Export());
			m_exported->SetValue(key, std::move(list));
		} else {
			records.clear();
			for (const HwSyncObject &document : m_imported->GetSyncObjectReference(key).GetUnorderedReferences())
				if (!document.IsEmpty())
					Make(records).Import(document);
		}
	}
	// Does the same, but an empty list leaves no key in the document.
	template <class T, class GetKey>
	void KeyedIfAny(int key, std::vector<T> &records, GetKey &&getKey, int since = 1) {
		if (!m_exported || !records.empty())
			Keyed(key, records, getKey, since);
	}

	// Board objects, by the low half of their GUIDs. Documents leave out those without a kind.
	void Objects(int key, std::vector<std::shared_ptr<SaveData_DrawnObject>> &objects);

private:
	void Write(bool value) { m_writer->Bool(value); }
	void Write(int value) { m_writer->Int32(value); }
	void Write(int64_t value) { m_writer->Int64(value); }
	void Write(uint64_t value) { m_writer->UInt64(value); }
	void Write(float value) { m_writer->Float(value); }
	void Write(const std::string &value) { m_writer->Text(value); }
	void Write(engine::Vec3 value) { WriteVector(*m_writer, value); }
	template <SaveRecord T>
	void Write(const T &value) {
		value.Write(*m_writer);
	}
	template <class T>
	void Write(const std::shared_ptr<T> &value) {
		if (!value)
			ThrowMissing();
		Write(*value);
	}
	template <class T>
	void Write(const std::optional<T> &value) {
		if (!value)
			ThrowMissing();
		Write(*value);
	}
	template <class T>
	void Write(const std::vector<T> &values) {
		m_writer->Int32(int32_t(values.size()));
		for (const T &value : values)
			Write(value);
	}

	void Read(bool &value) { value = m_reader->Bool(); }
	void Read(int &value) { value = m_reader->Int32(); }
	void Read(int64_t &value) { value = m_reader->Int64(); }
	void Read(uint64_t &value) { value = m_reader->UInt64(); }
	void Read(float &value) { value = m_reader->Float(); }
	void Read(std::string &value) { value = m_reader->Text(); }
	void Read(engine::Vec3 &value) { value = ReadVector(*m_reader); }
	template <SaveRecord T>
	void Read(T &value) {
		value.Read(*m_reader);
	}
	template <class T>
	void Read(std::shared_ptr<T> &value) {
		Read(*(value = std::make_shared<T>()));
	}
	template <class T>
	void Read(std::optional<T> &value) {
		Read(value.emplace());
	}
	template <class T>
	void Read(std::vector<T> &values) {
		values.clear();
		// A damaged count ends where the bytes do.
		for (int32_t left = m_reader->Int32(); left > 0; left--)
			Read(values.emplace_back());
	}

	template <class T>
	void Export(int key, const T &value) {
		m_exported->SetValue(key, value);
	}
	void Export(int key, engine::Vec3 value) { m_exported->SetValue(key, SyncData_Vector3::Migrate(value)); }
	template <SaveRecord T>
	void Export(int key, const T &value) {
		m_exported->SetValue(key, value.Export());
	}
	template <class T>
	void Export(int key, const std::shared_ptr<T> &value) {
		Export(key, *value);
	}
	template <class T>
	void Export(int key, const std::optional<T> &value) {
		if (value)
			Export(key, *value);
	}
	void Export(int key, const std::vector<int> &values) {
		m_exported->SetValue(key, HwSyncUtils::SerializeList(values));
	}
	void Export(int key, const std::vector<std::string> &values) {
		m_exported->SetValue(key, HwSyncUtils::SerializeList(values));
	}
	template <class T>
	void Export(int key, const std::vector<T> &records) {
		std::vector<HwSyncObject> list;
		for (const T &record : records)
			list.push_back(Get(record).Export());
		m_exported->SetValue(key, HwSyncUtils::SerializeSyncObjectList(std::move(list)));
	}

	void Import(int key, bool &value) { value = m_imported->GetBool(key); }
	void Import(int key, int &value) { value = m_imported->GetInt(key); }
	void Import(int key, int64_t &value) { value = m_imported->GetLong(key); }
	void Import(int key, uint64_t &value) { value = m_imported->GetULong(key); }
	void Import(int key, float &value) { value = m_imported->GetFloat(key); }
	void Import(int key, std::string &value) { value = m_imported->GetString(key); }
	void Import(int key, engine::Vec3 &value) {
		value = SyncData_Vector3::ToVector3(m_imported->GetSyncObjectReference(key));
	}
	template <SaveRecord T>
	void Import(int key, T &value) {
		value.Import(m_imported->GetSyncObjectReference(key));
	}
	template <class T>
	void Import(int key, std::shared_ptr<T> &value) {
		Import(key, *(value = std::make_shared<T>()));
	}
	template <class T>
	void Import(int key, std::optional<T> &value) {
		value.reset();
		if (m_imported->ContainsKey(key))
			Import(key, value.emplace());
	}
	void Import(int key, std::vector<int> &values) { values = HwSyncUtils::TryDeserializeInts(*m_imported, key); }
	void Import(int key, std::vector<std::string> &values) {
		values = HwSyncUtils::TryDeserializeTexts(*m_imported, key);
	}
	template <class T>
	void Import(int key, std::vector<T> &records) {
		records.clear();
		for (const HwSyncObject &document : HwSyncUtils::TryDeserializeSyncObjectList(*m_imported, key))
			Make(records).Import(document);
	}

	template <class T>
	static const T &Get(const T &record) {
		return record;
	}
	template <class T>
	const T &Get(const std::shared_ptr<T> &record) const {
		if (!record)
			ThrowMissing();
		return *record;
	}
	template <class T>
	static T &Make(std::vector<T> &records) {
		return records.emplace_back();
	}
	template <class T>
	static T &Make(std::vector<std::shared_ptr<T>> &records) {
		return *records.emplace_back(std::make_shared<T>());
	}

	[[noreturn]] void ThrowMissing() const;

	const char *m_record;
	HwBinaryWriter *m_writer = nullptr;
	HwBinaryReader *m_reader = nullptr;
	HwSyncObject *m_exported = nullptr;
	const HwSyncObject *m_imported = nullptr;
	int m_version = 1;
	std::optional<std::pair<int, int>> m_placed;
};

// The record's four operations, from its list of fields. Nothing in it changes while it is written.
#define RECORD_FROM_FIELDS(Record)                                                                                     \
	RECORD_SAVING_FROM_FIELDS(Record)                                                                                  \
	void Record::Read(HwBinaryReader &reader) {                                                                        \
		RecordFields fields(#Record, reader);                                                                          \
		Fields(fields);                                                                                                \
	}                                                                                                                  \
	void Record::Import(const HwSyncObject &document) {                                                                \
		RecordFields fields(#Record, document);                                                                        \
		Fields(fields);                                                                                                \
	}
#define RECORD_SAVING_FROM_FIELDS(Record)                                                                              \
	void Record::Write(HwBinaryWriter &writer) const {                                                                 \
		RecordFields fields(#Record, writer);                                                                          \
		const_cast<Record *>(this)->Fields(fields);                                                                    \
	}                                                                                                                  \
	HwSyncObject Record::Export() const {                                                                              \
		/* A document has about as many keys as the one before it. */                                                  \
		static int count = 0;                                                                                          \
		HwSyncObject document;                                                                                         \
		document.Reserve(count);                                                                                       \
		RecordFields fields(#Record, document, RecordFields::ForExport());                                             \
		const_cast<Record *>(this)->Fields(fields);                                                                    \
		fields.SortDocument();                                                                                         \
		count = document.GetCount();                                                                                   \
		return document;                                                                                               \
	}
