/*
 * Fills a dialog with a tile for each distinct id in a list of gifts, and hands the gifts over
 * when the player leaves it. InitFromDefinition merges the payloads, makes the tiles and connects
 * the buttons. NavigateItem slides the tiles together, while Update hides those outside the edges
 * that Awake measured. The redeem, close and back buttons lead to RedeemItems, which delivers a
 * gift only if the popup queue still owes it. The tiles show merged sums, but delivery works on
 * the unmerged gifts.
 */
#include "ads_crm/crm/CRMRedeemItemModal.h"

#include "ads_crm/crm/CRMRedeemPopupQueue.h"
#include "app/Game.h"
#include "app/player/Handover.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/CampDelivery.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/graphics/Renderer.h"
#include "engine/motion/Tweens.h"
#include "engine/text/Numbers.h"
#include "engine/text/Utf.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/assets/PrefabNames.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"

#include <algorithm>

using engine::Ref;

namespace {

constexpr int TILES_PER_PAGE = 3;
constexpr float TURN_SECONDS = 0.4f;
constexpr size_t LONGEST_SHORT_NAME = 21;
constexpr float LONG_NAME_FONT_SIZE = 35;

// Gives each kind once, in the order in which they first appear.
std::vector<CRMRedeemPayloadData> MergePayloads(const RedeemGifts &gifts) {
	std::vector<CRMRedeemPayloadData> merged;
	for (const std::shared_ptr<RedeemGiftData> &gift : gifts)
		for (const CRMRedeemPayloadData &payload : gift->payloads) {
			// The sum is made in 64 bits and then clamped: 2000000000 + 500000000 gives 2147483647
			// instead of overflowing an int. The entries are copies, so the amounts that Grant
			// reads later stay as they were.
			if (auto same = std::ranges::find(merged, payload.id, &CRMRedeemPayloadData::id); same != merged.end())
				same->SetAmount(int(std::clamp<int64_t>(int64_t(same->amount) + payload.amount, INT32_MIN, INT32_MAX)));
			else
				merged.push_back(payload);
		}
	return merged;
}

// Delivers a payload as a list that repeats its kind, so an amount of 3 gives three entries. A
// negative amount counts as 0, since its cast to size_t would ask for a huge list. An id without a
// kind is passed over.
void Grant(const RedeemGiftData &gift) {
	for (const CRMRedeemPayloadData &payload : gift.payloads)
		if (auto *kind = MatchObjectDefinition::Definitions.TryGetValue(payload.id))
			Handover::InOneWrite([&] { DeliverToCamp(std::vector(size_t(std::max(payload.amount, 0)), *kind)); });
}

} // namespace

// ---- A tile ----

void CRMRedeemItemModalElement::Init(const std::string &id, int amount) {
	auto *kind = MatchObjectDefinition::Definitions.TryGetValue(id);
	std::string name = kind ? (*kind)->Name() : id;
	ItemCount->SetText(engine::ToText(amount));
	ItemName->SetText(name);
	// A name of 21 UTF-16 units keeps the label's own size, and one of 22 gets the smaller font.
	// Nothing sets the size back, so Init expects a fresh tile.
	if (engine::CountUtf16(name) > LONGEST_SHORT_NAME)
		ItemName->SetFontSize(LONG_NAME_FONT_SIZE);
	if (kind)
		m_itemDrawnObject = DrawnObject::CreateIcon_ForLumo(id, itemIcon, true);
	itemIcon->SetEnabled(true);
}

void CRMRedeemItemModalElement::ActivateMask(bool) {
	// Stays null when Init found no kind for the id.
	if (m_itemDrawnObject)
		for (const Ref<engine::Renderer> &renderer : m_itemDrawnObject->m_root->GetAllBelow<engine::Renderer>(true))
			renderer->clipped = true;
}

void CRMRedeemItemModalElement::Describe(engine::Description<CRMRedeemItemModalElement> &d) {
	d.Field("ItemName", &CRMRedeemItemModalElement::ItemName);
	d.Field("ItemCount", &CRMRedeemItemModalElement::ItemCount);
	d.Field("itemIcon", &CRMRedeemItemModalElement::itemIcon);
}
REGISTER_COMPONENT(CRMRedeemItemModalElement)

// ---- The dialog ----

void CRMRedeemItemModal::Awake() {
	engine::Rect window = grid->Get<engine::Widget>()->LocalRect();
	// Tiles are judged by their position alone. With a window from 0 to 600 and cells of 200, the
	// edges are -100 and 600. A first page at 100, 300 and 500 shows, and a fourth tile at 700
	// doesn't. After a turn the third tile stands at exactly -100, which the strict comparison in
	// Update hides.
	_leftEdgePos = window.x - grid->CellSize().x / 2;
	_rightEdgePos = window.x + window.width;
}

void CRMRedeemItemModal::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	_definition = std::dynamic_pointer_cast<CRMRedeemModalDefintion>(definition);
	// A definition of another type leaves the dialog without listeners and tiles.
	if (!_definition)
		return;
	Game::Instance->CheckCRMRedeem = false;

	// These listeners end with the dialog.
	engine::Callback<> redeem(this, &CRMRedeemItemModal::RedeemItems);
	leftButton->Clicked.Add({this, &CRMRedeemItemModal::TurnLeft});
	rightButton->Clicked.Add({this, &CRMRedeemItemModal::TurnRight});
	redeemButton->Clicked.Add(redeem);
	closeButton->Clicked.Add(redeem);
	Object()->GetOrAdd<Component_Lumo_CloseWithBackButton>()->HideCallback = redeem;

	RemoveAllItems();
	for (const CRMRedeemPayloadData &payload : MergePayloads(_definition->Items)) {
		Ref<engine::SceneObject> tile =
			engine::Instantiate(PrefabDB::GetPrefab(PrefabDB::kPrefabName_Lumo_CRMRedeemItemElement), grid->Object());
		Lumo_MenuItems.push_back(tile->Get<CRMRedeemItemModalElement>());
		Lumo_MenuItems.back()->Init(payload.id, payload.amount);
	}
	LayOutTiles();
	ActivateMask();
	SendHwAnalyticEvent("visible");
}

