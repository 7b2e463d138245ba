/*
 * Fills two icon slots with pictures when the component starts, and passes Show and Hide on to the
 * transition component of the same object. Both slots are used without a null test, so they must
 * be set through the described fields before Start runs.
 */
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "foundation/assets/PrefabNames.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

using engine::Ref;

// The panel that explains, in two pictures, why some clouds stay and how a key lifts them.
class Modal_MysticCloudLock final : public engine::Component {
public:
	void Show() { Transitioner()->Show(); }
	void Hide() { Transitioner()->Hide(); }

	// The two slots are described so that they can be set from outside. The transition isn't,
	// because it is found when needed.
	static void Describe(engine::Description<Modal_MysticCloudLock> &d) {
		d.Field("m_drawnIcon_lock", &Modal_MysticCloudLock::m_drawnIcon_lock);
		d.Field("m_drawnIcon_howTo", &Modal_MysticCloudLock::m_drawnIcon_howTo);
		d.Operation("Show", &Modal_MysticCloudLock::Show);
		d.Operation("Hide", &Modal_MysticCloudLock::Hide);
	}

private:
	void Start() override {
		Fill(m_drawnIcon_lock, PrefabDB::kPrefabName_CloudDungeon_LockAndClouds);
		Fill(m_drawnIcon_howTo, PrefabDB::kPrefabName_CloudDungeon_HowToUnlock);
	}

	static void Fill(Ref<Component_Lumo_DrawnObjectIcon> slot, const char *picture) {
		// A slot that already holds an object keeps it, so no second picture is laid over the
		// first.
		if (!slot->HasDrawnObject())
			DrawnObject::CreateIcon_ForLumo(picture, slot, false);
	}

	Ref<Component_Lumo_UITransition> Transitioner() {
		// Looked up at the first use and then kept. While nothing is found, each call searches
		// again.
		if (!m_transitioner)
			m_transitioner = Get<Component_Lumo_UITransition>();
		return m_transitioner;
	}

	Ref<Component_Lumo_DrawnObjectIcon> m_drawnIcon_lock;
	Ref<Component_Lumo_DrawnObjectIcon> m_drawnIcon_howTo;
	Ref<Component_Lumo_UITransition> m_transitioner;
};
REGISTER_COMPONENT(Modal_MysticCloudLock)
