/*
 * Changes an object's position, scale and turn about z over time, or hands a changing value to a
 * setter. Starting a tween files it in its object's Driven record; Step then counts its time each
 * frame, begins it once its delay is over, sums up what the tweens of a channel want and writes
 * the result once. A channel's value is made of a base, the lasting amounts and the swings, held
 * apart so that one tween can end without disturbing the rest. Callbacks are gathered in s_toCall
 * and made after the objects are done, while s_over keeps ended tweens alive for them.
 */
#include "engine/motion/Tweens.h"

#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/CurvePath.h"
#include "engine/text/Strings.h"

#include <array>
#include <memory>
#include <set>
#include <string>

namespace engine {

namespace {

// What of an object a tween drives.
enum Channel { POSITION, SCALE, ROTATION, CHANNELS, NO_CHANNEL = CHANNELS };

// How a tween acts on the value.
enum class Manner {
	// Leads it to a place.
	To,
	// Adds to it and stays.
	By,
	// Adds to it, and nothing is left in the end.
	Swing,
	// Only hands a value on.
	Value,
};

// Tweens hold a pointer to one of the constants below, so these have to outlive them. The name is
// what CountKind and StopKind match, and it goes into the text given to Guarded.
struct Kind {
	std::string_view name;
	Channel channel;
	Manner manner;
	bool isShake = false;
};
constexpr Kind MOVE_TO{"MoveTo", POSITION, Manner::To};
constexpr Kind MOVE_BY{"MoveBy", POSITION, Manner::By};
constexpr Kind MOVE_ALONG{"MoveAlong", POSITION, Manner::To};
constexpr Kind SCALE_TO{"ScaleTo", SCALE, Manner::To};
constexpr Kind SCALE_BY{"ScaleBy", SCALE, Manner::By};
constexpr Kind ROTATE_TO{"RotateTo", ROTATION, Manner::To};
constexpr Kind ROTATE_BY{"RotateBy", ROTATION, Manner::By};
constexpr Kind PUNCH_POSITION{"PunchPosition", POSITION, Manner::Swing};
constexpr Kind PUNCH_SCALE{"PunchScale", SCALE, Manner::Swing};
constexpr Kind PUNCH_ROTATION{"PunchRotation", ROTATION, Manner::Swing};
constexpr Kind SHAKE_POSITION{"ShakePosition", POSITION, Manner::Swing, true};
constexpr Kind SHAKE_SCALE{"ShakeScale", SCALE, Manner::Swing, true};
constexpr Kind SHAKE_ROTATION{"ShakeRotation", ROTATION, Manner::Swing, true};
// Without a channel it takes no part in the counting and summing of Driving, which is why it alone
// may run without an object.
constexpr Kind VALUE{"Value", NO_CHANNEL, Manner::Value};

// Names are few and return often, so each is kept once and compared by address.
const std::string *NameOf(std::string_view name) {
	// Nodes of a set keep their address as others are added, and nothing is erased here, so the
	// pointers handed out stay good. A name that is merely asked for is kept too.
	static std::set<std::string, std::less<>> names;
	auto found = names.find(name);
	return &*(found != names.end() ? found : names.emplace(name).first);
}

struct Driven;

// Owned by the list of its object and, once it is over or stopped, by s_over. The move hands on
// the pointer and leaves the tween at its address, so s_toCall can hold plain pointers to it.
struct Tween final : Referable {
	// Stays good while s_driven is reordered, since that list holds pointers to the records and
	// not the records themselves.
	Driven *driven = nullptr;
	const Kind *kind = nullptr;
	const std::string *name = nullptr;
	// Seconds of the current pass; negative while the tween waits.
	float elapsed = 0;
	float time = 0;
	EaseType ease = EaseType::OutQuad;
	LoopType loop = LoopType::None;
	bool realTime = false;
	// For a tween that leads to a place, from and amount stay in world coordinates and are turned
	// into local ones at each step; for one that adds, the amount is made local once, in Begin.
	bool inWorld = false;
	// Set together with the count in Driving; Release takes off only what has begun.
	bool begun = false;
	bool backwards = false;
	bool turns = false;
	// Keeps a call that already waits in s_toCall from being made.
	bool stopped = false;
	bool paused = false;
	// Whether a pass has ended in this step, of which onComplete hears.
	bool passed = false;

