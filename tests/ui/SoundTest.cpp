// Sounds by name, what is heard of them, and how music leads over from one place to the next.

#include "app/Game.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/widgets/Button.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "support/Built.h"
#include "support/LogListener.h"
#include "ui/sound/AudioBundle.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/Component_PlayingAudio.h"
#include "ui/sound/MusicManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>

using engine::Ref;
using engine::SceneObject;
using engine::Engine::Steps;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Samples per second, both for the clips made here and for what Heard renders, so a clip of half a
// second has 3000 values.
constexpr int RATE = 6000;
constexpr float FRAME = 1 / 60.0f;

class SoundTest : public testing::Test {
protected:
	// Starts without picture and sound: the tests fetch the samples themselves through Heard.
	SoundTest() { engine::Engine::Start({.dataFolder = BuiltData(), .picture = false, .sound = false}); }
	~SoundTest() override {
		engine::Engine::Stop();
		// These are static and survive the engine, so a test that switches sound or music off must
		// not leave them so for the next.
		AudioManager::IsSoundOn = MusicManager::IsMusicOn = true;
		Game::GameState = GameStateID::GameLoad;
	}

	// A sound that is the same from its beginning to its end, so that its volume can be read from it.
	static void AddClip(const std::string &name, float seconds, float height) {
		// One channel of one constant value: a height of 0.5 gives 16384. The height must stay
		// below 1, as 32768 no longer fits into 16 bits. Tests that replace a real sound add their
		// clip before CreateManager.
		engine::AudioClip::Samples samples{RATE, 1, {}};
		samples.values.assign(size_t(seconds * RATE), int16_t(height * 32768));
		engine::Resources::Add("clip", std::make_unique<engine::AudioClip>(name, std::move(samples)));
	}
	// What is heard right now.
	static float Heard() {
		// Room for 200 frames of two channels, a thirtieth of a second, of which the last value is
		// returned. Where the volume has just jumped, the tests call this twice and judge the
		// second block. Rendering does not move the game's time; Run does that.
		std::vector<float> output(400);
		engine::Audio::Render(output.data(), output.size() / 2, RATE);
		return output.back();
	}
	// Rounds, because the division may come out just under a whole number: 0.25 seconds must be 15
	// frames and not 14.
	static void Run(float seconds) { Steps(int(std::lround(seconds / FRAME)), FRAME); }
	static Ref<AudioManager> CreateManager() { return engine::Instantiate("AudioManager")->Get<AudioManager>(); }
	// The sounds without the music, which has a player of the same type that would otherwise be
	// counted.
	static std::vector<Ref<Component_PlayingAudio>> Players() {
		auto players = engine::Scenes::FindAll<Component_PlayingAudio>();
		std::erase(players, MusicManager::AudioPlayer());
		return players;
	}

	// As a member it is there before the constructor's body starts the engine, and goes after the
	// engine has stopped. It gathers over the whole test, so a later check sees earlier errors
	// too.
	Errors m_errors;
};

