// How a document stores its entries. Only this folder includes it.
#pragma once
#include <bit>

#include "model/bson/BSONValue.h"

struct BSONValue::Document {
    struct Entry {
        explicit Entry(std::string_view key) : key(key) {}
        std::string key;
        BSONValue value;
    };
    std::vector<Entry, Recycled<Entry>> entries;

    static std::shared_ptr<Document> Make();

    BSONValue* Find(std::string_view key) {
        if (!(marks & MarkOf(key))) return nullptr;
        if (places.empty()) {
            for (Entry& entry : entries)
                if (entry.key == key) return &entry.value;
            return nullptr;
        }
        const std::uint32_t place = *PlaceOf(key);
        return place == nowhere ? nullptr : &entries[place].value;
    }
    // Returns the new entry's value, to be filled in. The key must be new.
    BSONValue& Append(std::string_view key) {
        constexpr std::size_t ofMostMessages = 7, large = 16;
        if (entries.empty()) entries.reserve(ofMostMessages);
        BSONValue& added = entries.emplace_back(key).value;
        marks |= MarkOf(key);
        if (entries.size() >= large) NoteLast();
        return added;
    }
    // The same for a key that may exist already, which throws.
    BSONValue& AppendNew(std::string_view key) {
        if (Find(key)) throw BSONError(fmt::format("the key \"{}\" appears twice in a document", key));
        return Append(key);
    }

private:
    void NoteLast() {
        if (entries.size() * 2 <= places.size()) {
            *PlaceOf(entries.back().key) = std::uint32_t(entries.size() - 1);
            return;
        }
        places.assign(std::bit_ceil(entries.size() * 4), nowhere);
        for (std::size_t i = 0; i < entries.size(); i++) *PlaceOf(entries[i].key) = std::uint32_t(i);
    }

    // One of 64 bits. If it isn't set in `marks`, the key doesn't exist; most searches are for new keys.
    static std::uint64_t MarkOf(std::string_view key) {
        return key.empty() ? 1 : std::uint64_t(1) << ((key.front() * 5 + key.back() * 2 + int(key.size())) & 63);
    }
    std::uint64_t marks = 0;

    static constexpr std::uint32_t nowhere = ~0u;

    // Where the index of the key's entry is stored, or would be: at the key's hash or in the next free place after it.
    std::uint32_t* PlaceOf(std::string_view key) {
        std::size_t at = std::hash<std::string_view>()(key);
        for (;; at++) {
            std::uint32_t& place = places[at & (places.size() - 1)];
            if (place == nowhere || entries[place].key == key) return &place;
        }
    }
    std::vector<std::uint32_t, Recycled<std::uint32_t>> places;  // only in large documents; at least half of them free
};
