/*
 * Fits Dear ImGui into the engine's frame. Paint queues a callback on Host, which the first call
 * creates; Host's LateUpdate feeds the input, runs the queue between NewFrame and Render, and Draw
 * then hands the triangles to the engine's batcher. While painters run, Begin and KeepKeys note
 * which part of the screen and whether the keys are taken, and LateUpdate passes both to Input. So
 * Begin and KeepKeys need an existing Host, and their claims last one frame unless they are made
 * again.
 */
#include "devtools/console/DevGui.h"

#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/text/Glyphs.h"
#include "engine/input/Input.h"
#include "engine/input/Overlay.h"

#include <SDL_clipboard.h>
#include <imgui.h>
#include <imgui_internal.h>

using namespace engine;

namespace {

// No other camera draws this layer, and none lies over its own.
constexpr int LAYER = 31;
constexpr int CAMERA_ORDER = 1000;
constexpr float FONT_SIZE = 16;

// Only the keys that edit a text go to ImGui, which is told of each by its place in this list. What the others mean is
// up to each tool.
constexpr std::pair<ImGuiKey, Key> EDITING_KEYS[] = {
	{ImGuiKey_LeftArrow, Key::Left}, {ImGuiKey_RightArrow, Key::Right},
	{ImGuiKey_Home, Key::Home},      {ImGuiKey_End, Key::End},
	{ImGuiKey_Delete, Key::Delete},  {ImGuiKey_Backspace, Key::Backspace},
	{ImGuiKey_A, Key('a')},          {ImGuiKey_C, Key('c')},
	{ImGuiKey_V, Key('v')},          {ImGuiKey_X, Key('x')},
	{ImGuiKey_Z, Key('z')},
};

int s_framesMade = 0;

// ImGui reads the returned pointer but doesn't free it. The static string keeps the bytes alive
// until the next call, after SDL's own copy is freed.
const char *ReadClipboard(void *) {
	static std::string text;
	char *held = SDL_GetClipboardText();
	text = held ? held : "";
	SDL_free(held);
	return text.c_str();
}

// The game's own font, with all of its Chinese characters, for log lines have them.
std::unique_ptr<Texture> MakeLetters(ImFontAtlas &atlas) {
	ImFontConfig config;
	config.OversampleH = 1;
	config.PixelSnapH = true;
	// Without the file the atlas has no font, and ImGui puts in its built-in one when the pixels
	// are asked for.
	if (Files::Exists(Glyphs::FONT))
		atlas.AddFontFromFileTTF(Glyphs::FONT, FONT_SIZE, &config, atlas.GetGlyphRangesChineseFull());
	Picture picture;
	unsigned char *alphas = nullptr;
	atlas.GetTexDataAsAlpha8(&alphas, &picture.width, &picture.height);
	// Each alpha byte is written to all four channels of its pixel: bytes 4 to 7 come from
	// alphas[1].
	picture.pixels.resize(size_t(picture.width * picture.height) * 4);
	for (size_t i = 0; i < picture.pixels.size(); i++)
		picture.pixels[i] = alphas[i / 4];
	// The pixels are copied by now, so ImGui's copy can go.
	atlas.ClearTexData();
	auto letters = std::make_unique<Texture>("Letters of the developers' tools", picture.width, picture.height);
	letters->Update(0, 0, std::move(picture));
	return letters;
}

// Owns ImGui's context, and a camera whose world is the screen in pixels. It outlives scene changes.
class Host final : public Component, public DrawSource {
public:
	static inline Ref<Host> Instance;

	void Awake() override;
	void LateUpdate() override;
	void OnDestroy() override;
	void Draw(DrawList &list) override;

	std::vector<Callback<>> painters;
	// These are counted from the lower left, unlike the places that painters give.
	std::vector<Rect> covered;
	bool keepsKeys = false;

private:
	void FeedInput();
	void MakeFrame();

