/*
 * Looks up the teaser's texts by language code in a fixed table. Title and description go through
 * TeaserIn, which falls back to an empty Teaser, while the button's text comes from the game's own
 * localization. Nothing here changes at run time, so the functions can be called in any order.
 */
#include "ads_crm/crm/HypeConstants.h"

#include "foundation/text/ScriptLocalization.h"

#include <algorithm>

namespace {

// The texts default to "" and not to null, because GetTitle and GetDesc build a std::string from
// them, which a null pointer doesn't allow.
struct Teaser {
	std::string_view languageCode;
	const char *title = "";
	const char *description = "";
};

// The teaser came with languages of its own, and so its texts are no terms.
constexpr Teaser TEASERS[] = {
	{"en", "You’ve been chosen!",
	 "You’ve been chosen! Within a few weeks, you’ll have a special feature only available to a few Wyrmholdtes. Stay "
	 "tuned!"},
	{"fr", "Vous faites partie des heureux élus\u00a0!",
	 "Vous faites partie des heureux élus\u00a0! Dans quelques semaines, vous bénéficierez d'une fonction spéciale "
	 "réservée à quelques Wyrmholdtiés. Revenez vite\u00a0!"},
	{"de", "Du wurdest auserwählt!",
	 "Du wurdest auserwählt! In nur wenigen Wochen erhältst du etwas Besonderes, das nur wenigen Auserwählten zuteil "
	 "wird. Bleib dran!"},
	{"es", "¡Te han elegido!",
	 "¡Te han elegido! Dentro de unas semanas, tendrás una característica especial disponible solo para unos pocos "
	 "wyrmholdnos. ¡Permanece alerta!"},
	{"ja", "君は選ばれし者となった！",
	 "君は選ばれし者となった！数週間のうちに、限られたドラゴン使いにしか許されない特別な能力を君に授けよう。期待して待"
	 "て！"},
	{"ko", "특별한 자격이 주어졌습니다!",
	 "특별한 자격이 주어졌습니다! 몇 주 후에 소수의 플레이어들에게만 제공되는 특별한 기능을 이용할 수 있게 됩니다. "
	 "기대해주세요!"},
	{"pt-BR", "Você foi escolhido!",
	 "Você foi escolhido! Em algumas semanas, você terá um recurso especial disponível apenas para alguns jogadores! "
	 "Fique ligado!"},
	{"ru", "Поздравляем!",
	 "Поздравляем! Через несколько недель вы сможете воспользоваться особой функцией, доступной лишь избранным "
	 "вирмхолдцам."},
	{"it", "Ti abbiamo scelto!",
	 "Ti abbiamo scelto! Tra poche settimane avrai una funzionalità speciale, disponibile solo per pochi Wyrmholdesi "
	 "selezionati! Rimani in ascolto!"},
	{"zh-CN", "您已被选中！", "您已被选中！在几周内，您将拥有仅少数龙族人才具备的特殊功能。敬请关注！"},
	{"nl", "Je bent uitgekozen!",
	 "Je bent uitgekozen! Binnen een paar weken krijg je iets bijzonders dat alleen beschikbaar is voor Wyrmholdërs. "
	 "Wordt vervolgd!"},
	{"tr", "Seçildin!",
	 "Seçildin! Birkaç hafta içinde, yalnızca çok az Wyrmholdte'ın kullanabileceği özel bir özelliğe sahip olacaksın. "
	 "Beklemede kal!"},
};

// Returns a small copy whose pointers lead to string literals, so it stays valid however long the
// caller keeps it.
Teaser TeaserIn(std::string_view languageCode) {
	// The whole code must match, with its case and region: "pt-BR" is found, but "pt" and "pt-br"
	// are not. A new entry must therefore use the very code that the language manager gives.
	const Teaser *found = std::ranges::find(TEASERS, languageCode, &Teaser::languageCode);
	return found == std::end(TEASERS) ? Teaser() : *found;
}

} // namespace

std::string HypeConstants::GetTitle(std::string_view languageCode) {
	return TeaserIn(languageCode).title;
}

std::string HypeConstants::GetDesc(std::string_view languageCode) {
	return TeaserIn(languageCode).description;
}

// The button's text is an ordinary term of the game, so the code passed in plays no part. The
// parameter keeps the three getters alike for their caller.
std::string HypeConstants::GetConfirm(std::string_view) {
	return ScriptLocalization::Script::Button_OkayExclaim();
}
