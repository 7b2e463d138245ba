/*
 * Generates an accessor for each listed term, which asks Get anew on every call and so follows a
 * change of language.
 */
#include "foundation/text/ScriptLocalization.h"

namespace ScriptLocalization {

namespace Script {
// The prefix and the term are joined as adjacent literals, so the lists must give each term as a
// string literal, not a variable.
#define DEFINE_TERM(accessor, term)                                                                                    \
	const std::string &accessor() {                                                                                    \
		return Get("Script/" term);                                                                                    \
	}
SCRIPT_TERMS(DEFINE_TERM)
#undef DEFINE_TERM
} // namespace Script

namespace Dialogs {
#define DEFINE_TERM(accessor, term)                                                                                    \
	const std::string &accessor() {                                                                                    \
		return Get("Dialogs/" term);                                                                                   \
	}
DIALOGS_TERMS(DEFINE_TERM)
#undef DEFINE_TERM
} // namespace Dialogs

} // namespace ScriptLocalization
