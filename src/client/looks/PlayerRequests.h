// What other players ask of this one, to trade or to play: it floats over the asker's head, and a tap accepts. Who gets
// no answer for ten seconds hears no. A request outlives its bubble, which another window size makes anew.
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
    PlayerRequests(ButtonIconSprites icon, const char* text, Act accept, Act sayNo);  // the text names who asks
    PlayerRequests(const PlayerRequests&) = delete;

    void Add(const std::string& playerId);  // in place of his last one
    bool Has(const std::string& playerId) const;
    void End(const std::string& playerId);  // it is answered, or he thought better of it
    void Refuse(const std::string& playerId);
    void RefuseAllBut(const std::string& playerId = "");

    static void RefuseAll();  // whatever they ask: the player has begun something with one of them
    static void ShowAll();    // once there are screens
    static void ForgetAll();  // with the world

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
