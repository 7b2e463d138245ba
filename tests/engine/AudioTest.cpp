// Sounds as the game plays them: with no sound card, and into a file that stands for one.

#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/log/LogSink.h"
#include "support/StepUntil.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/un.h>

#include <atomic>
#include <cerrno>
#include <cmath>
#include <string_view>

using namespace engine;

namespace {

// Plays made-up clips through an AudioSource and checks what Audio mixes from them. The fixture
// starts the engine without picture or sound, Run moves the game's time on in fixed frames, and
// Heard or Audio::Render takes the mix as plain numbers. The tests run at least one frame between
// changing a source and listening to it. Two tests open an SDL driver instead, one that writes to
// a file and one whose server never answers. The last ones read clips from files and watch how
// long their samples stay in memory.
constexpr float FRAME = 1 / 64.0f;
constexpr int RATE = 8000;

// The default value is half of full scale: 16384 / 32768 = 0.5, which is what a test hears at full
// volume. The samples are counted over all channels, so one second in stereo holds 16000 values.
Ref<AudioClip> Clip(const char *name, float seconds, int16_t value = 16384, int channels = 1) {
	AudioClip::Samples samples{RATE, channels, {}};
	samples.values.assign(size_t(seconds * RATE) * size_t(channels), value);
	Ref<Resource> clip = Resources::Add("clip", std::make_unique<AudioClip>(name, std::move(samples)));
	return static_cast<AudioClip *>(clip.Get());
}

// What is heard right now: the last of some samples, left and right.
struct Heard {
	float left;
	float right;
	Heard() {
		// Left and right take turns, so 400 values are 200 frames, or 25 ms at this rate, and the
		// last frame lies at 398 and 399.
		std::vector<float> output(400);
		Audio::Render(output.data(), output.size() / 2, RATE);
		left = output[398];
		right = output[399];
	}
};

class AudioTest : public testing::Test {
protected:
	// Members are made before this body runs, so the object and its source exist before
	// Engine::Start is called, and their Refs still exist while Engine::Stop runs.
	AudioTest() { Engine::Start({.dataFolder = "", .picture = false, .sound = false}); }
	~AudioTest() override { Engine::Stop(); }
	// A frame is a power of two, so quarters of a second are whole numbers of frames: 0.25 s gives
	// 16. Rounding matters only for other lengths.
	static void Run(float seconds) { Engine::Steps(int(std::lround(seconds / FRAME)), FRAME); }

