#pragma once

#include "engine/core/Component.h"
#include "foundation/ids/FogGroupID.h"
#include "foundation/values/HwGrid.h"
#include "social/visit/HwWanderer.h"
#include "ui/hud/LoadTransition.h"

#include <memory>
#include <vector>

class Cell;
class Component_Lumo_CampProfilePic;
class DrawnObject;
class HwUserModel;
class Sea;
struct HwFriendCamp;
struct SaveData_DrawnObject;
struct SaveData_OwnedMonsters;

// The camp of a friend, to look at: their land, the pictures of what stands on it, and some of their dragons in the
// air. It has no board and no level, so nothing in it counts for the visitor, and nothing of it is saved.
class HwCamp : public engine::Component, public LoadTransition {
public:
	using Records = std::vector<std::shared_ptr<SaveData_DrawnObject>>;
	// Dragons of like rarity, by whether their item level is low or high.
	struct DragonGroup {
		Records lowLevels;
		Records highLevels;
	};
	// The dragons at home, sorted for the choice of those that are shown.
	struct DragonCatalog {
		DragonGroup highRarity;
		DragonGroup lowRarity;
		DragonGroup others;
	};

	// The camp that is being visited; none in every other scene.
	static inline engine::Ref<HwCamp> Instance;

	void LoadCamp(std::shared_ptr<HwUserModel> i_user, std::shared_ptr<HwFriendCamp> i_campData);
	// Gives the corner of some square that has ground, for a dragon to fly to.
	HwDestination GetDragonDestination() const;
	engine::Bounds GetBounds(int width, int height) const;
	// Chooses at most twenty dragons to show. Of a large flock the rare ones come first, and one may come twice.
	static Records ChooseDragons(const SaveData_OwnedMonsters &monsters);

	// The buttons
	void QuitCamp();
	void InviteFriendFromCamp();
	void OnReportClicked();
	// A friend's dragon book stays shut.
	void OpenDragonBook() {}
	void CloseDragonBook() {}

	static void Describe(engine::Description<HwCamp> &d);

	HwGrid<engine::Ref<Cell>> ground;
	std::vector<HwIndex> visibleIndices;
	std::vector<HwIndex> foggedIndices;

private:
	void Awake() override;
	void LateUpdate() override;
	void ShowHeader();
	void ShowInviteMarkers();
	void SetUpCamera();
	engine::Routine StartMusic();

	// The land
	FogGroupID FogAt(HwIndex index) const;
	engine::Vec3 GetCenterPosition(HwIndex index) const;
	void LoadTiles();
	engine::Ref<Cell> LoadTile(HwIndex index);
	void SetConnections(HwIndex index, Cell &cell) const;
	void LoadDeadLand();
	void LoadFog();

	// What stands on it and flies over it
	engine::Ref<DrawnObject> CreateCopy(const SaveData_DrawnObject &record);
	void LoadObject(const SaveData_DrawnObject &record);
	void LoadDragon(const SaveData_DrawnObject &record);
	static DragonCatalog CreateCatalog(const Records &dragons);
	static void AddToGroup(DragonGroup &group, const std::shared_ptr<SaveData_DrawnObject> &dragon);
	static int GetDragonCount(int percentage, int limit);

	engine::Ref<Component_Lumo_CampProfilePic> photoImage;
	engine::Ref<engine::Label> dragonPowerLabel;
	engine::Ref<engine::Label> scoreLabel;
	engine::Ref<engine::Label> starsLabel;
	engine::Ref<engine::Label> nameLabel;
	engine::Ref<engine::SceneObject> inviteButton;
	engine::Ref<engine::SceneObject> inviteSent;
	engine::Ref<engine::SceneObject> reportButton;
	engine::Ref<Sea> m_sea;

	HwIsometric iso{1.202107f, -0.49975f, 0.261094f, 0.60745f};
	std::shared_ptr<HwUserModel> user;
	std::shared_ptr<HwFriendCamp> friendCampData;
};
