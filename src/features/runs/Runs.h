// Runs through special worlds: races, the nether, the tower, the laboratory, the mines. The server reports the events
// of a run ("SWD"), and each kind registers itself:
//     const Runs::Kind ENTRY{.world = WorldType::DeepNether,
//                            .number = Run::number,
//                            .makeRecord = Runs::Make<Run>,
//                            .steps = {{Run::Started, Start}, {Run::Lost, Lose}, {Run::CountsDown, Runs::ShowTimer}},
//                            .startSound = SoundType::DeepNetherStart,
//                            .results = Screen::DeepNetherResultsUI,
//                            .report = Report};
// The events are defined in the run's record, `Run`. `Installed` creates a new record, before the kind's own step for
// it, if there is one. Steps that several kinds share are below.
#pragma once
#include "base/Entry.h"
#include "client/audio/SoundType.h"
#include "client/ui/framework/Screen.h"
#include "features/runs/Challenges.h"
#include "model/bson/BSONValue.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/SpecialWorldData.h"

namespace Runs {
enum class Sign : std::uint8_t {
    None,
    WaitingForPlayers,
    GetReady,
    Start,
    EnemiesKilled,
    RoomOpened,
    Boss,
    ExitOpened,
    Complete
};

// How a run has ended for the local player. Its results screen reads it, and the rest from the run's record.
struct End {
    bool failure = false;
    std::string extraInfo;
    bool hasNothingToShow = false;  // then the player leaves at once
};

// Where the player goes afterwards.
struct WayHome {
    bool returns = true;                   // to the world that the player came from
    WorldType world = WorldType::Default;  // otherwise this one; `Default` is the main menu
    const char* entryPoint = "";
};

struct Kind {
    WorldType world;
    int number = 0;  // "SWDt"; 0 for worlds without such messages
    std::shared_ptr<WorldClientSpecialData> (*makeRecord)();
    struct Step {
        int event;  // "SWDe"
        void (*take)(const BSONObject& message);
    };
    std::vector<Step> steps;
    // --- The banner's sounds
    SoundType startSound = SoundType::NONE, counterSound = SoundType::HalloweenTowerCounter;
    void (*started)(float soundSeconds) = nullptr;  // when the countdown has run out: the run's music
    float secondsEarly = 0, startSeconds = 4;       // when it says "go" before the countdown's end, and for how long
    float startFromTop = 60;                        // its position: at the top, or below what is there
    // --- The end
    Screen results = Screen::None;
    bool opensAtOnce = false;                            // even after a success, whatever else is open
    void (*report)(End& end) = nullptr;                  // to analytics; may turn a success into a failure
    float secondsOfSuccess = 25, secondsOfFailure = 14;  // until the player leaves automatically; 0: never
    WayHome home;
    Entered<Kind> entered{this};

    static const Kind* Of(WorldType world);
    static const Kind* Current();  // null in ordinary worlds
};

template <class Record>
std::shared_ptr<WorldClientSpecialData> Make() {
    return std::make_shared<Record>();
}
template <class Record>
Record* RecordOf() {  // null in other runs
    const PlayerData* player = StaticPlayer::playerData;
    return player ? dynamic_cast<Record*>(player->worldClientSpecialData.get()) : nullptr;
}

// --- Steps that several kinds share. Banners aren't shown over the results.
void ShowBanner(Sign sign, float seconds = 4);
void ShowStart();  // unless the countdown has just said so
void ShowTimer(const BSONObject& message);
bool IsAboutMe(const BSONObject& message);
bool IsPast(const BSONObject& message);  // repeated after a lost connection: only to be counted
void TakeReward(const BSONObject& message, const char* key = "CDat");  // if there is one
void TakeExperience(const BSONObject& message);                        // the same
void EndEnemy(const BSONObject& message);  // shows its death; its blood may heal the player who has killed it
// Whether the server accepts that the local player has finished ("S"). If not, tells the player why.
bool IsCompleted(const BSONObject& message);

// Enters from an ordinary world. The server checks whether the player can pay, and may refuse.
void Join(WorldType world);

void EnterTower(const std::string& payment);  // the item for Igor, which the server takes on arrival
void HandleTower(const BSONObject& message);  // "WREU" about the tower

// At the end of a run: the results, then the way out. Only the first end of a run counts.
void ShowResultsUI(bool failure, const std::string& extraInfo);
End& LastEnd();
bool IsShowingResults();
void GoHome();  // what the results' button does

void ShowGroupPortal(Vector2i mapPoint);  // open or closed, as its data says
void InstantiateHalloweenTowerFire();
void InstantiateJetRaceSaw();
}  // namespace Runs

struct JetRaceResultsUI {
    static void UpdateResults();  // others finish, die and collect while it is open
};
