// How a document keeps its entries: nobody's business outside this folder.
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
    // The new entry's value, to be filled. The key must be new.
    BSONValue& Append(std::string_view key) {
        constexpr std::size_t ofMostMessages = 7, large = 16;
        if (entries.empty()) entries.reserve(ofMostMessages);
        BSONValue& added = entries.emplace_back(key).value;
        marks |= MarkOf(key);
        if (entries.size() >= large) NoteLast();
        return added;
    }
    // The same, for a key that may stand there already: that throws.
    BSONValue& AppendNew(std::string_view key) {
        if (Find(key)) throw BSONError(fmt::format("The key \"{}\" stands twice in a document", key));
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

    // One of 64 bits. Where it isn't set there is no such key, and most questions are for new ones.
    static std::uint64_t MarkOf(std::string_view key) {
        return key.empty() ? 1 : std::uint64_t(1) << ((key.front() * 5 + key.back() * 2 + int(key.size())) & 63);
    }
    std::uint64_t marks = 0;

    static constexpr std::uint32_t nowhere = ~0u;

    // Where the key's entry is noted, or would be: at its hash or in the next free place behind.
    std::uint32_t* PlaceOf(std::string_view key) {
        std::size_t at = std::hash<std::string_view>()(key);
        for (;; at++) {
            std::uint32_t& place = places[at & (places.size() - 1)];
            if (place == nowhere || entries[place].key == key) return &place;
        }
    }
    std::vector<std::uint32_t, Recycled<std::uint32_t>> places;  // only in large documents; always half free
};
