#include "board/behaviours/Component_Nest.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"

// The picture of a nest has no taps, and keeps all its eggs.
void Component_Nest::Start() {
	engine::Ref<DrawnObject> nest = Get<DrawnObject>();
	if (nest && nest->Definition && nest->HasTapsAvailable())
		UpdateEggVisibility(nest->m_tapsLeft);
}

void Component_Nest::UpdateEggVisibility(int eggsLeft) {
	for (size_t i = 0; i < m_eggs.size(); i++)
		m_eggs[i]->SetActive(int(i) < eggsLeft);
}

void Component_Nest::Describe(engine::Description<Component_Nest> &d) {
	d.Field("m_eggs", &Component_Nest::m_eggs);
}
REGISTER_COMPONENT(Component_Nest)
