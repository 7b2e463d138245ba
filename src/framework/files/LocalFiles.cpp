#include "framework/files/LocalFiles.h"

#include "engine/files/Files.h"

#include <cerrno>
#include <iterator>
#include <system_error>

namespace {

[[noreturn]] void Fail(const char *act, const std::string &fileName) {
	std::string reason = std::generic_category().message(errno);
	throw engine::FileError(std::string("Could not ") + act + " " + fileName + ": " + reason);
}

} // namespace

LocalFileReader::LocalFileReader(const std::string &i_fileName) : m_fileName(i_fileName) {
	if (!engine::Files::Exists(m_fileName))
		LocalFileWriter(m_fileName).Close();
	m_reader.open(m_fileName, std::ios::binary);
	if (!m_reader)
		Fail("open", m_fileName);
}

std::optional<std::string> LocalFileReader::ReadLine() {
	std::string line;
	if (!std::getline(m_reader, line)) {
		if (m_reader.bad())
			Fail("read", m_fileName);
		return std::nullopt;
	}
	if (line.ends_with('\r'))
		line.pop_back();
	return line;
}

std::optional<std::string> LocalFileReader::ReadToEnd() {
	std::string rest(std::istreambuf_iterator<char>(m_reader), {});
	return rest.empty() ? std::nullopt : std::optional(rest);
}

LocalFileWriter::LocalFileWriter(const std::string &i_fileName)
	: m_fileName(i_fileName), m_writer(i_fileName, std::ios::binary) {
	if (!m_writer)
		Fail("create", m_fileName);
}

void LocalFileWriter::WriteLine(const std::string &line) {
	if (!(m_writer << line << '\n' << std::flush))
		Fail("write", m_fileName);
}

std::optional<std::string> EncryptedLocalReader::ReadLine() {
	std::optional<std::string> line = LocalFileReader::ReadLine();
	return line ? std::optional(_crypter.decrypt(*line)) : std::nullopt;
}
