#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Color.h"
#include "engine/core/Ref.h"
#include "engine/core/Vector.h"
#include "engine/motion/Easing.h"

#include <string_view>
#include <vector>

namespace engine {

class SceneObject;

// How a tween runs; write down only what differs: `{.name = "Push", .time = 0.3f}`.
struct TweenSettings {
	// Several tweens may bear one name, also on one object.
	std::string_view name = {};
	float time = 1;
	float delay = 0;
	EaseType ease = EaseType::OutQuad;
	LoopType loop = LoopType::None;
	// Goes on while the game's time stands still.
	bool realTime = false;
	// Called at the end; a looping tween calls it after every pass.
	Callback<> onComplete = {};
};

// A running tween: `co_await` waits for its end. One that was stopped, or whose object is gone, is done.
class TweenHandle {
public:
	bool Done() const { return !m_tween; }
	// Leaves the value where it is.
	void Stop();
	// A paused tween keeps its value and tells nobody of it, until it is resumed.
	void Pause();
	void Resume();

private:
	friend struct TweenAccess;
	Ref<Referable> m_tween;
};

// Values that change over time by themselves: an object's place, or whatever a setter takes.
//
// Tweens of an object end with it, and stand still while it is inactive. They act on x and y, and turn about z. The
// first step is in the next frame, before the components' own.
//
// Several on one value add up: an object can be hit while it bobs, and rests exactly where it was when both are over.
// Only a move to a place ends other moves as it begins, but for those that loop, and so for scales and turns. What
// others write meanwhile counts as the new place: a punch settles there, a move by an amount goes on from there; a move
// to a place takes no notice.
namespace Tweens {

// Places are local to the parent, or the world's.
enum class Space { Local, World };

TweenHandle MoveTo(Ref<SceneObject> object, Vec2 place, const TweenSettings &settings = {}, Space space = Space::Local);
TweenHandle MoveBy(Ref<SceneObject> object, Vec2 way, const TweenSettings &settings = {}, Space space = Space::Local);
// Along cubic Bézier curves in the object's parent, from where it stands: two control points and an end for each.
// It may turn so that its x axis points ahead.
TweenHandle MoveAlong(Ref<SceneObject> object, std::vector<Vec2> curves, const TweenSettings &settings = {},
					  bool turn = false);
TweenHandle ScaleTo(Ref<SceneObject> object, Vec2 scale, const TweenSettings &settings = {});
// Multiplies the scale.
TweenHandle ScaleBy(Ref<SceneObject> object, Vec2 factor, const TweenSettings &settings = {});
// The shorter way round to an angle in degrees.
TweenHandle RotateTo(Ref<SceneObject> object, float degrees, const TweenSettings &settings = {});
TweenHandle RotateBy(Ref<SceneObject> object, float degrees, const TweenSettings &settings = {});

// A punch springs out by the amount and swings back; a shake trembles within it and dies away. Both end where they
// began, and their ease has no effect.
TweenHandle PunchPosition(Ref<SceneObject> object, Vec2 amount, const TweenSettings &settings = {},
						  Space space = Space::Local);
TweenHandle PunchScale(Ref<SceneObject> object, Vec2 amount, const TweenSettings &settings = {});
TweenHandle PunchRotation(Ref<SceneObject> object, float degrees, const TweenSettings &settings = {});
TweenHandle ShakePosition(Ref<SceneObject> object, Vec2 amount, const TweenSettings &settings = {},
						  Space space = Space::Local);
TweenHandle ShakeScale(Ref<SceneObject> object, Vec2 amount, const TweenSettings &settings = {});
TweenHandle ShakeRotation(Ref<SceneObject> object, float degrees, const TweenSettings &settings = {});

// Hands the value to the setter at every step, the exact end last. Without an object it runs until it is over.
TweenHandle Value(Ref<SceneObject> object, float from, float to, Callback<float> set,
				  const TweenSettings &settings = {});
TweenHandle Value(Ref<SceneObject> object, Color from, Color to, Callback<Color> set,
				  const TweenSettings &settings = {});

// How many run on the object, its waiting ones included; with a name, only those of that name.
int Count(Ref<SceneObject> object);
int Count(Ref<SceneObject> object, std::string_view name);
// Each kind is called like the function that starts it. "Punch" counts PunchPosition and PunchScale.
int CountKind(Ref<SceneObject> object, std::string_view kindBegin);
// Those whose kind has the text anywhere in its name, in either case: "scale" counts ScaleTo and PunchScale.
int CountKindWith(Ref<SceneObject> object, std::string_view text);
// Counts the tweens of that name on any object; without a name, all that run.
int CountAll(std::string_view name = {});

// Stopping leaves everything where it is.
void Stop(Ref<SceneObject> object);
void Stop(Ref<SceneObject> object, std::string_view name);
void StopKind(Ref<SceneObject> object, std::string_view kindBegin);
void StopAll(std::string_view name = {});

// One frame. Called by the engine.
void Step();

} // namespace Tweens

} // namespace engine
