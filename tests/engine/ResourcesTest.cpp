// Resources that are read beside the main thread.

#include "engine/audio/AudioClip.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "engine/graphics/Sprite.h"
#include "engine/log/CrashReporter.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

using namespace engine;

namespace {

// A shelf that hands nothing out before it is opened.
class Shelf : public FileSource {
public:
	bool Read(std::string_view file, std::string &bytes) const override {
		// The index is answered even while the shelf is closed, since the fixture reads it on the
		// main thread before any test can open the shelf.
		if (file == "index.txt") {
			bytes = "text\tLetter\tletter.txt\ntext\tLost\tlost.txt\n";
			return true;
		}
		// Counted before the wait, so a read that is still held back shows up too. Reads come from
		// other threads, hence the atomics.
		m_reads++;
		// Returns at once when the shelf is already open.
		m_isOpen.wait(false);
		bytes = "Dear dragon";
		// Any other name fails, as lost.txt does, although the index lists it.
		return file == "letter.txt";
	}
	void Open() {
		// The value must change before the call to wake, or a waiter would look, find it still
		// closed and sleep on.
		m_isOpen = true;
		m_isOpen.notify_all();
	}
	int Reads() const { return m_reads; }

private:
	std::atomic<bool> m_isOpen = false;
	mutable std::atomic<int> m_reads = 0;
};

class Reader : public Component {
public:
	std::string text;

	Routine ReadLetter() {
		auto letter = Resources::Load<TextResource>("Letter");
		co_await letter;
		text = letter.Get()->text;
	}
};

class ResourcesTest : public testing::Test {
protected:
	ResourcesTest() {
		Engine::Start({.picture = false, .sound = false});
		auto list = std::make_shared<ResourceList>();
		list->Read(shelf);
		Resources::Attach(list);
	}
	~ResourcesTest() override {
		// A read may still be waiting on the shelf, above all after a failed check, so it is let
		// go before the engine stops.
		shelf->Open();
		Engine::Stop();
	}

	// Frames that last until it holds, though never for ever.
	template <class F>
	static bool RunUntil(F &&holds) {
		// 10,000 frames with a sleep of 1 ms each give the reading thread at least ten seconds.
		for (int i = 0; i < 10'000 && !holds(); i++) {
			Engine::Step(0.01f);
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		}
		// Asked once more, so that what the last frame brought still counts.
		return holds();
	}

	std::shared_ptr<Shelf> shelf = std::make_shared<Shelf>();
};

TEST_F(ResourcesTest, RoutinesWaitForOneThatIsReadOnce) {
	Ref<Reader> first = SceneObject::Create("first")->Add<Reader>();
	Ref<Reader> second = SceneObject::Create("second")->Add<Reader>();
	Ref<Reader> leaving = SceneObject::Create("leaving")->Add<Reader>();
	for (Ref<Reader> reader : {first, second, leaving})
		reader->StartRoutine(reader->ReadLetter());
	// The shelf is closed, yet the frames go on: waiting routines do not hold up the main thread.
	Engine::Steps(5);
	EXPECT_EQ(first->text, "");
	// Leaves while its routine still waits. That routine has to end with it, which the count of 0
	// at the end shows.
	DestroyNow(leaving->Object());
	shelf->Open();
	EXPECT_TRUE(RunUntil([&] { return !first->text.empty() && !second->text.empty(); }));
	EXPECT_EQ(second->text, "Dear dragon");
	EXPECT_EQ(shelf->Reads(), 1);
	EXPECT_EQ(Routines::Count(), 0u);
}

TEST_F(ResourcesTest, WhoCannotWaitTakesOverWhatIsBeingRead) {
	auto letter = Resources::Load<TextResource>("Letter");
	EXPECT_FALSE(letter.Done());
	// Get may block the main thread until the read is through, so another thread has to open the
	// shelf.
	std::thread opener([&] { shelf->Open(); });
	EXPECT_EQ(Resources::Get<TextResource>("Letter")->text, "Dear dragon");
	opener.join();
	EXPECT_TRUE(letter.Done());
	EXPECT_EQ(letter.Get(), Resources::Get<TextResource>("Letter"));
	EXPECT_EQ(shelf->Reads(), 1);
}

TEST_F(ResourcesTest, WhatIsMissingKeepsNobodyWaiting) {
	auto nobody = Resources::Load<TextResource>("Nobody");
	// A name that no index lists is done at once, with nothing in it.
	EXPECT_TRUE(nobody.Done());
	EXPECT_FALSE(nobody.Get());

	size_t reports = CrashReporter::Records().size();
	shelf->Open();
	auto lost = Resources::Load<TextResource>("Lost");
	EXPECT_TRUE(RunUntil([&] { return lost.Done(); }));
	// Asks twice on purpose: the failure is to be reported once and not at each Get.
	EXPECT_FALSE(lost.Get() || lost.Get());
	EXPECT_EQ(CrashReporter::Records().size(), reports + 1);
}

TEST_F(ResourcesTest, PicturesAndSoundsAreDoneWhenTheyCanBeSeenAndHeard) {
	std::string folder = testing::TempDir() + "resources_test";
	Files::Write(folder + "/index.txt", "sprites\tThings\tThings.atlas\nclips\tclips\tclips.txt\n");
	Files::Write(folder + "/Things.atlas", "page Things.png 2 1\nsprite Apple 0 0 1 1 0 0 1\n");
	// Two white pixels of four bytes each.
	Files::Write(folder + "/Things.png", Picture{2, 1, std::vector<uint8_t>(8, 255)}.ToPng());
	Files::Write(folder + "/clips.txt", "SFX_Tap tap.wav\n");
	Resources::Open(folder);
	// Both are there at once, without what takes long.
	Ref<Sprite> apple = Resources::Get<Sprite>("Apple");
	Ref<AudioClip> tap = Resources::Get<AudioClip>("SFX_Tap");
	// No frame has run since the folder was opened, so the long part of neither can be finished.
	EXPECT_FALSE(apple->IsReady() || tap->IsReady());
	auto picture = Resources::Load<Sprite>("Apple");
	auto sound = Resources::Load<AudioClip>("SFX_Tap");
	EXPECT_TRUE(RunUntil([&] { return picture.Done() && sound.Done(); }));
	// Loading completes the very object that Get handed out before, so references taken early stay
	// good.
	EXPECT_EQ(picture.Get(), apple);
	// Its file is missing, which is silence.
	EXPECT_EQ(sound.Get()->Length(), 0);
	Files::Delete(folder);
}

} // namespace
