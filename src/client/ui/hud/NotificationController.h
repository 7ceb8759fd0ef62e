// Short texts that rise and fade: over a block, over the avatar, over a piece of the screen. Notifications.def lists
// the text of each kind. The same one at the same place is shown at most once in half a second.
#pragma once
#include <string>
#include <vector>

#include "base/Vectors.h"
#include "engine/scene/Node.h"
#include "model/config/NotificationType.h"
#include "model/world/BlockType.h"

class DestroyTextAnimation;
enum class WorldJoinResult : std::uint8_t;

enum class NotificationColor : std::uint8_t { Default, Red, Green };

class NotificationController : public Component {
public:
    using Parameters = std::vector<std::string>;
    static constexpr int sortingLayer = 62;  // over everything in the world

    // --- Over a tile
    void MakeNotification(NotificationType type, Vector2i mapPoint, const Parameters& parameters = {});
    void MakeNotification(WorldJoinResult result, Vector2i mapPoint);  // why a world cannot be entered
    void MakeLargeNotification(NotificationType type, Vector2i mapPoint, const Parameters& parameters = {});
    // False when it was muted: then the server isn't told of it either.
    bool MakeRandomHitTextNotification(Vector2i mapPoint, const std::string& text, BlockType weapon);

    // --- Over the local avatar, and over points of the scene
    void MakeLargeNotificationAtLocalPlayer(NotificationType type);
    void MakeCriticalDamageNotification(Vector2 worldPoint, const std::string& damage);
    void MakeNormalDamageNotification(Vector2 worldPoint, const std::string& damage);
    // Any text, in large letters. The lower its speed, the longer it stays.
    void MakeTextNotification(Vector2 worldPoint, const std::string& text, float mostSpeed = 1);
    void MakeAIEnemyGemsCollectedNotification(Vector2 worldPoint, const std::string& gems);

    // --- Over a piece of the screen
    void MakeUINotification(NotificationType type, const Node* over, const Parameters& parameters = {},
                            NotificationColor color = NotificationColor::Default, float speedMultiplier = 1);

    bool IsLargeTextShown() const;

    static std::string GetNotificationText(NotificationType type, const Parameters& parameters = {});

private:
    enum class Kind : std::uint8_t { Normal, Large, OverPlayer, CriticalDamage, NormalDamage, Gems, HitText, Count };
    struct Pool {
        std::vector<Ref<DestroyTextAnimation>> texts;
        std::size_t next = 0;  // the oldest one, which is reused
    };
    struct Muted {
        NotificationType type;
        Vector2i mapPoint;
        double until;  // by Clock::unscaledTime, which the player can't set
    };
    enum class MuteList : std::uint8_t { Normal, Large, HitText, Screen, Count };

    bool MayShow(MuteList list, NotificationType type, Vector2i mapPoint);  // if so, mutes it for a moment
    DestroyTextAnimation* Show(Kind kind, Vector2 place, const std::string& text);
    void ShowOverTile(Kind kind, NotificationType type, Vector2i mapPoint, const Parameters& parameters);

    std::array<Pool, std::size_t(Kind::Count)> pools;
    std::array<std::vector<Muted>, std::size_t(MuteList::Count)> muted;
};
