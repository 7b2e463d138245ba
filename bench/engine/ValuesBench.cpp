/*
 * Times checks, hashing, Base64 and gzip on one large generated text, conversions between floats
 * and text on 10,000 generated numbers, and the taking of a stack trace. Both inputs come from
 * fixed seeds as the program starts, so a build meets the same data in each run. Two templates
 * hold the loops: OnSave hands over the whole text once an iteration and reports bytes, OnFloats
 * calls its work once for each number and reports items.
 */
#include <cstdio>
#include <cstdlib>
#include <random>
#include <string>
#include <vector>

#include <benchmark/benchmark.h>
#include <openssl/evp.h>

#include "engine/bytes/Base64.h"
#include "engine/bytes/Gzip.h"
#include "engine/bytes/Hash.h"
#include "engine/log/StackTrace.h"
#include "engine/text/Format.h"
#include "engine/text/Numbers.h"
#include "engine/text/Utf.h"

using namespace engine;

// What a save of the camp passes through, at its full size of 440 KB, and the numbers in it. Where another library does
// the same, its time stands beside ours.
namespace {

// Appends whole records until the size reaches 440,000, so the text ends a little beyond it. The
// Chinese key takes three bytes in UTF-8 but one unit in UTF-16, which keeps the UTF functions
// from meeting ASCII alone. Sixteenths are exact in a float and need at most four decimals.
std::string SaveText() {
	std::mt19937 random(1);
	std::string text;
	while (text.size() < 440'000)
		text +=
			Format("\"{0}\":[{1},{2}],\"龙\":\"Dragon Egg\",", random() % 100, random(), float(random() % 10000) / 16);
	return text;
}

const std::string SAVE = SaveText();

template <class F>
void OnSave(benchmark::State &state, F work) {
	for (auto _ : state)
		benchmark::DoNotOptimize(work());
	// Counts the size of the plain text even where the work reads the packed or encoded form, so
	// both directions share one scale.
	state.SetBytesProcessed(int64_t(state.iterations() * SAVE.size()));
}

void Save_IsValidUtf8(benchmark::State &state) {
	OnSave(state, [] { return IsValidUtf8(SAVE); });
}
void Save_CountUtf16(benchmark::State &state) {
	OnSave(state, [] { return CountUtf16(SAVE); });
}
void Save_Crc32(benchmark::State &state) {
	OnSave(state, [] { return Crc32(SAVE); });
}
void Save_ToBase64(benchmark::State &state) {
	OnSave(state, [] { return ToBase64(SAVE); });
}
void Save_ToBase64_OpenSSL(benchmark::State &state) {
	OnSave(state, [] {
		// Rounds down to whole groups of three, then adds 8 for a last padded group and the zero
		// that EVP_EncodeBlock writes at the end. For 440,002 bytes that is 146,667 * 4 + 8 =
		// 586,676, where 586,673 are needed.
		std::string text(SAVE.size() / 3 * 4 + 8, '\0');
		EVP_EncodeBlock(reinterpret_cast<unsigned char *>(text.data()),
						reinterpret_cast<const unsigned char *>(SAVE.data()), int(SAVE.size()));
		return text;
	});
}
void Save_FromBase64(benchmark::State &state) {
	// The capture is encoded once, when the lambda is made, so only the decoding falls into the
	// loop.
	OnSave(state, [text = ToBase64(SAVE)] { return FromBase64(text); });
}
void Save_Gzip(benchmark::State &state) {
	OnSave(state, [] { return Gzip(SAVE); });
}
void Save_Gunzip(benchmark::State &state) {
	OnSave(state, [packed = Gzip(SAVE)] { return Gunzip(packed); });
}
BENCHMARK(Save_IsValidUtf8);
BENCHMARK(Save_CountUtf16);
BENCHMARK(Save_Crc32);
BENCHMARK(Save_ToBase64);
BENCHMARK(Save_ToBase64_OpenSSL);
BENCHMARK(Save_FromBase64);
BENCHMARK(Save_Gzip);
BENCHMARK(Save_Gunzip);

// Dividing by 997 gives numbers up to about 1003 whose fractions, unlike the sixteenths above, are
// seldom exact in binary, so their texts tend to be long.
std::vector<float> Floats() {
	std::mt19937 random(2);
	std::vector<float> floats;
	for (int i = 0; i < 10'000; i++)
		floats.push_back(float(random() % 1'000'000) / 997);
	return floats;
}

const std::vector<float> FLOATS = Floats();

template <class F>
void OnFloats(benchmark::State &state, F work) {
	for (auto _ : state)
		for (float number : FLOATS)
			benchmark::DoNotOptimize(work(number));
	state.SetItemsProcessed(int64_t(state.iterations() * FLOATS.size()));
}

void Floats_ToText(benchmark::State &state) {
	OnFloats(state, [](float number) { return ToText(number); });
}
void Floats_ToText_printf(benchmark::State &state) {
	OnFloats(state, [](float number) {
		// Nine significant digits are enough to read any float back unchanged, and with sign,
		// point and exponent they fit well within 32 characters.
		char text[32];
		return std::snprintf(text, sizeof text, "%.9g", double(number));
	});
}
void Floats_Parse(benchmark::State &state) {
	std::vector<std::string> texts;
	for (float number : FLOATS)
		texts.push_back(ToText(number));
	// The number that OnFloats passes is ignored; this index walks the prepared texts instead.
	// There are as many texts as numbers, so each iteration parses every text once.
	size_t next = 0;
	OnFloats(state, [&](float) { return ParseFloat(texts[next++ % texts.size()]); });
}
void Floats_Parse_strtof(benchmark::State &state) {
	std::vector<std::string> texts;
	for (float number : FLOATS)
		texts.push_back(ToText(number));
	size_t next = 0;
	OnFloats(state, [&](float) { return std::strtof(texts[next++ % texts.size()].c_str(), nullptr); });
}
void Floats_WithCommas(benchmark::State &state) {
	OnFloats(state, [](float number) { return Format("{0:n0}", number); });
}
BENCHMARK(Floats_ToText);
BENCHMARK(Floats_ToText_printf);
BENCHMARK(Floats_Parse);
BENCHMARK(Floats_Parse_strtof);
BENCHMARK(Floats_WithCommas);

void Stack_Take(benchmark::State &state) {
	for (auto _ : state)
		benchmark::DoNotOptimize(StackTrace::Here());
}
// Takes a new trace each time, so the cost of the text alone is the difference from Stack_Take.
void Stack_Text(benchmark::State &state) {
	for (auto _ : state)
		benchmark::DoNotOptimize(StackTrace::Here().Text());
}
BENCHMARK(Stack_Take);
BENCHMARK(Stack_Text);

} // namespace
