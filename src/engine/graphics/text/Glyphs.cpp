#include "engine/graphics/text/Glyphs.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Texture.h"
#include "engine/log/Log.h"
#include "engine/text/Utf.h"

#include <SDL_ttf.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <mutex>
#include <optional>
#include <set>
#include <thread>
#include <unordered_map>
#include <utility>

namespace engine::Glyphs {

namespace {

constexpr int PAGE_SIZE = 1024;
constexpr size_t MOST_PAGES = 16;
constexpr int SMALLEST = 8;
constexpr int LARGEST = 128;

// All sizes read the one file, which stays in memory for as long as the program runs. None when it can't be read.
SDL_RWops *FontFile() {
	static size_t size = 0;
	static const void *const bytes = SDL_LoadFile(FONT, &size);
	return bytes ? SDL_RWFromConstMem(bytes, int(size)) : nullptr;
}

struct Font {
	explicit Font(int size) {
		// Only one font can be opened at a time.
		static std::mutex opening;
		std::lock_guard lock(opening);
		static const bool started = TTF_Init() == 0;
		SDL_RWops *file = started ? FontFile() : nullptr;
		font = file ? TTF_OpenFontRW(file, true, size) : nullptr;
		if (!font) {
			Log::Error(std::string("The font can't be opened: ") + TTF_GetError());
			return;
		}
		TTF_SetFontHinting(font, TTF_HINTING_NONE);
	}
	Font(const Font &) = delete;
	Font &operator=(const Font &) = delete;
	TTF_Font *font;
};

struct Order {
	char32_t character;
	int16_t size;
	int16_t outline;
	friend auto operator<=>(const Order &, const Order &) = default;
};

struct Made {
	Order order;
	Picture picture;
	// How far the picture's upper left lies from the pen, in pixels.
	int left = 0;
	int top = 0;
};

Made Make(const Order &order, TTF_Font *font) {
	Made made{order, {}, 0, 0};
	if (!font)
		return made;
	// An open font takes a third of a megabyte, so one makes the letters of all sizes.
	TTF_SetFontSize(font, order.size);
	TTF_SetFontOutline(font, order.outline);
	SDL_Surface *surface = TTF_RenderGlyph32_Blended(font, order.character, {255, 255, 255, 255});
	if (!surface)
		return made;
	auto alpha = [&](int x, int y) {
		return static_cast<const uint8_t *>(surface->pixels)[y * surface->pitch + x * 4 + 3];
	};
	int left = surface->w, right = -1, top = surface->h, bottom = -1;
	for (int y = 0; y < surface->h; y++)
		for (int x = 0; x < surface->w; x++)
			if (alpha(x, y)) {
				left = std::min(left, x);
				right = std::max(right, x);
				top = std::min(top, y);
				bottom = y;
			}
	if (right >= 0) {
		int minX, maxX, minY, maxY, advance;
		TTF_GlyphMetrics32(font, order.character, &minX, &maxX, &minY, &maxY, &advance);
		int ascent = TTF_FontAscent(font);
		int pen = std::max(0, -minX) + order.outline;
		int baseline = ascent + std::max(0, maxY - ascent) - order.outline;
		// An empty border keeps neighbours on the page apart.
		made.left = left - 1 - pen;
		made.top = baseline - top + 1;
		Picture &picture = made.picture;
		picture.width = right - left + 3;
		picture.height = bottom - top + 3;
		picture.pixels.resize(size_t(picture.width) * picture.height * 4);
		for (int y = top; y <= bottom; y++)
			for (int x = left; x <= right; x++)
				std::memset(&picture.pixels[(size_t(y - top + 1) * picture.width + (x - left + 1)) * 4], alpha(x, y),
							4);
	}
	SDL_FreeSurface(surface);
	return made;
}

// Makes letters in a thread of its own, those that are on the screen before those that may come.
class Worker {
public:
	Worker() : m_thread([this] { Run(); }) {}
	~Worker() {
		{
			std::lock_guard lock(m_mutex);
			m_ended = true;
		}
		m_ordered.notify_all();
		m_thread.join();
	}