	Ref<Camera> m_camera;
	std::unique_ptr<Texture> m_letters;
};

void Host::Awake() {
	Object()->KeepOverScenes();
	m_camera = Object()->Add<Camera>();
	m_camera->layers = 1u << LAYER;
	m_camera->order = CAMERA_ORDER;

	ImGui::CreateContext();
	ImGuiIO &io = ImGui::GetIO();
	// Null names keep ImGui from writing its settings and log files.
	io.IniFilename = io.LogFilename = nullptr;
	// This lets one window have more vertices than a 16-bit index can reach. Draw must then add
	// each command's VtxOffset.
	io.BackendFlags |= ImGuiBackendFlags_RendererHasVtxOffset;
	io.GetClipboardTextFn = ReadClipboard;
	io.SetClipboardTextFn = [](void *, const char *text) { SDL_SetClipboardText(text); };
	// ImGui's key numbers are mapped to places in EDITING_KEYS, and FeedInput fills KeysDown by
	// the same places.
	for (size_t i = 0; i < std::size(EDITING_KEYS); i++)
		io.KeyMap[EDITING_KEYS[i].first] = int(i);
	m_letters = MakeLetters(*io.Fonts);

	ImGuiStyle &style = ImGui::GetStyle();
	style.WindowPadding = style.WindowMinSize = {1, 1};
	style.WindowBorderSize = 0;
	style.Colors[ImGuiCol_WindowBg] = {0.08f, 0.1f, 0.18f, 0.94f};
}

// No LateUpdate follows, so the keys and the pointer are given back here.
void Host::OnDestroy() {
	Input::SetOverlay(false, {});
	Hide();
	m_letters.reset();
	ImGui::DestroyContext();
}

void Host::LateUpdate() {
	m_camera->SetEnabled(!painters.empty());
	if (painters.empty()) {
		Hide();
	} else {
		MakeFrame();
		Show();
	}
	// Taking both values out resets them. This also runs in frames without painters, so a tool
	// that stops painting gives the input back.
	Input::SetOverlay(std::exchange(keepsKeys, false), std::exchange(covered, {}));
}

void Host::MakeFrame() {
	Vec2 screen{float(Screen::Width()), float(Screen::Height())};
	// Half the height, with the camera in the middle, makes one unit a pixel and puts the origin
	// at the lower left. On 1920 by 1080 the size is 540 and the position (960, 540).
	m_camera->orthographicSize = screen.y / 2;
	Object()->SetPosition({screen.x / 2, screen.y / 2, 0});
	// FeedInput turns the pointer over with this height, so it has to be set first.
	ImGui::GetIO().DisplaySize = {screen.x, screen.y};

	// It must exist before FeedInput, which would otherwise miss keys that are kept from the game.
	Input::OverlayView view;
	FeedInput();
	ImGui::NewFrame();
	// The queue is emptied before the first painter runs, so a painter that calls Paint asks for
	// the next frame.
	for (const Callback<> &painter : std::exchange(painters, {}))
		if (!Guarded("A developers' tool", painter))
			ImGui::ErrorCheckEndFrameRecover(nullptr);
	ImGui::Render();
	s_framesMade++;
}

void Host::FeedInput() {
	ImGuiIO &io = ImGui::GetIO();
	// ImGui demands a time step above zero.
	io.DeltaTime = std::max(Clock::RealDelta(), 0.0001f);
	const std::vector<Touch> &touches = Input::Touches();
	// The first touch stands in for the mouse, and it alone presses the button. At a height of
	// 1080 a pointer at y 100 is at 980 for ImGui.
	Vec2 pointer = touches.empty() ? Input::MousePosition() : touches.front().position;
	io.MousePos = {pointer.x, io.DisplaySize.y - pointer.y};
	io.MouseDown[0] = !touches.empty() && touches.front().IsDown();
	io.MouseWheel = Input::Wheel();
	io.KeyCtrl = Input::ControlHeld();
	io.KeyShift = Input::ShiftHeld();
	// A key that was pressed in this frame counts even if it is no longer held, so that a quick
	// tap isn't lost.
	for (size_t i = 0; i < std::size(EDITING_KEYS); i++)
		io.KeysDown[i] = Input::KeyHeld(EDITING_KEYS[i].second) || Input::KeyPressed(EDITING_KEYS[i].second);
}

// Each triangle goes as a quad whose last two corners are one.
void Host::Draw(DrawList &list) {
	if (!list.Draws(LAYER))
		return;
	const ImDrawData &data = *ImGui::GetDrawData();
	auto corner = [top = data.DisplaySize.y](const ImDrawVert &vertex) {
		ImVec4 color = ImGui::ColorConvertU32ToFloat4(vertex.col);
		return DrawVertex{
			{vertex.pos.x, top - vertex.pos.y}, {vertex.uv.x, vertex.uv.y}, {color.x, color.y, color.z, color.w}};
	};
	list.Begin({});
	for (int number = 0; number < data.CmdListsCount; number++) {
		const ImDrawList *window = data.CmdLists[number];
		for (const ImDrawCmd &command : window->CmdBuffer) {
			const ImVec4 &clip = command.ClipRect;
			// ImGui clips by left, top, right and bottom. At a height of 1080 the clip (10, 20,
			// 110, 70) becomes x 10, y 1010, width 100 and height 50.
			list.Clip(Rect{clip.x, data.DisplaySize.y - clip.w, clip.z - clip.x, clip.w - clip.y});
			const ImDrawVert *vertices = window->VtxBuffer.Data + command.VtxOffset;
			const ImDrawIdx *indices = window->IdxBuffer.Data + command.IdxOffset;
			for (unsigned i = 0; i < command.ElemCount; i += 3) {
				DrawVertex last = corner(vertices[indices[i + 2]]);
				list.Quad(*m_letters, {corner(vertices[indices[i]]), corner(vertices[indices[i + 1]]), last, last});
			}
		}
	}
}

} // namespace

// A painter that already waits isn't added again, so it runs once however often it is asked for.
void DevGui::Paint(Callback<> painter) {
	if (!Host::Instance)
		Host::Instance = SceneObject::Create("_DevGui")->Add<Host>();
	std::vector<Callback<>> &painters = Host::Instance->painters;
	if (std::ranges::find(painters, painter) == painters.end())
		painters.push_back(std::move(painter));
}

void DevGui::Begin(const char *name, Rect place, int windowFlags) {
	ImGui::SetNextWindowPos({place.x, place.y});
	ImGui::SetNextWindowSize({place.width, place.height});
	ImGui::Begin(name, nullptr,
				 windowFlags | ImGuiWindowFlags_NoTitleBar | ImGuiWindowFlags_NoResize | ImGuiWindowFlags_NoMove |
					 ImGuiWindowFlags_NoFocusOnAppearing);
	// The rectangle is turned over for Input: on a height of 1080, a window at y 100 that is 200
	// high starts at 780.
	if (!(windowFlags & ImGuiWindowFlags_NoMouseInputs))
		Host::Instance->covered.push_back(
			{place.x, float(Screen::Height()) - place.y - place.height, place.width, place.height});
}

void DevGui::KeepKeys() {
	Host::Instance->keepsKeys = true;
}

int DevGui::FramesMade() {
	return s_framesMade;
}
