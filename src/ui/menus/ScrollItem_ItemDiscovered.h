#pragma once

#include "board/kinds/DiscoveryItemStateID.h"
#include "engine/core/Component.h"

class Component_GameObjBaseAnimTween;
class Component_Lumo_DrawnObjectIcon;
class MatchObjectDefinition;
namespace engine {
class Label;
class Template;
class Widget;
} // namespace engine

// A row of the discovery menu: one kind of a chain, as far as the player knew it when the menu opened. A tap unlocks
// one that was just discovered.
class ScrollItem_ItemDiscovered : public engine::Component {
public:
	void SetInfo(engine::Def<MatchObjectDefinition> def, bool isLastInChain);
	void Event_Clicked();

	static void Describe(engine::Description<ScrollItem_ItemDiscovered> &d);

	engine::Ref<engine::SceneObject> m_lockedStateContainer;
	engine::Ref<engine::SceneObject> m_unlockedStateContainer;
	engine::Ref<engine::Widget> m_particleBurstLocatorWidget;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnIcon_main;
	engine::Ref<engine::Label> m_labelName;
	engine::Ref<engine::Label> m_itemDesc;
	engine::Ref<engine::Label> m_labelLevel;
	engine::Ref<engine::Label> m_labelRarity;
	engine::Ref<engine::Label> m_questionMarks;
	engine::Ref<engine::SceneObject> m_tapToUnlock;
	// The arrow that points to the next row.
	engine::Ref<engine::SceneObject> m_arrow;
	engine::Ref<engine::SceneObject> m_rays;
	engine::Ref<engine::SceneObject> m_baubelIcon;
	engine::Ref<Component_GameObjBaseAnimTween> m_baubelPulser;
	engine::Def<MatchObjectDefinition> m_def;
	bool m_isLastInChain = false;
	DiscoveryItemStateID m_discoveryState = DiscoveryItemStateID::NONE;

private:
	void Init();
	void TemplateArrived(engine::Ref<engine::Template> prefab);
	void ShowLevel();
	void ShowAsDiscovered(bool withRays);
	void UpdateDescriptionState();
	bool ShouldShowDescriptionBasedOnChainPosition() const;
	void TriggerUnlock();
	void TryPlayAudioCueForDiscovery();
};
