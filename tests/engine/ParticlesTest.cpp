// Particle systems as effects use them.

#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/particles/ParticleSystem.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Runs a particle system frame by frame without picture or sound and checks how many particles
// live and whether the system counts as alive. Each test sets the system's fields, moves time on
// with Run and then reads the counts. One frame is 1/64 s, which a float holds exactly, so the
// summed time does not drift.
constexpr float FRAME = 1 / 64.0f;

class ParticlesTest : public testing::Test {
protected:
	ParticlesTest() { Engine::Start({.dataFolder = "", .picture = false, .sound = false}); }
	~ParticlesTest() override { Engine::Stop(); }
	// Rounds to whole frames: 0.45 s is 28.8 frames and runs as 29, or 0.453 s.
	static void Run(float seconds) { Engine::Steps(int(std::lround(seconds / FRAME)), FRAME); }

	Ref<SceneObject> m_object = SceneObject::Create("Sparks");
	Ref<ParticleSystem> m_system = m_object->Add<ParticleSystem>();
};

TEST_F(ParticlesTest, AStreamHoldsItsRateUntilItIsStopped) {
	m_system->rate = 40;
	m_system->lifetime = 0.5f;
	EXPECT_TRUE(m_system->IsAlive());
	Run(2);
	// Rate times lifetime: 40 * 0.5 = 20, and 80 * 0.5 = 40 once the factor is 2.
	EXPECT_NEAR(m_system->ParticleCount(), 20, 1);
	m_system->rateFactor = 2;
	Run(1);
	EXPECT_NEAR(m_system->ParticleCount(), 40, 1);

	m_system->Stop();
	EXPECT_TRUE(m_system->IsAlive());
	Run(0.25f);
	EXPECT_GT(m_system->ParticleCount(), 0);
	// 16 and 19 frames make 0.547 s since the stop, longer than the last particle lives.
	Run(0.3f);
	EXPECT_FALSE(m_system->IsAlive());
	m_system->Emit(7);
	EXPECT_EQ(m_system->ParticleCount(), 7);
	EXPECT_TRUE(m_system->IsAlive());
	m_system->Clear();
	EXPECT_FALSE(m_system->IsAlive());
}

TEST_F(ParticlesTest, ABurstEndsAsSoonAsNothingIsLeft) {
	m_system->rate = 0;
	m_system->loop = false;
	m_system->lifetime = 0.25f;
	m_system->delay = 0.5f;
	m_system->bursts = {{0, 10, 10}, {0.5f, 5, 5}};
	Run(0.45f);
	EXPECT_EQ(m_system->ParticleCount(), 0);
	EXPECT_TRUE(m_system->IsAlive());
	// With the delay the bursts come at 0.5 s and 1 s and are gone at 0.75 s and 1.25 s. The
	// checks fall at 0.453, 0.547, 0.844, 1.047 and 1.297 s.
	Run(0.1f);
	EXPECT_EQ(m_system->ParticleCount(), 10);
	Run(0.3f);
	EXPECT_EQ(m_system->ParticleCount(), 0);
	EXPECT_TRUE(m_system->IsAlive());
	Run(0.2f);
	EXPECT_EQ(m_system->ParticleCount(), 5);
	Run(0.25f);
	EXPECT_FALSE(m_system->IsAlive());

	m_object->SetActive(false);
	EXPECT_FALSE(m_system->IsAlive());
	m_object->SetActive(true);
	EXPECT_TRUE(m_system->IsAlive());
}

TEST_F(ParticlesTest, TemplatesFurnishThem) {
	TemplateFile file(R"(template Sparks
	ParticleSystem
		bursts: 0 5-5, 1 3
		lifetime: 0.5, 1
		shape: Ring
		sizes: 0, 1, 0
		colors: #ffffff, #ff000000
		sortingLayer: Flying Objects
		order: 4
)",
					  "sparks.txt");
	std::unique_ptr<Template> sparks = file.Read("Sparks");
	Ref<ParticleSystem> system = Instantiate(sparks.get())->Get<ParticleSystem>();
	EXPECT_EQ(system->lifetime.max, 1);
	EXPECT_EQ(system->bursts.at(0).max, 5);
	EXPECT_EQ(system->bursts.at(1).time, 1);
	EXPECT_EQ(system->shape, ParticleShape::Ring);
	EXPECT_EQ(system->colors.at(1), (Color{1, 0, 0, 0}));
	EXPECT_EQ(system->SortingOrder(), 4);
	EXPECT_NE(system->SortingLayer(), 0);
	// A burst needs a count after its time.
	EXPECT_THROW(TemplateFile("template A\n\tParticleSystem\n\t\tbursts: 5\n", "a").Read("A"), TemplateError);
}

} // namespace
