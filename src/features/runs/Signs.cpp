// The banner of a run: it waits for others, counts down, and says what has been reached.
#include <cmath>

#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/TopBar.h"
#include "client/ui/widgets/Banner.h"
#include "engine/scene/Clock.h"
#include "features/runs/Runs.h"
#include "model/config/text/TextManager.h"

using Runs::Sign;

namespace {
BannerView ViewOf(Sign sign, int number = 0) {
    struct Look {
        Sign sign;
        const char *picture, *text;
    };
    static constexpr Look looks[] = {{Sign::WaitingForPlayers, "Waiting", "WAITING_FOR_PLAYERS"},
                                     {Sign::GetReady, "GetReady", "RUN_GET_READY"},
                                     {Sign::Start, "", "RUN_START"},
                                     {Sign::EnemiesKilled, "EnemiesKilled", "RUN_ENEMIES_KILLED"},
                                     {Sign::RoomOpened, "RoomOpened", "RUN_ROOM_OPENED"},
                                     {Sign::Boss, "Boss", "RUN_BOSS"},
                                     {Sign::ExitOpened, "Complete", "RUN_EXIT_OPENED"},
                                     {Sign::Complete, "Complete", "RUN_COMPLETE"}};
    const Look& look = *std::ranges::find(looks, sign, &Look::sign);
    constexpr float belowStatistics = 180, belowBar = 240;  // the bar of a boss, who may be about to appear
    if (const Runs::Kind* kind = Runs::Kind::Current(); kind && sign == Sign::Start)
        return {.text = Text(look.text), .fromTop = kind->startFromTop, .isBoardless = true};
    const std::string picture = number > 0 ? std::to_string(number) : look.picture;
    return {.frames = {Sprites::Find("ui/runs/" + picture)},
            .text = Text(look.text),
            .fromTop = sign == Sign::Boss || TopBar::IsAnyShown() ? belowBar : belowStatistics};
}

// Separate from the screens, as it has to outlive them when the window changes its size.
class Signs : public Component {
public:
    static Signs* Current() {
        const RootUI* root = ControllerHelper::rootUI;
        return root ? root->node->GetOrAddComponent<Signs>() : nullptr;
    }

    void Show(Sign newSign, float seconds) {
        sign = newSign;
        secondsLeft = seconds;
        shownNumber = toldSeconds = -1;
        Banner::Show(ViewOf(sign), IsCounting() ? Banner::forGood : seconds);
    }

    void ShowStart() {
        const Runs::Kind* kind = Runs::Kind::Current();
        if (!kind || sign == Sign::Start) return;  // the countdown has already ended here
        sign = Sign::Start;
        Banner* banner = Banner::Current();
        if (banner && banner->IsShown())
            banner->Change(ViewOf(sign), kind->startSeconds);
        else
            Banner::Show(ViewOf(sign), kind->startSeconds);
        AudioManager* audio = AudioManager::Current();
        const float length = audio ? audio->PlaySFX(kind->startSound) : 0;
        if (kind->started) kind->started(length);
    }

    void Update() override {
        secondsLeft -= Clock::deltaTime;
        if (!IsCounting()) return;
        if (!Banner::Current()) Show(sign, secondsLeft);
        sign == Sign::GetReady ? CountDown() : TellWait();
    }

private:
    bool IsCounting() const { return sign == Sign::GetReady || sign == Sign::WaitingForPlayers; }

    void CountDown() {
        const Runs::Kind* kind = Runs::Kind::Current();
        if (!kind) return;
        const int number = int(std::floor(secondsLeft - kind->secondsEarly)) + 1;
        if (number <= 0) return ShowStart();
        if (number > 3 || number == shownNumber) return;
        shownNumber = number;
        if (Banner* banner = Banner::Current()) banner->Change(ViewOf(sign, number), Banner::forGood);
        AudioManager::Play(kind->counterSound);
    }

    void TellWait() {
        const int seconds = std::max(0, int(secondsLeft));
        Banner* banner = Banner::Current();
        if (!banner || seconds == toldSeconds) return;
        toldSeconds = seconds;
        banner->SetText(seconds > 0 ? Text("ESTIMATED_WAIT_SECONDS", {std::to_string(seconds)})
                                    : Text("WAITING_FOR_PLAYERS"));
    }

    Sign sign = Sign::None;
    float secondsLeft = 0;
    int shownNumber = -1, toldSeconds = -1;
};
}  // namespace

void Runs::ShowBanner(Sign sign, float seconds) {
    if (Signs* signs = IsShowingResults() ? nullptr : Signs::Current()) signs->Show(sign, seconds);
}
void Runs::ShowStart() {
    if (Signs* signs = IsShowingResults() ? nullptr : Signs::Current()) signs->ShowStart();
}
