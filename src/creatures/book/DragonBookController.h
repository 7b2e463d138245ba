#pragma once

#include "creatures/book/DragonBook.h"
#include "creatures/book/DragonBookTabView.h"
#include "engine/core/Callback.h"

#include <utility>

class DragonBookItemView;
class DragonBookView;

// Keeps the dragon book in step with the board, fills its screen, and does what the cards' buttons ask for. It belongs
// to the screen, and is made when that first opens in a scene.
class DragonBookController {
public:
	using Tab = engine::Ref<DragonBookTabView>;
	using Card = engine::Ref<DragonBookItemView>;

	explicit DragonBookController(engine::Ref<DragonBookView> screen);
	~DragonBookController() { Destroy(); }
	DragonBookController(const DragonBookController &) = delete;
	DragonBookController &operator=(const DragonBookController &) = delete;

	// Brings the screen up to date. It is called at every opening.
	void Show();
	// Stops listening to the board.
	void Destroy();

	void OnSwitchTab(Tab tabView);
	void OnInfo(Card card);
	void OnMerge(Card card);
	void MergeConfirmed(const DragonBook::Item &item);
	void OnRename(Card card);

private:
	using BoardEvent = engine::Event<engine::Ref<DrawnObject>>;

	// One of its operations as a callback that ends with the screen.
	template <class Argument>
	engine::Callback<Argument> Bind(void (DragonBookController::*operation)(Argument)) {
		return {view, [this, operation](Argument argument) { (this->*operation)(argument); }};
	}

	static std::shared_ptr<SaveData_DragonBook> LoadRecord();
	static std::shared_ptr<SaveData_DragonBook> PersistDragonBookFirstTime();
	void PersistDragonBook() const;

	void UpdateTabViews();
	static DragonBookTabView::State GetTabState(const DragonBookTab &breed);
	// Whether the item's tab is to point out that it can merge.
	bool CanMerge(const DragonBookItem &item) const;
	// The cards of the active tab, made anew.
	void RefreshCards();
	void UpdateItemViews(const DragonBook::Items &items, const std::vector<Card> &cards);
	void SendCounts() const;

	void OnObjSpawn(engine::Ref<DrawnObject> obj);
	void OnObjDestroy(engine::Ref<DrawnObject> obj) { book.RemoveObj(obj); }

	DragonBook book;
	engine::Ref<DragonBookView> view;
	std::vector<std::pair<BoardEvent *, engine::ListenerHandle>> m_listeners;
};