	// Where it starts, set by Begin for a tween that leads to a place. Value puts its two numbers
	// into the x of from and amount.
	Vec2 from;
	// The place that it leads to, or the amount that it adds.
	Vec2 amount;
	// What it added in the last step.
	Vec2 given;
	// The points of its way; the way is measured when it begins.
	std::vector<Vec2> curves;
	std::unique_ptr<CurvePath> path;

	// Value sets one of these two; Call tells by that whether it deals with a number or a color.
	Callback<float> setNumber;
	Callback<Color> setColor;
	Color fromColor;
	Color toColor;
	Callback<> onComplete;

	// Empties the handles that point here, so that they answer Done although the tween may live on
	// in s_over for its last call.
	void Forget() { ForgetReferences(); }
};

// What tweens do to one value of an object.
struct Driving {
	// Tweens that have begun on this channel and are not over. At 0 the other fields are stale,
	// and Begin reads the object afresh.
	int count = 0;
	// Where the object would be without those that add to it.
	Vec2 base;
	// What was added to stay, and the value as it was written last.
	Vec2 lasting;
	// Compared with the object's present value in Read: a difference means that somebody else has
	// written it.
	Vec2 written;
};

// An object with its tweens.
struct Driven {
	Ref<SceneObject> object;
	// Kept apart from the object, because a reference whose object is gone can no longer tell its
	// slot, and Remove still needs it.
	uint32_t slot = 0;
	std::vector<std::unique_ptr<Tween>> tweens;
	std::array<Driving, CHANNELS> driving;

