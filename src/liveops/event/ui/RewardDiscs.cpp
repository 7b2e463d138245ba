/*
 * Draws the prizes of an event's track and the wheel that a slot adds to one. A disc waits for its
 * prize's template before it makes the picture. A slot keeps a blurred and a sharp face at the
 * same offset and shows one at a time, so the picture doesn't jump when they swap. A spin is one
 * tween of that offset, and it ends in the same ShowResult that sets a face without a spin.
 */
#include "liveops/event/ui/RewardDiscs.h"

#include "board/grid/Placement.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/graphics/Sprite.h"
#include "engine/motion/Tweens.h"
#include "engine/random/Random.h"
#include "engine/widgets/WidgetCanvas.h"
#include "foundation/assets/PrefabDB.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"

#include <algorithm>
#include <cmath>

using engine::Ref;
using Disc = Component_Lumo_LiveEvent_RewardDisc;
using Slot = Component_Lumo_LiveEvent_RewardDisc_Slot;

namespace {

constexpr float WINDOW = 0.5f;
constexpr float DOUBLED_FACE = 0;
constexpr float PLAIN_FACE = 0.5f;
// Has to be a whole number, so that the end keeps the fraction of the face: 5 + 0.5 stops at 5.5,
// which draws like 0.5.
constexpr float TURNS = 5;
// From this share of its way on, a wheel is slow enough to be read.
constexpr float SHARP_FROM = 0.8f;

float FaceOf(int targetNumber) {
	return targetNumber == 0 ? DOUBLED_FACE : PLAIN_FACE;
}

} // namespace

// ---- The disc ----

void Disc::SetRewardIcon(const std::string &prefabName) {
	auto draw = [holder = m_icon, prefabName](Ref<engine::Template> prefab) {
		// Without a template the holder isn't enabled and keeps what it had.
		if (!prefab)
			return;
		if (Ref<DrawnObject> icon =
				DrawnObject::CreateIcon_ForLumo(prefabName, holder, false, true, RenderQueueModifierID::BACK))
			Globals::RemoveShadows(icon);
		holder->SetEnabled(true);
	};
	PrefabDB::GetPrefabAsync<engine::Template>(prefabName, {m_icon, draw});
}

void Disc::Describe(engine::Description<Disc> &d) {
	d.Field("icon", &Disc::m_icon);
	d.Field("tick", &Disc::m_tick);
	d.Field("highlight", &Disc::m_highlight);
	d.Operation("OnClick", &Disc::OnClick);
}
REGISTER_COMPONENT(Component_Lumo_LiveEvent_RewardDisc)

// ---- The face of a wheel ----

void WheelFace::SetOffset(float offset) {
	m_offset = offset;
	MarkChanged();
}

// A sprite of an atlas can't wrap by itself, so the window is drawn in two parts where it crosses the seam.
void WheelFace::Draw(engine::WidgetCanvas &canvas) {
	if (!m_sprite)
		return;
	engine::Rect all = LocalRect(), picture = m_sprite->TextureRect();
	// Both at and from count in heights of the sprite, at within the window and from within the
	// picture. Dividing by WINDOW stretches the visible half over the whole widget. A part without
	// length is skipped.
	auto drawPart = [&](float at, float from, float length) {
		if (length > 0)
			canvas.Quad(*m_sprite->Source(),
						{all.x, all.y + at / WINDOW * all.height, all.width, length / WINDOW * all.height},
						{picture.x, picture.y + from * picture.height, picture.width, length * picture.height},
						Color_().WithAlpha(1));
	};
	// Keeps the fraction only, and floor makes that work below zero too: -0.25 becomes 0.75.
	float from = m_offset - std::floor(m_offset);
	// At 5.75 the window begins at 0.75, so 0.25 is left below the seam and fills the lower half
	// of the widget. The other 0.25 comes from the sprite's lower edge and fills the upper half.
	float belowSeam = std::min(WINDOW, 1 - from);
	drawPart(0, from, belowSeam);
	drawPart(belowSeam, 0, WINDOW - belowSeam);
}

void WheelFace::Describe(engine::Description<WheelFace> &d) {
	d.Base<engine::Widget>();
	d.Field("sprite", &WheelFace::m_sprite);
}
REGISTER_COMPONENT(WheelFace)

// ---- The slot ----

void Slot::Awake() {
	ShowResult(1);
}

void Slot::SetWheel(float offset) {
	m_blurred->SetOffset(offset);
	m_sharp->SetOffset(offset);
}

void Slot::SetBlurred(bool isBlurred) {
	m_blurred->Object()->SetActive(isBlurred);
	m_sharp->Object()->SetActive(!isBlurred);
}

void Slot::ShowResult(int targetNumber) {
	SetWheel(FaceOf(targetNumber));
	SetBlurred(false);
	m_frameGlow->SetActive(targetNumber == 0);
}

void Slot::SpinTheWheel(int targetNumber, engine::Callback<> onComplete, int slotIndex) {
	m_frameGlow->SetActive(false);
	// OutBack runs past 1 before it settles, so the wheel turns a little beyond its face and rolls
	// back.
	auto turn = [this, end = TURNS + FaceOf(targetNumber)](float share) {
		SetWheel(end * share);
		SetBlurred(share < SHARP_FROM);
	};
	// The exact face and its glow are set before the caller hears of the end.
	auto stop = [this, targetNumber, onComplete] {
		ShowResult(targetNumber);
		onComplete();
	};
	// Slot 0 takes 1.2 to 1.3 seconds and slot 2 takes 1.6 to 1.7. The random part is smaller than
	// the step of 0.2, so slots started together stop in their order.
	float seconds = 1.2f + 0.2f * float(slotIndex) + engine::Random::Range(0.0f, 0.1f);
	engine::Tweens::Value(Object(), 0.0f, 1.0f, {Ref(this), turn},
						  {.time = seconds, .ease = engine::EaseType::OutBack, .onComplete = {Ref(this), stop}});
}

void Slot::Describe(engine::Description<Slot> &d) {
	d.Base<Disc>();
	d.Field("frameGlow", &Slot::m_frameGlow);
	d.Field("blurred", &Slot::m_blurred);
	d.Field("sharp", &Slot::m_sharp);
}
REGISTER_COMPONENT(Component_Lumo_LiveEvent_RewardDisc_Slot)
