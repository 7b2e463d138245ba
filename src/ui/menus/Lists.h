#pragma once

// Small components for lists of rows, and how rows leave a list.

#include "engine/core/Component.h"

#include <any>
#include <utility>
#include <vector>

namespace engine {
class Grid;
class ScrollView;
class Template;
} // namespace engine

// A row of elements from one template, one for each item of a list. Every IListData on an element is handed its item.
class UI_HorisontalList : public engine::Component {
public:
	// Elements that are there already are used again.
	void SetData(const std::vector<std::any> &value);

	static void Describe(engine::Description<UI_HorisontalList> &d);

	engine::Ref<engine::Template> Prefab;
	// Where the first element stands, and how far it is from each to the next.
	float Offset = 10;
	float Gap = 10;

private:
	engine::Ref<engine::SceneObject> CreateElement();

	std::vector<engine::Ref<engine::SceneObject>> _items;
};

// Holds the scroll view of its object at its start while the first rows are laid out, and then removes itself.
class ScrollView_StartItemsFlushAtOrigin : public engine::Component {
public:
	static void Describe(engine::Description<ScrollView_StartItemsFlushAtOrigin> &d);

private:
	void Awake() override;
	void Update() override;

	engine::Ref<engine::ScrollView> m_scrollView;
	engine::Ref<engine::Grid> m_grid;
	int m_updateCount = 0;
};

// Destroys a row, if it is still there. It is hidden at once, so that a grid passes over it from now on.
void DestroyRow(engine::Ref<engine::Component> row);

template <class Row>
void DestroyRows(std::vector<engine::Ref<Row>> &rows) {
	for (const engine::Ref<Row> &row : std::exchange(rows, {}))
		DestroyRow(row);
}
