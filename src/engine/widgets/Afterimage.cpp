#include "engine/widgets/Afterimage.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Snapshot.h"
#include "engine/graphics/text/Glyphs.h"
#include "engine/widgets/PanelOrder.h"

#include <algorithm>

namespace engine {

namespace {

// How much smaller it gets on its way.
constexpr float SHRINKING = 0.04f;
constexpr double SECONDS_FOR_LETTERS = 0.1;

// All pictures that are fading away. They are drawn together, and need no object of their own.
class Afterimages final : public DrawSource {
public:
	struct Image {
		Snapshot snapshot;
		int layer;
		int queue;
		Vec2 middle;
		double start;
		float seconds;
	};

	void Add(Image image) {
		// A window that isn't drawn, such as one in the background, collects none.
		DropFaded();
		m_images.push_back(std::move(image));
		Show();
	}

	void Draw(DrawList &list) override {
		DropFaded();
		double now = Clock::RealNow();
		for (const Image &image : m_images) {
			if (!list.Draws(image.layer))
				continue;
			float done = float(now - image.start) / image.seconds;
			list.Begin({.queue = image.queue});
			image.snapshot.Draw(list, image.middle, 1 - SHRINKING * done, 1 - done);
		}
		if (m_images.empty())
			Hide();
	}

private:
	void DropFaded() {
		double now = Clock::RealNow();
		std::erase_if(m_images, [&](const Image &image) {
			return now >= image.start + double(image.seconds) || now < image.start || !image.snapshot.IsWhole();
		});
	}

	std::vector<Image> m_images;
};

} // namespace

void LeaveAfterimage(Ref<SceneObject> object, float seconds) {
	const Panel *panel = object && object->IsActive() ? PanelOrder::PanelOf(*object) : nullptr;
	if (!panel || seconds <= 0)
		return;
	int layer = panel->Object()->Layer();
	std::vector<Camera *> cameras = Camera::InOrder();
	auto camera = std::find_if(cameras.rbegin(), cameras.rend(), [&](Camera *c) { return c->Draws(layer); });
	if (camera == cameras.rend())
		return;
	DrawList list;
	auto draw = [&] {
		list.Reset((*camera)->layers, (*camera)->View(), (*camera)->PixelsPerUnit());
		int queue = PanelOrder::DrawBelow(*object, list);
		for (Ref<Renderer> renderer : object->GetAllBelow<Renderer>())
			if (renderer->IsActiveAndEnabled())
				renderer->Draw(list);
		return queue;
	};
	int queue = draw();
	// Letters that are still being made would be missing for good.
	if (Glyphs::AreMissing()) {
		Glyphs::Wait(SECONDS_FOR_LETTERS);
		Glyphs::Collect();
		queue = draw();
	}
	if (list.QuadCount() == 0)
		return;
	static Afterimages s_images;
	s_images.Add({Snapshot(list), layer, queue - 1, object->Position().XY(), Clock::RealNow(), seconds});
}

} // namespace engine
