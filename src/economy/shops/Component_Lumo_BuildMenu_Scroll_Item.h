#pragma once

#include "economy/shops/CatalogueLine.h"

class BuildMenu_ItemDefinition;

// A line of the build menu. It shows the building and sells its site, for which the board must have room.
class Component_Lumo_BuildMenu_Scroll_Item : public CatalogueLine {
public:
	void SetInfo(engine::Def<BuildMenu_ItemDefinition> row);
	const CatalogueRow &Row() const override;

	static void Describe(engine::Description<Component_Lumo_BuildMenu_Scroll_Item> &d);

	engine::Def<BuildMenu_ItemDefinition> m_itemDefinition;

private:
	void Sell() override;
	const char *StoreType() const override { return "build_shop"; }
	void PlayUnlockFanfare() const override;
};