// Tiles that don't fill a page stand in its middle.
void CRMRedeemItemModal::LayOutTiles() {
	// The row moves left by half its visible width. With cells of 200, two tiles give -200 and
	// seven give -300, as no more than three columns count.
	int columns = std::min(int(Lumo_MenuItems.size()), TILES_PER_PAGE);
	grid->Object()->SetLocalPosition({-grid->CellSize().x * float(columns) / 2, 0, 0});
	grid->Reposition();
	ShowArrows();
}

void CRMRedeemItemModal::RemoveAllItems() {
	for (; !Lumo_MenuItems.empty(); Lumo_MenuItems.pop_back())
		engine::DestroyNow(Lumo_MenuItems.back()->Object());
}

void CRMRedeemItemModal::ActivateMask() {
	for (const Ref<CRMRedeemItemModalElement> &tile : Lumo_MenuItems)
		tile->ActivateMask(true);
}

void CRMRedeemItemModal::Update() {
	// The dialog does this for its tiles, because a tile that is switched off must be found again
	// when it slides back in.
	for (const Ref<CRMRedeemItemModalElement> &tile : Lumo_MenuItems) {
		float x = tile->Object()->LocalPosition().x;
		tile->Object()->SetActive(_leftEdgePos < x && x < _rightEdgePos);
	}
}

// After a last page that is full there comes an empty one.
bool CRMRedeemItemModal::CanTurn(Direction direction) const {
	// Seven tiles give 7 / 3 = 2, so pages 0 to 2 can be reached. Two tiles give 0, and neither
	// arrow shows.
	return direction == Direction::Left ? _pageIndex > 0 : _pageIndex < int(Lumo_MenuItems.size()) / TILES_PER_PAGE;
}

void CRMRedeemItemModal::ShowArrows() {
	leftButton->Object()->SetActive(CanTurn(Direction::Left));
	rightButton->Object()->SetActive(CanTurn(Direction::Right));
}

// One tween of the dialog moves all tiles, for that of a hidden tile would stand still.
void CRMRedeemItemModal::NavigateItem(Direction direction) {
	// Turns asked for during a slide are dropped, not queued, until EndTurn clears the flag.
	// Otherwise two tweens would set the same positions.
	if (_isTweening || !CanTurn(direction))
		return;
	_isTweening = true;
	int from = _pageIndex;
	_pageIndex += direction == Direction::Right ? 1 : -1;
	ShowArrows();
	auto showPage = [this](float page) {
		// Counts in cells, with 0.5 as the middle of the first column. Page 1 starts at 0.5 - 3 =
		// -2.5, which brings the fourth tile to 0.5. The page is a fraction while the tween runs.
		float column = 0.5f - page * TILES_PER_PAGE;
		for (const Ref<CRMRedeemItemModalElement> &tile : Lumo_MenuItems) {
			engine::Vec3 place = tile->Object()->LocalPosition();
			tile->Object()->SetLocalPosition({column++ * grid->CellSize().x, place.y, place.z});
		}
	};
	engine::Tweens::Value(Object(), float(from), float(_pageIndex), showPage,
						  {.time = TURN_SECONDS, .realTime = true, .onComplete = {this, &CRMRedeemItemModal::EndTurn}});
}

void CRMRedeemItemModal::RedeemItems() {
	// It hides first: a dialog that a new object stacks on one that still shows would bring that one back.
	Get<Component_Lumo_UITransition>()->Hide();
	if (!_definition)
		return;
	bool hasGranted = false;
	// Settle removes the gift from the stored list, so its delivery belongs in the same InOneWrite
	// call, or a gift could be struck off and never arrive. Settle compares pointers: the
	// definition must hold the queue's own gift objects, not copies. If two dialogs hold the same
	// gift, the second gets false and grants nothing.
	Handover::InOneWrite([&] {
		for (const std::shared_ptr<RedeemGiftData> &gift : _definition->Items)
			if (Game::Instance->CRMRedeemPopupQueue_->Settle(gift)) {
				Grant(*gift);
				hasGranted = true;
			}
	});
	if (hasGranted)
		SendHwAnalyticEvent("redeemed");
}

// The event adds up the amounts of gifts with the same id.
void CRMRedeemItemModal::SendHwAnalyticEvent(const std::string &type) {
	// Uses each gift's own ID and Amount, not the sums on the tiles. There is no null check here,
	// so callers must make sure that _definition is set.
	std::vector<std::pair<std::string, int>> amounts;
	for (const std::shared_ptr<RedeemGiftData> &gift : _definition->Items)
		amounts.emplace_back(gift->ID, gift->Amount);
	Handover::Garnish([&] { HwAnalyticsHelper::SendCRMRedeemItemEvent(type, amounts); });
}

void CRMRedeemItemModal::Describe(engine::Description<CRMRedeemItemModal> &d) {
	using View = CRMRedeemItemModal;
	d.Field("leftButton", &View::leftButton);
	d.Field("rightButton", &View::rightButton);
	d.Field("redeemButton", &View::redeemButton);
	d.Field("closeButton", &View::closeButton);
	d.Field("grid", &View::grid);
}
REGISTER_COMPONENT(CRMRedeemItemModal)