	// The rotation without its turn about z, which is the tweens' own.
	Quat otherTurn;
	Quat writtenRotation;
	// The rotation is kept to the bit, so that a swing ends exactly where it began.
	Quat firstRotation;
	// The z angle that belongs to firstRotation, by which Write knows that the turn has come back
	// to it.
	float firstAngle = 0;
};

std::vector<std::unique_ptr<Driven>> s_driven;
// By the object's reference slot: the place in the list above, counted from 1.
std::vector<uint32_t> s_places;
// Tweens that are over but still have a call to make or are in the middle of one.
std::vector<std::unique_ptr<Tween>> s_over;
// Plain pointers, good until the end of Step, as an ended tween is moved to s_over and not
// destroyed.
std::vector<Tween *> s_toCall;
// True through the whole of Step, its callbacks included. Meanwhile StopIf must neither shorten a
// list nor empty s_over.
bool s_stepping = false;

uint32_t SlotOf(const Ref<SceneObject> &object) {
	SceneObject *found = object.Get();
	return found ? found->ReferenceSlot() : 0;
}

Driven *Find(const Ref<SceneObject> &object) {
	uint32_t slot = SlotOf(object);
	if (slot >= s_places.size() || !s_places[slot])
		return nullptr;
	Driven *driven = s_driven[s_places[slot] - 1].get();
	// A slot may have passed to a new object while the record of the old one still waits for Step
	// to remove it, so the object itself is compared as well.
	return driven->object == object ? driven : nullptr;
}

Driven &FindOrAdd(const Ref<SceneObject> &object) {
	if (Driven *found = Find(object))
		return *found;
	uint32_t slot = SlotOf(object);
	// Room for half as many again, so the table seldom grows: slot 100 makes it 214 long. The new
	// entries are 0, which means no record.
	if (slot >= s_places.size())
		s_places.resize(slot + slot / 2 + 64);
	s_driven.push_back(std::make_unique<Driven>());
	s_driven.back()->object = object;
	s_driven.back()->slot = slot;
	// May overwrite the place of a record whose object is gone; Remove takes care not to clear the
	// new entry then.
	s_places[slot] = uint32_t(s_driven.size());
	return *s_driven.back();
}

// The two ways in which values add up: scales multiply, the others add.
Vec2 Add(Channel channel, Vec2 a, Vec2 b) {
	return channel == SCALE ? Vec2{a.x * b.x, a.y * b.y} : a + b;
}
Vec2 TakeOff(Channel channel, Vec2 a, Vec2 b) {
	if (channel != SCALE)
		return a - b;
	// A factor of 0 cannot be divided out again, so the value is left as it is on that axis.
	return {b.x != 0 ? a.x / b.x : a.x, b.y != 0 ? a.y / b.y : a.y};
}
Vec2 Nothing(Channel channel) {
	return channel == SCALE ? Vec2{1, 1} : Vec2();
}
// For scales the share runs from factor 1 and not from 0: a factor of 3 is 2 at half the way.
Vec2 Share(Channel channel, Vec2 amount, float share) {
	return channel == SCALE ? Vec2{1 + (amount.x - 1) * share, 1 + (amount.y - 1) * share} : amount * share;
}

// Takes over what others did to the value since the last step.
void Read(Driven &driven, Channel channel, bool first) {
	Driving &driving = driven.driving[channel];
	SceneObject &object = *driven.object;
	if (channel == ROTATION) {
		// An untouched rotation is left alone, which spares a trip through angles in each step.
		if (!first && object.LocalRotation() == driven.writtenRotation)
			return;
		Vec3 degrees = object.LocalRotation().ToDegrees();
		// The turns about x and y are taken over from whoever wrote the rotation. The base changes
		// only at the first reading, so a tween under way goes on from its own z angle.
		driven.otherTurn = Quat::FromDegrees({degrees.x, degrees.y, 0});
		driven.firstRotation = driven.writtenRotation = object.LocalRotation();
		driven.firstAngle = degrees.z;
		if (first)
			driving.base = driving.written = {degrees.z, 0};
		return;
	}
	Vec2 now = channel == POSITION ? object.LocalPosition().XY() : object.LocalScale().XY();
	// What was written by others already holds the lasting part, so that is taken off to get the
	// new base. With a base of 10 and a lasting 4, a foreign 20 makes the base 16; when the
	// lasting part grows to 5, the object stands at 21. Swings are not taken off, so a punch
	// settles at the 20 that was written.
	if (first)
		driving.base = driving.written = now;
	else if (now != driving.written)
		driving.base = TakeOff(channel, now, driving.lasting);
}

void Write(Driven &driven, Channel channel, Vec2 value) {
	SceneObject &object = *driven.object;
	driven.driving[channel].written = value;
	switch (channel) {
	case POSITION:
		// The z of the object is read back and kept, as tweens act on x and y only.
		object.SetLocalPosition({value.x, value.y, object.LocalPosition().z});
		break;
	case SCALE:
		object.SetLocalScale({value.x, value.y, object.LocalScale().z});
		break;
	default:
		// Whole turns count as the same angle: begun at 30 degrees and now at 390, the object gets
		// its first quaternion back instead of one rebuilt from angles, which could differ in the
		// last bits.
		driven.writtenRotation = std::remainder(value.x - driven.firstAngle, 360.0f) == 0
									 ? driven.firstRotation
									 : driven.otherTurn * Quat::AboutZ(value.x);
		object.SetLocalRotation(driven.writtenRotation);
	}
}

// Takes a tween off the object's books. What it has added stays.
void Release(Driven &driven, Tween &tween) {
	tween.Forget();
	if (!tween.begun || tween.kind->channel == NO_CHANNEL)
		return;
	Channel channel = tween.kind->channel;
	Driving &driving = driven.driving[channel];
	driving.count--;
	// The last share moves from the lasting part into the base. Their sum stays the same, so the
	// object does not jump, and the next step can build the lasting part anew without this tween.
	if (tween.kind->manner == Manner::By) {
		driving.base = Add(channel, driving.base, tween.given);
		driving.lasting = TakeOff(channel, driving.lasting, tween.given);
	} else if (tween.kind->manner == Manner::Swing) {
		// Swings lie on top of the sum by plain addition, for scales too. A tween that leads to a
		// place needs no such step, since it wrote straight into the base.
		driving.base += tween.given;
	}
}

// Stops the tweens of one object that match, those still waiting included. Their onComplete is not
// called.
template <class F>
void StopIf(Driven &driven, F &&matches) {
	for (size_t i = 0; i < driven.tweens.size(); i++) {
		std::unique_ptr<Tween> &tween = driven.tweens[i];
		if (!tween || !matches(*tween))
			continue;
		tween->stopped = true;
		Release(driven, *tween);
		// A step may be on its way through the list; it tidies up.
		s_over.push_back(std::move(tween));
	}
	// Outside of Step nobody walks the list or runs a callback of these tweens, so the empty
	// places and the stopped tweens can go at once.
	if (!s_stepping) {
		std::erase(driven.tweens, nullptr);
		s_over.clear();
	}
}

// The first moment of its motion: from here on the value is driven.
void Begin(Driven &driven, Tween &tween) {
	// Set before anything else, so that neither StepObject nor Release takes the tween for a
	// waiting one.
	tween.begun = true;
	Channel channel = tween.kind->channel;
	if (channel == NO_CHANNEL)
		return;
	SceneObject &object = *driven.object;
	Driving &driving = driven.driving[channel];

	// Nothing can both lead to a place and be led elsewhere. What loops has no end of its own, and goes on around it.
	if (tween.kind->manner != Manner::Swing && driving.count)
		StopIf(driven, [&](const Tween &other) {
			// A new To ends a running To and a By that does not loop; a new By ends a running To
			// but joins other Bys. So a To, which overwrites the base, never runs beside a By that
			// will add its full amount to that base at its end.
			return &other != &tween && other.begun && other.kind->channel == channel &&
				   (other.kind->manner == Manner::To ||
					(other.kind->manner == Manner::By && other.loop == LoopType::None &&
					 tween.kind->manner == Manner::To));
		});
	// The count is looked at after the stopping above. If that left nobody, the present value of
	// the object becomes the base.
	Read(driven, channel, driving.count == 0);
	if (driving.count == 0)
		driving.lasting = Nothing(channel);
	driving.count++;

	// A scale that is stopped before its first step must have given the factor 1; a zero here
	// would make Release multiply the base by 0.
	tween.given = tween.kind->manner == Manner::By ? Nothing(channel) : Vec2();
	if (tween.kind->manner == Manner::To) {
		// Starts from the base and not from the visible value, because lasting amounts and swings
		// are laid on top again when the value is written.
		tween.from = driving.base;
		if (tween.inWorld && object.Parent())
			tween.from = object.Parent()->ToWorld(Vec3(driving.base, object.LocalPosition().z)).XY();
		// Brings the goal within half a turn of the start: from 350 to 10 degrees the remainder of
		// -340 is 20, so the goal becomes 370.
		if (channel == ROTATION)
			tween.amount.x = tween.from.x + std::remainder(tween.amount.x - tween.from.x, 360.0f);
		if (!tween.curves.empty()) {
			// The way needs its starting point, known only now; with it, n curves have 3n + 1
			// points.
			tween.curves.insert(tween.curves.begin(), tween.from);
			tween.path = std::make_unique<CurvePath>(std::move(tween.curves));
		}
	} else if (tween.inWorld && object.Parent()) {
		// The difference of two converted points drops the parent's position and keeps its turn
		// and scale. It is worked out once, so a parent that turns later does not bend the way.
		Vec3 place = object.Position();
		tween.amount = (object.Parent()->ToLocal(place + Vec3(tween.amount)) - object.Parent()->ToLocal(place)).XY();
	}
}

// A punch: out, and back in ever smaller swings.
float PunchAt(float t) {
	// Starts at 0 and swings with a period of 0.3 of the time while it halves with each tenth:
	// about 0.59 of the amount at 0.075, about -0.21 at 0.225.
	return std::exp2(-10 * t) * std::sin(t * 2 * 3.14159265f / 0.3f);
}

// Between -1 and 1. The look of a shake takes nothing from the game's own random numbers.
float Tremble() {
	// The state must not be 0, for the shifts would then give 0 for ever; from any other value
	// they never reach it.
	static uint32_t s_state = 0x9E3779B9;
	s_state ^= s_state << 13;
	s_state ^= s_state >> 17;
	s_state ^= s_state << 5;
	return float(s_state) / float(0x80000000u) - 1;
}

// Moves the tween's time on; answers whether it is over.
bool Count(Tween &tween) {
	// Has to run once a step for a tween that is not paused, as Call and StepObject go by this
	// flag.
	tween.passed = tween.elapsed >= tween.time;
	if (!tween.passed || tween.loop == LoopType::None)
		return tween.passed;
	// A long frame may hold several passes, yet onComplete is called once. With a time of 1 and
	// 2.5 seconds elapsed, 2 passes are taken off and 0.5 is left. A loop without length counts as
	// one pass a step.
	float passes = tween.time > 0 ? std::floor(tween.elapsed / tween.time) : 1;
	tween.elapsed = tween.time > 0 ? tween.elapsed - passes * tween.time : 0;
	// An even number of passes ends in the same direction as before, so only an odd one turns it
	// round.
	if (tween.loop == LoopType::PingPong && std::fmod(passes, 2.0f) == 1)
		tween.backwards = !tween.backwards;
	// A looping tween is never over by itself; it ends when it is stopped or its object goes.
	return false;
}

// Sets the base outright instead of adding to it. At the end the goal itself is taken, since
// adding the full difference to the start could miss it by a rounding error.
void Lead(Driven &driven, Tween &tween, float share, bool over) {
	Vec2 &base = driven.driving[tween.kind->channel].base;
	Vec2 before = base;
	if (tween.path)
		base = tween.path->At(share);
	else
		base = over ? tween.amount : tween.from + (tween.amount - tween.from) * share;
	// Converted back with the parent as it is now, so that the way stays fixed in the world while
	// the parent moves.
	if (tween.inWorld && driven.object->Parent())
		base = driven.object->Parent()->ToLocal({base.x, base.y, driven.object->Position().z}).XY();
	// Without a movement there is no direction, and the object keeps the turn it has. The turn is
	// set directly, so a rotation tween on the same object still writes over it in this step.
	if (tween.turns && base != before)
		driven.object->SetLocalRotation(
			Quat::AboutZ(std::atan2(base.y - before.y, base.x - before.x) * RADIANS_TO_DEGREES));
}

// One tween's share in this step; what swings is added up apart.
void StepTween(Driven &driven, Tween &tween, bool over, Vec2 &swing) {
	// The check of the time keeps a tween without length from dividing by 0.
	float time = over ? 1 : tween.time > 0 ? tween.elapsed / tween.time : 0;
	float share = Eased(tween.ease, time);
	if (tween.backwards)
		share = 1 - share;

	Channel channel = tween.kind->channel;
	switch (tween.kind->manner) {
	case Manner::To:
		Lead(driven, tween, share, over);
		break;
	case Manner::By: {
		Driving &driving = driven.driving[channel];
		tween.given = over ? tween.amount : Share(channel, tween.amount, share);
		// While it runs, its share goes into the sum that is rebuilt in each step; at the end the
		// full amount goes into the base, where it stays.
		Vec2 &sum = over ? driving.base : driving.lasting;
		sum = Add(channel, sum, tween.given);
		break;
	}
	case Manner::Swing:
		// Swings go by the plain time, not by the eased share, and add exactly nothing in their
		// last step.
		if (over)
			tween.given = {};
		else if (tween.kind->isShake)
			tween.given = Vec2{tween.amount.x * Tremble(), tween.amount.y * Tremble()} * (1 - time);
		else
			tween.given = tween.amount * PunchAt(time);
		swing += tween.given;
		break;
	case Manner::Value:
		tween.given.x = share;
	}
}

void StepObject(Driven &driven) {
	// Walked by index and with a check for null, since Begin may stop other tweens in this very
	// list and leaves their places empty.
	for (size_t i = 0; i < driven.tweens.size(); i++) {
		if (Tween *tween = driven.tweens[i].get(); tween && !tween->paused) {
			// What is left of a frame after the delay counts for the motion: a delay of 0.1 and a
			// frame of 0.25 start the tween at 0.15 seconds.
			tween->elapsed += tween->realTime ? Clock::RealDelta() : Clock::Delta();
			if (!tween->begun && tween->elapsed >= 0)
				Begin(driven, *tween);
		}
	}

	// Noted before the tweens run, because the last one may end in this step and its final value
	// must still be written.
	std::array<bool, CHANNELS> moves{};
	// One place more than there are channels, so that a tween without a channel can be handed a
	// sum too, which is not used.
	std::array<Vec2, CHANNELS + 1> swings;
	for (size_t channel = 0; channel < CHANNELS; channel++) {
		if (driven.driving[channel].count) {
			moves[channel] = true;
			// Read needs the lasting part of the last step to find the base, so that part may be
			// cleared only afterwards.
			Read(driven, Channel(channel), false);
			driven.driving[channel].lasting = Nothing(Channel(channel));
		}
	}

	for (std::unique_ptr<Tween> &tween : driven.tweens) {
		if (!tween || !tween->begun)
			continue;
		Channel channel = tween->kind->channel;
		// A paused tween does not count on but is still stepped below: the lasting part starts
		// empty each time, and its share would otherwise vanish.
		bool over = !tween->paused && Count(*tween);
		StepTween(driven, *tween, over, swings[channel]);
		if (!tween->paused && (tween->kind->manner == Manner::Value || (tween->passed && tween->onComplete)))
			s_toCall.push_back(tween.get());
		if (over) {
			if (channel != NO_CHANNEL)
				driven.driving[channel].count--;
			// Handles answer Done before onComplete runs. Release is not used here, as StepTween
			// has already put the full amount into the base.
			tween->Forget();
			s_over.push_back(std::move(tween));
		}
	}

	for (size_t channel = 0; channel < CHANNELS; channel++) {
		const Driving &driving = driven.driving[channel];
		if (moves[channel])
			Write(driven, Channel(channel), Add(Channel(channel), driving.base, driving.lasting) + swings[channel]);
	}
}

// The last object takes the free place.
void Remove(size_t index) {
	// Places count from 1, the list from 0. An entry is changed only if it still means this
	// record, for a newer object may have taken the slot.
	auto move = [](const Driven &driven, size_t from, size_t to) {
		if (s_places[driven.slot] == from)
			s_places[driven.slot] = uint32_t(to);
	};
	move(*s_driven[index], index + 1, 0);
	if (index + 1 < s_driven.size()) {
		move(*s_driven.back(), s_driven.size(), index + 1);
		s_driven[index] = std::move(s_driven.back());
	}
	s_driven.pop_back();
}

// A setter may stop its own tween, so stopped is asked again before onComplete.
void Call(Tween &tween) {
	float share = tween.given.x;
	if (tween.setNumber)
		tween.setNumber(tween.from.x + (tween.amount.x - tween.from.x) * share);
	if (tween.setColor)
		tween.setColor(share == 1 ? tween.toColor : Lerp(tween.fromColor, tween.toColor, share));
	if (tween.passed && !tween.stopped)
		tween.onComplete();
}

// The delay becomes negative elapsed time, and a negative delay counts as none.
std::unique_ptr<Tween> Make(const Kind &kind, const TweenSettings &settings) {
	auto tween = std::make_unique<Tween>();
	tween->kind = &kind;
	tween->name = NameOf(settings.name);
	tween->elapsed = -std::max(settings.delay, 0.0f);
	tween->time = settings.time;
	tween->ease = settings.ease;
	tween->loop = settings.loop;
	tween->realTime = settings.realTime;
	tween->onComplete = settings.onComplete;
	return tween;
}

template <class F>
int CountIf(const Ref<SceneObject> &object, F &&matches) {
	int count = 0;
	if (Driven *driven = Find(object))
		for (const std::unique_ptr<Tween> &tween : driven->tweens)
			count += tween && matches(*tween);
	return count;
}

} // namespace

// The one friend of TweenHandle, through which the functions below fill a handle.
struct TweenAccess {
	static TweenHandle Start(const Ref<SceneObject> &object, std::unique_ptr<Tween> tween) {
		TweenHandle handle;
		// An object that is gone refuses any tween; one that was never given refuses only those
		// that need a channel. The tween is dropped, and the empty handle counts as done.
		if (!object && (object.WasSet() || tween->kind->channel != NO_CHANNEL))
			return handle;
		handle.m_tween = tween.get();
		Driven &driven = FindOrAdd(object);
		tween->driven = &driven;
		driven.tweens.push_back(std::move(tween));
		// Without a delay the start is read right now, and tweens that stand in the way stop at
		// once; the value first moves in the next step.
		if (Tween &added = *driven.tweens.back(); added.elapsed >= 0)
			Begin(driven, added);
		return handle;
	}
	static TweenHandle Start(const Kind &kind, const Ref<SceneObject> &object, Vec2 amount,
							 const TweenSettings &settings, bool inWorld = false) {
		std::unique_ptr<Tween> tween = Make(kind, settings);
		tween->amount = amount;
		tween->inWorld = inWorld;
		return Start(object, std::move(tween));
	}
};

void TweenHandle::Stop() {
	if (Tween *tween = static_cast<Tween *>(m_tween.Get()))
		StopIf(*tween->driven, [&](const Tween &other) { return &other == tween; });
}

void TweenHandle::Pause() {
	if (Tween *tween = static_cast<Tween *>(m_tween.Get()))
		tween->paused = true;
}

void TweenHandle::Resume() {
	if (Tween *tween = static_cast<Tween *>(m_tween.Get()))
		tween->paused = false;
}

namespace Tweens {

TweenHandle MoveTo(Ref<SceneObject> object, Vec2 place, const TweenSettings &settings, Space space) {
	return TweenAccess::Start(MOVE_TO, object, place, settings, space == Space::World);
}
TweenHandle MoveBy(Ref<SceneObject> object, Vec2 way, const TweenSettings &settings, Space space) {
	return TweenAccess::Start(MOVE_BY, object, way, settings, space == Space::World);
}
TweenHandle MoveAlong(Ref<SceneObject> object, std::vector<Vec2> curves, const TweenSettings &settings, bool turn) {
	// Checked here, at the call, because the curves are not used before Begin, which may come many
	// frames later.
	if (curves.empty() || curves.size() % 3 != 0)
		throw Exception("a way along curves needs three points for each of them");
	std::unique_ptr<Tween> tween = Make(MOVE_ALONG, settings);
	tween->curves = std::move(curves);
	tween->turns = turn;
	return TweenAccess::Start(object, std::move(tween));
}
TweenHandle ScaleTo(Ref<SceneObject> object, Vec2 scale, const TweenSettings &settings) {
	return TweenAccess::Start(SCALE_TO, object, scale, settings);
}
TweenHandle ScaleBy(Ref<SceneObject> object, Vec2 factor, const TweenSettings &settings) {
	return TweenAccess::Start(SCALE_BY, object, factor, settings);
}
TweenHandle RotateTo(Ref<SceneObject> object, float degrees, const TweenSettings &settings) {
	return TweenAccess::Start(ROTATE_TO, object, {degrees, 0}, settings);
}
TweenHandle RotateBy(Ref<SceneObject> object, float degrees, const TweenSettings &settings) {
	return TweenAccess::Start(ROTATE_BY, object, {degrees, 0}, settings);
}

TweenHandle PunchPosition(Ref<SceneObject> object, Vec2 amount, const TweenSettings &settings, Space space) {
	return TweenAccess::Start(PUNCH_POSITION, object, amount, settings, space == Space::World);
}
TweenHandle PunchScale(Ref<SceneObject> object, Vec2 amount, const TweenSettings &settings) {
	return TweenAccess::Start(PUNCH_SCALE, object, amount, settings);
}
TweenHandle PunchRotation(Ref<SceneObject> object, float degrees, const TweenSettings &settings) {
	return TweenAccess::Start(PUNCH_ROTATION, object, {degrees, 0}, settings);
}
TweenHandle ShakePosition(Ref<SceneObject> object, Vec2 amount, const TweenSettings &settings, Space space) {
	return TweenAccess::Start(SHAKE_POSITION, object, amount, settings, space == Space::World);
}
TweenHandle ShakeScale(Ref<SceneObject> object, Vec2 amount, const TweenSettings &settings) {
	return TweenAccess::Start(SHAKE_SCALE, object, amount, settings);
}
TweenHandle ShakeRotation(Ref<SceneObject> object, float degrees, const TweenSettings &settings) {
	return TweenAccess::Start(SHAKE_ROTATION, object, {degrees, 0}, settings);
}

TweenHandle Value(Ref<SceneObject> object, float from, float to, Callback<float> set, const TweenSettings &settings) {
	std::unique_ptr<Tween> tween = Make(VALUE, settings);
	tween->from = {from, 0};
	tween->amount = {to, 0};
	tween->setNumber = std::move(set);
	return TweenAccess::Start(object, std::move(tween));
}
TweenHandle Value(Ref<SceneObject> object, Color from, Color to, Callback<Color> set, const TweenSettings &settings) {
	std::unique_ptr<Tween> tween = Make(VALUE, settings);
	tween->fromColor = from;
	tween->toColor = to;
	tween->setColor = std::move(set);
	return TweenAccess::Start(object, std::move(tween));
}

int Count(Ref<SceneObject> object) {
	return CountIf(object, [](const Tween &) { return true; });
}
int Count(Ref<SceneObject> object, std::string_view name) {
	const std::string *kept = NameOf(name);
	return CountIf(object, [kept](const Tween &tween) { return tween.name == kept; });
}
int CountKind(Ref<SceneObject> object, std::string_view kindBegin) {
	return CountIf(object, [&](const Tween &tween) { return tween.kind->name.starts_with(kindBegin); });
}
int CountKindWith(Ref<SceneObject> object, std::string_view text) {
	std::string lower = ToLower(text);
	return CountIf(object, [&](const Tween &tween) { return Contains(ToLower(tween.kind->name), lower); });
}
// An empty name means all tweens here and in StopAll, while Count and Stop for one object compare
// it like any other name.
int CountAll(std::string_view name) {
	const std::string *kept = NameOf(name);
	int count = 0;
	for (const std::unique_ptr<Driven> &driven : s_driven)
		for (const std::unique_ptr<Tween> &tween : driven->tweens)
			count += tween && (name.empty() || tween->name == kept);
	return count;
}

void Stop(Ref<SceneObject> object) {
	if (Driven *driven = Find(object))
		StopIf(*driven, [](const Tween &) { return true; });
}
void Stop(Ref<SceneObject> object, std::string_view name) {
	const std::string *kept = NameOf(name);
	if (Driven *driven = Find(object))
		StopIf(*driven, [kept](const Tween &tween) { return tween.name == kept; });
}
void StopKind(Ref<SceneObject> object, std::string_view kindBegin) {
	if (Driven *driven = Find(object))
		StopIf(*driven, [&](const Tween &tween) { return tween.kind->name.starts_with(kindBegin); });
}
void StopAll(std::string_view name) {
	const std::string *kept = NameOf(name);
	// Records left without tweens stay in the list until the next Step removes them.
	for (size_t i = 0; i < s_driven.size(); i++)
		StopIf(*s_driven[i], [&](const Tween &tween) { return name.empty() || tween.name == kept; });
}

void Step() {
	s_stepping = true;
	for (size_t i = 0; i < s_driven.size();) {
		Driven &driven = *s_driven[i];
		// An object that existed and is gone is told from one that was never set, whose value
		// tweens go on. Tweens of a gone object are dropped without onComplete.
		bool gone = driven.object.WasSet() && !driven.object;
		if (!gone && (!driven.object || driven.object->IsActive()))
			StepObject(driven);
		std::erase(driven.tweens, nullptr);
		// After a removal another record may stand at this index, so it is looked at again before
		// the index moves on.
		if (gone || driven.tweens.empty())
			Remove(i);
		else
			i++;
	}
	// The game's own code comes last: it may start and stop tweens, also those that wait here.
	for (size_t i = 0; i < s_toCall.size(); i++)
		if (Tween &tween = *s_toCall[i]; !tween.stopped)
			Guarded("tween " + std::string(tween.kind->name) + " " + *tween.name, [&] { Call(tween); });
	// The pointers go first, then the tweens they point to; only after that may StopIf clean up
	// for itself again.
	s_toCall.clear();
	s_over.clear();
	s_stepping = false;
}

} // namespace Tweens

} // namespace engine
