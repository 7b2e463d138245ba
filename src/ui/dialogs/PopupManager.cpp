/*
 * Runs the queue of dialogs. Show and Withdraw only change the queue and ask the dialog on screen
 * to hide; the change from one dialog to the next happens in Update. There a dialog that no longer
 * shows is taken away, moot records are dropped, and the front of the queue is put on screen if it
 * is due. ShowNext sets _currentDefinition, s_dialog and _transition together, and the other
 * methods judge by them what is on screen.
 */
#include "ui/dialogs/PopupManager.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/core/Guard.h"
#include "engine/core/Scenes.h"
#include "engine/widgets/Afterimage.h"
#include "engine/widgets/Panel.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "ui/UIPanelManager.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/sound/AudioManager.h"
#include "ui/tips/TomeTip.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <utility>

std::list<std::shared_ptr<ModalDialogDefinition>> PopupManager::ModalDialogs;
// Stays set after its dialog has gone. Whether there is a dialog is told by _transition.
std::shared_ptr<ModalDialogDefinition> PopupManager::_currentDefinition;
std::unordered_map<std::string, engine::Ref<engine::SceneObject>> PopupManager::CACHE;

using engine::Ref;

namespace {

constexpr const char *k_screenBackdrop = "ScreenBackdrop";

} // namespace

std::string PopupManager::JsonOf(const ModalDialogDefinition &definition) {
	nlohmann::ordered_json record = {{"PrefabName", definition.PrefabName},
									 {"ObscureScreen", definition.ObscureScreen},
									 {"CloseWithExternalTap", definition.CloseWithExternalTap},
									 {"Persist", definition.Persist}};
	// Written on one line. Invalid UTF-8 is replaced, where the default handler would throw in the
	// middle of a report.
	return record.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}

void PopupManager::Show(std::shared_ptr<ModalDialogDefinition> modalDef, PopupAdditionMode mode) {
	if (!modalDef || (engine::Scenes::IsLeaving() && !modalDef->OutlastsScene))
		return;
	switch (mode) {
	case PopupAdditionMode::ENQUEUE:
		ModalDialogs.push_back(modalDef);
		break;
	case PopupAdditionMode::STACK:
		// A dialog that still shows keeps its place: with A on screen, stacking B gives B, A, and
		// A returns after B. One that is already closing is finished and has to leave the queue
		// here, because TakeClosedDialogAway looks only at the front, where B will be.
		if (_transition && _transition->IsShowing())
			_transition->Hide();
		else if (_transition.WasSet())
			RemoveFromQueue(_currentDefinition);
		ModalDialogs.push_front(modalDef);
		break;
	case PopupAdditionMode::REPLACE:
		// The old record goes before the new one takes the front, so it doesn't come back when its
		// dialog has closed.
		RemoveFromQueue(_currentDefinition);
		ModalDialogs.push_front(modalDef);
		if (_transition)
			_transition->Hide();
		break;
	}
}

void PopupManager::RemoveFromQueue(std::string_view prefabName) {
	ModalDialogs.remove_if([=](const auto &queued) { return queued->PrefabName == prefabName; });
}

void PopupManager::RemoveFromQueue(const std::shared_ptr<ModalDialogDefinition> &def) {
	auto place = std::ranges::find(ModalDialogs, def);
	if (place != ModalDialogs.end())
		ModalDialogs.erase(place);
}

void PopupManager::Withdraw(std::string_view prefabName) {
	RemoveFromQueue(prefabName);
	// _currentDefinition is set before _transition and never reset, so it can be read whenever
	// _transition holds.
	if (_transition && _currentDefinition->PrefabName == prefabName)
		_transition->Hide();
}

void PopupManager::Withdraw(const std::shared_ptr<ModalDialogDefinition> &def) {
	RemoveFromQueue(def);
	if (_transition && _currentDefinition == def)
		_transition->Hide();
}

std::shared_ptr<ModalDialogDefinition> PopupManager::Due() {
	// Only the front is asked. While it waits for a tip, those behind it wait too.
	if (ModalDialogs.empty() || (ModalDialogs.front()->AfterTips && TomeTip::AnyTutorialShowing()))
		return nullptr;
	return ModalDialogs.front();
}

bool PopupManager::IsQuiet() {
	// Between two dialogs of the queue none shows for a moment.
	return ModalDialogs.empty() && !ModalDialogCounter::AreAnyPopupsShowing() && !TomeTip::AnyTutorialShowing();
}

void PopupManager::SceneExitCleanup() {
	// A dialog that was already on screen isn't repeated in the next scene, even if its record
	// outlasts this one. The test needs _transition, so it must run before the reset below.
	ModalDialogs.remove_if([](const auto &queued) {
		return !queued->OutlastsScene || (_transition.WasSet() && queued == _currentDefinition);
	});
	if (_screenBackdrop)
		_screenBackdrop->SetActive(false);
	engine::Destroy(s_dialog);
	s_dialog = nullptr;
	_transition = nullptr;
	ModalDialogCounter::Clear();
	CACHE.clear();
}

