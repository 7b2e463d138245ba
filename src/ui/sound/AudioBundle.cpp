/*
 * Chooses one clip from a list, in turn, by chance or by item level. The static calls find or
 * create the AudioBundle for a list, whose only state of its own is the place for the next
 * sequential pick.
 */
#include "ui/sound/AudioBundle.h"

#include "foundation/Reports.h"
#include "foundation/values/Chance.h"

#include <algorithm>

// The key is the address of the list, not its content, and the bundle refers to that same list. So
// a list has to stay where it is for as long as its entry is used.
std::unordered_map<const AudioClips *, std::unique_ptr<AudioBundle>> AudioBundle::s_bundles;

using Clip = engine::Ref<engine::AudioClip>;

Clip AudioBundle::GetClip(const AudioClips &clips, BundlePlayTypeID bundlePlayType) {
	if (bundlePlayType == BundlePlayTypeID::BasedOnItemLevel)
		Globals::ReportError("Trying to play bundle based on item level, but no item level was passed in. Use the "
							 "AudioBundle.GetClip() that takes an int as an item level");
	// After the report for a missing level it still goes on with level 0, which picks the first
	// clip.
	return GetClip(clips, bundlePlayType, 0);
}

Clip AudioBundle::GetClip(const AudioClips &clips, BundlePlayTypeID bundlePlayType, int itemLevel) {
	// The lookup adds an empty entry for a new list, and the reference lets the next step fill it
	// in place.
	std::unique_ptr<AudioBundle> &bundle = s_bundles[&clips];
	if (!bundle)
		bundle = std::make_unique<AudioBundle>(clips);
	return bundle->GetClip(bundlePlayType, itemLevel);
}

Clip AudioBundle::GetClip(BundlePlayTypeID bundlePlayType, int itemLevel) {
	// Also keeps the remainders below from dividing by zero.
	if (m_clips.empty())
		return nullptr;
	int count = int(m_clips.size());
	int place = 0;
	switch (bundlePlayType) {
	case BundlePlayTypeID::Sequential:
		// With three clips the places run 0, 1, 2, 0. The remainder is taken here too, in case the
		// list is now shorter than when the place was stored.
		place = m_nextIndexForSequentialPlay % count;
		m_nextIndexForSequentialPlay = (place + 1) % count;
		break;
	case BundlePlayTypeID::Random:
		place = Globals::RandomInt(0, count - 1);
		break;
	case BundlePlayTypeID::BasedOnItemLevel:
		// Levels count from 1 and wrap around: of three clips, level 3 takes the last and level 4
		// the first again. Level 0 and below take the first.
		place = std::max(itemLevel - 1, 0) % count;
		break;
	default:
		// An unknown type is reported and then gets the first clip, as place is still 0.
		Globals::ReportError("Unimplemented BundlePlayTypeID in AudioBundle.GetClip(): " +
							 engine::ToText(bundlePlayType));
	}
	return m_clips.at(size_t(place));
}

void AudioBundle::ResetSequentialPlayIndicesForAllBundles() {
	for (auto &[clips, bundle] : s_bundles)
		bundle->m_nextIndexForSequentialPlay = 0;
}
