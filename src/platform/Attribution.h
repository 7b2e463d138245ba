#pragma once

#include <optional>
#include <string>

// The port to the attribution kit, which counts for the makers what the players of each advertisement do.
namespace Attribution {

// What a player has done. The service knows it by the token.
struct Event {
	bool operator==(const Event &) const = default;

	std::string token;
	// In whole units of the currency.
	std::optional<float> revenue;
	std::string currency;
};

// Hears how the kit's own requests end. A success brings the id by which the service knows this device.
class Listener {
public:
	virtual void OnSessionSuccess(const std::string &adId) = 0;
	virtual void OnEventSuccess(const std::string &adId) = 0;
	virtual void OnSessionFailure() = 0;
	virtual void OnEventFailure() = 0;

protected:
	~Listener() = default;
};

void Track(const Event &event);
// The kit has one listener at a time.
void SetListener(Listener *listener);
void RemoveListener(Listener *listener);

} // namespace Attribution
