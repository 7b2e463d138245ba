// Sounds are played, each by a player of its own.
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "foundation/SceneHelpers.h"
#include "ui/GuiManager.h"
#include "ui/sound/AudioBundle.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/Component_PlayingAudio.h"
#include "world/camera/CameraManager.h"

#include <algorithm>

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;

namespace {

// The same sound twice at once is only louder, and ten healed cells would drown all else. So it begins once in this
// time, which is fifteen times a second for a number that runs up, at 60 frames as at 30.
constexpr double SECONDS_BETWEEN_ALIKE = 0.06;
// The third one of them is a book that closes.
constexpr size_t PAGE_CLOSES = 2;

// Without a camera the place is a default Vec3.
Vec3 CameraPlace() {
	Ref<engine::Camera> camera = CameraManager::Camera();
	return camera ? camera->Object()->Position() : Vec3();
}

// Gives none if the prefab yields no object, so callers check before they start a sound.
Ref<Component_PlayingAudio> CreatePlayer() {
	Ref<SceneObject> object = Globals::CreateFromPrefab(AudioManager::k_prefabName_AudioPlayer3D);
	return object ? object->Get<Component_PlayingAudio>() : nullptr;
}

} // namespace

// ---- Sounds that end by themselves ----

// Several names may share their samples.
bool AudioManager::TryBegin(const engine::AudioClip &clip) {
	// Old beginnings are dropped first, so whatever remains is too recent to repeat. A sound begun
	// at 1.00 is refused at 1.05 and allowed at 1.07. The refusal isn't recorded, so it doesn't
	// lengthen the wait.
	double now = engine::Clock::RealNow();
	std::erase_if(m_beginnings, [now](const Beginning &past) { return now - past.time >= SECONDS_BETWEEN_ALIKE; });
	const engine::AudioClip::Samples *samples = clip.Data().get();
	if (std::ranges::find(m_beginnings, samples, &Beginning::samples) != m_beginnings.end())
		return false;
	m_beginnings.push_back({samples, now});
	return true;
}

// The other ways to play a sound that ends by itself lead here. A source object takes precedence:
// the player is attached to it and the location is ignored.
void AudioManager::PlayAt(Clip clip, Source sourceObject, Vec3 location, float percentOfBaselineVolume) {
	// TryBegin has to come last, because it records the beginning. Asked earlier, it would note
	// sounds that are switched off or have no clip.
	if (!IsSoundOn || !clip || !TryBegin(*clip))
		return;
	Ref<Component_PlayingAudio> player = CreatePlayer();
	if (!player)
		return;
	// Listed here until AudioStopped takes it off again.
	m_playingAudio.push_back(player);
	if (sourceObject)
		player->Init(clip, sourceObject, percentOfBaselineVolume);
	else
		player->Init(clip, location, percentOfBaselineVolume);
}

void AudioManager::Play(Clip clip, float percentOfBaselineVolume) {
	PlayAt(clip, nullptr, CameraPlace(), percentOfBaselineVolume);
}
void AudioManager::Play(const AudioClips &bundle, BundlePlayTypeID playType) {
	// The clip is picked before anything checks whether it may sound, so a sequential bundle moves
	// on even when sound is off. An empty bundle gives no clip and stays silent.
	Play(AudioBundle::GetClip(bundle, playType));
}
void AudioManager::PlayAt(Clip clip, Vec3 location, float percentOfBaselineVolume) {
	PlayAt(clip, nullptr, location, percentOfBaselineVolume);
}
void AudioManager::PlayAt(Clip clip, Source sourceObject) {
	// The empty location matters only if there is no source object; the sound is then placed
	// there.
	PlayAt(clip, sourceObject, {}, 1);
}
void AudioManager::PlayAt(const AudioClips &bundle, BundlePlayTypeID playType, Vec3 location,
						  float percentOfBaselineVolume) {
	PlayAt(AudioBundle::GetClip(bundle, playType), nullptr, location, percentOfBaselineVolume);
}
void AudioManager::PlayAt(const AudioClips &bundle, BundlePlayTypeID playType, Source sourceObject,
						  float percentOfBaselineVolume) {
	PlayAt(AudioBundle::GetClip(bundle, playType), sourceObject, {}, percentOfBaselineVolume);
}
// The level counts only with BundlePlayTypeID::BasedOnItemLevel; the other types pick as they do
// without it.
void AudioManager::PlayAt_ItemLevelBased(const AudioClips &bundle, BundlePlayTypeID playType, Source sourceObject,
										 int itemLevel, float percentOfBaselineVolume) {
	PlayAt(AudioBundle::GetClip(bundle, playType, itemLevel), sourceObject, {}, percentOfBaselineVolume);
}
void AudioManager::PlayAt_ItemLevelBased(const AudioClips &bundle, BundlePlayTypeID playType, Vec3 location,
										 int itemLevel, float percentOfBaselineVolume) {
	PlayAt(AudioBundle::GetClip(bundle, playType, itemLevel), nullptr, location, percentOfBaselineVolume);
}

