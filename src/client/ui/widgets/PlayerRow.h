// A player in a list: the head, the name, the clan, what there is to say, and what a tap does. Its row uses the layout
// PlayerRow, and may add to it.
//     RowsOf("List/Row").Show(int(players.size()), [&](Node& row, int i) {
//         ShowPlayer(row, i, {.name = players[i].name, .record = players[i].record, .status = Text("OWNER")});
//     });
#pragma once
#include <functional>
#include <optional>
#include <string>

class Node;
class PlayerData;
struct PlayerFaceData;

// For one label: the clan is smaller, below the name, which has the middle to itself if there is none.
std::string NameOverClan(const std::string& name, const std::string& clan);

struct PlayerRow {
    std::string name;
    const PlayerData* record = nullptr;  // null shows no head, unless there is a face
    const PlayerFaceData* face = nullptr;
    std::string detail;  // below the name; else the clan
    std::string status;
    std::optional<bool> isOnline;  // a mark beside the status
    std::function<void()> tapped;  // none: the row is only to be read
};
void ShowPlayer(Node& row, int index, const PlayerRow& player);
std::string ClanOf(const PlayerData* player);  // "Wolves [DOG]", or nothing
