#pragma once

#include <string>

struct SaveData_RangeF;

// A span of numbers, as sheets write it: one number, or two with a comma between. The two are never sorted.
class RangeF {
public:
	RangeF() = default;
	RangeF(float min, float max) : Min(min), Max(max) {}
	explicit RangeF(const SaveData_RangeF &data);

	float Span() const;
	float Midpoint() const { return Min + (Max - Min) * 0.5f; }
	float Random() const;
	float GetValueAtPercentOfRange(float percent) const { return Min + (Max - Min) * percent; }
	float GetPercentOfRangeAtValue(float value) const { return (value - Min) / Span(); }
	void ClampMinAt(float clamp);
	bool Contains(float f) const { return Min <= f && f <= Max; }
	float ClampF(float f) const { return f < Min ? Min : f > Max ? Max : f; }
	std::string ToString() const;
	SaveData_RangeF GetSaveDataObject() const;

	bool operator==(const RangeF &) const = default;

	float Min = 0;
	float Max = 0;
};

// A span of whole numbers, written like a RangeF. Random includes Max, Contains does not.
class RangeI {
public:
	RangeI() = default;
	RangeI(int min, int max) : Min(min), Max(max) {}

	float Midpoint() const { return float(Min) + float(Max - Min) * 0.5f; }
	int GetValueAtPercentOfRange(float percent) const;
	bool Contains(int val) const { return Min <= val && val < Max; }
	int Random() const;
	std::string ToString() const;
	// The range as players read it: "3" or "2-5".
	std::string ToReadableString() const;

	bool operator==(const RangeI &) const = default;

	int Min = 0;
	int Max = 0;
};
