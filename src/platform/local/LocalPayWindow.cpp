/*
 * Shows an order in a window made from a template and passes the player's choice to a callback.
 * Show fills in the texts and stores the callback. Pay, Cancel and the back key all lead to Close,
 * which destroys the window and gives the answer.
 */
#include "platform/local/LocalPayWindow.h"

#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/input/ReservedKey.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UITouch.h"
#include "platform/local/LocalOrder.h"

#include <utility>

void LocalPayWindow::Show(const LocalOrder &order, engine::Callback<bool> answer) {
	engine::Ref<LocalPayWindow> window = engine::Instantiate("LocalPayWindow")->Get<LocalPayWindow>();
	window->m_title->SetText(order.title);
	window->m_price->SetText("￥" + engine::ToText(order.price, "G7"));
	window->m_answer = std::move(answer);
	engine::UITouch::CancelAll();
}

void LocalPayWindow::OnEnable() {
	engine::Input::ReserveKey(engine::Key::Back);
}

void LocalPayWindow::Update() {
	// The back key counts as a refusal, so the callback gets false.
	if (engine::Input::ReservedKeyReleased())
		Cancel();
}

void LocalPayWindow::OnDisable() {
	engine::Input::ReserveKey(std::nullopt);
}

// The window stands until the frame ends, and so the key that closes it does nothing else.
void LocalPayWindow::Close(bool isPaid) {
	engine::Destroy(Object());
	// The callback is moved out of the member before it runs, so the window no longer holds it
	// during the call.
	std::exchange(m_answer, nullptr)(isPaid);
}

void LocalPayWindow::Describe(engine::Description<LocalPayWindow> &d) {
	d.Field("title", &LocalPayWindow::m_title);
	d.Field("price", &LocalPayWindow::m_price);
	d.Operation("Pay", &LocalPayWindow::Pay);
	d.Operation("Cancel", &LocalPayWindow::Cancel);
}
REGISTER_COMPONENT(LocalPayWindow)
