/*
 * Builds a small stack of friends' pictures and spreads or gathers it on a tap. Init creates the
 * pictures in order and layers them, and OnNodeTapped switches between the two layouts through
 * MovePictures. Both paths also resize the tap area, so it covers the pictures wherever they lie.
 */
#include "social/ui/Component_Lumo_FriendNode.h"

#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Colliders.h"
#include "engine/motion/Tweens.h"
#include "engine/widgets/UISprite.h"
#include "social/ui/Component_Lumo_CampProfilePic.h"
#include "ui/sound/AudioManager.h"

using engine::Ref;
using Node = Component_Lumo_FriendNode;

namespace {

// Further addresses are ignored, and no sign shows that there were more.
constexpr int MOST_PICTURES = 3;
constexpr float FAN_SECONDS = 0.3f;

// The frame lies at that depth, and its picture right under it.
void SetDepth(Ref<Component_Lumo_CampProfilePic> picture, int depth) {
	// The prefab may be built from widgets or from world sprites, and each kind has its own way of
	// ordering.
	if (Ref<engine::UISprite> frame = picture->Get<engine::UISprite>()) {
		frame->SetDepth(depth);
		picture->ProfilePicture->SetDepth(depth - 1);
	} else {
		picture->Get<engine::SpriteRenderer>()->SetSortingOrder(depth);
		picture->SpriteRenderer->SetSortingOrder(depth - 1);
	}
}

} // namespace

// Adds to profilePics without clearing it, so call it once for each node.
void Node::Init(const std::vector<std::string> &urls) {
	for (int i = 0; i < std::min(int(urls.size()), MOST_PICTURES); i++) {
		auto picture = engine::Instantiate(framePrefab, Object())->Get<Component_Lumo_CampProfilePic>();
		picture->Object()->SetLocalPosition(GetLocalPicturePositionAtIndex(i));
		picture->Init(urls[size_t(i)]);
		// Each picture needs two depths, one for its frame and one below for the image: 0 and -1,
		// then -2 and -3, then -4 and -5.
		SetDepth(picture, -2 * i);
		profilePics.push_back(picture);
		TakeTapsUpTo(picture->Object()->LocalPosition().x);
	}
}

void Node::OnNodeTapped() {
	if (!CanFanOut())
		return;
	if (_isExpanded)
		CollapsePictures();
	else
		ExpandPictures();
	_isExpanded = !_isExpanded;
	AudioManager::Play(&AudioManager::SFX_Friend_MapToggleGroupExpand);
}

// With the default distances, three pictures lie at 0, 8 and 16 when gathered and at 0, 43 and 86
// when fanned out.
void Node::MovePictures(float extraDistance) {
	for (int i = 0; i < int(profilePics.size()); i++) {
		float x = GetLocalPicturePositionAtIndex(i).x + extraDistance * float(i);
		engine::Tweens::MoveTo(profilePics[size_t(i)]->Object(), {x, 0},
							   {.time = FAN_SECONDS, .ease = engine::EaseType::OutBack});
		// The area takes its final size at once, while the pictures are still moving.
		TakeTapsUpTo(x);
	}
}

// The left edge stays put while the area grows to the right. With a height of 20 and lastX at 16,
// the width is 36 and the offset 8, so it spans -10 to 26.
void Node::TakeTapsUpTo(float lastX) {
	if (Ref<engine::BoxCollider> area = Get<engine::BoxCollider>()) {
		float side = area->Size().y;
		area->SetSize({side + lastX, side});
		area->SetOffset({lastX / 2, 0});
	}
}

void Node::Describe(engine::Description<Node> &d) {
	d.Field("framePrefab", &Node::framePrefab);
	d.Field("enableLumoInput", &Node::enableLumoInput);
	d.Field("collapsedDistance", &Node::collapsedDistance);
	d.Field("expandedDistance", &Node::expandedDistance);
	d.Operation("OnNodeTapped", &Node::OnNodeTapped);
}
REGISTER_COMPONENT(Component_Lumo_FriendNode)
