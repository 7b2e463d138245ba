#pragma once

#include "framework/files/Crypter.h"

#include <fstream>
#include <optional>
#include <string>

// Text files that are read and written line by line, plain or with every line enciphered. What fails throws: the file
// system as an engine::FileError, the cipher as an engine::Exception. Each object closes its file at its end.

// Reads a plain file.
class LocalFileReader {
public:
	// Creates the file, empty, when there is none.
	explicit LocalFileReader(const std::string &i_fileName);
	virtual ~LocalFileReader() = default;

	// Both give none at the end of the file.
	virtual std::optional<std::string> ReadLine();
	std::optional<std::string> ReadToEnd();
	void Close() { m_reader.close(); }

private:
	std::string m_fileName;
	std::ifstream m_reader;
};

// Writes a plain file.
class LocalFileWriter {
public:
	// Creates the file, or empties it.
	explicit LocalFileWriter(const std::string &i_fileName);
	virtual ~LocalFileWriter() = default;

	// The line is in the file when this returns.
	virtual void WriteLine(const std::string &line);
	void Close() { m_writer.close(); }

private:
	std::string m_fileName;
	std::ofstream m_writer;
};

// Reads a file of which every line is enciphered.
class EncryptedLocalReader final : public LocalFileReader {
public:
	EncryptedLocalReader(const std::string &i_fileName, Crypter crypter)
		: LocalFileReader(i_fileName), _crypter(std::move(crypter)) {}
	std::optional<std::string> ReadLine() override;

private:
	Crypter _crypter;
};

// Writes a file of which every line is enciphered.
class EncryptedLocalWriter final : public LocalFileWriter {
public:
	EncryptedLocalWriter(const std::string &i_fileName, Crypter crypter)
		: LocalFileWriter(i_fileName), _crypter(std::move(crypter)) {}
	void WriteLine(const std::string &line) override { LocalFileWriter::WriteLine(_crypter.encrypt(line)); }

private:
	Crypter _crypter;
};
