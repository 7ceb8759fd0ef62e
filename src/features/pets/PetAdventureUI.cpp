// Sending a pet off for treasure, following its trail, and taking what it has brought home.
#include "client/audio/AudioManager.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/FlyingPictures.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/device/Window.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Clock.h"
#include "engine/tween/Ease.h"
#include "engine/ui/Canvas.h"
#include "features/pets/PetFigure.h"
#include "features/pets/PetScreens.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/PetConfigData.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/PetRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"
#include "model/world/pets/PetAdventure.h"
#include "model/world/pets/PetNeeds.h"

using namespace PetConfigData;

namespace {
enum class Status { None, Ready, Adventuring, Sick, Hungry, Crowded, Collect, Cooldown };

std::string Span(TimeSpan span) { return TextManager::ParseTimespan(span); }

struct Look {
    const char *status, *text;  // null: the pet's name
    bool isProblem;
    AIPetAnimationNames pose;
};
const Look& LookOf(Status status) {
    using enum AIPetAnimationNames;
    static const std::map<Status, Look> looks{
        {Status::Ready, {"STATUS_HEALTHY", "PET_WILL_BE_ADVENTURING_FOR", false, Stand_Neutral}},
        {Status::Adventuring, {nullptr, nullptr, false, Walk_Neutral}},
        {Status::Sick, {"STATUS_SICK", "PET_ADVENTURE_SICK", true, Stand_Sad1}},
        {Status::Hungry, {"STATUS_HUNGRY", "PET_ADVENTURE_HUNGRY", true, Stand_Sad1}},
        {Status::Crowded, {"STATUS_CROWDED", "PET_ADVENTURE_CROWDED", true, Stand_Neutral}},
        {Status::Collect, {nullptr, nullptr, false, Stand_Happy1}},
        {Status::Cooldown, {"STATUS_TIRED", "PET_ADVENTURE_TIRED", true, Sleep}}};
    return looks.at(status);
}

// The treasure flies from its slots to the inventory below the screen, one piece after the other, even if the screen
// closes. The more there is, the longer it is shown before.
class TreasureFlight : public FlyingPictures {
public:
    static TreasureFlight* Begin(Node* canvas) {
        Node* node = CreatePiece("Treasure", canvas, {});
        node->rectangle->SetAnchor({0.5f, 0.5f});
        return node->AddComponent<TreasureFlight>();
    }
    void Add(const Image& shown) {
        const Rect place = shown.node->rectangle->OnScreen();
        if (!shown.sprite) return;
        const Vector2 size = shown.sprite->size;
        pieces.push_back({shown.sprite, place.Center(), std::min(place.width / size.x, place.height / size.y)});
    }

    void Update() override {
        time += Clock::deltaTime;
        const auto isLanded = [&](std::size_t i) { return time >= StartOf(i) + seconds; };
        for (; landed < pieces.size() && isLanded(landed); landed++)
            AudioManager::Play(landed + 1 < pieces.size() ? SoundType::ShopFlipCard : SoundType::ClaimPrizeShow);
        if (landed == pieces.size()) Destroy(node);
    }
    void Draw(DrawList& list, const Paint& paint) override {
        const Vector2 bag{Window::Size().x / 2, 0};
        for (std::size_t i = landed; i < pieces.size(); i++) {
            const Piece& piece = pieces[i];
            const float way = Eased(Ease::ExpoOut, std::clamp((time - StartOf(i)) / seconds, 0.0f, 1.0f));
            const Vector2 below{0, -piece.size * piece.picture->size.y};
            DrawPicture(list, paint, *piece.picture, node->ToScene().PointBack(Lerp(piece.from, bag + below, way)),
                        piece.size, 0);
        }
    }

private:
    static constexpr float seconds = 0.15f;
    float StartOf(std::size_t i) const { return 0.3f + float(pieces.size() + i) * seconds; }

    struct Piece {
        const Sprite* picture;
        Vector2 from;  // on the screen
        float size;
    };
    std::vector<Piece> pieces;
    std::size_t landed = 0;
    float time = 0;
};

class PetAdventureUI : public PetScreen {
    Status status = Status::None;
    std::vector<CollectableData> treasure;
    std::int64_t rolledMinute = -1;
    bool isFlying = false;

    void FindOwnComponents() override {
        OnPress("PositiveButton", &PetAdventureUI::Act);
        OnPress("NegativeButton", &PetAdventureUI::Close);
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        status = Status::None;
        isFlying = false;
        rolledMinute = -1;
        if (const IPet* pet = Record()) Refresh(*pet);
    }

