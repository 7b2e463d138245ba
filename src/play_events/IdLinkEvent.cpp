/*
 * Reports a player's id at another service when it differs from the one last stored for that
 * service, then stores it.
 */
#include "play_events/IdLinkEvent.h"

#include "engine/files/Preferences.h"
#include "play_events/HwAnalyticsHelper.h"

namespace IdLinkEvent {

namespace {

void Link(const std::string &type, const std::string &id) {
	std::string key = "__id_link_" + type;
	// Just the last id is kept, so a change from A to B and back to A sends A again.
	if (id.empty() || id == engine::Preferences::GetText(key))
		return;
	HwAnalyticsHelper::SendLinkIdEvent(type, id);
	engine::Preferences::SetText(key, id);
	// Written out at once, so that a crash later on doesn't cause a repeat.
	engine::Preferences::Save();
}

} // namespace

void LinkFacebook(const std::string &id) {
	Link("facebook", id);
}

void LinkNakama(const std::string &id) {
	Link("nakama", id);
}

void LinkGameSparks(const std::string &id) {
	Link("gamesparks", id);
}

} // namespace IdLinkEvent