	Ref<SceneObject> m_object = SceneObject::Create("Player");
	Ref<AudioSource> m_source = m_object->Add<AudioSource>();
};

TEST_F(AudioTest, ASoundEndsByItselfAndFollowsItsFields) {
	Ref<AudioClip> clip = Clip("Bell", 1);
	EXPECT_FLOAT_EQ(clip->Length(), 1);
	// The second argument is a delay: after 0.25 s nothing is heard yet, and after 0.75 s the clip
	// is 0.25 s in.
	m_source->Play(clip, 0.5f);
	EXPECT_TRUE(m_source->IsPlaying());
	Run(0.25f);
	EXPECT_EQ(Heard().left, 0);
	Run(0.5f);
	EXPECT_NEAR(Heard().left, 0.5f, 0.001);
	EXPECT_NEAR(m_source->Time(), 0.25f, 0.02);

	m_source->volume = 0.5f;
	// Fields take effect while the clip plays. At pitch 2 the next 0.25 s uses up 0.5 s of the
	// clip, from 0.25 to 0.75, and half the volume turns 0.5 into 0.25.
	m_source->pitch = 2;
	Run(0.25f);
	EXPECT_NEAR(Heard().right, 0.25f, 0.001);
	EXPECT_NEAR(m_source->Time(), 0.75f, 0.04);
	m_source->Pause();
	Run(1);
	EXPECT_FALSE(m_source->IsPlaying());
	EXPECT_EQ(Heard().left, 0);
	m_source->UnPause();
	EXPECT_TRUE(m_source->IsPlaying());
	// A pause of one second has used up nothing, so 0.25 s of the clip is left. At pitch 2 that
	// takes 0.125 s, and this run outlasts it.
	Run(0.25f);
	EXPECT_FALSE(m_source->IsPlaying());
	EXPECT_EQ(Audio::PlayingCount(), 0);

	m_source->loop = true;
	m_source->PlayOneShot(clip);
	// The pitch is still 2, so a round takes 0.5 s and the clip starts over many times here; only
	// Stop ends it.
	Run(9.25f);
	EXPECT_TRUE(m_source->IsPlaying());
	m_source->Stop();
	Run(FRAME);
	EXPECT_EQ(Heard().left, 0);
}

// A file stands for the card, which is gone once it is closed behind the game's back.
TEST_F(AudioTest, SoundsReturnToALostCard) {
	// SDL keeps the number 1 for its older way of opening a device, so the first device opened by
	// SDL_OpenAudioDevice is 2.
	constexpr SDL_AudioDeviceID CARD = 2;
	std::string folder = Files::Join(Files::DataFolder(), "lost_card_test"), card = Files::Join(folder, "card");
	Files::Write(card, "");
	SDL_setenv("SDL_DISKAUDIOFILE", card.c_str(), 1);
	SDL_SetHint(SDL_HINT_AUDIODRIVER, "disk");
	auto isHeard = [] { return SDL_GetAudioDeviceStatus(CARD) == SDL_AUDIO_PLAYING; };
	Audio::Open();
	StepUntil(isHeard);

	// SDL tells its log of each try that fails.
	static std::atomic<int> s_failures = 0;
	// SDL logs the text of an error at debug priority, which the usual threshold would drop.
	SDL_LogSetPriority(SDL_LOG_CATEGORY_ERROR, SDL_LOG_PRIORITY_DEBUG);
	SDL_LogSetOutputFunction(
		[](void *, int, SDL_LogPriority, const char *text) {
			// The output function is a plain function pointer, so the lambda can't capture and the
			// counter has to be static. It is atomic because the log may be called from another
			// thread. The folder's name picks out failures to open this card from other messages.
			s_failures += std::string_view(text).find("lost_card_test") != std::string_view::npos;
		},
		nullptr);
	// The folder goes first: with it gone, the driver can't make its file anew, so the tries after
	// the closing must fail until the card is written again.
	Files::Delete(folder);
	SDL_CloseAudioDevice(CARD);
	StepUntil([] { return s_failures == 2; });
	EXPECT_FALSE(isHeard());
	Files::Write(card, "");
	StepUntil(isHeard);
	Audio::Close();
	Files::Delete(folder);
}

TEST_F(AudioTest, NobodyWaitsForASoundServerThatHangs) {
	sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
	// One byte less than the array is copied, so the zeroed last byte still ends the path.
	Files::Join(Files::DataFolder(), "sound").copy(address.sun_path, sizeof address.sun_path - 1);
	int server = socket(AF_UNIX, SOCK_STREAM, 0);
	ASSERT_EQ(bind(server, reinterpret_cast<sockaddr *>(&address), sizeof address), 0);
	ASSERT_EQ(listen(server, 1), 0);
	SDL_setenv("PULSE_SERVER", (std::string("unix:") + address.sun_path).c_str(), 1);
	SDL_SetHint(SDL_HINT_AUDIODRIVER, "pulseaudio");
	Audio::Open();
	// This returns only once the client has connected. Nothing is ever answered, so all that
	// follows runs while the opening of the sound still hangs.
	int guest = accept(server, nullptr, nullptr);
	Run(1);
	Log::ShowInTerminal(Log::Terminal::Errors);
	testing::internal::CaptureStderr();
	// Errors have to reach stderr even while the opening hangs, so whatever is done to keep the
	// sound library quiet mustn't swallow them.
	Log::Error("The terminal still shows errors.");
	EXPECT_NE(testing::internal::GetCapturedStderr(), "");
	Audio::Close();

	// The guest hasn't left, so the game waits no longer than its thread does. The test ends all the same, as the game.
	char question[1024];
	ssize_t received = 0;
	// What the client asked on connecting lies in the socket first and must be read away before
	// its state shows. Without MSG_DONTWAIT the last recv would hang on a client that is still
	// there.
	do
		received = recv(guest, question, sizeof question, MSG_DONTWAIT);
	while (received > 0);
	// A guest who has left gives 0.
	EXPECT_TRUE(received < 0 && errno == EAGAIN) << received;
}

TEST_F(AudioTest, SoundsLieWhereTheirObjectIs) {
	Ref<SceneObject> camera = SceneObject::Create("Camera");
	camera->Add<AudioListener>();
	m_source->placed = 1;
	m_source->nearDistance = 5;
	m_source->farDistance = 25;
	m_source->Play(Clip("Bell", 9));
	struct {
		Vec3 place;
		bool isHeard, isLeft;
	} cases[] = {{{0, 0}, true, false}, {{-15, 0}, true, true}, {{-26, 0}, false, false}};
	// Between the near distance of 5 and the far one of 25 the sound still carries and leans to
	// its side; at 26 it is silent. The clip's 9 s outlast all three places, so silence can't come
	// from its end.
	for (const auto &c : cases) {
		m_object->SetPosition(c.place);
		Run(FRAME);
		Heard heard;
		EXPECT_EQ(heard.left > 0, c.isHeard) << c.place.x;
		EXPECT_EQ(heard.left > heard.right * 1.5f, c.isLeft) << c.place.x;
	}
	// It goes with its object.
	m_object->SetPosition({});
	// The object is back at the place where it was heard, so the silence below comes from its end
	// and not from its distance.
	DestroyNow(m_object);
	Run(FRAME);
	EXPECT_EQ(Heard().left, 0);
}

TEST_F(AudioTest, AHundredSoundsAtOnceAreNotTorn) {
	Ref<AudioClip> clip = Clip("Coin", 2, 20000, 2);
	for (int i = 0; i < 100; i++)
		m_source->PlayOneShot(clip);
	EXPECT_EQ(Audio::PlayingCount(), 100);
	Run(FRAME);
	std::vector<float> output(800);
	Audio::Render(output.data(), 400, RATE);
	// Simply added up, a hundred clips of 20000 / 32768 = 0.61 would reach 61. The mix has to stay
	// within 1 and yet use nearly all of it.
	for (float value : output)
		ASSERT_LE(std::abs(value), 1);
	EXPECT_GT(output.back(), 0.9f);
	// And what follows is as loud as ever, soon.
	m_source->Stop();
	m_source->PlayOneShot(clip, 0.5f);
	// 300 blocks of 400 frames are 15 s of sound, far more than the 2 s clip, so it is started
	// again whenever it has ended. By then the turning down must have worn off: 0.61 * 0.5 =
	// 0.305.
	for (int i = 0; i < 300; i++) {
		Run(FRAME);
		if (!m_source->IsPlaying())
			m_source->PlayOneShot(clip, 0.5f);
		Audio::Render(output.data(), 400, RATE);
	}
	EXPECT_NEAR(output.back(), 0.305f, 0.01);
}

TEST_F(AudioTest, ALoudSoundTurnsTheOthersDownWithoutAClick) {
	AudioClip::Samples swell{RATE, 1, {}};
	// The swell climbs by 4 a sample to 31996, just within int16_t, or 0.976 of full scale. With
	// the drone's 0.5 it would pass 1.
	for (int i = 0; i < RATE; i++)
		swell.values.push_back(int16_t(i * 4));
	m_source->PlayOneShot(Clip("Drone", 2));
	m_source->PlayOneShot(
		static_cast<AudioClip *>(Resources::Add("clip", std::make_unique<AudioClip>("Swell", std::move(swell))).Get()));
	Run(FRAME);
	float last = 0, greatestStep = 0, loudest = 0;
	for (int block = 0; block < 20; block++) {
		std::vector<float> output(800);
		Audio::Render(output.data(), 400, RATE);
		// The increment comes before last is set, so last holds the left sample just compared and
		// is carried into the next block: a jump between blocks counts too. A last of 0 is
		// skipped, so the first sound after silence is no step.
		for (size_t i = 0; i < output.size(); i += 2, last = output[i - 2]) {
			greatestStep = std::max(greatestStep, last ? std::abs(output[i] - last) : 0);
			loudest = std::max(loudest, output[i]);
		}
	}
	EXPECT_GT(loudest, 0.97f);
	EXPECT_LT(greatestStep, 0.005f);
}

// Eight bits, two channels, three frames.
const std::string WAV("RIFF\x2a\0\0\0WAVEfmt \x10\0\0\0\x01\0\x02\0\x40\x1f\0\0\x80\x3e\0\0\x02\0\x08\0data\x06\0\0\0"
					  "\x80\xff\x80\xff\x80\x00",
					  50);

TEST_F(AudioTest, ReadsWaves) {
	AudioClip::Samples samples = AudioClip::ReadWav(WAV);
	ASSERT_EQ(samples.Frames(), 3u);
	EXPECT_EQ(samples.rate, 8000);
	// Eight-bit samples have no sign and rest at 128, so in 16 bits 128 becomes 0, 255 nearly the
	// highest value and 0 nearly the lowest.
	EXPECT_EQ(samples.values[0], 0);
	EXPECT_GT(samples.values[1], 32000);
	EXPECT_LT(samples.values[5], -32000);
	EXPECT_THROW(AudioClip::ReadWav("RIFF and nothing more"), Exception);
}

TEST_F(AudioTest, NamesMayShareAFile) {
	std::string folder = testing::TempDir() + "audio_test";
	Files::Write(folder + "/index.txt", "clips\tclips\tclips/clips.txt\n");
	// Paths in the list count from the list's own folder, so tap.wav is looked for in clips.
	Files::Write(folder + "/clips/clips.txt", "SFX_Tap tap.wav\nSFX_Click tap.wav\nSFX_Lost lost.wav\n");
	Files::Write(folder + "/clips/tap.wav", WAV);
	Resources::Open(folder);
	Ref<AudioClip> tap = Resources::Get<AudioClip>("SFX_Tap");
	// The pointers are compared, not the samples: both names must hold one copy in memory.
	EXPECT_EQ(tap->Data(), Resources::Get<AudioClip>("SFX_Click")->Data());
	EXPECT_EQ(tap->Data()->Frames(), 3u);
	// A sound that is missing is silence, and reported.
	Ref<AudioClip> lost = Resources::Get<AudioClip>("SFX_Lost");
	EXPECT_EQ(lost->Length(), 0);
	m_source->PlayOneShot(lost);
	EXPECT_FALSE(m_source->IsPlaying());
	Files::Delete(folder);
}

// A minute of the same with two channels, which takes twice the bytes in memory.
constexpr uint32_t BYTES_OF_A_MINUTE = 60 * RATE * 2;
std::string LongWave() {
	std::string wave = WAV.substr(0, 44);
	for (int i = 0; i < 4; i++) {
		// Sizes are stored with the lowest byte first. The one at 4 counts all that follows it,
		// the data and 36 bytes of the header; the one at 40 counts the data alone.
		wave[size_t(4 + i)] = char(uint8_t((BYTES_OF_A_MINUTE + 36) >> 8 * i));
		wave[size_t(40 + i)] = char(uint8_t(BYTES_OF_A_MINUTE >> 8 * i));
	}
	return wave + std::string(BYTES_OF_A_MINUTE, '\xc0');
}

TEST_F(AudioTest, WhatIsntHeardMakesRoomAndComesBack) {
	std::string folder = testing::TempDir() + "audio_room_test", names;
	constexpr int CLIPS = 10;
	for (int i = 0; i < CLIPS; i++) {
		names += "Song_" + std::to_string(i) + " " + std::to_string(i) + ".wav\n";
		Files::Write(folder + "/" + std::to_string(i) + ".wav", LongWave());
	}
	Files::Write(folder + "/index.txt", "clips\tclips\tclips.txt\n");
	Files::Write(folder + "/clips.txt", names);
	Resources::Open(folder);
	auto clip = [](int i) { return Resources::Get<AudioClip>("Song_" + std::to_string(i)); };

	// Weak pointers watch the samples without keeping them, so they expire as soon as the engine
	// lets go.
	std::weak_ptr<const AudioClip::Samples> heard = clip(0)->Data(), idle = clip(1)->Data();
	m_source->Play(clip(0));
	std::vector<std::weak_ptr<const AudioClip::Samples>> all;
	for (int i = 0; i < CLIPS; i++)
		all.push_back(clip(i)->Data());
	EXPECT_FALSE(heard.expired());
	EXPECT_TRUE(idle.expired());
	size_t bytes = 0;
	for (const auto &samples : all)
		if (std::shared_ptr<const AudioClip::Samples> there = samples.lock())
			bytes += there->values.size() * sizeof(int16_t);
	EXPECT_GT(bytes, AudioClip::MOST_IDLE_BYTES / 2);
	// Three clips of 1,920,000 bytes each may lie above the limit, since the one that plays can't
	// be dropped.
	EXPECT_LT(bytes, AudioClip::MOST_IDLE_BYTES + 3 * 2 * BYTES_OF_A_MINUTE);

	// The samples of this clip were dropped above; asking for them again has to work while another
	// clip plays.
	clip(1)->Prepare();
	EXPECT_FLOAT_EQ(clip(1)->Length(), 60);
	Run(FRAME);
	EXPECT_GT(Heard().left, 0);
	Files::Delete(folder);
}

} // namespace
