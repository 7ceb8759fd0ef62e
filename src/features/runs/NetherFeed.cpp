#include <deque>

#include "client/audio/AudioManager.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/looks/AvatarCopy.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/hud/BattleNotices.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/sprites/ItemPictures.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/PlayerRow.h"
#include "engine/ui/LayoutFile.h"
#include "features/runs/Nether.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
class NetherFeed : public GameplayUISpecialNotification {
public:
    void ShowWhenPossible(Nether::Event event) { IsFree() ? Show(event) : waiting.push_back(std::move(event)); }
    void Update() override {
        GameplayUISpecialNotification::Update();
        if (!waiting.empty() && IsFree()) ShowNext();  // the screen in front has closed
    }

private:
    void CustomSetup() override {
        Forget();
        if (!node->Find("NetherNotice")) Layouts::Load("NetherNotice", node);
    }
    void Forget() override { waiting.clear(); }
    void ShowNext() override {
        if (waiting.empty()) return;
        const Nether::Event next = std::move(waiting.front());
        waiting.pop_front();
        Show(next);
    }
    void Show(const Nether::Event& event) {
        AudioManager::Play(SoundType::NetherWorldNotification);
        const bool isFind = event.found != BlockType::None;
        Part<Figure>("NetherNotice/Face")->node->SetActive(!isFind);
        Part<Image>("NetherNotice/Find")->node->SetActive(isFind);
        isFind ? ItemPictures::Set(Part<Image>("NetherNotice/Find"), InventoryKey(event.found))
               : Part<Figure>("NetherNotice/Face")->ShowHead(event.player.looks);
        auto* what = Part<Label>("NetherNotice/What");
        what->SetText(Text(event.title));
        what->color = event.isFight ? Color::FromBytes(255, 90, 90) : Color::FromBytes(246, 130, 226);
        Part<Label>("NetherNotice/Name")->SetText(event.player.name);
        Part<Label>("NetherNotice/Reward")->SetText(event.reward);
        Reveal();
    }
    std::deque<Nether::Event> waiting;
};

std::map<std::string, NetherPlayer> known;  // by id
}  // namespace

void Nether::Tell(Event event) {
    const GameplayUI* display = ControllerHelper::gameplayUI;
    if (!display || event.player.name.empty()) return;  // unknown, and has already left
    Node& place = *display->specialNotification;
    auto* notice = place.GetComponent<NetherFeed>();
    if (!notice) {
        notice = place.AddComponent<NetherFeed>();
        notice->Setup();
    }
    notice->ShowWhenPossible(std::move(event));
}

NetherPlayer Nether::PlayerOf(const std::string& id) {
    const bool isMe = MessageReading::IsLocal(id);
    const PlayerData* record = isMe ? StaticPlayer::playerData.Get() : NetworkPlayers::GetNetworkPlayerData(id);
    NetherPlayer& player = known[id];
    player.id = id;
    player.isHere = record != nullptr;
    if (record) player.looks = LooksOf(*record);
    if (record) player.name = isMe ? StaticPlayer::theRealPlayername : NetworkPlayers::GetNameWithId(id, false);
    if (record) player.clan = ClanOf(record);
    return player;
}
void Nether::ForgetPlayers() { known.clear(); }
