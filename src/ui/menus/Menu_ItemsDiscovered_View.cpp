// The discovery menu on the screen.

#include "board/kinds/DiscoveryChain.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/lists/CenterOnChild.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/hud/DiscoveryMenuDefinition.h"
#include "ui/hud/Menu_ItemsDiscovered.h"
#include "ui/menus/ScrollItem_ItemDiscovered.h"

#include <utility>

using engine::Ref;
using Menu = Menu_ItemsDiscovered;

// No definition, or one of another type, fails the cast and leaves the menu as it was.
void Menu::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	auto *record = dynamic_cast<DiscoveryMenuDefinition *>(definition.get());
	if (!record)
		return;
	m_headerChainInfo->SetActive(record->Type == DiscoveryMenuTypeID::ChainInfo);
	m_headerDiscovery->SetActive(record->Type == DiscoveryMenuTypeID::Discovery);
	m_labelChain->SetText(record->Definition->ChainName());
	AddAllItems(record->Definition);
	m_transitioner->Show();
}

// Expects GridChildren to be empty, because FocusScrollViewOnItem takes a row's index in it for
// its place in the chain. A kind without a chain gets no rows.
void Menu::AddAllItems(Kind discoveredItem) {
	m_grid->SetEnabled(true);
	engine::Def<DiscoveryChain> chain = DiscoveryChain::DiscoveryChains[discoveredItem->EnglishChainName];
	Ref<engine::Template> prefab = PrefabDB::GetPrefab(PrefabDB::kPrefabName_Lumo_DiscoveryScrollItem);
	for (int i = 0; chain && i < chain->ChainSize; i++) {
		Kind kind = chain->Chain.at(size_t(i));
		if (!kind) {
			Globals::ReportError(engine::Format(
				"Encountered a null instance in a DiscoveryChain where we expected to find an item. Chain: "
				"{0} thinks it has {1} items, but a null item was found at chain.Chain[i] where i={2}",
				discoveredItem->EnglishChainName, chain->ChainSize, i));
			// Stopping here, rather than skipping the gap, keeps each row at the index of its kind
			// in the chain. A chain cut short has no row marked as the last, so its last row keeps
			// the arrow.
			break;
		}
		GridChildren.push_back(engine::Instantiate(prefab, m_grid->Object())->Get<ScrollItem_ItemDiscovered>());
		GridChildren.back()->SetInfo(kind, i == chain->ChainSize - 1);
	}
	// Only noted here: the next Update lays the rows out, and the one after it centres the kind.
	m_needsLayoutRefresh = true;
	m_itemToFocusOnDuringRefresh = discoveredItem;
}

// The rows are centred one frame after their layout.
void Menu::Update() {
	// Each exchange takes its request as it is served, so one filling leads to one layout and one
	// centring.
	if (std::exchange(m_needsLayoutRefresh, false))
		m_grid->Reposition();
	else if (m_itemToFocusOnDuringRefresh)
		FocusScrollViewOnItem(std::exchange(m_itemToFocusOnDuringRefresh, nullptr));
}

// ChainPosition counts from 1, so a kind at position 4 has row 3. A position of 0 would give -1,
// which becomes a huge number as a size_t and fails the same check.
void Menu::FocusScrollViewOnItem(Kind focusOn) {
	// A kind behind a gap in its chain has no row.
	if (size_t index = size_t(focusOn->ChainPosition - 1); index < GridChildren.size())
		m_centerOnChild->CenterOn(GridChildren[index]->Object());
	// From here on the player scrolls freely.
	m_centerOnChild->SetEnabled(false);
}

void Menu::ClearAllItems() {
	m_grid->SetEnabled(true);
	// GridChildren is empty before the first row goes, so nothing can reach a row through it while
	// they are taken apart.
	for (Ref<ScrollItem_ItemDiscovered> row : std::exchange(GridChildren, {})) {
		// Off the grid first, so that the layout asked for below no longer counts this row,
		// whenever its destruction takes effect.
		row->Object()->SetParent(nullptr);
		if (Ref<DrawnObject> icon = row->m_drawnIcon_main->DrawnObj())
			icon->DestroyDrawnObject_UI_Icon();
		engine::Destroy(row->Object());
	}
	m_needsLayoutRefresh = true;
}

void Menu::CloseAndClear() {
	ClearAllItems();
	m_transitioner->Hide();
}

void Menu::Awake() {
	SetHideCallbacks({this, &Menu::ClearAllItems});
}

// The callbacks hold a pointer to this menu. Clearing them keeps a closer from calling a menu that
// is gone.
void Menu::OnDestroy() {
	SetHideCallbacks(nullptr);
}

// Either closer may be missing from the menu's object; the one that is there still gets the
// callback.
void Menu::SetHideCallbacks(const engine::Callback<> &callback) {
	if (Ref<Component_Lumo_CloseWithExternalTap> closer = Get<Component_Lumo_CloseWithExternalTap>())
		closer->Event_ToCallWhenHideIsActivated = callback;
	if (Ref<Component_Lumo_CloseWithBackButton> closer = Get<Component_Lumo_CloseWithBackButton>())
		closer->HideCallback = callback;
}

void Menu::Describe(engine::Description<Menu> &d) {
	d.Field("m_transitioner", &Menu::m_transitioner);
	d.Field("m_labelChain", &Menu::m_labelChain);
	d.Field("m_grid", &Menu::m_grid);
	d.Field("m_centerOnChild", &Menu::m_centerOnChild);
	d.Field("m_headerDiscovery", &Menu::m_headerDiscovery);
	d.Field("m_headerChainInfo", &Menu::m_headerChainInfo);
	d.Operation("CloseAndClear", &Menu::CloseAndClear);
}
REGISTER_COMPONENT(Menu_ItemsDiscovered)
