// A run through the deep nether: one life, and every enemy has to fall.
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "features/runs/Runs.h"
#include "model/data/Prizes.h"

using namespace MessageReading;

namespace DeepNetherRun {
using Run = DeepNetherClientSpecialData;

void Start(const BSONObject&) {
    Runs::ShowStart();
    NimbusAnalyticsHelper::TrackDeepNetherStart();
    MetriskAnalytics::TrackDeepNetherStart();
}
void Lose(const BSONObject& message) {
    if (Runs::IsAboutMe(message)) Runs::ShowResultsUI(true, "");
}
void Finish(const BSONObject& message) {
    if (!Runs::IsAboutMe(message)) return;
    LoadingScreenController::HideLoading();
    if (!Runs::IsCompleted(message)) return;
    Runs::TakeExperience(message);
    Runs::TakeReward(message);
    Runs::ShowResultsUI(false, "");
}
void OpenExit(const BSONObject&) { Runs::ShowBanner(Runs::Sign::ExitOpened); }

void CountKill(const BSONObject& message) {
    const int experience = message["XP"].int32Value();
    Runs::EndEnemy(message);
    Run* run = Runs::RecordOf<Run>();
    if (!run) return;
    run->xpCollected += Prizes::WithClanBonus(Me(), experience);
    run->enemiesKilled += !Runs::IsPast(message);  // past ones are already counted in the record
}

void Report(Runs::End& end) {
    const Run* run = Runs::RecordOf<Run>();
    if (run)
        MetriskAnalytics::TrackDeepNetherEnd(end.failure ? "death" : "exitingThroughPortal", run->enemiesKilled,
                                             run->xpCollected + (end.failure ? 0 : run->exitXPBonus));
}

const Runs::Kind ENTRY{.world = WorldType::DeepNether,
                       .number = Run::number,
                       .makeRecord = Runs::Make<Run>,
                       .steps = {{Run::Started, Start},
                                 {Run::Lost, Lose},
                                 {Run::Finished, Finish},
                                 {Run::ExitOpened, OpenExit},
                                 {Run::CountsDown, Runs::ShowTimer},
                                 {Run::Killed, CountKill}},
                       .startSound = SoundType::DeepNetherStart,
                       .results = Screen::DeepNetherResultsUI,
                       .report = Report};
}  // namespace DeepNetherRun
