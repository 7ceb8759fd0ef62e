// A screen shows what it was opened for, whatever it showed before: nothing remains of the last pet, prize or pack.
// Each screen is opened for several things, first newly made each time, and then for one after the other without being
// rebuilt.
#include "app/script/ScreenSample.h"
#include "base/Random.h"
#include "client/ui/inventory/ItemUse.h"
#include "client/ui/items/ItemInfoUI.h"
#include "features/moderation/Moderation.h"
#include "features/moderation/StaffTools.h"
#include "features/quests/Quests.h"
#include "features/rewards/Rewards.h"
#include "features/shop/Purchases.h"
#include "features/shop/Shop.h"
#include "features/tutorial/Tutorial.h"
#include "features/worlds/Worlds.h"
#include "model/data/PlayerHistory.h"
#include "model/data/QuestGivers.h"
#include "model/player/LimitedOffer.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/RoomStage.h"
#include "tests/client/Shown.h"
#include "tests/support/Alone.h"

namespace {
using enum BlockType;
using Tell = void (*)();

template <BlockType item>
void Use() {
    ItemUse::Of(item)->act(item);
}
template <BlockType hologram>
void ListWorlds() {
    WorldHologramUI::SetWorldHologramUIValues(hologram);
}
template <LevelUpUI::LevelUpType type>
void Rise() {
    LevelUpUI::SetLevelUpUIValues(type, 0);
}
void TellStory(const char* giver) { QuestGiverUI::questGiver = QuestGivers::GetQuestGiver(giver); }
void Explain(BlockType item) { ItemInfoUI::SetItemInfoValues(InventoryKey(item), false, 0); }

// Besides the samples, which show one thing of a kind, these lack some of what those have.
const std::pair<Screen, Tell> others[] = {
    {Screen::AdminToolsBanAndWarningInfoUI,
     [] {
         ShowPenalties("Bans", {{{}, "Spam", "ben"}, {{}, "Fraud", "ann"}}, true);
     }},
    {Screen::AdminToolsBanAndWarningInfoUI,
     [] {
         ShowPenalties("Warnings given", {{{}, "Spam", "ben"}}, false);
     }},
    {Screen::AdminToolsBanAndWarningInfoUI, [] { ShowPenalties("Warnings", {}, true); }},
    {Screen::BuyItempackUI, [] { Purchases::Offer("DailySurprise"); }},
    {Screen::BuyItempackUI, [] { Purchases::Offer("StarterBooster"); }},
    {Screen::BuyItempackUI, [] { Purchases::Offer("HomeKit"); }},
    {Screen::BuyItempackUI, [] { Purchases::Offer("com.brindle.orvane.gems01"); }},
    {Screen::CustomIconPurchaseUI,
     [] { CustomIconPurchaseUI::Show({.positiveText = "50", .currency = Currency::Gem, .amount = "3"}); }},
    {Screen::DailyGuestGiverUI, DailyGuestGiverUI::SetupForDailyQuests},
    {Screen::DailyGuestGiverUI, DailyGuestGiverUI::SetupForClanQuestsPersonal},
    {Screen::FreePrizeClaimPopupUI,
     [] { FreePrizeClaimPopupUI::Show({.reward = RewardClaimType::Gems, .amount = 1}); }},
    {Screen::InstructionPopupUI, [] { InstructionPopupUI::Show({.topic = "Look", .allowClose = false}); }},
    {Screen::ItemInfoUI, [] { Explain(SoilBlock); }},
    {Screen::ItemInfoUI, [] { Explain(WeaponPickaxeCrappy); }},
    {Screen::ItemInfoUI, [] { Explain(HatCapBlue); }},
    {Screen::KickedFromWorldPopupUI,
     [] { KickedFromWorldPopupUI::SetKickedFromWorldPopupUIValues("", "Gone", "It has ended"); }},
    {Screen::LevelUpUI, Rise<LevelUpUI::LevelUpType::ClanLevel>},
    {Screen::LevelUpUI, Rise<LevelUpUI::LevelUpType::ClanReputationLevel>},
    {Screen::LevelUpUI, Rise<LevelUpUI::LevelUpType::PlayerLevel>},
    {Screen::LimitedOfferMainMenuPopupUI, [] { Shop::RemindOfOffer(LimitedOfferType::StarterVIP); }},
    {Screen::PetCreateUI, Use<VirtualPetCat>},
    {Screen::QuestGiverUI, [] { TellStory("SuperHero"); }},
    {Screen::TreasureChestUI, Use<ConsumableTreasureChestBronze>},
    {Screen::TreasureChestUI, Use<ConsumableTreasureChestGolden>},
    {Screen::WorldHologramUI, ListWorlds<WorldHologram>},
    {Screen::WorldHologramUI, ListWorlds<FavouriteWorldsProp>},
};

// Opens the item next to the avatar in the state in which it was bought.
Screen ofPlaced;
void OpenAsNew() {
    World& world = *ControllerHelper::worldController->world;
    const Vector2i p = AvatarsTile() + Vector2i{1, 0};
    const BlockType type = world.GetBlockType(p);
    world.SetBlock(None, p);
    world.SetBlock(type, p, LayerType::Block, {StaticPlayer::playerData->playerId, "ME"});
    PlacedItemUI::Open(ofPlaced, p);
}

// These remember on purpose.
constexpr Screen remember[] = {Screen::FFMUI,           // the dish that was chosen last
                               Screen::PlayerListsUI};  // how many friends there are

class NextSubject : public RoomStage {
protected:
    NextSubject() {
        EnterRoom(480, 270);  // small pictures are drawn quickly
        record = SimpleBSON::Dump(me->GetAsBSON()).value();
    }
    static void Wait() {
        for (int i = 0; i < 4; i++) Engine::RunFrame(0.2f);
    }
    std::string Look(Screen screen, Tell tell) {
        Random::Seed(1);
        me->InitFromBBSONBinary(record, false);
        if (tell) tell();
        if (Top() == Screen::GameplayUI) ControllerHelper::rootUI->Open(screen);
        Wait();
        std::string look;
        if (Top() == screen) {
            const Node& shown = *ControllerHelper::rootUI->GetMenufromCache(screen)->node;
            look = ::Shown(shown);
            for (auto* list : shown.GetComponentsInChildren<ScrollView>()) {
                look += fmt::format("{} at {:.1f} {:.1f}\n", list->node->name, list->NormalizedPosition().x,
                                    list->NormalizedPosition().y);
                list->SetNormalizedPosition({1, 0});  // the player looks further down
            }
        }
        LoadingScreenController::HideLoading();
        for (int i = 0; i < 6 && Top() != Screen::GameplayUI; i++) ControllerHelper::rootUI->Close(Top()), Wait();
        OutgoingMessages::ClearMessages();
        return look;
    }
    ByteArray record;
};
}  // namespace

