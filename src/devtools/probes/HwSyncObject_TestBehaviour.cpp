/*
 * Runs JSON, hashing and document checks one after another when the component starts, and logs how
 * each went. Each test opens a Section, which frames its lines, and passes its results to Check or
 * to helpers built on it. The sync test builds a nested document, reads it, writes it as JSON and
 * reads that back, so the same sample is checked on both sides of the trip.
 */
#include "devtools/probes/HwSyncObject_TestBehaviour.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/core/Description.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "sync/HwSyncObject.h"

#include <any>
#include <map>

namespace Log = engine::Log;

namespace {

// Frames the lines of one test in the log.
class Section {
public:
	explicit Section(std::string title) : m_title(std::move(title)) {
		Log::Info(" ===== START TEST: " + m_title + " =====");
	}
	// The closing line comes from the destructor, so it is written even if an exception ends the
	// test early.
	~Section() { Log::Info(" ===== END TEST: " + m_title + " ====="); }

private:
	std::string m_title;
};

void Check(const std::string &name, bool hasPassed, const std::string &details = "") {
	if (hasPassed)
		Log::Info(name + ": PASSED!");
	else
		Log::Error(name + ": FAILED!" + details);
}

template <class T>
void CheckValue(const std::string &name, T expected, T result) {
	// The comparison is exact, for floats too, so a value has to come back from JSON with the very
	// same bits.
	Check(name, expected == result, engine::Format("  expected={0}  result={1}", expected, result));
}

// The documents of the sync test have an int, a float and a bool under the keys 0 to 2.
HwSyncObject Sample(int whole, float fraction) {
	HwSyncObject document;
	document.SetValue(0, whole);
	document.SetValue(1, fraction);
	document.SetValue(2, true);
	return document;
}

void CheckSample(const std::string &prefix, const HwSyncObject &document, int whole, float fraction) {
	CheckValue(prefix + "int", whole, document.GetInt(0));
	CheckValue(prefix + "float", fraction, document.GetFloat(1));
	CheckValue(prefix + "bool", true, document.GetBool(2));
}

void CheckMissingValue(const HwSyncObject &document) {
	try {
		// Sample and its caller fill the keys 0 to 3, so 4 is missing. The read has to give 0 and
		// must not throw.
		Log::Info(document.GetInt(4) == 0 ? "missing value: PASSED!" : "missing value: FAILED!");
	} catch (const std::exception &failure) {
		Log::Error(std::string("missing value: FAILED!  Exception caught: ") + failure.what());
	}
}

// GetFloat would convert the int, so the strict read is asked.
void CheckInvalidValue(const HwSyncObject &document) {
	try {
		document.GetValue<float>(0);
		// This line is reached only if the strict read let the int at key 0 pass as a float.
		Log::Error("invalid value: FAILED!  expected InvalidCastException, got nothing.");
	} catch (const InvalidCastException &failure) {
		// The narrower exception has to be caught first, or the general handler below would take
		// it and report a failure.
		Log::Info(std::string("invalid value: PASSED!  Exception caught: ") + failure.what());
	} catch (const std::exception &failure) {
		Log::Error(std::string("invalid value: FAILED!  expected InvalidCastException, received: ") + failure.what());
	}
}

struct SyncInt {
	int value = 0;
};

template <class T>
struct Sync {
	T value;
};

} // namespace

void HwSyncObject_TestBehaviour::Test_MiniJson::RunTest_Encoding() {
	constexpr const char *SAMPLE = R"({ "array": [1.44, 2, 3, "hello", 15], "obj": { "key1": "value1", "key2": 256 },
		"str": "The quick brown fox \"jumps\" over the lazy dog.", "unicode": "\u3041 Men\u00fa sesi\u00f3n",
		"int": 65536, "float": 3.1415926, "b": true, "null": null })";
	// The float is the nearest one of 32 bits, written as briefly as it can be read back.
	constexpr const char *EXPECTED = R"({"array":[1.44,2,3,"hello",15],"obj":{"key1":"value1","key2":256},)"
									 R"("str":"The quick brown fox \"jumps\" over the lazy dog.",)"
									 R"("unicode":"\u3041 Men\u00fa sesi\u00f3n",)"
									 R"("int":65536,"float":3.1415925,"b":true,"null":null})";
	Section section("MiniJson Encoding");
	HwSyncObject root(SAMPLE);
	// The nested object is written and parsed again, so the check of key2 covers that round trip
	// as well.
	HwSyncObject obj(root.GetSyncObject("obj").WriteToJson());
	auto array = root.GetValue<std::shared_ptr<const SyncList>>("array");

	Check("decode int", root.GetValue<int>("int") == 65536);
	// An array that is missing or of another type fails the check here, as the pointer is tested
	// before it is used.
	Check("decode float", array && array->values.at(0) == SyncValue(1.44f));
	Check("decode string", root.GetString("str") == "The quick brown fox \"jumps\" over the lazy dog.");
	Check("decode unicode", root.GetString("unicode") == "ぁ Menú sesión");
	Check("decode nested int", obj.GetValue<int>("key2") == 256);
	// Both texts are logged before they are compared, so that a difference can be found by eye.
	Log::Info(root.WriteToJson());
	Log::Info(EXPECTED);
	// The whole text has to match, so this also checks the order of the keys, the missing spaces
	// and the escapes of the non-ASCII letters.
	Check("re-encode json", root.WriteToJson() == EXPECTED);
}

