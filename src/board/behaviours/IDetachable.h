#pragma once

// Something that floats over the board until its owner takes it away, be it a meter or a popup.
class IDetachable {
public:
	virtual void Detach() = 0;

protected:
	~IDetachable() = default;
};
