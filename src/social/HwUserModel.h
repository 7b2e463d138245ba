#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class JsonMembers;
namespace GameServer {
struct User;
}
namespace Payload {
struct Stats;
struct User;
} // namespace Payload

// What friends see of a player. Records are shared, and asked for their class: the player's own is a Player, that of a
// friend a Friend, and that of a stranger neither.
class HwUserModel {
public:
	class Friend;
	class Player;

	HwUserModel() = default;
	HwUserModel(const HwUserModel &) = default;
	HwUserModel &operator=(const HwUserModel &) = default;
	virtual ~HwUserModel() = default;

	// Makes a record of a user of the game server. Throws when the user's metadata is no JSON.
	template <class T>
	static std::shared_ptr<T> FromApiUser(const GameServer::User &user) {
		auto model = std::make_shared<T>();
		model->Take(user);
		return model;
	}
	// Makes a record of a user that a remote call has answered with.
	template <class T>
	static std::shared_ptr<T> FromNakamaUser(const Payload::User &user) {
		auto model = std::make_shared<T>();
		model->Take(user);
		return model;
	}

	std::string ToString() const;
	// Whether the record has a row in the list of friends.
	virtual bool ShouldAppear(bool /*editMode*/) const { return true; }
	Payload::Stats GetStats() const;
	void Members(JsonMembers &json);

	std::string Id;
	// The short code by which others find the player.
	std::string Tag;
	std::string Name;
	std::string CampName;
	// The player's user id at the makers' services, by which moderation knows them.
	std::string TarnquillId;
	// The name of a built-in portrait, or an address.
	std::string ProfilePicUrl;
	int DragonPower = 0;
	int DragonsDiscovered = 0;
	int Score = 0;
	int StarCount = 0;
	std::string BestLevelId;
	bool Disabled = false;

private:
	void Take(const GameServer::User &user);
	void Take(const Payload::User &user);
};

// A friend of the player, or somebody whom they have blocked.
class HwUserModel::Friend final : public HwUserModel {
public:
	// The profile type of the friend whom every player has.
	static constexpr int BUILT_IN = 1;

	Friend() = default;
	explicit Friend(const HwUserModel &user) : HwUserModel(user) {}

	bool ShouldAppear(bool editMode) const override;

	bool IsHidden = false;
	bool IsBlocked = false;
	int ProfileType = 0;
	// Only the game backend tells these two.
	std::string Source;
	int Status = 0;
};

// The player, with the gifts and invitations of the present periods.
class HwUserModel::Player final : public HwUserModel {
public:
	bool ShouldAppear(bool editMode) const override { return !editMode; }
	bool IsCreated() const { return !Tag.empty(); }
	int GiftsSent() const { return int(GiftRecipients.size()); }

	int RewardsClaimed = 0;
	int InvitesSent = 0;
	// The ends of the two periods, in Unix seconds.
	int64_t InviteResetTimestamp = 0;
	int64_t GiftResetTimestamp = 0;
	// The ids of those who got a gift in this period.
	std::vector<std::string> GiftRecipients;
};
