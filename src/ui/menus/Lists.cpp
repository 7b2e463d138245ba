/*
 * Keeps lists in step with their data and in their starting position. SetData reuses the elements
 * it has, destroys or creates only the difference, and hands each value to every IListData reader
 * on its element. The other component holds a scroll view at its origin for the first frames in
 * which its grid has children, then removes itself.
 */
#include "ui/menus/Lists.h"

#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/widgets/lists/Grid.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/Reports.h"
#include "ui/IListData.h"

using engine::Ref;

namespace {

constexpr int FRAMES_HELD_AT_START = 5;

} // namespace

void UI_HorisontalList::SetData(const std::vector<std::any> &value) {
	// Surplus elements go from the end, so the rest keep their index and position.
	for (; _items.size() > value.size(); _items.pop_back())
		engine::Destroy(_items.back());
	for (size_t i = 0; i < value.size(); i++) {
		if (i == _items.size())
			_items.push_back(CreateElement());
		if (_items[i])
			for (Ref<IListData> reader : _items[i]->GetAll<IListData>())
				reader->SetData(value[i]);
	}
}

Ref<engine::SceneObject> UI_HorisontalList::CreateElement() {
	Ref<engine::SceneObject> element = engine::Instantiate(Prefab, Object());
	element->SetLayerBelow(Object()->Layer());
	element->SetLocalScale({1, 1, 1});
	// The position comes from the number of elements before this one is added: with Offset 10 and
	// Gap 50 the third stands at 110.
	element->SetLocalPosition({Offset + Gap * float(_items.size()), 0, 0});
	return element;
}

void UI_HorisontalList::Describe(engine::Description<UI_HorisontalList> &d) {
	d.Field("Prefab", &UI_HorisontalList::Prefab);
	d.Field("Offset", &UI_HorisontalList::Offset);
	d.Field("Gap", &UI_HorisontalList::Gap);
}
REGISTER_COMPONENT(UI_HorisontalList)

void ScrollView_StartItemsFlushAtOrigin::Awake() {
	m_scrollView = Get<engine::ScrollView>();
	m_grid = Object()->GetBelow<engine::Grid>(true);
	if (m_scrollView && m_grid)
		return;
	Globals::ReportError(std::string("ScrollView_StartItemsFlushAtOrigin could not find a ") +
						 (m_scrollView ? "Grid below " : "ScrollView on ") + Name());
	// Disabled as well, so that Update can't run with a missing grid or view.
	SetEnabled(false);
	engine::Destroy(this);
}

void ScrollView_StartItemsFlushAtOrigin::Update() {
	// Frames with an empty grid don't count towards the five.
	if (m_grid->Object()->ChildCount() == 0)
		return;
	m_scrollView->SetDragAmount(0, 0);
	if (++m_updateCount == FRAMES_HELD_AT_START)
		engine::Destroy(this);
}

// A template has nothing to set in it.
void ScrollView_StartItemsFlushAtOrigin::Describe(engine::Description<ScrollView_StartItemsFlushAtOrigin> &d) {}
REGISTER_COMPONENT(ScrollView_StartItemsFlushAtOrigin)

void DestroyRow(Ref<engine::Component> row) {
	if (!row)
		return;
	// Hidden first, so the row is out of sight whenever its destruction takes effect.
	row->Object()->SetActive(false);
	engine::Destroy(row->Object());
}
