#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

#include <string>
#include <vector>

class Component_Lumo_CampProfilePic;
namespace engine {
class Template;
}

// Marks a place of the world map that is the best level of some friends: a stack of up to three of their pictures,
// which a tap fans out.
class Component_Lumo_FriendNode : public engine::Component {
public:
	void Init(const std::vector<std::string> &urls);
	void OnNodeTapped();
	bool CanFanOut() const { return profilePics.size() > 1; }
	void ExpandPictures() { MovePictures(expandedDistance); }
	void CollapsePictures() { MovePictures(0); }
	engine::Vec3 GetLocalPicturePositionAtIndex(int i) const { return {collapsedDistance * float(i), 0, 0}; }

	static void Describe(engine::Description<Component_Lumo_FriendNode> &d);

	// The first one lies on top.
	std::vector<engine::Ref<Component_Lumo_CampProfilePic>> profilePics;
	// Taps come through a widget, and the map leaves the node alone.
	bool enableLumoInput = false;

private:
	void MovePictures(float extraDistance);
	// The node takes taps as far to the right as its last picture reaches.
	void TakeTapsUpTo(float lastX);

	engine::Ref<engine::Template> framePrefab;
	float collapsedDistance = 8;
	// What each step grows by when the pictures fan out.
	float expandedDistance = 35;
	bool _isExpanded = false;
};
