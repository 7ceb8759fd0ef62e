// Requests of other players, to trade or to play: each floats over its sender's head, and a tap accepts it. After ten
// seconds without an answer it is refused. A request outlives its bubble, which is made anew when the window size
// changes.
//     PlayerRequests requests{ButtonIconSprites::Trade, "X_WANTS_TO_TRADE", Accept, OutgoingMessages::CancelTrade};
//     requests.Add(playerId);
#pragma once
#include <string>
#include <vector>

#include "base/Ref.h"
#include "engine/scene/Routine.h"

class Node;
enum class ButtonIconSprites : std::uint8_t;

class PlayerRequests {
public:
    using Act = void (*)(const std::string& playerId);
    PlayerRequests(ButtonIconSprites icon, const char* text, Act accept, Act sayNo);  // `text` names the sender
    PlayerRequests(const PlayerRequests&) = delete;

    void Add(const std::string& playerId);  // replaces the player's last one
    bool Has(const std::string& playerId) const;
    void End(const std::string& playerId);  // it was answered or withdrawn
    void Refuse(const std::string& playerId);
    void RefuseAllBut(const std::string& playerId = "");

    static void RefuseAll();  // of all kinds: the player has begun something with one of them
    static void ShowAll();    // once there are screens
    static void ForgetAll();  // when the world ends

private:
    struct Request {
        std::string playerId;
        RoutineHandle clock;
        Ref<Node> bubble;
    };
    void Show(Request& request);
    std::vector<Request> requests;
    const ButtonIconSprites icon;
    const char* const text;
    const Act accept, sayNo;
};
