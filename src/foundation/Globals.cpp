/*
 * Implements the shared helpers for reports, numbers, paths and dates, together with one table of
 * tuning values. The helpers keep no state between calls, apart from the texts that IntToString
 * makes once. Bad input doesn't stop the game: a broken vector part becomes 0, a negative count
 * becomes 0, and an unknown enum text is only recorded.
 */
#include "foundation/Globals.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Exception.h"
#include "engine/core/FieldTypes.h"
#include "engine/log/CrashReporter.h"
#include "engine/web/Web.h"
#include "foundation/values/HwDate.h"

#include <array>
#include <cmath>

UberDictionary<CurrencyID, int> Globals::CurrencyBaseStorageAmounts{"CurrencyBaseStorageAmounts", "Globals"};

namespace {

// A text that should name a value, but doesn't.
class ParseError : public engine::Exception {
public:
	using Exception::Exception;
};

// Catches NaN and both infinities; a finite value passes unchanged.
float Repaired(float f) {
	return std::isfinite(f) ? f : 0;
}

template <class Vector>
Vector ReportedIfRepaired(Vector vec, Vector repaired) {
	if (repaired != vec)
		Globals::ReportError("Found vector with NaN or Infinity:(" + engine::FieldType<Vector>::Print(vec) + ")");
	return repaired;
}

} // namespace

namespace Globals {

// The keys are set before the exception is recorded, so that the crash reporter already has them
// by then. A null pointer means that there are none.
void RecordException(std::string_view exceptionName, std::string_view message,
					 const UberDictionary<std::string, std::string> *keys) {
	if (keys)
		for (auto &[key, value] : *keys)
			engine::CrashReporter::SetKey(key, value);
	RecordException(exceptionName, message);
}

// Nothing waits to be collected. What the last scene took stays with the program, for the next one needs as much.
void GarbageCollect() {
	LogCorvaMessage("Garbage Collected. Elapsed milliseconds: 0");
}

engine::Vec3 InfinityAndNaNCheck(engine::Vec3 vec) {
	return ReportedIfRepaired(vec, {Repaired(vec.x), Repaired(vec.y), Repaired(vec.z)});
}

engine::Vec2 InfinityAndNaNCheck(engine::Vec2 vec) {
	return ReportedIfRepaired(vec, {Repaired(vec.x), Repaired(vec.y)});
}

std::string FormatWithCommas(int number) {
	return engine::ToText(number, "n0");
}

// Cuts without rounding and fills up with zeros: with 2 decimals, "3.149" gives "3.14", and "5"
// becomes "5.0" and then "5.00".
std::string TruncateFloatString(std::string f, int truncateToNumDecimals) {
	if (f.find('.') == std::string::npos)
		f += ".0";
	f.resize(f.rfind('.') + 1 + size_t(std::max(truncateToNumDecimals, 0)), '0');
	return f;
}

// A negative count must become 0 before the cast, which would turn it into a huge size.
std::string GetRepeatedCharacterString(char c, int timesToRepeat) {
	return std::string(size_t(std::max(timesToRepeat, 0)), c);
}

std::string StripPathToFilename(std::string_view filepath) {
	if (filepath.ends_with('/')) {
		Globals::ReportError(
			"Trying to use StripPathToFilename() on a string where the last character is a '/', which is awkward. I "
			"choose not to make this string a part of my reality: " +
			std::string(filepath));
		return std::string(filepath);
	}
	// Without a slash, rfind gives npos, and adding 1 wraps it to 0, so the whole text is kept.
	return std::string(filepath.substr(filepath.rfind('/') + 1));
}

// Cuts at the last dot: "a.b.txt" gives "a.b". Without a dot, npos as the length keeps everything.
std::string StripExtensionFromFilename(std::string_view filename) {
	return std::string(filename.substr(0, filename.rfind('.')));
}

std::string StripPathAndFileExtension(std::string_view filepath) {
	// The path goes first, since a folder may have a dot: "a.b/c" gives "c", but cutting at the
	// dot first would leave "a".
	return StripExtensionFromFilename(StripPathToFilename(filepath));
}

std::string BetterEscapeURL(std::string_view url) {
	return engine::Web::Escape(url);
}

bool IsToday(const engine::DateTime &date) {
	engine::DateTime now = HwDate::UtcNow();
	return date.Year() == now.Year() && date.DayOfYear() == now.DayOfYear();
}

// Counts elapsed time, not calendar days: 23 hours ago gives 0, even when that was yesterday for
// IsToday.
int DaysAgo(const engine::DateTime &dateInPast) {
	return (HwDate::UtcNow() - dateInPast).Days();
}

void ReportUnknownEnumValue(std::string_view text, const std::type_info &type) {
	// The error is recorded and not thrown, so GetEnumValue goes on and returns its 0.
	Globals::RecordException(ParseError("Error when trying to parse enum value from string [" + std::string(text) +
										"] with enum type [" + engine::detail::TypeName(type) + "]"));
}

} // namespace Globals

std::string IntToString::Get(int n) {
	// Built on the first call and kept. Numbers from 0 to 99 are copied from it; negative ones and
	// those from 100 up are made anew.
	static const auto small = [] {
		std::array<std::string, 100> texts;
		for (int i = 0; i < 100; i++)
			texts[size_t(i)] = std::to_string(i);
		return texts;
	}();
	return 0 <= n && n < 100 ? small[size_t(n)] : std::to_string(n);
}
