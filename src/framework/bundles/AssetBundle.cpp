/*
 * Opens a bundle of files from one block of bytes and attaches its resources. PackedFiles reads
 * the list at the front and keeps a view of each file's bytes. AssetBundle::Open hands it to the
 * bundle's resources, which must find their index in it before they are attached. Bytes that don't
 * fit the format end in an exception.
 */
#include "framework/bundles/AssetBundle.h"

#include "engine/core/Exception.h"
#include "engine/text/Numbers.h"

#include <map>

namespace {

// The files of a bundle, which stay packed together in memory.
class PackedFiles final : public engine::FileSource {
public:
	explicit PackedFiles(std::string bytes) : m_bytes(std::move(bytes)) {
		std::string_view rest = m_bytes;
		if (TakeLine(rest) != "bundle 1")
			throw engine::Exception("this is no bundle");
		std::vector<std::pair<std::string, size_t>> files;
		// Each line holds a size, a space and a name, such as "5 a.txt", and an empty line ends
		// the list. The contents follow in the same order, without gaps.
		for (std::string_view line = TakeLine(rest); !line.empty(); line = TakeLine(rest)) {
			size_t space = line.find(' ');
			std::optional<uint64_t> size = engine::ParseUInt64(line.substr(0, space));
			if (space == line.npos || !size)
				throw engine::Exception("its list of files can't be read");
			files.emplace_back(line.substr(space + 1), *size);
		}
		for (const auto &[name, size] : files) {
			// Tested before the cut, since removing more than is left would be undefined.
			if (size > rest.size())
				throw engine::Exception("it ends too early");
			m_files.emplace(name, rest.substr(0, size));
			rest.remove_prefix(size);
		}
	}

	bool Read(std::string_view file, std::string &bytes) const override {
		auto found = m_files.find(file);
		if (found != m_files.end())
			bytes = found->second;
		return found != m_files.end();
	}

private:
	static std::string_view TakeLine(std::string_view &rest) {
		size_t end = rest.find('\n');
		if (end == rest.npos)
			throw engine::Exception("it ends too early");
		std::string_view line = rest.substr(0, end);
		rest.remove_prefix(end + 1);
		return line;
	}

	std::string m_bytes;
	// The views point into m_bytes, so that must not change, nor this object be copied or moved.
	std::map<std::string, std::string_view, std::less<>> m_files;
};

} // namespace

std::shared_ptr<AssetBundle> AssetBundle::Open(std::string name, std::string bytes) {
	auto bundle = std::make_shared<AssetBundle>();
	bundle->m_name = std::move(name);
	if (!bundle->m_resources->Read(std::make_shared<PackedFiles>(std::move(bytes))))
		throw engine::Exception("it has no index");
	// Things in it name each other.
	engine::Resources::Attach(bundle->m_resources);
	return bundle;
}
