/*
 * Reads the shouts from a data sheet into ShoutSets and shows a random one of a category above an
 * object. The sheet must be loaded before a shout is asked for by category, or GetShout reports an
 * error and nothing appears. The overload that takes a text shows it as it is, without translation
 * or quotation marks.
 */
#include "ui/text/Shouts.h"

#include "board/object/DrawnObject.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "ui/text/FloatingText.h"

namespace Shouts {

UberDictionary<ShoutCategoryID, std::vector<std::string>> ShoutSets{"ShoutSets", "Shouts"};

void LoadShouts() {
	LoadSheet();
}

void LoadSheet() {
	// Loading again would otherwise add every term a second time.
	ShoutSets.Clear();
	ExcelTextDatabase sheet({k_DataResourceFileName});
	for (const ExcelRow &row : sheet.Rows)
		AddShout(row);
}

void AddShout(const ExcelRow &row) {
	ExcelCell category = row["Category"];
	// AddShout makes a list only when it has a term to put in, so GetShout can pick from any list
	// made here.
	if (category.HasValue())
		ShoutSets.GetOrAdd(category.Enum<ShoutCategoryID>()).push_back(row["Loc Key"].String());
}

std::string GetShout(ShoutCategoryID category) {
	const std::vector<std::string> *terms = ShoutSets.TryGetValue(category);
	if (!terms) {
		Globals::ReportError("No shout exists of category: " + engine::ToText(category));
		return "";
	}
	return "\"" + ScriptLocalization::Get(Globals::RandomElement(*terms)) + "\"";
}

void Shout(ShoutCategoryID category, ShoutPrefabID prefabID, engine::Ref<DrawnObject> aboveObject) {
	std::string text = GetShout(category);
	if (!text.empty())
		Shout(text, prefabID, aboveObject);
}

void Shout(const std::string &shoutText, ShoutPrefabID prefabID, engine::Ref<DrawnObject> aboveObject) {
	FloatingText::CreateOverheadSpeech(shoutText, PrefabDB::GetPrefab(engine::EnumName(prefabID)),
									   aboveObject->PositionTopCenter(), aboveObject->LocalPositionAnimTarget());
}

} // namespace Shouts
