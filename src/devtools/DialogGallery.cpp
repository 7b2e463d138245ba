/*
 * Offers a button for each dialog and fills the chosen one with sample data. Awake loads the kinds
 * and currencies that the samples need, Start makes the buttons from Names, and a click brings the
 * name to Show. There it runs past a row of comparisons and on to the privacy, moderation and
 * competition groups. m_isLong, switched by a button of its own, decides between long and short
 * texts, large and small amounts. Texts are fetched at each Show, so a change of language or
 * length appears with the next dialog.
 */
#include "devtools/DialogGallery.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "devtools/BoardPreview.h"
#include "devtools/CompetitionGallery.h"
#include "devtools/PrivacyGallery.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/MakeDef.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/MyModalDialog.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/DiscoveryMenuDefinition.h"
#include "ui/text/FloatingText.h"
#include "ui/text/FloatingTextManager.h"
#include "ui/text/Shouts.h"
#include "ui/tips/Lumo_TomeTipDialog.h"
#include "ui/tips/TomeTip.h"
#include "world/input/InputManager.h"

#include <algorithm>

using engine::Ref;
using Message = ModalGeneric1ButtonDefinition::Presets;
using Question = ModalGeneric2ButtonDefinition::Presets;

namespace {

// SwitchLanguage goes through them in this order.
constexpr const char *k_languages[] = {"zh-CN", "zh-TW", "en"};
// Show puts "Modal" before the name to get the template, so "Coins" opens "ModalCoins". A name
// added here also needs its place in Names, or it gets no button.
constexpr std::string_view k_plainDialogs[] = {"Coins",           "Stone",           "Energy",
											   "Settings",        "Battery",         "ChildMode",
											   "ChildModeToggle", "LanguageChooser", "VideoFailed"};

// Some of the game's own: the longest of them, or the shortest.
struct Texts {
	// Each part is picked by itself, so the longest header may come from another dialog than the
	// longest body.
	explicit Texts(bool isLong)
		: header(Pick(isLong, {"Script/Dialog_PurchaseFail_NoPurchaseMode_Title", "Script/Dialog_NotEnoughGems_Title",
							   "Script/Dialog_LevelUpdated_Title", "Script/Dialog_NoEnergy_ShortcutToCamp_Header"})),
		  body(Pick(isLong, {"Script/Dialog_Energy_Full", "Script/Dialog_LevelUpdated_Body",
							 "Script/Dialog_CannotSpendGemsChild_Body"})),
		  yes(Pick(isLong, {"Script/Button_Okay", "Script/Button_PlayCamp", "Script/Dialog_Update_NewVersion_Button"})),
		  no(Pick(isLong, {"Script/Button_Cancel", "Script/Button_NoThanks"})) {}

	// Looks the terms up in the current language and compares the results, so the choice may
	// differ between languages. The list must not be empty, because the found element is
	// dereferenced unchecked.
	static std::string Pick(bool longest, std::vector<std::string_view> terms) {
		std::vector<std::string> texts;
		for (std::string_view term : terms)
			texts.push_back(ScriptLocalization::Get(term));
		// size() counts bytes, not characters. That serves here, as the texts compared are in one
		// language.
		auto bySize = [](const std::string &a, const std::string &b) { return a.size() < b.size(); };
		return longest ? *std::ranges::max_element(texts, bySize) : *std::ranges::min_element(texts, bySize);
	}

	std::string header, body, yes, no;
};

} // namespace

// The names are both the buttons' labels and the keys that Show compares, so a change here must be
// made there as well. One without a match gives a button that does nothing.
std::vector<std::string> DialogGallery::Names() {
	std::vector<std::string> names = {"Message",         "Object",
									  "Question",        "Question with object",
									  "Scrolling",       "Purchase",
									  "Upgrade",         "Coins",
									  "Stone",           "Energy",
									  "Notice",          "Tip",
									  "Tip with object", "Words",
									  "Discovery",       "Settings",
									  "Battery",         "ChildMode",
									  "ChildModeToggle", "LanguageChooser",
									  "VideoFailed",     "Block or report",
									  "Block",           "Report",
									  "Report sent",     "Ban",
									  "Camp profile",    "Warning"};
	std::ranges::copy(PrivacyGallery::Names(), std::back_inserter(names));
	std::ranges::copy(CompetitionGallery::Names(), std::back_inserter(names));
	return names;
}

