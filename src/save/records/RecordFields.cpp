/*
 * Settles which version of the bytes applies, and handles those fields whose form differs between
 * bytes and documents. The constructor sets one of four pointers, and each method tells by it
 * whether it writes, reads, exports or imports. The version has to come before the other fields,
 * because they compare their `since` with it.
 */
#include "save/records/RecordFields.h"

#include "engine/core/Exception.h"
#include "engine/text/Numbers.h"
#include "foundation/Reports.h"

#include <algorithm>

void RecordFields::Version(int current) {
	m_version = m_reader ? m_reader->Int32() : current;
	if (m_writer)
		m_writer->Int32(current);
}

void RecordFields::VersionOrReport(int current) {
	Version(current);
	if (m_version < 1)
		Globals::ReportError("Unsupported save format (" + engine::ToText(m_version) + ") when loading: " + m_record);
}

void RecordFields::AnyVersion(int current) {
	Version(current);
	m_version = std::max(m_version, 1);
}

void RecordFields::DocumentVersion(int key, int current) {
	if (m_exported)
		m_exported->SetValue(key, current);
}

void RecordFields::PlaceBehind(int key, int previous) {
	m_placed = {key, previous};
}

// Sorting comes first, since it would undo the move.
void RecordFields::SortDocument() {
	m_exported->SortKeys();
	if (m_placed)
		m_exported->MoveBehind(m_placed->first, m_placed->second);
}

// The list is read only to get past it, so that the next field starts at the right byte.
void RecordFields::RetiredList(int lastVersion) {
	if (m_reader && m_version <= lastVersion)
		ReadList(*m_reader);
}

// An export writes nothing here: the key of the part that follows tells it. Callers go on only
// when this returns true.
bool RecordFields::Has(bool &exists, int key, int since) {
	if (m_imported)
		exists = m_imported->ContainsKey(key);
	else if (!m_exported)
		(*this)(key, exists, since);
	return exists;
}

void RecordFields::TextOrNull(int key, std::string &text, int since) {
	if (m_exported && text.empty())
		m_exported->SetValue(key, nullptr);
	else
		(*this)(key, text, since);
}

void RecordFields::TextOrNull(int key, std::optional<std::string> &text, int since) {
	if (m_exported && !text)
		m_exported->SetValue(key, nullptr);
	else if (m_imported)
		text = m_imported->TryGetString(key);
	else
		AlwaysInBytes(key, text, since);
}

void RecordFields::OldList(int key, std::vector<std::string> &texts, int since) {
	if (m_writer)
		WriteList(*m_writer, texts);
	else if (!m_reader)
		(*this)(key, texts);
	else if (m_version >= since)
		texts = ReadList(*m_reader);
}

void RecordFields::ThrowMissing() const {
	throw engine::Exception(std::string("A part is missing in ") + m_record);
}
