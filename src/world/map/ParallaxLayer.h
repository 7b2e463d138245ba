#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "engine/text/EnumNames.h"
#include "foundation/values/SmallValues.h"

// Whether a layer seems farther away than the map, or nearer.
enum class ParallaxTypeID { Background, Foreground };
ENUM_NAMES(ParallaxTypeID, Background, Foreground)

// A layer of scenery that moves with the camera, so that it seems far, or against it, so that it seems near. Its
// children can come round again endlessly. Between the last of them and the first again lie 12 units, so children that
// are each 12 wide and 12 apart leave no gap.
class ParallaxLayer : public engine::Component {
public:
	static constexpr float k_wrapBuffer = 12;

	void SetUpBounds();
	void Update_Parallax();
	void Update_Wrapping();
	// A child that leaves on one side comes back on the other only while that other side lies in the region.
	bool OkayToWrap_FromLeft() const { return IsInRegionX(m_bounds.Right); }
	bool OkayToWrap_FromRight() const { return IsInRegionX(m_bounds.Left); }
	bool OkayToWrap_FromBottom() const { return IsInRegionY(m_bounds.Top); }
	bool OkayToWrap_FromTop() const { return IsInRegionY(m_bounds.Bottom); }

	static void Describe(engine::Description<ParallaxLayer> &d);

	// A camera that stands here sees the layer where it was put.
	engine::Ref<engine::SceneObject> m_cameraOriginPoint;
	ParallaxTypeID m_parallaxType = ParallaxTypeID::Background;
	float m_movementFactor = 0;
	bool m_lockX = false;
	bool m_lockY = false;
	bool m_wrapX = false;
	bool m_wrapY = false;
	bool m_limitWrappingToRegionX = false;
	float m_wrapLimitLeft = 0;
	float m_wrapLimitRight = 0;
	bool m_limitWrappingToRegionY = false;
	float m_wrapLimitBottom = 0;
	float m_wrapLimitTop = 0;

private:
	void Start() override;
	void LateUpdate() override;
	bool IsInRegionX(float x) const;
	bool IsInRegionY(float y) const;

	// The box around the camera that the children stay in.
	UberBounds m_bounds;
	engine::Vec3 m_startingLocalPosition;
};
