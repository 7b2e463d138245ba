#pragma once

#include <any>

// A component on an element of a list. The list hands it the item that the element stands for.
class IListData {
public:
	virtual void SetData(const std::any &value) = 0;

protected:
	~IListData() = default;
};