void PopupManager::Update() {
	Ref<engine::Panel> modalPanel = UIPanelManager::Exists() ? UIPanelManager::Instance()->ModalPanel : nullptr;
	if (!modalPanel || engine::Scenes::IsLeaving() || Game::IsChangingScenes)
		return;
	if (_transition && _transition->IsShowing() && _transition->Object()->IsActive())
		return;
	// WasSet also holds when the dialog's object has been destroyed from elsewhere, so its record
	// is still cleared away.
	Ref<engine::SceneObject> closed = _transition.WasSet() ? TakeClosedDialogAway() : nullptr;
	std::erase_if(ModalDialogs, [](const auto &queued) { return queued->IsMoot(); });
	// The backdrop stays as it is from one dialog to the next.
	bool shows = Due() && ShowNext(modalPanel->Object());
	SetBackdropShown(shows && _currentDefinition->ObscureScreen);
	// What still fades of the dialog lies over what fades of the backdrop.
	if (closed) {
		engine::LeaveAfterimage(closed);
		closed->SetParent(nullptr);
	}
}

Ref<engine::SceneObject> PopupManager::TakeClosedDialogAway() {
	Ref<engine::SceneObject> dialog = std::exchange(s_dialog, nullptr);
	_transition = nullptr;
	// The closed record may have left the front: another was stacked before it, or it was removed
	// while it showed. Popping without this test would then lose a dialog that waits.
	if (!ModalDialogs.empty() && ModalDialogs.front() == _currentDefinition)
		ModalDialogs.pop_front();
	if (dialog && _currentDefinition->Persist) {
		CACHE[_currentDefinition->PrefabName] = dialog;
		return nullptr;
	}
	engine::Destroy(dialog);
	return dialog;
}

bool PopupManager::ShowNext(Ref<engine::SceneObject> modalPanel) {
	std::shared_ptr<ModalDialogDefinition> definition = ModalDialogs.front();
	// The backdrop comes first, and so lies under all dialogs of the queue, but over those that a HUD holds there.
	if (!_screenBackdrop)
		_screenBackdrop = engine::Instantiate(PrefabDB::GetPrefab(k_screenBackdrop), modalPanel);
	Ref<engine::SceneObject> dialog = GetDialogObject(definition->PrefabName, modalPanel);
	if (!dialog) {
		Globals::ReportError("Failed to add popup for definition:\n" + JsonOf(*definition));
		return false;
	}
	_currentDefinition = definition;
	s_dialog = dialog;

	// A kept object may bring a closer from an earlier showing whose record wanted the opposite,
	// so it is both added and removed here.
	if (definition->CloseWithExternalTap)
		dialog->GetOrAdd<Component_Lumo_CloseWithExternalTap>();
	else
		for (Ref<Component_Lumo_CloseWithExternalTap> closer : dialog->GetAll<Component_Lumo_CloseWithExternalTap>())
			engine::DestroyNow(closer);
	// A view that fails leaves a dialog that can be closed.
	if (Ref<IModalDialog> view = dialog->Get<IModalDialog>())
		engine::Guarded(definition->PrefabName, [&] { view->InitFromDefinition(definition); });
	_transition = dialog->GetOrAdd<Component_Lumo_UITransition>();
	// The transition may be showing already, and then it isn't started again.
	if (!_transition->IsShowing())
		_transition->Show();

	dialog->GetOrAdd<ModalDialogCounter>();
	dialog->GetOrAdd<Component_Lumo_CloseWithBackButton>();
	AudioManager::Play(&AudioManager::SFX_Bundle_PageFlipSound);
	return true;
}

Ref<engine::SceneObject> PopupManager::GetDialogObject(const std::string &prefabName,
													   Ref<engine::SceneObject> modalPanel) {
	if (auto kept = CACHE.find(prefabName); kept != CACHE.end()) {
		if (Ref<engine::SceneObject> dialog = kept->second) {
			dialog->SetActive(true);
			// The new dialog lies over one that still fades.
			dialog->SetSiblingIndex(modalPanel->ChildCount() - 1);
			return dialog;
		}
		// The kept object has been destroyed meanwhile, so the entry goes and a new object is
		// made.
		CACHE.erase(kept);
	}
	Ref<engine::Template> prefab = PrefabDB::GetPrefab(prefabName);
	return prefab ? engine::Instantiate(prefab, modalPanel) : nullptr;
}

void PopupManager::SetBackdropShown(bool shown) {
	if (!_screenBackdrop || _screenBackdrop->IsActiveSelf() == shown)
		return;
	// The afterimage is taken while the backdrop is still active.
	if (!shown)
		engine::LeaveAfterimage(_screenBackdrop);
	_screenBackdrop->SetActive(shown);
}

// A template has nothing to set in it.
void PopupManager::Describe(engine::Description<PopupManager> &d) {}
REGISTER_COMPONENT(PopupManager)
