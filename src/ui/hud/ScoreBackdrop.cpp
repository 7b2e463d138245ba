/*
 * Waits frame by frame until the level, its data and the sprite are there, then sets the sprite's
 * alpha once, according to the kind of area.
 */
#include "ui/hud/ScoreBackdrop.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/UISprite.h"
#include "level/Level.h"

void ScoreBackdrop::Update() {
	engine::Ref<Level> level = Game::Instance ? Game::Instance->CurrentLevel : nullptr;
	engine::Ref<engine::UISprite> sprite = Get<engine::UISprite>();
	if (!level || !level->Data || !level->LoadComplete || !sprite)
		return;
	sprite->SetAlpha(Game::InAnEventArea_Type2_ScorePuzzle() ? eventLevelAlpha : normalAlpha);
	// Stops further updates. Whatever changes the alpha later is therefore not overwritten.
	SetEnabled(false);
}

void ScoreBackdrop::Describe(engine::Description<ScoreBackdrop> &d) {
	d.Field("eventLevelAlpha", &ScoreBackdrop::eventLevelAlpha);
	d.Field("normalAlpha", &ScoreBackdrop::normalAlpha);
}
REGISTER_COMPONENT(ScoreBackdrop)
