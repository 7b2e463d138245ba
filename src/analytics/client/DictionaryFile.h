#pragma once

#include "analytics/AnalyticsParameters.h"

#include <cstdint>
#include <optional>
#include <string>

namespace Zv {

namespace MD5Tool {
// Gives 32 upper-case hexadecimal digits. A letter outside of ASCII counts as a question mark.
std::string CalculateMD5Hash(std::string_view text);
} // namespace MD5Tool

// The client's small store of texts by key: one encrypted file in the data folder, and a second one that signs it. A
// store that is absent, damaged or edited starts empty. Problems with its files are logged, never thrown. Only the main
// thread uses it.
class DictionaryFile {
public:
	// Loads the store. The signature's file and the salt follow from the file's name, unless they are given.
	explicit DictionaryFile(const std::string &fileName, const std::string &signatureFileName = "",
							std::string fileSalt = "");

	bool HasKey(const std::string &key) const { return FindByKey(_dataDict, key); }
	// A getter throws for a stored text that is not of its type.
	std::string GetString(const std::string &key, const std::string &otherwise) const;
	int GetInt(const std::string &key, int otherwise) const;
	int64_t GetLong(const std::string &key, int64_t otherwise) const;
	float GetFloat(const std::string &key, float otherwise) const;
	bool GetBool(const std::string &key, bool otherwise) const;

	// The key moves to the end. A flush writes the store.
	void PutData(const std::string &key, std::string value, bool flush);
	void SetString(const std::string &key, std::string value, bool flush) { PutData(key, std::move(value), flush); }
	void SetInt(const std::string &key, int value, bool flush) { SetLong(key, value, flush); }
	void SetLong(const std::string &key, int64_t value, bool flush) { PutData(key, std::to_string(value), flush); }
	void SetFloat(const std::string &key, float value, bool flush);
	void SetBool(const std::string &key, bool value, bool flush) { PutData(key, value ? "True" : "False", flush); }
	void Remove(const std::string &key) { RemoveByKey(_dataDict, key); }

	void Load();
	// A kill or a full disk leaves the old store or the new one.
	void Write();

private:
	// None when the signature is not that of the data. Throws for files that can't be read.
	std::optional<AnalyticsParameters> Read(const std::string &dataPath, const std::string &signaturePath) const;
	void FinishInterruptedWrite() const;

	std::string _filePath;
	std::string _fileSignaturePath;
	std::string _fileSalt;
	AnalyticsParameters _dataDict;
};

} // namespace Zv
