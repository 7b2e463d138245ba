/*
 * Keeps a running count of enabled modal dialogs, which stays right only while each enable is
 * matched by one disable.
 */
#include "ui/dialogs/DialogClosers.h"

void ModalDialogCounter::OnEnable() {
	_numEnabledModals++;
}
void ModalDialogCounter::OnDisable() {
	_numEnabledModals--;
}
