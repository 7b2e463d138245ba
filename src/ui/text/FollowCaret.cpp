#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Label.h"

#include <algorithm>

// Moves the label of a text field with several lines up and down in its window, so that the caret stays in sight. The
// label's pivot is its top, and its parent stands in the window's middle.
class FollowCaret : public engine::Component {
public:
	static void Describe(engine::Description<FollowCaret> &d) { d.Field("window", &FollowCaret::m_window); }

private:
	void LateUpdate() override {
		engine::Ref<engine::SceneObject> caret = Object()->Find("Caret");
		if (!caret)
			return;
		engine::Ref<engine::Label> label = Get<engine::Label>();
		float window = m_window->Height(), depth = -caret->LocalPosition().y, margin = label->FinalFontSize() * 0.7f;
		m_hidden = std::min(std::max(m_hidden, depth + margin - window), depth - margin);
		m_hidden = std::clamp(m_hidden, 0.0f, std::max(label->Height() - window, 0.0f));
		engine::Vec3 place = Object()->LocalPosition();
		if (float top = window / 2 + m_hidden; place.y != top)
			Object()->SetLocalPosition({place.x, top, place.z});
	}

	engine::Ref<engine::Widget> m_window;
	// How much of the label lies above the window.
	float m_hidden = 0;
};
REGISTER_COMPONENT(FollowCaret)
