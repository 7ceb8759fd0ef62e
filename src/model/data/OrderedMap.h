// A map that keeps the order in which its keys were first added, for designers' tables. A later value replaces an
// earlier one with the same key. Adding values doesn't move the others in memory.
#pragma once
#include <deque>
#include <unordered_map>
#include <utility>

template <class Key, class Value>
class OrderedMap {
public:
    Value& Set(const Key& key, Value value) {
        const auto [place, isNew] = places.try_emplace(key, rows.size());
        if (isNew) return rows.emplace_back(key, std::move(value)).second;
        return rows[place->second].second = std::move(value);
    }
    // Adds an empty value for a new key.
    Value& operator[](const Key& key) {
        const auto place = places.find(key);
        return place == places.end() ? Set(key, {}) : rows[place->second].second;
    }
    const Value* Find(const Key& key) const {
        const auto place = places.find(key);
        return place == places.end() ? nullptr : &rows[place->second].second;
    }
    void Clear() {
        rows.clear();
        places.clear();
    }
    std::size_t Count() const { return rows.size(); }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }

private:
    std::deque<std::pair<Key, Value>> rows;
    std::unordered_map<Key, std::size_t> places;
};