TEST_F(SoundTest, EveryNameHasItsClip) {
	Ref<AudioManager> manager = CreateManager();
#define CLIP(name)                                                                                                     \
	EXPECT_TRUE(manager->name) << #name;                                                                               \
	EXPECT_EQ(manager->GetClipByVariableName(#name), manager->name);
	// Expands CLIP for each name in the list, so a sound added there is tested without a change
	// here: the field must be filled, and the search by name must find the same clip.
	SOUND_CLIPS(CLIP)
#undef CLIP
#define BUNDLE(name)                                                                                                   \
	EXPECT_FALSE(manager->name.empty()) << #name;                                                                      \
	EXPECT_EQ(&*manager->GetBundleByVariableName(#name), &manager->name);
	SOUND_BUNDLES(BUNDLE)
#undef BUNDLE
	EXPECT_GE(manager->SFX_Bundle_PageFlipSound.size(), 3u);
	EXPECT_EQ(manager->CurrencyHitUI_SFX[CurrencyID::Stone], manager->SFX_EmblemHitsUI);
	EXPECT_THAT(m_errors.All(), IsEmpty());

	// SFX_Unlock exists, but as a clip. The search for bundles must not find it, and must report
	// it like a name that does not exist.
	EXPECT_FALSE(manager->GetClipByVariableName("SFX_Sneeze"));
	EXPECT_FALSE(manager->GetBundleByVariableName("SFX_Unlock"));
	EXPECT_THAT(m_errors.All(), ElementsAre(HasSubstr("Trying to find variable: SFX_Sneeze"),
											HasSubstr("Trying to find variable: SFX_Unlock")));
}

// A wrong name is only reported when somebody presses.
TEST_F(SoundTest, ButtonsNameSoundsThatExist) {
	Ref<AudioManager> audio = CreateManager();
	int names = 0;
	for (const auto &entry : std::filesystem::recursive_directory_iterator(Checkout() + "/data/templates")) {
		std::ifstream file(entry.path());
		for (std::string line; std::getline(file, line);)
			if (size_t key = line.find("clickSound: "); key != line.npos) {
				// Twelve is the length of "clickSound: ", so the rest of the line is the name. An
				// unknown one is reported, which the last check notices.
				audio->GetClipByVariableName(line.substr(key + 12));
				names++;
			}
	}
	// Without this the test would also pass if the templates had moved or their key had another
	// name.
	EXPECT_GT(names, 0);
	EXPECT_THAT(m_errors.All(), IsEmpty());
}

TEST_F(SoundTest, SheetsNameSoundsBeforeThereAreAny) {
	// Made before there is a manager. They keep the name and look it up when asked, so the very
	// same references find their sounds further down.
	AudioClipRef clip("SFX_TileKilled");
	AudioClipBundleRef single("SFX_TileKilled"), bundle("SFX_Bundle_EnemyDies");
	EXPECT_FALSE(clip.AudioClip());
	EXPECT_FALSE(bundle.AudioBundleClip());
	// Without a manager this must pass quietly; the check for errors at the end covers it.
	AudioManager::PlayDialogClosedSound();

	Ref<AudioManager> manager = CreateManager();
	EXPECT_EQ(clip.AudioClip(), manager->SFX_TileKilled);
	// A reference to a bundle may also name a single clip. It then answers through AudioClip and
	// has no bundle; with a real bundle it is the other way round. Neither case is an error.
	EXPECT_EQ(single.AudioClip(), manager->SFX_TileKilled);
	EXPECT_FALSE(single.AudioBundleClip());
	EXPECT_EQ(&*bundle.AudioBundleClip(), &manager->SFX_Bundle_EnemyDies);
	EXPECT_FALSE(bundle.AudioClip());
	EXPECT_FALSE(AudioClipRef().AudioClip());
	EXPECT_THAT(m_errors.All(), IsEmpty());
}

TEST_F(SoundTest, BundlesRememberWhereTheyAre) {
	AddClip("A", 1, 0.1f);
	AddClip("B", 1, 0.1f);
	AddClip("C", 1, 0.1f);
	AudioClips clips;
	for (const char *name : {"A", "B", "C"})
		clips.push_back(engine::Resources::Get<engine::AudioClip>(name));
	auto next = [&] { return AudioBundle::GetClip(clips, BundlePlayTypeID::Sequential)->Name(); };
	EXPECT_EQ(next() + next() + next() + next(), "ABCA");
	// Starts the order over. The call before it ended on A, so without the reset B would be next.
	AudioBundle::ResetSequentialPlayIndicesForAllBundles();
	EXPECT_EQ(next(), "A");

	std::string byLevel;
	// Levels count from 1, so 1, 2 and 3 give A, B and C. Both 4, beyond the last clip, and 0 give
	// A.
	for (int level : {1, 2, 3, 4, 0})
		byLevel += AudioBundle::GetClip(clips, BundlePlayTypeID::BasedOnItemLevel, level)->Name();
	EXPECT_EQ(byLevel, "ABCAA");
	EXPECT_THAT(m_errors.All(), IsEmpty());

	// A value outside the enumeration is reported and still gets the first clip, so something can
	// be played. An empty bundle gives nothing.
	EXPECT_EQ(AudioBundle::GetClip(clips, BundlePlayTypeID(7))->Name(), "A");
	EXPECT_THAT(m_errors.All(), ElementsAre(HasSubstr("Unimplemented BundlePlayTypeID")));
	EXPECT_FALSE(AudioBundle::GetClip({}, BundlePlayTypeID::Random));
}

TEST_F(SoundTest, SoundsEndByThemselvesOrWithTheirObject) {
	AddClip("SFX_Unlock", 0.5f, 0.5f);
	Ref<AudioManager> manager = CreateManager();
	Ref<SceneObject> dragon = SceneObject::Create("Dragon");
	dragon->SetPosition({3, 4});

	manager->PlayAt(manager->SFX_Unlock, engine::Vec3(1, 2, 5), 0.5f);
	ASSERT_EQ(Players().size(), 1u);
	// The depth of 5 is dropped: sounds lie in the plane of the board.
	EXPECT_EQ(Players()[0]->Object()->Position(), engine::Vec3(1, 2, 0));
	Run(0.25f);
	// The height of the clip times the volume asked for, times the baseline that the player
	// applies.
	EXPECT_NEAR(Heard(), 0.5f * 0.5f * Component_PlayingAudio::k_MASTER_BASELINE_VOLUME, 0.001f);
	// Makes 0.55 seconds in all, just past the end of a clip of half a second.
	Run(0.3f);
	EXPECT_THAT(Players(), IsEmpty());

	manager->PlayAt(manager->SFX_Unlock, dragon);
	EXPECT_EQ(Players().at(0)->Object()->Position(), engine::Vec3(3, 4, 0));
	int loop = manager->LoopAt(manager->SFX_Unlock, dragon);
	// The numbers go on through sounds that do not repeat: two were played before, so the loops
	// get 2 and 3.
	EXPECT_EQ(loop, 2);
	int loopAtPlace = manager->LoopAt(manager->SFX_Unlock, engine::Vec3(1, 1));
	EXPECT_EQ(loopAtPlace, 3);
	Run(2);
	// After two seconds the single sound is over, and the two loops are left.
	EXPECT_EQ(Players().size(), 2u);
	// Takes the loop that hangs on the dragon with it. The one at a fixed place must go on, and be
	// heard.
	engine::Destroy(dragon);
	Run(FRAME);
	ASSERT_EQ(Players().size(), 1u);
	EXPECT_GT(Heard(), 0.1f);
	// This loop has already gone with the dragon, and -1 is what LoopAt returns while sound is
	// off. Callers may pass both without a check.
	manager->StopLoop(loop);
	manager->StopLoop(loopAtPlace);
	manager->StopLoop(-1);
	Run(2 * FRAME);
	EXPECT_THAT(Players(), IsEmpty());
	Heard();
	EXPECT_EQ(Heard(), 0);

	manager->SoundToggled(false);
	manager->Play(manager->SFX_Unlock);
	EXPECT_EQ(manager->LoopAt(manager->SFX_Unlock, engine::Vec3()), -1);
	EXPECT_THAT(Players(), IsEmpty());
	EXPECT_THAT(m_errors.All(), IsEmpty());
}

// Many cells may come back to life in one frame, and a purse counts in every one.
TEST_F(SoundTest, AlikeSoundsThatBeginTogetherAreHeardOnce) {
	Ref<AudioManager> manager = CreateManager();
	// Twenty calls within a frame add one player. A tenth of a second later the same sound may
	// begin again beside the first, which makes two; another sound is not held back and makes
	// three.
	for (size_t heard : {1, 2}) {
		for (int i = 0; i < 20; i++)
			manager->PlayAt(manager->SFX_ReviveDeadLand, engine::Vec3(float(i), 0));
		EXPECT_EQ(Players().size(), heard);
		Run(0.1f);
	}
	manager->Play(manager->SFX_Unlock);
	EXPECT_EQ(Players().size(), 3u);
}

TEST_F(SoundTest, ButtonsAskWhetherSoundIsWanted) {
	Ref<AudioManager> manager = CreateManager();
	engine::PlayWidgetSound(engine::Instantiate("Button_Green")->Get<engine::Button>()->ClickSound());
	EXPECT_EQ(Players().size(), 1u);
	manager->SoundToggled(false);
	engine::PlayWidgetSound("SFX_ButtonClick1");
	// Still the one from before: no time has passed for it to end, and the second press has added
	// none.
	EXPECT_EQ(Players().size(), 1u);
	EXPECT_THAT(m_errors.All(), IsEmpty());
}

// All other tests get a short sound in the place of each piece.
TEST_F(SoundTest, EachPieceOfMusicIsThereAndRepeatsWithoutAGap) {
	// In seconds. A piece may have quiet passages, but none that fills a whole stretch of this
	// length.
	constexpr size_t LONGEST_REST = 10;
	// Has to be set before the manager is created, or the short sounds would be loaded.
	HearsRealMusic = true;
	CreateManager();
	MusicManager &music = *MusicManager::Instance();
	music.ReadTracks();
	EXPECT_TRUE(music.CurrentMusicSource->loop);
	for (auto [tracks, volumes] :
		 {std::pair(&music.MUSIC_Home, &music.VOLUME_Home), std::pair(&music.MUSIC_Level, &music.VOLUME_Level),
		  std::pair(&music.MUSIC_World, &music.VOLUME_World)}) {
		EXPECT_FALSE(tracks->empty());
		EXPECT_EQ(tracks->size(), volumes->size());
		for (Ref<engine::AudioClip> track : *tracks) {
			ASSERT_TRUE(track);
			SCOPED_TRACE(track->Name());
			EXPECT_GT(track->Length(), 45);
			const engine::AudioClip::Samples &samples = *track->Data();
			ASSERT_EQ(samples.channels, 2);
			const std::vector<int16_t> &values = samples.values;
			// The end rings into the beginning.
			for (size_t channel : {0, 1})
				EXPECT_LT(std::abs(values[channel] - values[values.size() - 2 + channel]), 200);
			const size_t stretch = LONGEST_REST * size_t(samples.rate) * 2;
			// Goes on while a full stretch is left, so it does not read past the end; a shorter
			// rest is not examined. A failure names the second at which its stretch begins.
			for (auto at = values.begin(); values.end() - at >= ptrdiff_t(stretch); at += ptrdiff_t(stretch))
				EXPECT_GT(*std::max_element(at, at + ptrdiff_t(stretch)), 1000)
					<< (at - values.begin()) / 2 / samples.rate;
		}
	}
	EXPECT_THAT(m_errors.All(), IsEmpty());
}

class MusicTest : public SoundTest {
protected:
	MusicTest() {
		AddClip("MUSIC_World_1", 2, 0.2f);
		AddClip("MUSIC_Level_1", 2, 0.4f);
		AddClip("MUSIC_Level_2", 2, 0.8f);
		CreateManager();
		music = MusicManager::Instance();
		music->VOLUME_World = {0.5f};
		music->VOLUME_Level = {0.25f, 0.5f};
		SceneObject::Create("Game")->Add<Game>();
	}
	// The level holds a pointer to m_data, which therefore belongs to the fixture and not to this
	// call. Level and state must be set before StartTrack, which chooses the music by them.
	void GoToLevel(int track) {
		m_data.MusicTrackIndex = track;
		auto level = std::make_shared<Level>();
		level->Data = &m_data;
		Game::Instance->SetLevel(level);
		Game::GameState = GameStateID::InLevel;
		music->StartTrack();
	}
	void GoToMap() {
		Game::Instance->SetLevel(nullptr);
		Game::GameState = GameStateID::WorldMap;
		music->StartTrack();
	}

	Ref<MusicManager> music;

private:
	LevelData m_data;
};

TEST_F(MusicTest, EachPlaceHasItsOwn) {
	GoToMap();
	Run(1.5f);
	// Half of the full 0.1, as half of the three seconds in which the first music grows have
	// passed.
	EXPECT_NEAR(Heard(), 0.05f, 0.002f);
	Run(2);
	EXPECT_NEAR(Heard(), 0.1f, 0.001f);
	// It repeats, and is not begun anew.
	GoToMap();
	Run(5);
	EXPECT_NEAR(Heard(), 0.1f, 0.001f);

	// Silent after a second, for three; then at once as loud as it should be. So it is also after one that was stopped,
	// as on the way out of a friend's camp.
	for (bool isStopped : {false, true}) {
		SCOPED_TRACE(isStopped);
		GoToMap();
		Run(5);
		if (isStopped)
			music->StopTrack();
		GoToLevel(1);
		Run(0.5f);
		// The map's music fades within a second, so half of its 0.1 is left.
		EXPECT_NEAR(Heard(), 0.05f, 0.003f);
		Run(0.6f);
		Heard();
		EXPECT_EQ(Heard(), 0);
		// Now 3.9 seconds after the change and still silent; at 4.1 the level's music is there
		// with its full 0.4.
		Run(2.8f);
		EXPECT_EQ(Heard(), 0);
		Run(0.2f);
		EXPECT_NEAR(Heard(), 0.4f, 0.001f);
	}

	// The next one follows at once, and grows.
	GoToMap();
	Run(0.5f);
	// Halfway through the fade from 0.4. After that second the map's music grows for three: 1.5
	// seconds in it has 0.05, and at 4.5 seconds its full 0.1.
	EXPECT_NEAR(Heard(), 0.2f, 0.01f);
	Run(2);
	EXPECT_NEAR(Heard(), 0.05f, 0.003f);
	Run(2);
	EXPECT_NEAR(Heard(), 0.1f, 0.001f);
	EXPECT_THAT(m_errors.All(), IsEmpty());
}

TEST_F(MusicTest, ItSoftensRestsAndCanBeSwitchedOff) {
	// A level may be lost before its music has begun, or its menu opened and closed.
	MusicManager::AudioPlayer()->FadeOut(1);
	MusicManager::AudioPlayer()->FadeToSoft(1);
	MusicManager::AudioPlayer()->FadeIn(1, false);
	MusicManager::AudioPlayer()->Pause(false);
	Run(1);
	EXPECT_TRUE(MusicManager::Is(AudioStateID::NotStarted));

	// A level that names no track has the first.
	GoToLevel(-1);
	Run(3.5f);
	EXPECT_NEAR(Heard(), 0.1f, 0.001f);
	MusicManager::AudioPlayer()->FadeToSoft(1);
	Run(1.1f);
	// Soft is a quarter of the normal volume.
	EXPECT_NEAR(Heard(), 0.025f, 0.001f);
	MusicManager::AudioPlayer()->FadeIn(1, false);
	Run(1.1f);
	EXPECT_NEAR(Heard(), 0.1f, 0.001f);

	// With or without a fade the music must end up paused and silent, and come back to its full
	// volume.
	for (bool fades : {true, false}) {
		MusicManager::AudioPlayer()->Pause(fades);
		Run(1.1f);
		EXPECT_TRUE(MusicManager::Is(AudioStateID::Paused));
		Heard();
		EXPECT_EQ(Heard(), 0);
		music->TryStartOrContinueTrack();
		Run(1.1f);
		EXPECT_TRUE(MusicManager::Is(AudioStateID::PlayingNormally));
		EXPECT_NEAR(Heard(), 0.1f, 0.001f);
	}

	music->MusicToggled(false);
	Run(0.1f);
	Heard();
	EXPECT_EQ(Heard(), 0);
	// The place changes while music is off. After five seconds the change is over, so switching on
	// gives the full volume at once and no slow beginning.
	GoToMap();
	Run(5);
	EXPECT_EQ(Heard(), 0);
	music->MusicToggled(true);
	Run(0.1f);
	Heard();
	EXPECT_NEAR(Heard(), 0.1f, 0.001f);

	// No music belongs to this state. It is reported, and it is the one error of the whole test.
	Game::GameState = GameStateID::GameLoad;
	music->StartTrack();
	EXPECT_THAT(m_errors.All(), ElementsAre(HasSubstr("from an unhandled scene in MusicManager")));
}

} // namespace
