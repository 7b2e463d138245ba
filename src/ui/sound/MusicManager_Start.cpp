// Which music plays in which place.
#include "app/Game.h"
#include "creatures/dragons/Monster.h"
#include "foundation/Reports.h"
#include "foundation/values/Chance.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "social/visit/HwCamp.h"
#include "ui/sound/MusicManager.h"

#include <algorithm>

namespace {

constexpr float FADE_OUT = 1;
constexpr float PAUSE_IN_LEVELS = 3;
constexpr float FADE_IN_ON_MAP = 3;

size_t RandomPlace(const AudioClips &tracks) {
	return size_t(Globals::RandomInt(0, int(tracks.size()) - 1));
}

} // namespace

void MusicManager::StartTrack() {
	if ((Game::InAHomeArea() || HwCamp::Instance) && !MUSIC_Home.empty()) {
		size_t track = RandomPlace(MUSIC_Home);
		// Between two camps it is asked for twice, and the piece that has begun goes on.
		if (std::ranges::find(MUSIC_Home, CurrentMusicTrack) == MUSIC_Home.end())
			RequestTrack(MUSIC_Home[track], VOLUME_Home.at(track), true, FADE_OUT, PAUSE_IN_LEVELS, false, 1);
	} else if (Game::InAwayLevel() && !MUSIC_Level.empty()) {
		int index = Game::Instance->CurrentLevel->Data->MusicTrackIndex;
		// Levels that name no track, or one that is not there, have the first.
		size_t track = index < 0 || size_t(index) >= MUSIC_Level.size() ? 0 : size_t(index);
		RequestTrack(MUSIC_Level[track], VOLUME_Level.at(track), true, FADE_OUT, PAUSE_IN_LEVELS, false, 1);
	} else if (Game::InWorld() && !MUSIC_World.empty()) {
		size_t track = RandomPlace(MUSIC_World);
		RequestTrack(MUSIC_World[track], VOLUME_World.at(track), true, FADE_OUT, 0, true, FADE_IN_ON_MAP);
	} else {
		Globals::ReportError("Trying to start a music track from an unhandled scene in MusicManager.");
	}
}

bool MusicManager::IsCampAsleep() {
	return Game::InAHomeArea() && !HwCamp::Instance && Monster::ActiveMonsters.empty();
}
