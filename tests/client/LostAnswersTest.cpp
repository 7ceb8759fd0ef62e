// Nothing waits any longer for an answer that was lost with its connection: players who come back can ask again, and
// get what they would have got at first.
#include "client/ui/inventory/InventoryControl.h"
#include "features/friends/Friends.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/RoomStage.h"

using enum BlockType;

namespace {
class LostAnswers : public RoomStage {
protected:
    LostAnswers() {
        me->AddItemToInventory(InventoryKey(PotionMilk), 1);
        Settings::Device().SetInt(ConfigData::shouldShowAgeViewSaveKey, 0);  // or the title scene asks for the region
    }
    // Ends the last connection, whatever was under way, and begins a new one for the same player.
    void ComeBack() {
        if (NetworkClient* client = ControllerHelper::networkClient) {
            client->DoHardReconnect(HardReconnectReason::ConnectionTimeout);
            Run(0.1f);  // the title scene forgets the player
        }
        me->SetPlayerBuffType(nullptr, 0);  // nothing has been drunk yet
        EnterRoom();
        Stand(GuestBook, "me");
    }
};
}  // namespace

TEST_F(LostAnswers, AreAskedForAgain) {
    const std::vector<std::string> nobody;
    const std::int64_t tomorrow = BrindleTime::Get().AddDays(1).ticks;
    const struct {
        std::function<void()> ask;
        Message answer;
    } wishes[] = {
        {[&] { drawer->UseConsumable(InventoryKey(PotionMilk)); },
         Message("uP").Add("U", "me").Add("S", true).Add("BlockType", PotionMilk).Add("DT", tomorrow)},
        {FriendsUI::RequestFriendList,
         Message("GFLi").Add("fIDs", nobody).Add("Fr", nobody).Add("FLs", nobody).Add("FRs", nobody)},
        {[&] { PlacedItemUI::Open(Screen::ItemGuestBookUI, p, Use::Alone); }, Message("TTSWi").Add("S", true)},
        {[] { SceneLoader::CheckIfWeCanGoFromWorldToWorld("TOWN", ""); },
         Message("TTjW").Add("JR", int(WorldJoinResult::NotAllowed))},
    };
    const auto getAll = [&] {
        ComeBack();
        std::vector<std::string> got;
        for (const auto& [ask, answer] : wishes) {
            ask();
            EXPECT_THAT(::Sent(), testing::HasSubstr(fmt::format("ID={}", Describe(answer.Document()["ID"]))));
            Hear(answer, 0.7f);
            got.push_back(fmt::format("{} {}", Changes(), NameOf(Top())));
            CloseAll();
        }
        return got;
    };
    const std::vector<std::string> first = getAll();
    ComeBack();
    for (const auto& wish : wishes) wish.ask();
    EXPECT_EQ(getAll(), first);
}