	// Takes many orders at once, for waking a thread costs more than a letter.
	void Ask(std::vector<Order> &urgent, std::vector<Order> &later) {
		if (urgent.empty() && later.empty())
			return;
		{
			std::lock_guard lock(m_mutex);
			m_urgent.insert(m_urgent.end(), urgent.begin(), urgent.end());
			m_later.insert(m_later.end(), later.begin(), later.end());
			m_waiting.insert(later.begin(), later.end());
			// What becomes urgent needn't be made again later.
			for (const Order &order : urgent)
				m_waiting.erase(order);
		}
		m_ordered.notify_one();
		urgent.clear();
		later.clear();
	}

	std::vector<Made> Take() {
		std::lock_guard lock(m_mutex);
		return std::exchange(m_made, {});
	}

	// Waits until nothing urgent is left, or the time is over.
	void Wait(double seconds) {
		std::unique_lock lock(m_mutex);
		m_finished.wait_for(lock, std::chrono::duration<double>(seconds), [&] { return m_urgent.empty() && !m_busy; });
	}

private:
	void Run() {
		std::optional<Font> font;
		std::unique_lock lock(m_mutex);
		while (true) {
			m_ordered.wait(lock, [&] { return m_ended || !m_urgent.empty() || !m_later.empty(); });
			if (m_ended)
				break;
			m_busy = !m_urgent.empty();
			std::deque<Order> &orders = m_busy ? m_urgent : m_later;
			Order order = orders.front();
			orders.pop_front();
			if (!m_busy && !m_waiting.erase(order))
				continue;
			lock.unlock();
			if (!font)
				font.emplace(order.size);
			Made made = Make(order, font->font);
			lock.lock();
			m_made.push_back(std::move(made));
			m_busy = false;
			if (m_urgent.empty())
				m_finished.notify_all();
		}
		if (font && font->font)
			TTF_CloseFont(font->font);
	}