TEST_F(NextSubject, DISABLED_IsShownAsIfItWereTheFirst) {
    int count = 0;
    for (const Screen screen : Screens::All()) {
        std::vector<Tell> subjects;
        for (const std::string& sample : ScreenSample::NamesOf(screen))
            if (const Tell tell = ScreenSample::Find(screen, sample)) subjects.push_back(tell);
        for (const auto& [of, tell] : others)
            if (of == screen) subjects.push_back(tell);
        ofPlaced = screen;
        if (!subjects.empty() && screen != Screen::ItemTimerUI &&  // that one is about wires
            dynamic_cast<PlacedItemUI*>(ControllerHelper::rootUI->GenerateMenu(screen)))
            subjects.push_back(OpenAsNew);
        if (subjects.size() < 2 || std::ranges::count(remember, screen) > 0) continue;
        std::vector<std::string> first;
        for (const Tell tell : subjects) {
            if (const BaseMenuUI* menu = ControllerHelper::rootUI->GetMenufromCache(screen)) DestroyNow(menu->node);
            first.push_back(Look(screen, tell));
            EXPECT_NE(first.back(), "") << NameOf(screen) << " " << first.size();
        }
        for (int i = 0; i < 2 * int(subjects.size()); i++) {  // there, and back
            const std::size_t next = std::min(i, 2 * int(subjects.size()) - 1 - i);
            EXPECT_EQ(Difference(first[next], Look(screen, subjects[next])), "") << NameOf(screen) << " " << next + 1;
            count++;
        }
    }
    EXPECT_GT(count, 100);
}

TEST(AllScreens, ShowTheNextThingAsIfItWereTheFirst) { RunAlone("NextSubject.*"); }
