#pragma once

#include "foundation/Singleton.h"
#include "ui/dialogs/ModalDialogDefinition.h"
#include "ui/dialogs/PopupAdditionMode.h"

#include <list>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

class Component_Lumo_UITransition;

// The one queue of all dialogs, which shows one at a time. A dialog that begins to hide is taken away, and the next one
// follows.
class PopupManager : public Singleton<PopupManager> {
public:
	// Takes up a dialog. It appears with the manager's next frame step.
	static void Show(std::shared_ptr<ModalDialogDefinition> modalDef, PopupAdditionMode mode);
	static void Show(const std::string &prefabName, PopupAdditionMode mode) {
		Show(ModalDialogDefinition::Create(prefabName), mode);
	}
	// These two drop dialogs that wait. One that shows already stays.
	static void RemoveFromQueue(std::string_view prefabName);
	static void RemoveFromQueue(const std::shared_ptr<ModalDialogDefinition> &def);
	// These two also close one that shows. Nothing is answered by that.
	static void Withdraw(std::string_view prefabName);
	static void Withdraw(const std::shared_ptr<ModalDialogDefinition> &def);
	// The dialog that shows or is about to. None while the next one waits for a tip to be read.
	static std::shared_ptr<ModalDialogDefinition> Due();
	// Whether no dialog shows or waits, and no tip is being read. Then the next thing may come by itself.
	static bool IsQuiet();
	static void SceneExitCleanup();
	// The record as text for a report. It holds only what every record has, for the rest may be about friends, or about
	// what they wrote.
	static std::string JsonOf(const ModalDialogDefinition &definition);

	static void Describe(engine::Description<PopupManager> &d);

	// The queue. Its first dialog shows, or is the next to show.
	static std::list<std::shared_ptr<ModalDialogDefinition>> ModalDialogs;

private:
	void Update() override;
	// Ends the closed dialog. The answer is its object, which is on its way out, or none when the object is kept.
	static engine::Ref<engine::SceneObject> TakeClosedDialogAway();
	// Shows the next dialog of the queue. False when there is none.
	static bool ShowNext(engine::Ref<engine::SceneObject> modalPanel);
	static engine::Ref<engine::SceneObject> GetDialogObject(const std::string &prefabName,
															engine::Ref<engine::SceneObject> modalPanel);
	static void SetBackdropShown(bool shown);

	// The transition of the dialog on screen. When it was set and is gone, the dialog has ended by itself and counts as
	// closed.
	static inline engine::Ref<Component_Lumo_UITransition> _transition;
	static inline engine::Ref<engine::SceneObject> s_dialog;
	static std::shared_ptr<ModalDialogDefinition> _currentDefinition;
	static inline engine::Ref<engine::SceneObject> _screenBackdrop;
	// Kept dialogs by their templates.
	static std::unordered_map<std::string, engine::Ref<engine::SceneObject>> CACHE;
};