	std::mutex m_mutex;
	std::condition_variable m_ordered;
	std::condition_variable m_finished;
	std::deque<Order> m_urgent;
	std::deque<Order> m_later;
	std::set<Order> m_waiting;
	std::vector<Made> m_made;
	// Whether the worker makes an urgent letter just now.
	bool m_busy = false;
	bool m_ended = false;
	std::thread m_thread;
};

struct Page {
	std::unique_ptr<Texture> texture;
	int x = 0;
	int y = 0;
	int rowHeight = 0;
};

struct Kept {
	Order order;
	bool isReady;
	bool isUrgent;
	Glyph glyph;
};

struct State {
	Worker worker;
	std::vector<Page> pages;
	// All sizes of a character, by its code.
	std::unordered_map<char32_t, std::vector<Kept>> glyphs;
	// Orders that the worker doesn't have yet.
	std::vector<Order> urgent;
	std::vector<Order> later;
	bool missing = false;
};

std::unique_ptr<State> s_state;

State &Current() {
	if (!s_state)
		s_state = std::make_unique<State>();
	return *s_state;
}

// Rows from the top; a page that is full is followed by the next one.
Glyph Place(State &state, const Made &made) {
	const Picture &picture = made.picture;
	if (!picture.width)
		return {};
	Page *page = state.pages.empty() ? nullptr : &state.pages.back();
	if (page && page->x + picture.width > PAGE_SIZE) {
		page->x = 0;
		page->y += page->rowHeight;
		page->rowHeight = 0;
	}
	if (!page || page->y + picture.height > PAGE_SIZE) {
		page = &state.pages.emplace_back();
		page->texture = std::make_unique<Texture>("Letters", PAGE_SIZE, PAGE_SIZE);
	}
	Glyph glyph;
	glyph.texture = page->texture.get();
	float pixel = 1.0f / PAGE_SIZE, unit = 1.0f / float(made.order.size);
	float width = float(picture.width), height = float(picture.height);
	glyph.part = {float(page->x) * pixel, (float(page->y) + height) * pixel, width * pixel, -height * pixel};
	glyph.place = {float(made.left) * unit, (float(made.top) - height) * unit, width * unit, height * unit};
	page->texture->Update(page->x, page->y, picture);
	page->x += picture.width;
	page->rowHeight = std::max(page->rowHeight, picture.height);
	return glyph;
}

Kept &Ask(State &state, std::vector<Kept> &sizes, const Order &order, bool isUrgent) {
	auto kept = std::find_if(sizes.begin(), sizes.end(), [&](const Kept &k) { return k.order == order; });
	if (kept == sizes.end()) {
		(isUrgent ? state.urgent : state.later).push_back(order);
		return sizes.emplace_back(Kept{order, false, isUrgent, {}});
	}
	if (isUrgent && !kept->isUrgent && !kept->isReady) {
		state.urgent.push_back(order);
		kept->isUrgent = true;
	}
	return *kept;
}

} // namespace

float Advance(char32_t character) {
	// Chinese characters fill a square.
	if (character >= 0x3400 && character < 0xA000)
		return 1;
	constexpr int SIZE = 1000;
	static const Font font(SIZE);
	static std::unordered_map<char32_t, float> known;
	auto [advance, isNew] = known.try_emplace(character, 0.5f);
	int minX, maxX, minY, maxY, pixels;
	if (isNew && font.font && TTF_GlyphMetrics32(font.font, character, &minX, &maxX, &minY, &maxY, &pixels) == 0)
		advance->second = float(pixels) / SIZE;
	return advance->second;
}

Glyph Find(char32_t character, int pixelSize, int outline) {
	if (character == ' ' || character == 0x3000)
		return {};
	State &state = Current();
	std::vector<Kept> &sizes = state.glyphs[character];
	Order order{character, int16_t(pixelSize), int16_t(outline)};
	const Kept &kept = Ask(state, sizes, order, true);
	if (kept.isReady)
		return kept.glyph;
	state.missing = true;
	// The nearest other size will do for a moment.
	const Kept *nearest = nullptr;
	for (const Kept &other : sizes)
		if (other.isReady && (other.order.outline != 0) == (outline != 0) &&
			(!nearest || std::abs(other.order.size - pixelSize) < std::abs(nearest->order.size - pixelSize)))
			nearest = &other;
	return nearest ? nearest->glyph : Glyph();
}

void Prepare(std::string_view text, int pixelSize, int outline, bool atOnce) {
	State &state = Current();
	for (size_t at = 0; at < text.size();) {
		char32_t character = NextCharacter(text, at);
		if (character > ' ' && character != 0x3000)
			Ask(state, state.glyphs[character], {character, int16_t(pixelSize), int16_t(outline)}, atOnce);
	}
	state.worker.Ask(state.urgent, state.later);
}

int KeptSize(float pixels) {
	int size = int(std::lround(std::clamp(pixels, float(SMALLEST), float(LARGEST))));
	// Large letters may stretch a little.
	return size <= 40 ? size : (size + 2) / 4 * 4;
}

void Collect() {
	State &state = Current();
	state.missing = false;
	// Rather than search for what is seldom used, all begins anew.
	if (state.pages.size() > MOST_PAGES) {
		Close();
		return;
	}
	for (const Made &made : state.worker.Take())
		for (Kept &kept : state.glyphs[made.order.character])
			if (kept.order == made.order && !kept.isReady) {
				kept.glyph = Place(state, made);
				kept.isReady = true;
			}
}

bool AreMissing() {
	return s_state && s_state->missing;
}

double Wait(double seconds) {
	double start = Clock::Stopwatch();
	if (s_state) {
		s_state->worker.Ask(s_state->urgent, s_state->later);
		s_state->worker.Wait(seconds);
	}
	return Clock::Stopwatch() - start;
}

void Close() {
	s_state.reset();
}

} // namespace engine::Glyphs
