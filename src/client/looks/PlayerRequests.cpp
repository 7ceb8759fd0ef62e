#include "client/looks/PlayerRequests.h"

#include "client/audio/AudioManager.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/looks/CharacterRenderOrderController.h"
#include "client/looks/WearableAnimationStorage.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/framework/OverHeads.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/SimpleBubble.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/device/Window.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutFile.h"
#include "features/chat/Chat.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"

namespace {
constexpr float secondsToAnswer = 10;
constexpr float sizeOfWords = 0.7f;  // relative to the button, so that they fit over a head

std::vector<PlayerRequests*>& Kinds() {
    static std::vector<PlayerRequests*> kinds;
    return kinds;
}
const WorldScreensListener ENTRY{PlayerRequests::ShowAll, PlayerRequests::ForgetAll};

class RequestBubble : public Component {
public:
    void Show(Player& asking) {
        player = &asking;
        words = BaseMenuUI::FindGameObject(node, "MessageBG")->rectangle;
        words->node->SetLocalScale({sizeOfWords, sizeOfWords});
        bubble = std::make_unique<SimpleBubble>(node->rectangle, 0.25f);
        bubble->Hide(true);  // so that Show lets it grow
        bubble->Show();
    }
    void Hide() {
        if (bubble->tweenState == BubbleTweenState::Shown) return bubble->Hide(false, [this] { Destroy(node); });
        node->SetActive(false);  // otherwise a player who keeps asking and withdrawing could cover the screen
        Destroy(node);
    }

private:
    void LateUpdate() override {
        if (!player) return Destroy(node);
        const BlockType shoes =
            player->myPlayerData ? player->myPlayerData->hotSpotsBlockTypes[AnimationHotSpots::Shoes] : BlockType::None;
        bubble->SetLocalPos(FloatingUIElementUtility::GetFloatingUILocalPos(
            CharacterRenderOrderController::SeenPlaceOf(*player) + FloatingUIElementUtility::defaultOffset / 2 +
            WearableAnimationStorage::Get().GetPlayerUIWrapperOffsetFromOriginal(shoes)));
        KeepInSight();
        hanging.Place(Taken());
        node->SetPosition(node->Position().XY() + hanging.Shift());
    }
    // The text is wider than the button, and above it.
    Rect Taken() const {
        const Rect button = node->rectangle->OnScreen(), above = words->OnScreen();
        const float left = std::min(button.x, above.x);
        return {left, button.y, std::max(button.Right(), above.Right()) - left, above.Top() - button.y};
    }
    // Requests from beyond the screen are shown at its edge, next to the buttons of the display; those from behind the
    // chat, below it.
    void KeepInSight() {
        Vector2 screen = Window::Size();
        const GameplayUI* display = ControllerHelper::gameplayUI;
        if (const ChatControl* chat = display ? display->GetChatControl() : nullptr)
            screen.y = std::min(screen.y, chat->GetStrip()->rectangle->OnScreen().y);
        const Rect at = Taken();
        const auto within = [](float place, float least, float most) {
            return std::clamp(place, least, std::max(least, most));
        };
        const float buttons = screen.x / 9;
        const Vector2 seen{within(at.x, buttons, screen.x - buttons - at.width), within(at.y, 0, screen.y - at.height)};
        node->SetPosition(node->Position().XY() + seen - Vector2{at.x, at.y});
    }
    Ref<Player> player;
    Rectangle* words = nullptr;
    std::unique_ptr<SimpleBubble> bubble;
    Hanging hanging{Hanging::Kind::Request};
};
}  // namespace

PlayerRequests::PlayerRequests(ButtonIconSprites icon, const char* text, Act accept, Act sayNo)
    : icon(icon), text(text), accept(accept), sayNo(sayNo) {
    Kinds().push_back(this);
}

void PlayerRequests::Add(const std::string& playerId) {
    RootUI* root = ControllerHelper::rootUI;
    if (!root) return sayNo(playerId);
    if (!Has(playerId)) AudioManager::Play(SoundType::FriendRequestSent);
    End(playerId);
    requests.push_back({playerId, root->CallLater(secondsToAnswer, [this, playerId] { Refuse(playerId); })});
    Show(requests.back());
}

bool PlayerRequests::Has(const std::string& playerId) const {
    return std::ranges::find(requests, playerId, &Request::playerId) != requests.end();
}

void PlayerRequests::End(const std::string& playerId) {
    const auto found = std::ranges::find(requests, playerId, &Request::playerId);
    if (found == requests.end()) return;
    Routines::Stop(found->clock);
    if (found->bubble) found->bubble->GetComponent<RequestBubble>()->Hide();
    requests.erase(found);
}

void PlayerRequests::Refuse(const std::string& playerId) {
    End(playerId);
    sayNo(playerId);
}
void PlayerRequests::RefuseAllBut(const std::string& playerId) {
    for (const Request& each : std::vector(requests))
        if (each.playerId != playerId) Refuse(each.playerId);
}

void PlayerRequests::RefuseAll() {
    for (PlayerRequests* kind : Kinds()) kind->RefuseAllBut();
}

void PlayerRequests::Show(Request& request) {
    Node* screens = RootUI::GetParentForMenus();
    const NetworkPlayer* asker = NetworkPlayers::Find(request.playerId);
    if (!screens || !asker || !asker->playerScript) return;
    request.bubble = Layouts::Load("ActionBubble", screens);
    request.bubble->SetSiblingIndex(0);  // behind the display
    BaseMenuUI::FindComponent<Label>(request.bubble, "MessageBG/MessageText")
        ->SetText(Text(text, {NetworkPlayers::GetNameWithId(request.playerId, true)}));
    BaseMenuUI::FindComponent<Image>(request.bubble, "Bubble/Icon")->sprite =
        UISpriteStorage::GetButtonIconSprite(icon);
    auto* bubble = request.bubble->AddComponent<RequestBubble>();
    BaseMenuUI::FindComponent<Button>(request.bubble, "Bubble")->clicked.Add(bubble, [this, id = request.playerId] {
        accept(id);
    });
    bubble->Show(*asker->playerScript);
}

void PlayerRequests::ShowAll() {
    for (PlayerRequests* kind : Kinds())
        for (Request& request : kind->requests) kind->Show(request);
}
void PlayerRequests::ForgetAll() {
    for (PlayerRequests* kind : Kinds())
        while (!kind->requests.empty()) kind->End(std::string(kind->requests.back().playerId));
}
