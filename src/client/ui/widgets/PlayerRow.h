// A player in a list: the head, the name, the clan, a status, and what a tap does. The row uses the layout PlayerRow,
// and may add to it.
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

// A text for one label: the name and, if there is one, the clan in smaller letters below it.
std::string NameOverClan(const std::string& name, const std::string& clan);

struct PlayerRow {
    std::string name;
    const PlayerData* record = nullptr;  // null shows no head, unless there is a face
    const PlayerFaceData* face = nullptr;
    std::string detail;  // below the name, instead of the clan
    std::string status;
    std::optional<bool> isOnline;  // a mark beside the status
    std::function<void()> tapped;  // without it, the row isn't a button
};
void ShowPlayer(Node& row, int index, const PlayerRow& player);
std::string ClanOf(const PlayerData* player);  // "Wolves [DOG]", or nothing