    Status StatusOf(const IPet& pet) const {
        const PlayerData* own = StaticPlayer::playerData;
        return pet.isAtAdventure                              ? Status::Adventuring
               : PetNeeds::CanClaimPrize(pet)                 ? Status::Collect
               : PetNeeds::IsResting(pet, BrindleTime::Get()) ? Status::Cooldown
               : pet.IsSick()                                 ? Status::Sick
               : pet.hunger < adventureHungerLimit            ? Status::Hungry
               : own && own->CanStartNextPetsAdventure()      ? Status::Ready
                                                              : Status::Crowded;
    }

    void Refresh(const IPet& pet) override {
        if (isFlying) return;
        const DateTime now = BrindleTime::Get();
        const Status wanted = StatusOf(pet);
        const bool isAway = wanted == Status::Adventuring, hasTreasure = isAway || wanted == Status::Collect;
        if (hasTreasure) Roll(pet, now);
        if (wanted != status) {
            status = wanted;
            LayOut(pet);
        }
        const Look& look = LookOf(status);
        auto& figure = Show("Sky/Pet", pet, {look.pose});
        figure.blinks = look.pose != AIPetAnimationNames::Sleep;
        if (hasTreasure) ShowTrail(pet, now);
        if (isAway) {
            const DateTime end = DateTime::FromTicks(pet.GetAdventureEndDateTimeTicks());
            const TimeSpan whole = end - DateTime::FromTicks(pet.adventureStartDateTimeTicks),
                           left{std::max<std::int64_t>(0, (end - now).ticks)};
            FindComponent<Progressbar>("TimeLeft/Bar")
                ->SetProgress(float(left.TotalSeconds() / std::max(1.0, whole.TotalSeconds())));
            SetLabel("TimeLeft/Bar/Text", Span(left));
        } else if (status == Status::Cooldown) {
            const TimeSpan left = DateTime::FromTicks(pet.GetAdventureCooldownEndDateTimeTicks()) - now;
            SetLabel("Body", Text(look.text, {Span(left)}));
        }
    }

    void LayOut(const IPet& pet) {
        const Look& look = LookOf(status);
        const bool isAway = status == Status::Adventuring, isBack = status == Status::Collect;
        SetLabel("Sky/Status/Text", look.status ? Text(look.status) : pet.name);
        FindComponent<Image>("Sky/Status")
            ->SetSprite(!look.status     ? "ui/sign"
                        : look.isProblem ? "ui/buttons/NegativeButtonFloat"
                                         : "ui/buttons/AcceptButton");
        FindGameObject("Body")->SetActive(look.text != nullptr);
        if (status == Status::Ready)
            SetLabel("Body", Text(look.text, {Span(GetAdventureDuration(PetNeeds::LevelOf(pet)))}) + "\n\n" +
                                 Text("PET_MAKE_SURE_STATS"));
        else if (look.text && status != Status::Cooldown)
            SetLabel("Body", Text(look.text));
        FindGameObject("Sky/Trail")->SetActive(isAway || isBack);
        FindGameObject("TimeLeft")->SetActive(isAway);
        FindGameObject("Treasure")->SetActive(isAway || isBack);
        SetLabel("Treasure/Title", Text(isBack && treasure.empty() ? "PET_NO_TREASURE_FOUND" : "PET_TREASURE_FOUND"));
        OfferButtons(!isAway, !isBack || !treasure.empty());  // or both would be called "Close"
        FindComponent<Image>("PositiveButton")
            ->SetSprite(status == Status::Ready ? "ui/buttons/PurpleButton"
                        : isBack                ? "ui/buttons/AcceptButton"
                                                : "ui/buttons/InactiveButton");
        SetLabel("PositiveButton/PositiveText", Text(!isBack            ? "BUTTON_SEND_ADVENTURE"
                                                     : treasure.empty() ? "CLOSE"
                                                                        : "COLLECT"));
    }

    // The treasure can only change once a minute.
    void Roll(const IPet& pet, DateTime now) {
        const std::int64_t end = std::min(now.ticks, pet.GetAdventureEndDateTimeTicks());
        const std::int64_t minute = (end - pet.adventureStartDateTimeTicks) / TimeSpan::ticksPerMinute;
        if (minute == rolledMinute) return;
        rolledMinute = minute;
        treasure.clear();
        for (const BlockType type : PetAdventure::FindsSoFar(pet, now)) {
            const auto known = std::ranges::find(treasure, type, &CollectableData::blockType);
            if (known != treasure.end())
                known->amount++;
            else
                treasure.emplace_back(type, std::int16_t(1), InventoryKey(type).itemType,
                                      InventoryDataFactory::SpawnDataClassForEnum(type));
        }
        constexpr int least = 9;  // empty slots say that there is room for more
        RowsOf("Treasure/List/Slot").Show(std::max(least, int(treasure.size())), [this](Node& slot, int i) {
            const bool isFilled = i < int(treasure.size());
            const CollectableData found = isFilled ? treasure[std::size_t(i)] : CollectableData();
            auto* shown = slot.GetComponent<GenericUIItemSlot>();
            shown->Show(isFilled ? found.GetInventoryKey() : InventoryKey(), found.amount);
            shown->tapped.Add(this, [&slot, found] {
                if (found.amount > 0) ShowOverUI::Show(slot.Position().XY(), found.GetInventoryKey());
            });
        });
    }