void HwSyncObject_TestBehaviour::Test_MiniJson::RunTest_IntKeys() {
	Section section("Does MiniJson support int keys?");
	if (!HwSyncObject(R"({1: "one", 2: "two", 3: "three"})").IsEmpty())
		Log::Info("PASSED: MiniJSON supports int keys!");
	else
		Log::Warning("FAILED: MiniJSON does NOT support int keys.");
}

void HwSyncObject_TestBehaviour::Test_Hash::RunTest_Sha256() {
	Section section("SHA256 Hash");
	auto checkDigest = [](const std::string &name, const std::string &digest) {
		Log::Info(engine::ToBase64(digest));
		Check(name, engine::ToBase64(digest) == "FeKw08M4keuw8e9gnsQZQgwg4yDOlMZfvIwzEkSOsiU=");
	};
	engine::Sha256Stream stream;
	// The same nine digits go in as three blocks here and as one string below. Both ways have to
	// give the same digest.
	for (const char *block : {"123", "456", "789"})
		stream.Add(block);
	checkDigest("multi-hash", stream.Digest());
	checkDigest("single-hash", engine::Sha256("123456789"));
}

void HwSyncObject_TestBehaviour::Test_HwSyncData::TestSyncData() {
	Section section("HwSyncData");
	HwSyncObject document = Sample(3, 3.14159f);
	// Key 3 holds a whole document of the same shape, with other numbers so that the two can't be
	// mixed up.
	document.SetValue(3, Sample(345, 7.89f));
	CheckSample("", document, 3, 3.14159f);
	CheckMissingValue(document);
	CheckSample("nested ", document.GetSyncObject(3), 345, 7.89f);

	std::string json = document.WriteToJson();
	Log::Info(json);
	// The int keys become strings in JSON, yet the decoded document is read by int keys again
	// below.
	Check("json encoding", json == R"({"0":3,"1":3.14159,"2":true,"3":{"0":345,"1":7.89,"2":true}})");
	HwSyncObject decoded;
	decoded.ReadFromJson(json);
	CheckSample("decoded ", decoded, 3, 3.14159f);
	// The decoded document is used on purpose: its 3 has to come back as an int and not as a
	// float.
	CheckInvalidValue(decoded);
}

int HwSyncObject_TestBehaviour::Test_Boxing::RunTest_Boxing(const std::optional<std::string> &text) {
	static std::map<int, std::any> values;
	// This object is made once, in the first run, while values[1] gets a new one in each run.
	static const auto shared = std::make_shared<SyncInt>(SyncInt{4});
	values[0] = 4;
	values[1] = std::make_shared<SyncInt>(SyncInt{4});
	values[2] = shared;
	values[3] = 4;
	// Without a text the entry holds an empty optional, which is still a value of its type and not
	// an empty std::any.
	values[4] = text ? std::optional(4) : std::nullopt;
	values[5] = Sync<int>{4};
	// any_cast needs the exact type that was stored and throws for any other. The result is 4.
	return std::any_cast<Sync<int>>(values[5]).value;
}

void HwSyncObject_TestBehaviour::Start() {
	Test_MiniJson::RunTest_Encoding();
	Test_Hash::RunTest_Sha256();
	Test_HwSyncData::TestSyncData();
}

// A template has nothing to set in it.
void HwSyncObject_TestBehaviour::Describe(engine::Description<HwSyncObject_TestBehaviour> &d) {}
REGISTER_COMPONENT(HwSyncObject_TestBehaviour)
