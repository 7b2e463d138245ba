#pragma once

#include <memory>

class ModalDialogDefinition;

// A dialog that comes unasked may lie where the player was just tapping, and so it asks before it takes gems. The
// question lies over the dialog, which comes back after it and then hears of a yes.
namespace GemQuestion {

void Ask(std::shared_ptr<ModalDialogDefinition> dialog, int gems);
// Whether the player has said yes to that dialog, and to just this price. It is told once.
bool TakeYes(const std::shared_ptr<ModalDialogDefinition> &dialog, int gems);

} // namespace GemQuestion
