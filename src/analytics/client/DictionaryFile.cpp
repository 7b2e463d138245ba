/*
 * Keeps a list of keys and texts in memory and mirrors it to two encrypted files: the data as one
 * line of JSON, and a salted MD5 signature over that line. Loading first settles what an
 * interrupted write left behind, then accepts the data if the signature fits. Typed getters parse
 * the stored text at each call, and setters turn their values into text for PutData. Writing goes
 * through temporary files, whose order lets the next load tell a finished write from a broken one.
 */
#include "analytics/client/DictionaryFile.h"

#include "analytics/client/ClientFiles.h"
#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/files/Files.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "framework/HwLogger.h"

#include <cstdio>

#include <nlohmann/json.hpp>

namespace Files = engine::Files;

namespace Zv {

using ClientFiles::TEMPORARY;

namespace {

LogWriter Logger() {
	return HwLogger::GetLogWriter("DictionaryFile");
}

// An absent key gives the default, while a text that is there but doesn't parse throws, so a wrong
// type isn't mistaken for a missing value.
template <class T>
T Parsed(const std::string *text, T otherwise, std::optional<T> (*parse)(std::string_view)) {
	if (!text)
		return otherwise;
	if (std::optional<T> value = parse(*text))
		return *value;
	throw engine::Exception("The analytics store holds a value of another type: " + *text);
}

std::optional<bool> ParseBool(std::string_view text) {
	bool isTrue = engine::EqualsIgnoreCase(text, "True");
	return isTrue || engine::EqualsIgnoreCase(text, "False") ? std::optional(isTrue) : std::nullopt;
}

void WriteOneLine(const std::string &path, const std::string &line) {
	EncryptedLocalWriter(path, ClientFiles::Cipher()).WriteLine(line);
}

} // namespace

std::string MD5Tool::CalculateMD5Hash(std::string_view text) {
	std::string ascii;
	// In UTF-8 the bytes 0x80 to 0xBF continue a letter and are dropped, while a byte from 0xC0 up
	// starts one and becomes the question mark. So the two bytes C3 A9 of an accented e count as
	// one question mark, not two.
	for (unsigned char byte : text)
		if (byte < 0x80 || byte >= 0xC0)
			ascii += byte < 0x80 ? char(byte) : '?';
	return engine::ToUpper(engine::ToHex(engine::Md5(ascii)));
}

DictionaryFile::DictionaryFile(const std::string &fileName, const std::string &signatureFileName, std::string fileSalt)
	: _filePath(ClientFiles::PathOf(fileName)),
	  _fileSignaturePath(ClientFiles::PathOf(signatureFileName.empty() ? fileName + ".signature" : signatureFileName)),
	  _fileSalt(fileSalt.empty() ? engine::ToHex(engine::Sha256(fileName)) : std::move(fileSalt)) {
	Load();
}

std::string DictionaryFile::GetString(const std::string &key, const std::string &otherwise) const {
	const std::string *text = FindByKey(_dataDict, key);
	return text ? *text : otherwise;
}

int DictionaryFile::GetInt(const std::string &key, int otherwise) const {
	return Parsed(FindByKey(_dataDict, key), otherwise, engine::ParseInt);
}

int64_t DictionaryFile::GetLong(const std::string &key, int64_t otherwise) const {
	return Parsed(FindByKey(_dataDict, key), otherwise, engine::ParseInt64);
}

float DictionaryFile::GetFloat(const std::string &key, float otherwise) const {
	return Parsed(FindByKey(_dataDict, key), otherwise, engine::ParseFloat);
}

bool DictionaryFile::GetBool(const std::string &key, bool otherwise) const {
	return Parsed(FindByKey(_dataDict, key), otherwise, ParseBool);
}

void DictionaryFile::PutData(const std::string &key, std::string value, bool flush) {
	Remove(key);
	_dataDict.emplace_back(key, std::move(value));
	if (flush)
		Write();
}

void DictionaryFile::SetFloat(const std::string &key, float value, bool flush) {
	PutData(key, engine::ToText(value), flush);
}

std::optional<AnalyticsParameters> DictionaryFile::Read(const std::string &dataPath,
														const std::string &signaturePath) const {
	EncryptedLocalReader data(dataPath, ClientFiles::Cipher());
	std::optional<std::string> signature = EncryptedLocalReader(signaturePath, ClientFiles::Cipher()).ReadLine();
	AnalyticsParameters values;
	std::string signedText = _fileSalt;
	while (std::optional<std::string> line = data.ReadLine()) {
		// Each line replaces the values of the one before, though all lines count for the
		// signature. Write makes just one.
		values = ParametersOf(engine::ReadJson(*line));
		signedText += *line;
	}
	// A signature file without a line gives an empty optional, which equals no hash, so the data
	// is refused.
	return signature == MD5Tool::CalculateMD5Hash(signedText + _fileSalt) ? std::optional(values) : std::nullopt;
}

// The new signature is written last and renamed last. So a write is finished when that signature fits the new data,
// wherever those lie by now, and is forgotten otherwise.
void DictionaryFile::FinishInterruptedWrite() const {
	std::string newData = _filePath + TEMPORARY, newSignature = _fileSignaturePath + TEMPORARY;
	// After a kill between the two renames the new data already lies at _filePath. It is then
	// checked there against the new signature, and just the signature is still to be moved.
	bool isDataMoved = !Files::Exists(newData);
	bool isWhole = false;
	try {
		isWhole = Files::Exists(newSignature) && Read(isDataMoved ? _filePath : newData, newSignature);
	} catch (const std::exception &) {
		// A line that was cut short doesn't decipher.
	}
	if (isWhole) {
		if (!isDataMoved)
			Files::Move(newData, _filePath);
		Files::Move(newSignature, _fileSignaturePath);
	}
	std::remove(newSignature.c_str());
	std::remove(newData.c_str());
}

void DictionaryFile::Load() {
	std::optional<AnalyticsParameters> values;
	try {
		// This must come before Read, which would otherwise meet new data beside the old signature
		// and refuse it.
		FinishInterruptedWrite();
		values = Read(_filePath, _fileSignaturePath);
	} catch (const std::exception &failure) {
		Logger().Critical("[Analytics] Error reading analytics \"" + _filePath +
						  "\" file. First launch? [Exception: " + failure.what() + "]");
	}
	if (values)
		Logger().Info("[Analytics] Successfully restored analytics file \"" + _filePath + "\" .");
	else
		Logger().Info("[Analytics] Loading file " + _filePath + " failed.");
	_dataDict = values.value_or(AnalyticsParameters());
}

void DictionaryFile::Write() {
	std::string newData = _filePath + TEMPORARY, newSignature = _fileSignaturePath + TEMPORARY;
	bool isWhole = false;
	try {
		std::string json = engine::PrintJson(JsonOf(_dataDict));
		WriteOneLine(newData, json);
		// The hash covers salt, line and salt, the same text that Read puts together again.
		WriteOneLine(newSignature, MD5Tool::CalculateMD5Hash(_fileSalt + json + _fileSalt));
		isWhole = true;
		Files::Move(newData, _filePath);
		Files::Move(newSignature, _fileSignaturePath);
	} catch (const std::exception &failure) {
		Logger().Critical("[Analytics] Error writing to file \"" + _filePath + "\"");
		Logger().Critical(std::string("[Analytics] ") + failure.what());
		// Whole files stay, for the next load to put them in their place.
		if (!isWhole) {
			std::remove(newSignature.c_str());
			std::remove(newData.c_str());
		}
	}
}

} // namespace Zv
