#pragma once

#include "framework/files/LocalFiles.h"

#include <string>

// What the client's store and its buffer have in common: files of encrypted lines in the data folder.
namespace Zv::ClientFiles {

// A file is written beside itself with this ending, and renamed once it is whole.
inline constexpr const char *TEMPORARY = ".tmp";

std::string PathOf(const std::string &fileName);
// The cipher has the key and the vector of the deployment. Only the main thread may ask for it.
Crypter Cipher();

} // namespace Zv::ClientFiles