// Show looks a kind up in the definitions whatever the name is, so they have to be there before
// the first click.
void DialogGallery::Awake() {
	BoardPreview::LoadKinds();
	Currencies::Init();
}

void DialogGallery::Start() {
	// The lambda copies the name, because the list it comes from is gone when the button is
	// clicked.
	for (const std::string &name : Names())
		AddChoice(name, {Ref(this), [this, name] { Show(name); }});
	AddChoice("Language", {this, &DialogGallery::SwitchLanguage});
	AddChoice("Length", {this, &DialogGallery::SwitchLength});
	// Asked for once, after the last button has been added.
	m_choices->Get<engine::Grid>()->RepositionLater();
}

// The button's template must have a child "Label" that holds the text.
void DialogGallery::AddChoice(const std::string &name, engine::Callback<> chosen) {
	Ref<engine::SceneObject> button = engine::Instantiate("Button_Blue", m_choices);
	button->SetLocalScale({0.8f, 0.8f, 1});
	button->Find("Label")->Get<engine::Label>()->SetText(name);
	button->Get<engine::Button>()->Clicked.Add(std::move(chosen));
}

// The comparisons are no chain of else: each name is held against all of them and against the
// other groups, which must pass over names they don't know.
void DialogGallery::Show(const std::string &name) {
	Texts texts(m_isLong);
	engine::Def<MatchObjectDefinition> kind =
		MatchObjectDefinition::Definitions[m_isLong ? "Green_Tree_5" : "Dreamflower_1"];
	// All dialogs made from a record here join the queue instead of pushing aside one that is
	// open.
	auto show = [](ModalDialogDefinition::Shared record) { PopupManager::Show(record, PopupAdditionMode::ENQUEUE); };
	if (name == "Message")
		show(Message::Simple1Button(texts.header, texts.body, texts.yes));
	if (name == "Object")
		show(Message::Simple1Button(texts.header, texts.body, texts.yes, true, kind, true, nullptr, nullptr));
	if (name == "Question")
		show(Question::Simple2Button(texts.header, texts.body, texts.yes, true, nullptr));
	if (name == "Question with object")
		show(Question::Simple2Button(texts.header, texts.body, texts.yes, texts.no, nullptr, nullptr, nullptr, true,
									 true, kind, true));
	if (name == "Scrolling") {
		std::string text = texts.body;
		// The long version adds twelve copies to the first, thirteen in all, so that there is
		// something to scroll. The short one keeps a single copy.
		for (int i = 0; m_isLong && i < 12; i++)
			text += "\n\n" + texts.body;
		show(Message::Scrollable1Button(texts.header, text));
	}
	// The short version comes without an object, so the layout is seen both with and without one.
	// The action handed over is empty.
	if (name == "Purchase")
		show(ModalDialogDefinition::Presets::PurchaseConfirmation(
			texts.header, texts.body, CurrencyID::Premium, m_isLong ? 12500 : 1, true, m_isLong ? kind : nullptr, true,
			[] {}, nullptr));
	if (name == "Upgrade")
		show(
			std::make_shared<UpgradeConfirmationDefinition>(kind, kind, kind, m_isLong ? 120 : 1, m_isLong ? 1250 : 1));
	// These need nothing but their template.
	if (std::ranges::count(k_plainDialogs, name))
		show(ModalDialogDefinition::Create("Modal" + name));
	if (name == "Camp profile")
		show(ModalDialogDefinition::Create("Modal_EditCampProfile"));
	if (name == "Discovery")
		show(std::make_shared<DiscoveryMenuDefinition>(kind, m_isLong ? DiscoveryMenuTypeID::Discovery
																	  : DiscoveryMenuTypeID::ChainInfo));
	if (name == "Notice")
		MyModalDialog::Show(texts.header, texts.body, texts.yes, nullptr);
	PrivacyGallery::Show(name, m_isLong);
	ShowModeration(name);
	CompetitionGallery::Show(name, m_isLong);
	if (name == "Words")
		ShowWords();
	// "Tip" and "Tip with object" both get here, and the second comparison tells them apart.
	if (name.starts_with("Tip"))
		ShowTip(name != "Tip");
}

// The kinds of dialogs are closed in different ways. Of those with a ModalDialogCounter it hides
// the first one found; the notice and the tip aren't reached by that and have calls of their own.
void DialogGallery::Close() {
	PrivacyGallery::Close();
	if (Ref<ModalDialogCounter> dialog = engine::Scenes::FindFirst<ModalDialogCounter>())
		dialog->Get<Component_Lumo_UITransition>()->Hide();
	MyModalDialog::Hide();
	m_tip->m_transitioner->Hide();
}

