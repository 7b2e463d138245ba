#pragma once

#include "foundation/values/Chance.h"

#include <array>
#include <vector>

// A thing in a chance bag, and how likely it is drawn.
template <class T>
struct ChanceBagPair {
	T Item{};
	float Weight = 0;
};

// A bag from which things are drawn by weight, and out of which a drawn one can be taken.
template <class T>
class ChanceBag {
public:
	ChanceBag() = default;
	ChanceBag(std::initializer_list<ChanceBagPair<T>> pairs) : ChanceBag(std::vector<ChanceBagPair<T>>(pairs)) {}
	explicit ChanceBag(const std::vector<ChanceBagPair<T>> &pairs) {
		for (const ChanceBagPair<T> &pair : pairs)
			Add(pair.Item, pair.Weight);
	}

	void Add(T item, float weight) {
		m_items.push_back(std::make_shared<ChanceBagPair<T>>(ChanceBagPair<T>{std::move(item), weight}));
		m_totalWeight += weight;
	}
	void Remove(const std::shared_ptr<ChanceBagPair<T>> &pair) {
		std::erase(m_items, pair);
		// Summed anew: subtracting leaves remainders, by which a draw could then miss all that is left.
		m_totalWeight = 0;
		for (auto &item : m_items)
			m_totalWeight += item->Weight;
	}

	int Count() const { return int(m_items.size()); }
	bool HasElements() const { return !m_items.empty(); }

	// A pair that was drawn by weight, and stays in the bag. An empty bag gives none.
	std::shared_ptr<ChanceBagPair<T>> RandomPair() const {
		float roll = Globals::Random(0, m_totalWeight);
		float sum = 0;
		for (auto &item : m_items)
			if (roll <= (sum += item->Weight))
				return item;
		return nullptr;
	}
	T Random() const {
		auto pair = RandomPair();
		return pair ? pair->Item : T();
	}

private:
	std::vector<std::shared_ptr<ChanceBagPair<T>>> m_items;
	float m_totalWeight = 0;
};

// An element of a weighted list, and how likely it is drawn.
template <class T>
struct ElementWeightPair {
	float Weight = 0;
	T Element{};
};

// A list that only grows, with draws by weight.
template <class T>
class WeightedList {
public:
	void Add(T element, float weight) {
		Elements.push_back({weight, std::move(element)});
		SumOfWeights += weight;
	}
	engine::Def<const ElementWeightPair<T>> operator[](size_t i) const {
		if (i < Elements.size())
			return &Elements[i];
		ReportOutsideOfWeightedList();
		return nullptr;
	}
	T GetRandomElementWeighted() const {
		float roll = Globals::Random(0, SumOfWeights);
		float sum = 0;
		for (const ElementWeightPair<T> &pair : Elements)
			if (roll <= (sum += pair.Weight))
				return pair.Element;
		return Elements.empty() ? T() : Elements.back().Element;
	}

	std::vector<ElementWeightPair<T>> Elements;
	float SumOfWeights = 0;
};
