#pragma once

#include "engine/core/Component.h"

#include <optional>
#include <string>

// Checks on a device that JSON, SHA-256 and the documents of a save work there as they do on the developer's machine.
// It runs when its scene starts, and writes a line with PASSED or FAILED to the log for each check.
class HwSyncObject_TestBehaviour : public engine::Component {
public:
	struct Test_MiniJson {
		static void RunTest_Encoding();
		// The component doesn't run this one. It warns, for the reader takes no bare numbers as keys.
		static void RunTest_IntKeys();
	};
	struct Test_Hash {
		static void RunTest_Sha256();
	};
	struct Test_HwSyncData {
		static void TestSyncData();
	};
	// An experiment for a profiler: what each way of keeping a number among values of any type allocates. The component
	// doesn't run it.
	struct Test_Boxing {
		// Gives the number that it has read back.
		static int RunTest_Boxing(const std::optional<std::string> &text);
	};

	static void Describe(engine::Description<HwSyncObject_TestBehaviour> &d);

private:
	void Start() override;
};
