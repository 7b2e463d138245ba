#pragma once

#include "ui/dialogs/ModalDialogDefinition.h"

struct BundleData;

// The record of the dialog that offers a bundle while its time runs.
class ModalTimedBundleDefinition : public ModalDialogDefinition {
public:
	explicit ModalTimedBundleDefinition(std::shared_ptr<BundleData> bundle)
		: ModalDialogDefinition("ModalDialog_TimedBundle"), bundleData(std::move(bundle)) {}

	std::shared_ptr<BundleData> bundleData;
};