// The static forms take a pointer to a field and apply it to the present manager, so callers need
// not check that there is one.
void AudioManager::Play(Clip AudioManager::*sound, float percentOfBaselineVolume) {
	if (Exists())
		Instance()->Play((*Instance()).*sound, percentOfBaselineVolume);
}
void AudioManager::Play(AudioClips AudioManager::*bundle, BundlePlayTypeID playType) {
	if (Exists())
		Instance()->Play((*Instance()).*bundle, playType);
}
void AudioManager::PlayAt(Clip AudioManager::*sound, Vec3 location) {
	if (Exists())
		Instance()->PlayAt((*Instance()).*sound, location);
}
void AudioManager::PlayAt(Clip AudioManager::*sound, Source sourceObject) {
	if (Exists())
		Instance()->PlayAt((*Instance()).*sound, sourceObject);
}
void AudioManager::PlayAt(AudioClips AudioManager::*bundle, Vec3 location) {
	if (Exists())
		Instance()->PlayAt((*Instance()).*bundle, BundlePlayTypeID::Random, location);
}
void AudioManager::PlayAt(AudioClips AudioManager::*bundle, Source sourceObject) {
	if (Exists())
		Instance()->PlayAt((*Instance()).*bundle, BundlePlayTypeID::Random, sourceObject);
}
// Plays at the place the GUI object has now. The sound isn't attached to the object and doesn't
// follow it.
void AudioManager::PlayAtGui(Clip AudioManager::*sound, Source guiObject) {
	PlayAt(sound, GuiManager::GetWorldPositionOfGUI(guiObject));
}

void AudioManager::PlayDialogClosedSound() {
	if (!Exists())
		return;
	const AudioClips &pages = Instance()->SFX_Bundle_PageFlipSound;
	// With fewer than three pages there is no closing sound, and nothing is played instead.
	if (pages.size() > PAGE_CLOSES)
		Instance()->Play(pages[PAGE_CLOSES]);
}

// ---- Loops ----

int AudioManager::LoopAt(Clip clip, Source sourceObject, bool, Vec3 location) {
	// Loops don't go through TryBegin, so two alike may start at the same moment.
	if (!IsSoundOn || !clip)
		return Component_PlayingAudio::k_NONE;
	Ref<Component_PlayingAudio> player = CreatePlayer();
	if (!player)
		return Component_PlayingAudio::k_NONE;
	// Raised before use, so the first loop of a manager gets id 2. Ids count upwards and stay
	// apart from k_NONE.
	int id = ++m_currentLoopClipGuid;
	m_loopedSounds.Set(id, player);
	player->InitLoop(clip, sourceObject, location, id, true);
	return id;
}

int AudioManager::LoopAt(Clip clip, Source sourceObject, bool killSoundWhenSourceDies) {
	// The source's position is passed along because InitLoop sets the player's place from the
	// location even when it has a source.
	return LoopAt(clip, sourceObject, killSoundWhenSourceDies, sourceObject ? sourceObject->Position() : Vec3());
}
int AudioManager::LoopAt(const AudioClips &bundle, Source sourceObject, bool killSoundWhenSourceDies) {
	return LoopAt(AudioBundle::GetClip(bundle, BundlePlayTypeID::Random), sourceObject, killSoundWhenSourceDies);
}
int AudioManager::LoopAt(Clip clip, Vec3 location, bool killSoundWhenSourceDies) {
	return LoopAt(clip, nullptr, killSoundWhenSourceDies, location);
}
int AudioManager::LoopAt(const AudioClips &bundle, Vec3 location, bool killSoundWhenSourceDies) {
	return LoopAt(AudioBundle::GetClip(bundle, BundlePlayTypeID::Random), location, killSoundWhenSourceDies);
}

// An id that isn't in the dictionary, such as that of a loop already ended, does nothing.
void AudioManager::StopLoop(int loopedClipID) {
	if (Ref<Component_PlayingAudio> *player = m_loopedSounds.TryGetValue(loopedClipID))
		if (Ref<Component_PlayingAudio> stopped = *player)
			stopped->KillAudioManually();
}

// Called by the player itself through Forget. Loops are kept by id and the others in a plain list,
// so IsLooped decides where to look. For a player no longer in the list, the erase changes
// nothing.
void AudioManager::AudioStopped(Ref<Component_PlayingAudio> playingAudioComponent) {
	if (playingAudioComponent->IsLooped())
		m_loopedSounds.Remove(playingAudioComponent->m_clipLoopID);
	else
		std::erase(m_playingAudio, playingAudioComponent);
}
