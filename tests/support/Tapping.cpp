/*
 * Clears, fills and taps the board of a running journey. Fixed spans of Journey::Run let things
 * load, come to rest or the camera arrive before the next step counts on it.
 */
#include "support/Tapping.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/text/TextMesh.h"
#include "support/Journey.h"
#include "ui/text/FloatingText.h"
#include "world/camera/CameraManager.h"

using engine::Ref;

void ClearBoard() {
	// What has just been loaded is listed only after its first frame.
	Journey::Run(0.1f);
	for (Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (thing->RequiresCellPlacement())
			thing->DestroyDrawnObject();
	Journey::Run(0.1f);
}

Ref<DrawnObject> PutAtRest(const std::string &kind) {
	Ref<DrawnObject> thing = Journey::Put(kind);
	Journey::Run(1);
	return thing;
}

void TapThing(Ref<DrawnObject> thing) {
	// A late tap on what is still selected would only let go of it.
	if (thing->Selected())
		thing->Deselect();
	CameraManager::Instance->CenterOn(thing);
	// The pixel is worked out only after this wait, since the camera's move changes where the
	// thing is on the screen. The pause also parts this tap from an earlier one.
	Journey::Run(0.7f);
	TapAt(CameraManager::Camera()->WorldToScreen(thing->DrawnCenter()).XY());
}

std::vector<Ref<DrawnObject>> ThingsOf(const std::string &kind) {
	std::vector<Ref<DrawnObject>> things = DrawnObject::GetAllDrawnObjects();
	// Unlike Living in Owned.h, this keeps things on dead land.
	std::erase_if(things,
				  [&](Ref<DrawnObject> thing) { return thing->Definition->PrefabName != kind || thing->IsDying(); });
	return things;
}

std::vector<std::string> RisingWords() {
	std::vector<std::string> words;
	for (Ref<FloatingText> text : engine::Scenes::FindAll<FloatingText>())
		words.push_back(text->Object()->GetBelow<engine::TextMesh>()->Text());
	return words;
}
