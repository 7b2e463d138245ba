/*
 * Plays one clip on an object of its own and clears it away at the end. The Init methods place the
 * object and hand over to SharedInit, which sets the volume, starts the source and marks the
 * state. From then on Update counts down the clip's length, or watches the object that a loop is
 * attached to. Both ends meet in Invokable_AudioDone, which tells the AudioManager and destroys
 * the object.
 */
#include "ui/sound/Component_PlayingAudio.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "foundation/Reports.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>

void Component_PlayingAudio::Awake() {
	// Read before SharedInit overwrites the source's volume, since this is the full volume that
	// percentages are taken of.
	if (m_source)
		k_MASTER_BASELINE_VOLUME = m_source->volume;
}

// ---- Beginnings ----

Component_PlayingAudio::Player Component_PlayingAudio::Init(Clip clip, Source sourceObject,
															float percentOfBaselineVolume) {
	Object()->SetPosition(sourceObject->Position());
	Object()->SetParent(sourceObject);
	m_attachedTo = sourceObject;
	SharedInit(clip, percentOfBaselineVolume);
	return this;
}

Component_PlayingAudio::Player Component_PlayingAudio::Init(Clip clip, engine::Vec3 location,
															float percentOfBaselineVolume) {
	// Only x and y are taken from the location; z is always 0.
	Object()->SetPosition({location.x, location.y, 0});
	SharedInit(clip, percentOfBaselineVolume);
	return this;
}

Component_PlayingAudio::Player Component_PlayingAudio::InitLoop(Clip clip, Source sourceObject, engine::Vec3 location,
																int clipLoopID, bool autoKillIfParentDies) {
	if (sourceObject) {
		Object()->SetParent(sourceObject);
		m_attachedTo = sourceObject;
	}
	Object()->SetPosition({location.x, location.y, 0});
	// A sound at a mere place has nobody whose end could end it.
	SharedInit(clip, true, clipLoopID, autoKillIfParentDies && sourceObject, 1);
	return this;
}

void Component_PlayingAudio::SharedInit(Clip clip, float percentOfBaselineVolume) {
	SharedInit(clip, false, k_NONE, false, percentOfBaselineVolume);
}

void Component_PlayingAudio::SharedInit(Clip clip, bool loop, int clipLoopID, bool autoKillIfParentDies,
										float percentOfBaselineVolume) {
	// A source volume of 0.8 at 0.5 of the baseline gives 0.4, which also becomes the volume that
	// ResetVolume returns to. It is set before the clip starts.
	SetCurrentVolume(k_MASTER_BASELINE_VOLUME * percentOfBaselineVolume, true);
	m_source->loop = loop;
	m_source->PlayOneShot(clip);
	// Update takes the time of each frame off this; a loop keeps the value but isn't counted down.
	m_secondsLeft = clip->Length();
	m_clipLoopID = clipLoopID;
	m_autoKillIfParentDies = autoKillIfParentDies;
	AudioState = AudioStateID::PlayingNormally;
}

// ---- Volume ----

void Component_PlayingAudio::SetCurrentVolume(float newVolume, bool makeThisNewBaselineVolume) {
	m_source->volume = newVolume;
	if (makeThisNewBaselineVolume)
		SetBaseVolume(newVolume);
}

void Component_PlayingAudio::SetBaseVolume(float newVolume) {
	// A negative volume is remembered as 0.
	m_baselineVolume = std::max(newVolume, 0.0f);
}

void Component_PlayingAudio::ResetVolume() {
	m_source->volume = m_baselineVolume;
}

// ---- Ends ----

void Component_PlayingAudio::Update() {
	if (AudioState == AudioStateID::FadingIn || AudioState == AudioStateID::FadingOut)
		StepFade();
	// The reference is empty once the object is gone. Only loops with a source ask for this, so a
	// loop at a mere place goes on until it is stopped.
	if (m_autoKillIfParentDies && !m_attachedTo) {
		KillAudioManually();
	} else if (!IsLooped() && AudioState != AudioStateID::NotStarted && AudioState != AudioStateID::Finished) {
		m_secondsLeft -= engine::Clock::Delta();
		if (m_secondsLeft <= 0)
			Invokable_AudioDone();
	}
}

void Component_PlayingAudio::KillAudioManually() {
	AudioState = AudioStateID::Finished;
	if (m_source)
		m_source->Stop();
	Invokable_AudioDone();
}

void Component_PlayingAudio::Invokable_AudioDone() {
	AudioState = AudioStateID::Finished;
	// Music ends here: it is marked as finished, but its object stays and the manager isn't told.
	if (m_isMusic)
		return;
	if (!m_source) {
		Globals::ReportError("AudioManager is trying to destroy an audio clip that is null. Perhaps something else "
							 "destroyed it first?");
		return;
	}
	// The manager lets go of the player before its object is destroyed.
	Forget();
	engine::Destroy(Object());
}

// A sound may also go with the object that it is heard on.
void Component_PlayingAudio::OnDestroy() {
	// A player that was never started has nothing to report to the manager.
	if (!m_isMusic && AudioState != AudioStateID::NotStarted)
		Forget();
}

void Component_PlayingAudio::Forget() {
	// The manager may be gone before its players, for instance when both are torn down together.
	if (AudioManager::Exists())
		AudioManager::Instance()->AudioStopped(this);
}

void Component_PlayingAudio::Describe(engine::Description<Component_PlayingAudio> &d) {
	d.Field("m_source", &Component_PlayingAudio::m_source);
}
REGISTER_COMPONENT(Component_PlayingAudio)
