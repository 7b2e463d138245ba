#pragma once

namespace engine {

class SceneObject;

// A component that can keep touches from its object and all below it. They end there all the same, and reach nothing
// beneath.
class TouchGate {
public:
	virtual bool HoldsBack(const SceneObject &touched) const = 0;

protected:
	~TouchGate() = default;
};

} // namespace engine
