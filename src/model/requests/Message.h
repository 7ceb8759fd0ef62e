// One request on its way to the server:
//     Message("SB").Add(mapPoint).Add("BlockType", blockType).Queue();
#pragma once
#include "model/requests/NetStrings.h"
#include "model/requests/News.h"

class InventoryItemBase;
class WorldItemBase;
struct InventoryKey;

class Message {
public:
    explicit Message(std::string_view id) { document.Set("ID", id); }
    template <IsNews News>
    explicit Message(News news) : Message(News::id) {
        BSONFields fields = BSONFields::Writing(document);
        news.Fields(fields);
    }

    Message& Add(std::string_view key, BSONValue value) {
        document.Set(key, std::move(value));
        return *this;
    }
    Message& AddIf(bool condition, std::string_view key, BSONValue value) {
        return condition ? Add(key, std::move(value)) : *this;
    }
    Message& Add(Vector2i mapPoint) { return Add(NetStrings::PosX, mapPoint.x).Add(NetStrings::PosY, mapPoint.y); }
    Message& Add(const std::vector<Vector2i>& mapPoints);            // "0x", "0y", "1x" and so on
    Message& Add(const WorldItemBase& placedItem);                   // its whole record
    Message& Add(InventoryKey item);                                 // as "IK"
    Message& Add(const std::shared_ptr<InventoryItemBase>& record);  // of a held item, when it has one

    void Queue() const;             // after all others
    void QueueUnlessThere() const;  // unless a request with this id is waiting
    const BSONObject& Document() const { return document; }
    operator const BSONObject&() const { return document; }

private:
    BSONObject document;
};
