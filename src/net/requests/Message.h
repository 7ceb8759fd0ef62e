// One request on its way to the server:
//     Message("SB").Add(mapPoint).Add("BlockType", blockType).Queue();
#pragma once
#include "net/bson/BSONValue.h"

class Message {
public:
    explicit Message(std::string_view id) { document.Set("ID", id); }

    Message& Add(std::string_view key, BSONValue value) {
        document.Set(key, std::move(value));
        return *this;
    }
    Message& Add(Vector2i mapPoint) { return Add("x", mapPoint.x).Add("y", mapPoint.y); }

    void Queue() const;             // behind all others
    void QueueUnlessThere() const;  // not when a request with this id is waiting
    const BSONObject& Document() const { return document; }

private:
    BSONObject document;
};
