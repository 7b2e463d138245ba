#pragma once

#include "foundation/text/ScriptTerms.h"

#include <string>
#include <string_view>

// The texts that players read, in the current language. A term is a category, a slash and a name.
namespace ScriptLocalization {

// The text of a term: the English one where the language has none, and an empty one for an unknown term.
const std::string &Get(std::string_view Term);

// One function for each term that code names: ScriptLocalization::Script::Button_Okay().
#define DECLARE_TERM(accessor, term) const std::string &accessor();
namespace Script {
SCRIPT_TERMS(DECLARE_TERM)
}
namespace Dialogs {
DIALOGS_TERMS(DECLARE_TERM)
}
#undef DECLARE_TERM

} // namespace ScriptLocalization
