// The kind of item that a record's document is for. It is given by its number or, without one, by the name of the
// class, which is the name of the kind with an ending.
#pragma once
#include <optional>

#include "model/bson/BSONValue.h"
#include "model/world/BlockType.h"

inline std::optional<BlockType> KindOfRecord(const BSONObject& document, std::string_view numberKey,
                                             std::string_view classKey, std::size_t endingLength) {
    if (const BSONValue* number = document.Find(numberKey)) {
        const std::int32_t type = number->int32Value();
        return IsBlockType(type) ? std::optional(BlockType(type)) : std::nullopt;
    }
    const BSONValue* className = document.Find(classKey);
    if (!className) return std::nullopt;
    const std::string name = className->stringValue();
    if (name.size() < endingLength) return std::nullopt;
    return BlockTypeNamed(std::string_view(name).substr(0, name.size() - endingLength));
}
