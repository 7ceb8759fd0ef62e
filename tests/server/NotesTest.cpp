// Clients report changes of their players: they are saved, and sent to others if they are visible.
#include "model/player/InstructionEventState.h"
#include "tests/server/TestClient.h"
#include "tests/support/Describe.h"

namespace {
class Notes : public testing::Test {
protected:
    Notes() {
        ann.Ask({});
        PlayerData& record = server.server->OpenAccount("ann")->record;
        record.gender = Gender::Male;
        record.skinColorIndex = record.skinColorIndexBeforeOverride = 0;
        record.countryCode = 0;
        record.cameraZoomLevel = {}, record.cameraZoomValue = 0;
        record.instructionState = {};
        record.optedToTerms = false;
    }
    // What Ben is told about Ann, without her id.
    std::string Heard() {
        std::string all;
        for (const BSONObject& each : ben.Ask()) {
            all += (all.empty() ? "" : ", ") + each["ID"].stringValue();
            for (const std::string& key : each.Keys())
                if (key != "ID" && key != "U") all += " " + key + "=" + Describe(each[key]);
        }
        return all;
    }
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"}, ben{server, "ben", "MEADOW"};
};
}  // namespace

TEST_F(Notes, AreSavedAndSentToThoseConcerned) {
    const struct {
        Message note;
        std::string changes, heard;
    } cases[] = {{Message("cZL").Add("CZL", 2), "ann: cameraZoomLevel 0 > 2", ""},
                 {Message("cZva").Add("Amt", 0.5), "ann: cZV 0 > 0.5", ""},
                 {Message("PiU").Add("Gnd", 1).Add("Ctry", 42).Add("SCI", 5),
                  "ann: skin 0 > 5, gender 0 > 1, countryCode 0 > 42",
                  "GenderUpdate Gnd=1, CountryUpdate Ctry=42, ScU SCI=5 SCIbo=0"},
                 {Message("PiU").Add("Gnd", 1).Add("Ctry", 42).Add("SCI", 9).Add("SCIbo", 5),
                  "ann: skin 5 > 9, skinBO 0 > 5", "ScU SCI=9 SCIbo=5"},
                 {Message("CDf").Add("aN", AnimationNames::FaceDevastated), "ann: faceAnim 0 > 3",
                  fmt::format("CDf aN={}", int(AnimationNames::FaceDevastated))},
                 {Message("TermsOpt").Add("BewF", true), "ann: terms false > true", ""},
                 {Message("TermsOpt").Add("BewF", false), "ann: terms true > false", ""},
                 {Message("iEC").Add("iEsC", int(InstructionEventsCompleted::InstructionEventVariables_Count) - 1),
                  "ann: instructionStates differs", ""},
                 {Message("GVN").Add("VT", int(GenericVersionType::Help)).Add("VV", 7), "ann: gV - > -1 -1 7", ""}};
    for (const auto& [note, changes, heard] : cases) {
        SCOPED_TRACE(Describe(note.Document()));
        ben.Ask();
        EXPECT_EQ(ann.Changes(note), changes);
        EXPECT_EQ(Heard(), heard);
    }
}

// The client has its own idea of what newcomers have.
TEST_F(Notes, PlayersLeaveThePodDressed) {
    ben.Enter("HILL");  // everybody has their own pod
    Account& account = *server.server->OpenAccount("ann");
    const auto choose = [&](Gender gender) {
        ann.Ask({Message("CharC").Add("Gnd", gender).Add("Ctry", 42).Add("SCI", 5)});
        const BSONObject bag = ann.Await("SInv");
        EXPECT_EQ(bag["IK"].binaryValue(), account.record.GetInventoryAsBinary());
        return std::pair(account.record.hotSpotsBlockTypes[AnimationHotSpots::Hat],
                         account.record.hotSpotsBlockTypes[AnimationHotSpots::Pants]);
    };
    EXPECT_EQ(choose(Gender::Male), std::pair(BlockType::HatJumpsuitMale, BlockType::JumpsuitMale));
    for (int i = 0; i < 2; i++)
        EXPECT_EQ(choose(Gender::Female), std::pair(BlockType::HatJumpsuitFemale, BlockType::JumpsuitFemale));
    EXPECT_EQ(account.record.GetCount(InventoryKey(BlockType::JumpsuitFemale)), 1) << "she has chosen it twice";
    EXPECT_EQ(account.record.GetCount(InventoryKey(BlockType::JumpsuitMale)), 0) << "the first one was taken back";
    EXPECT_EQ(std::tuple(account.record.countryCode, account.record.skinColorIndex,
                         account.record.skinColorIndexBeforeOverride),
              std::tuple(42, 5, 5));
    const InventoryKey cap(BlockType::HatJumpsuitFemale);
    int caps = 0;
    for (int i = 0; i < 30; i++, caps++) {
        if (!account.record.IsItemAvailable(cap)) break;
        account.Remove(cap);
        choose(Gender::Female);
    }
    EXPECT_LT(caps, 25) << "the supply has to be limited";
}
