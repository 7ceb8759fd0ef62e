// Runs through special worlds: races, the nether, the tower, the laboratory, the mines. The server tells what happens
// on one ("SWD"), and each kind enters itself:
//     const Runs::Kind ENTRY{.world = WorldType::DeepNether,
//                            .number = Run::number,
//                            .makeRecord = Runs::Make<Run>,
//                            .steps = {{Run::Started, Start}, {Run::Lost, Lose}, {Run::CountsDown, Runs::ShowTimer}},
//                            .startSound = SoundType::DeepNetherStart,
//                            .results = Screen::DeepNetherResultsUI,
//                            .report = Report};
// Its events stand in its record, `Run`. A new one is made by `Installed`, before the kind's own step, if it has one.
// Below are the steps that recur.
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
    WorldType world = WorldType::Default;  // or else to this one; `Default` is the main menu
    const char* entryPoint = "";
};

struct Kind {
    WorldType world;
    int number = 0;  // "SWDt"; 0 for a world that the server doesn't tell about so
    std::shared_ptr<WorldClientSpecialData> (*makeRecord)();
    struct Step {
        int event;  // "SWDe"
        void (*take)(const BSONObject& message);
    };
    std::vector<Step> steps;
    // --- The banner's sounds
    SoundType startSound = SoundType::NONE, counterSound = SoundType::HalloweenTowerCounter;
    void (*started)(float soundSeconds) = nullptr;  // when the countdown has run out: the run's music
    float secondsEarly = 0, startSeconds = 4;       // so long before the countdown's end it says "go", and for how long
    float startFromTop = 60;                        // where it says so: at the edge, or below what hangs there
    // --- The end
    Screen results = Screen::None;
    bool opensAtOnce = false;                            // also after a success, whatever else is open
    void (*report)(End& end) = nullptr;                  // to analytics; may call a success a failure
    float secondsOfSuccess = 25, secondsOfFailure = 14;  // then the player leaves by himself; 0: never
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

// --- Steps that recur. No banner hangs over the results.
void ShowBanner(Sign sign, float seconds = 4);
void ShowStart();  // unless the countdown has just said so
void ShowTimer(const BSONObject& message);
bool IsAboutMe(const BSONObject& message);
bool IsPast(const BSONObject& message);  // told once more after a lost connection: it only counts
void TakeReward(const BSONObject& message, const char* key = "CDat");  // if there is one
void TakeExperience(const BSONObject& message);                        // the same
void EndEnemy(const BSONObject& message);  // it dies for all to see; its blood may heal the player who has beaten it
// The local player's own end, as the server judges it ("S"). A refusal is said aloud.
bool IsCompleted(const BSONObject& message);

// From an ordinary world, by what the player pays with: the server looks whether he has it, and may refuse.
void Join(WorldType world);

void EnterTower(const std::string& payment);  // what Igor gets for it; the server asks on arrival
void HandleTower(const BSONObject& message);  // "WREU" about the tower

// At the end of a run: the results, then the way out. Only the first end of a run counts.
void ShowResultsUI(bool failure, const std::string& extraInfo);
End& LastEnd();
bool IsShowingResults();
void GoHome();  // what the results' button does

void ShowGroupPortal(Vector2i mapPoint);  // open or closed, as its record says
void InstantiateHalloweenTowerFire();
void InstantiateJetRaceSaw();
}  // namespace Runs

struct JetRaceResultsUI {
    static void UpdateResults();  // others finish, die and collect while it is open
};
