/*
 * Fills the record of a player from the game server's two forms of a user, and decides which
 * friends get a row in the list. Both forms end in the same Take, so a field is copied in one
 * place only.
 */
#include "social/HwUserModel.h"

#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "foundation/text/HwJson.h"
#include "framework/BrightmarrowAppConfig.h"
#include "platform/GameServerRecords.h"
#include "social/gameserver/Payload.h"

#include <nlohmann/json.hpp>

std::string HwUserModel::ToString() const {
	return engine::Format("{0}: {1}, {2}: {3}, {4}: {5}", "Id", Id, "Tag", Tag, "Name", Name);
}

Payload::Stats HwUserModel::GetStats() const {
	// The braces fill the figures by position, so this order has to follow the declaration of
	// Payload::Stats.
	return {BestLevelId, DragonPower, DragonsDiscovered, Score, StarCount};
}

void HwUserModel::Members(JsonMembers &json) {
	json("Id", Id);
	json("Tag", Tag);
	json("Name", Name);
	json("CampName", CampName);
	json("TarnquillId", TarnquillId);
	json("ProfilePicUrl", ProfilePicUrl);
	json("DragonPower", DragonPower);
	json("DragonsDiscovered", DragonsDiscovered);
	json("Score", Score);
	json("StarCount", StarCount);
	json("BestLevelId", BestLevelId);
	json("Disabled", Disabled);
}

void HwUserModel::Take(const GameServer::User &user) {
	Payload::User read{user.id, user.display_name, user.avatar_url, {}};
	// A user without metadata is no error: the tag and the figures keep the defaults of the
	// payload.
	if (!user.metadata.empty()) {
		engine::Json metadata = engine::TryReadJson(user.metadata);
		JsonMembers::Read(metadata, read.metadata);
	}
	Take(read);
}

void HwUserModel::Take(const Payload::User &user) {
	Id = user.id;
	ProfilePicUrl = user.avatar_url;
	// The server's user has a single name, which serves as the player's and as the camp's.
	Name = CampName = user.display_name;
	Tag = user.metadata.tag;
	TarnquillId = user.metadata.tarnquill_id;
	DragonPower = user.metadata.dragon_power;
	DragonsDiscovered = user.metadata.dragons_discovered;
	Score = user.metadata.score;
	StarCount = user.metadata.stars;
	BestLevelId = user.metadata.best_level;
	Disabled = user.metadata.disabled;
}

bool HwUserModel::Friend::ShouldAppear(bool editMode) const {
	if (Disabled)
		return false;
	if (!editMode)
		return !IsHidden && !IsBlocked;
	// With reporting on, edit mode lists blocked players only. With it off, hidden and blocked
	// friends both appear, though normal mode leaves them out.
	if (BrightmarrowAppConfig::FRIEND_REPORTING_ENABLED() && !IsBlocked)
		return false;
	return ProfileType != BUILT_IN;
}