void DialogGallery::ShowTip(bool withObject) {
	// The scene has a single tip dialog, so its data isn't exchanged while it shows.
	if (m_tip->IsShowing())
		return;
	engine::Def<TomeTip> tip = MakeDef<TomeTip>();
	tip->m_locKey_header = m_isLong ? "Tip/Grasslands_2" : "Tip/Grasslands_1";
	// The long tip gets all three steps. The short one gets only "Tip/Start_2_2", since NumSteps
	// is no longer 0 after it.
	for (const char *body : {"Tip/Start_2_2", "Tip/Start_1_1", "Tip/Start_1_2"})
		if (m_isLong || tip->NumSteps == 0)
			tip->AddStep("Dragon_IVRO_Dialog", withObject ? "Wyrm_Statue_2" : "", HelpArrowTypeID::NONE, "", body);
	// The data goes in before the dialog is shown.
	m_tip->SetData(tip);
	m_tip->m_transitioner->Show(false);
}

void DialogGallery::ShowWords() {
	int count = 0;
	auto next = [&] {
		// Places run in rows of four, from the left and downwards. The division of whole numbers
		// gives the row: a count of 5 is column 1 of row 1, at x = 2.9 - 4.35 = -1.45 and y = 2.2
		// - 2.1 = 0.1. Each call uses up a place, so the order of the calls below is the layout.
		engine::Vec3 place{float(count % 4) * 2.9f - 4.35f, 2.2f - float(count / 4) * 2.1f};
		count++;
		return place;
	};
	// Some words are made for an object rather than a place, so they get an icon to rise from.
	auto nextThing = [&] {
		Ref<DrawnObject> thing = DrawnObject::CreateIcon_ForInWorld("Green_Tree_2");
		thing->m_root->SetPosition(next());
		// The icon goes after the time its words live, so repeated clicks don't fill the scene.
		engine::Destroy(thing->m_root, FloatingText::k_secondsToLive);
		return thing;
	};
	const std::string hint = ScriptLocalization::Get("Tip/LandFull");
	for (InfoTextColorID color : {InfoTextColorID::Blue, InfoTextColorID::Green, InfoTextColorID::Red})
		FloatingText::CreateInfoText(hint, color, nextThing());
	Ref<engine::Template> points = FloatingTextManager::Instance()->PointsAmountPrefabs.at(0);
	// The longest version takes the highest number the text allows, to show its full width.
	FloatingText::CreateObjectMatchedPointsText(m_isLong ? FloatingText::k_maxPointsPossible : 1, points, nextThing());
	for (CurrencyID currency : {CurrencyID::Emblems, CurrencyID::Stone, CurrencyID::Premium, CurrencyID::Energy})
		FloatingText::CreateCurrencyFloatingText(m_isLong ? "+1200" : "+1", currency, next(), m_isLong ? 6 : 1);
	FloatingText::CreateDragonPowerUpAtLocation(next(), m_isLong ? FloatingText::k_maxDragonPower : 1);
	FloatingText::CreateEventCurrencyAtLocation(next(), m_isLong ? 500 : 1);
	FloatingText::CreateChainText("Misc/Combo_4B", m_isLong ? 6 : 2, next());
	FloatingText::CreateCelebrationText(next());
	Shouts::Shout(ScriptLocalization::Get("Script/Button_Awesome"), ShoutPrefabID::FloatingTextPro_ShoutRed,
				  nextThing());
}

void DialogGallery::SwitchLanguage() {
	auto current = std::ranges::find(k_languages, LanguageManager::CurrentLangaugeCode());
	// From the last language, or from one not in the list, it goes to the first; "zh-CN" leads to
	// "zh-TW", and "en" back to "zh-CN". The test for a missing language comes first, as one step
	// beyond the end would be invalid.
	LanguageManager::SetCurrentLangaugeCode(
		current == std::end(k_languages) || current + 1 == std::end(k_languages) ? k_languages[0] : current[1]);
}

// Touches are read as the game does it, late in each frame.
void DialogGallery::LateUpdate() {
	InputManager::UpdateTouches();
	InputManager::FinalUpdate();
}

void DialogGallery::Describe(engine::Description<DialogGallery> &d) {
	d.Field("choices", &DialogGallery::m_choices);
	d.Field("tip", &DialogGallery::m_tip);
}
REGISTER_COMPONENT(DialogGallery)
