#pragma once

#include "framework/IService.h"
#include "framework/web/Pending.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

// The player's storage on the game server: texts under keys. Neither result ever throws.
class ICloudService : public virtual IService {
public:
	using Texts = std::map<std::string, std::string>;

	virtual Pending<bool> Upload(std::optional<Texts> data) = 0;
	virtual Pending<std::optional<Texts>> Download(std::vector<std::string> keys) = 0;
};
