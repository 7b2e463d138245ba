#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"

#include <algorithm>

// Keeps the sprite behind a level so large that it fills the view of the camera that it hangs below, whatever the zoom,
// the window and the sprite.
class Backdrop : public engine::Component {
public:
	// A template has nothing to set in it.
	static void Describe(engine::Description<Backdrop> &d) {}

private:
	void Awake() override {
		m_camera = Object()->GetAbove<engine::Camera>();
		m_picture = Get<engine::SpriteRenderer>();
	}
	void LateUpdate() override;

	engine::Ref<engine::Camera> m_camera;
	engine::Ref<engine::SpriteRenderer> m_picture;
};

void Backdrop::LateUpdate() {
	if (!m_picture->sprite)
		return;
	// The camera may still zoom in this frame, and the sprite's soft edge stays out of sight.
	constexpr float MARGIN = 1.15f;
	engine::Rect picture = m_picture->sprite->LocalRect();
	float height = 2 * m_camera->orthographicSize * MARGIN;
	float width = height * float(engine::Screen::Width()) / float(engine::Screen::Height());
	float scale = std::max(height / picture.height, width / picture.width);
	Object()->SetLocalScale({scale, scale, 1});
	engine::Vec2 middle = {picture.x + picture.width / 2, picture.y + picture.height / 2};
	Object()->SetLocalPosition(engine::Vec3(middle * -scale, Object()->LocalPosition().z));
}

REGISTER_COMPONENT(Backdrop)
