/*
 * Sharing puts the text on the clipboard, in place of what was there.
 */
#include "social/HwNativeShare.h"

#include "platform/Clipboard.h"

void HwNativeShare::Share(const std::string &text) {
	Clipboard::SetText(text);
}