    // One part for the shortest adventure, one for what each level adds, and one for the longest. Each draws its dots
    // within half a minute.
    void ShowTrail(const IPet& pet, DateTime now) {
        constexpr int parts = 6, dots = 5;
        constexpr double drawnIn = 30;
        const std::int64_t first = GetAdventureDuration(1).ticks;
        const std::int64_t middle = (GetAdventureDuration(topLevel - 1).ticks - first) / (parts - 2);
        const std::int64_t end = std::min(pet.GetAdventureEndDateTimeTicks(), now.ticks);
        const std::int64_t away = end - pet.adventureStartDateTimeTicks;
        const int current =
            away <= first ? 0 : int(std::min<std::int64_t>(parts - 1, (away - first + middle - 1) / middle));
        const std::int64_t since = current == 0 ? away : away - first - (current - 1) * middle;
        const double drawn =
            PetNeeds::CanClaimPrize(pet) ? 1 : std::clamp(TimeSpan{since}.TotalSeconds() / drawnIn, 0.0, 1.0);
        const Rectangle* sky = FindGameObject("Sky/Trail")->rectangle;
        Rows& trail = RowsOf("Sky/Trail/Dot");
        if (trail.Count() != parts * dots) trail.Show(parts * dots, [](Node&, int) {});
        for (int i = 0; i < trail.Count(); i++) {
            const float along = float(i + 1) / float(parts * dots + 1);
            trail[i]->rectangle->SetAnchoredPosition(
                {along * sky->Width(), 24 + 14 * float(std::sin(along * 16)) + 30 * along});
        }
        for (int i = 0; i < trail.Count(); i++) {
            const int part = i / dots;
            const bool isWalked = part < current || (part == current && drawn > 0 && drawn >= double(i % dots) / dots);
            trail[i]->SetActive(isWalked);
        }
    }

    void Act() {
        const IPet* pet = Record();
        if (!pet || isFlying) return;
        if (status == Status::Ready) {
            if (PetNeeds::CanLevelUp(*pet)) return Close();
            OutgoingMessages::SendPetStartAdventureMessage(petId);
            return Wait();
        }
        if (status != Status::Collect) return;
        if (PetNeeds::CanLevelUp(*pet)) return Close();
        if (const std::string reason = WhyNoRoom(); !reason.empty()) return TellWhyNot("INVENTORY_FULL", reason);
        OutgoingMessages::SendPetClaimAdventurePrizeMessage(petId);
        Wait("LOADING_FETCHING_PRIZE");
    }
    std::string WhyNoRoom() const {
        const PlayerData& own = *StaticPlayer::playerData;
        int lacking = 0;
        if (!own.DoesPlayerHaveRoomForMultipleItems(treasure, lacking)) return Text("INVENTORY_FULL_LONG");
        for (const CollectableData& each : treasure) {
            const PickUpResult fits = own.CanPlayerPick(each.GetInventoryKey(), each.amount);
            if (fits != PickUpResult::NoSpace)
                if (std::string reason = WhyItDoesNotFit(fits, each.GetInventoryKey()); !reason.empty()) return reason;
        }
        return "";
    }

    void TakeAnswer(bool success) override {
        if (!success) return Close();
        if (status != Status::Collect) return;  // the pet has just left, which its data already shows
        if (treasure.empty()) return Close();
        isFlying = true;
        AudioManager::Play(SoundType::ClaimPrizeShow);
        auto* flight = TreasureFlight::Begin(node->Parent());
        ScreenParticles::Play(flight->node, "PrizeClaimed");
        const Rows& slots = RowsOf("Treasure/List/Slot");
        for (int i = 0; i < std::min(slots.Count(), int(treasure.size())); i++) {
            Node* picture = FindGameObject(slots[i], "Sprite");
            flight->Add(*picture->GetComponent<Image>());
            picture->SetActive(false);
        }
        Close();
    }
};
const ScreenMaker<PetAdventureUI> ENTRY{Screen::PetAdventureUI};
}  // namespace
