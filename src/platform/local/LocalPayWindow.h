#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

struct LocalOrder;
namespace engine {
class Label;
}

// The window of this machine's payment plug-in. It shows what is bought and its price, and says that the payment is
// only pretended. Like another app's window it lies over everything, has the back key to itself, and stays when the
// game changes its scene.
class LocalPayWindow : public engine::Component {
public:
	// Calls back once, with whether the player has paid.
	static void Show(const LocalOrder &order, engine::Callback<bool> answer);

	void Pay() { Close(true); }
	void Cancel() { Close(false); }

	static void Describe(engine::Description<LocalPayWindow> &d);

private:
	void OnEnable() override;
	void Update() override;
	void OnDisable() override;
	void Close(bool isPaid);

	engine::Ref<engine::Label> m_title;
	engine::Ref<engine::Label> m_price;
	engine::Callback<bool> m_answer;
};
