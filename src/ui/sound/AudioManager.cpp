/*
 * Ties each sound's name to its field in AudioManager through two tables built from the name
 * lists. Awake fills the fields from the resources with them, and the lookups by name and Describe
 * go through the same tables. Awake also hands PlayByName to the widgets, so that they can ask for
 * a sound by its field's name.
 */
#include "ui/sound/AudioManager.h"

#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Button.h"
#include "foundation/Reports.h"

using engine::AudioClip;
using engine::Ref;

namespace {

// Pairs a name with a pointer to member, which needs a manager to give the actual clip:
// this->*sound.clip.
struct NamedClip {
	std::string_view name;
	AudioManager::Clip AudioManager::*clip;
};
struct NamedBundle {
	std::string_view name;
	AudioClips AudioManager::*clips;
};

// CLIP(SFX_EmblemHitsUI) becomes {"SFX_EmblemHitsUI", &AudioManager::SFX_EmblemHitsUI}. It serves
// both tables, since the type of the array decides what the pointer has to be.
#define CLIP(name) {#name, &AudioManager::name},
constexpr NamedClip CLIPS[] = {SOUND_CLIPS(CLIP)};
constexpr NamedBundle BUNDLES[] = {SOUND_BUNDLES(CLIP)};
#undef CLIP

bool IsBundle(const std::string &name) {
	return name.find("Bundle") != name.npos;
}

} // namespace

void AudioManager::Awake() {
	// A field that already holds a clip keeps it; only empty ones are loaded under their own
	// names.
	for (const NamedClip &sound : CLIPS)
		if (Clip &clip = this->*sound.clip; !clip)
			clip = engine::Resources::Get<AudioClip>(sound.name);
	for (const NamedBundle &bundle : BUNDLES) {
		AudioClips &clips = this->*bundle.clips;
		if (!clips.empty())
			continue;
		std::string start = std::string(bundle.name) + "_";
		// Clips are numbered from 1: the list's size plus one is the next number, so
		// SFX_Bundle_PageFlipSound_1 is followed by _2. The first number without a clip ends the
		// list, and any after a gap are not reached.
		while (Clip clip = engine::Resources::Get<AudioClip>(start + engine::ToText(clips.size() + 1)))
			clips.push_back(clip);
	}
	// Has to follow the loading above, which may be what fills SFX_EmblemHitsUI. These four
	// currencies begin with the same sound.
	for (CurrencyID currency : {CurrencyID::Emblems, CurrencyID::Stone, CurrencyID::Premium, CurrencyID::Energy})
		CurrencyHitUI_SFX.Set(currency, SFX_EmblemHitsUI);
	engine::SetWidgetSoundPlayer(engine::Callback<const std::string &>(this, &AudioManager::PlayByName));
}

void AudioManager::PlayByName(const std::string &variableName) {
	// An unknown name is reported by the lookup, and the empty clip it gives then plays nothing.
	Play(GetClipByVariableName(variableName));
}

// ---- By name ----

AudioManager::Clip AudioManager::GetClipByVariableName(std::string_view variableName) const {
	// The name has to match exactly. A known field that is still empty gives an empty clip without
	// a report.
	for (const NamedClip &sound : CLIPS)
		if (sound.name == variableName)
			return this->*sound.clip;
	Globals::ReportError("Could not get audio clip variable via variable name with reflection in AudioManager. Trying "
						 "to find variable: " +
						 std::string(variableName));
	return nullptr;
}

// Gives the address of the field itself, the same one that AudioBundle uses as the key for its
// place in the sequence.
engine::Def<const AudioClips> AudioManager::GetBundleByVariableName(std::string_view variableName) const {
	for (const NamedBundle &bundle : BUNDLES)
		if (bundle.name == variableName)
			return &(this->*bundle.clips);
	Globals::ReportError("Could not get audio clip bundle variable via variable name with reflection in AudioManager. "
						 "Trying to find variable: " +
						 std::string(variableName));
	return nullptr;
}

// Sheets name sounds too.

Ref<AudioClip> AudioClipRef::AudioClip() const {
	if (!_audioClip && !_clipName.empty() && AudioManager::Exists())
		_audioClip = AudioManager::Instance()->GetClipByVariableName(_clipName);
	return _audioClip;
}

Ref<AudioClip> AudioClipBundleRef::AudioClip() const {
	if (!_audioClip && !_clipName.empty() && !IsBundle(_clipName) && AudioManager::Exists())
		_audioClip = AudioManager::Instance()->GetClipByVariableName(_clipName);
	return _audioClip;
}

engine::Def<const AudioClips> AudioClipBundleRef::AudioBundleClip() const {
	if (!IsBundle(_clipName) || !AudioManager::Exists())
		return nullptr;
	return AudioManager::Instance()->GetBundleByVariableName(_clipName);
}

void AudioManager::Describe(engine::Description<AudioManager> &d) {
	for (const NamedClip &sound : CLIPS)
		d.Field(sound.name, sound.clip);
	for (const NamedBundle &bundle : BUNDLES)
		d.Field(bundle.name, bundle.clips);
}
REGISTER_COMPONENT(AudioManager)
