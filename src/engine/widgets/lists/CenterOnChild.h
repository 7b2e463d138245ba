#pragma once

#include "engine/core/Callback.h"
#include "engine/core/SceneObject.h"

namespace engine {

class ScrollView;

// Brings one of its object's children to the middle of the scroll view above, and after each drag the nearest one. At
// the ends it comes only as near as leaves no gap.
//
// Switched off, it leaves drags alone; a call still centres.
class CenterOnChild : public Component {
public:
	// The scroll view has come to rest on that child.
	Event<Ref<SceneObject>> Centered;

	void CenterOn(Ref<SceneObject> child);
	void CenterOnNearest();

	static void Describe(Description<CenterOnChild> &d);

protected:
	void OnEnable() override;
	void OnDisable() override;

private:
	Vec2 WayTo(const ScrollView &view, const SceneObject &child) const;

	Ref<ScrollView> m_view;
};

} // namespace engine
