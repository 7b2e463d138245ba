// Components that keep what is meant for an editor out of a scene that plays. Only templates name them.

#include "engine/core/Description.h"
#include "engine/log/Log.h"
#include "foundation/Reports.h"
#include "level/land/Component_KeyObject.h"

using engine::Component;
using engine::Description;
using engine::Ref;
using engine::SceneObject;

// Removes components that only help while a scene is staged, and then itself.
class EditorComponentDisabler : public Component {
public:
	static void Describe(Description<EditorComponentDisabler> &d) {
		d.Field("m_componentsToDisable", &EditorComponentDisabler::m_componentsToDisable);
	}

private:
	void Start() override {
		if (m_componentsToDisable.empty())
			Globals::ReportError("EditorComponentDisabler had no component to disable.");
		for (Ref<Component> component : m_componentsToDisable)
			engine::Destroy(component);
		engine::Destroy(this);
	}

	// A path names the first component of its object.
	std::vector<Ref<Component>> m_componentsToDisable;
};
REGISTER_COMPONENT(EditorComponentDisabler)

// Marks an object that an editor's tree would leave out. There is no editor, so nothing reads the mark.
class HiddenInHierarchy : public Component {
public:
	// A template has nothing to set in it.
	static void Describe(Description<HiddenInHierarchy> &) {}
};
REGISTER_COMPONENT(HiddenInHierarchy)

// Gives that mark to an object with many sprites below it.
class HideInHierarchy : public Component {
public:
	static void Describe(Description<HideInHierarchy> &d) { d.Field("sprites", &HideInHierarchy::sprites); }

private:
	void OnEnable() override { sprites->GetOrAdd<HiddenInHierarchy>(); }

	Ref<SceneObject> sprites;
};
REGISTER_COMPONENT(HideInHierarchy)

// Only holds a list of keys, for a developer to look at.
class KeyObjectDebugTool : public Component {
public:
	static void Describe(Description<KeyObjectDebugTool> &d) { d.Field("keyObjects", &KeyObjectDebugTool::keyObjects); }

private:
	std::vector<Ref<Component_KeyObject>> keyObjects;
};
REGISTER_COMPONENT(KeyObjectDebugTool)

// ---- Debug panels, each of which takes itself out of a scene that it was left in ----

// The panel for choosing a profile or a cloud save.
class UIDebugChooseProfile : public Component {
public:
	static void Describe(Description<UIDebugChooseProfile> &d) { d.Field("parts", &UIDebugChooseProfile::m_parts); }

private:
	void Awake() override { Object()->SetActive(false); }

	// These are its lists, filters, toggles, texts and the templates of its rows.
	std::vector<Ref<SceneObject>> m_parts;
};
REGISTER_COMPONENT(UIDebugChooseProfile)

// The panel for switching profiles.
class UIDebugPictoloom : public Component {
public:
	// A template has nothing to set in it.
	static void Describe(Description<UIDebugPictoloom> &) {}

private:
	void Awake() override {
		engine::Log::Error("disabling profile switcher");
		Object()->SetActive(false);
	}
};
REGISTER_COMPONENT(UIDebugPictoloom)

// The panel for trying levels.
class UIDebugLevelTestTool : public Component {
public:
	// A template has nothing to set in it.
	static void Describe(Description<UIDebugLevelTestTool> &) {}

private:
	void Awake() override {
		engine::Log::Info("disabling level test tool");
		Object()->SetActive(false);
		engine::DestroyNow(Object());
	}
};
REGISTER_COMPONENT(UIDebugLevelTestTool)

// The overlay for looking into a live event.
class HwEventCorvaDebug : public Component {
public:
	// A template has nothing to set in it.
	static void Describe(Description<HwEventCorvaDebug> &) {}

private:
	void Awake() override { engine::Destroy(this); }
};
REGISTER_COMPONENT(HwEventCorvaDebug)
