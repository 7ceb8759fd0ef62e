// What clients report without waiting for an answer. Some of it is saved for the player's next login.
#include "localserver/Gains.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Clothes.h"
#include "localserver/answers/Lessons.h"
#include "model/config/Economy.h"
#include "model/config/rules/Faces.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"

namespace {
void Nothing(Session&, const BSONObject&) {}

template <auto field>
void Keep(Session& session, const BSONObject& request, const char* key) {
    auto& kept = session.account->record.*field;
    const BSONValue& value = request[key];
    if constexpr (std::is_floating_point_v<std::remove_reference_t<decltype(kept)>>)
        kept = float(value.doubleValue());
    else
        kept = std::remove_reference_t<decltype(kept)>(value.int32Value());
    session.account->isChanged = true;
}

void KeepZoomLevel(Session& session, const BSONObject& request) {
    Keep<&PlayerData::cameraZoomLevel>(session, request, NetStrings::cameraZoomLevel);
}
void KeepZoomValue(Session& session, const BSONObject& request) {
    Keep<&PlayerData::cameraZoomValue>(session, request, NetStrings::Amount);
}
void KeepPlayerInfo(Session& session, const BSONObject& request) {
    Keep<&PlayerData::gender>(session, request, NetStrings::playerInfoGenderKey);
    Keep<&PlayerData::countryCode>(session, request, NetStrings::PlayerInfoCountryCodeKey);
    Keep<&PlayerData::skinColorIndex>(session, request, NetStrings::SkinColorIndex);
    if (request.ContainsKey(NetStrings::SkinColorIndexBeforeOverride))
        Keep<&PlayerData::skinColorIndexBeforeOverride>(session, request, NetStrings::SkinColorIndexBeforeOverride);
    session.account->record.FitSkinToClothes();  // what a weapon has painted on doesn't last
}
// A new player steps out of the pod. The client has its own idea of what newcomers have, so it is sent the inventory.
void CreateCharacter(Session& session, const BSONObject& request) {
    KeepPlayerInfo(session, request);
    Account& account = *session.account;
    account.record.skinColorIndexBeforeOverride = account.record.skinColorIndex;
    const bool isFemale = account.record.gender == Gender::Female;
    constexpr std::pair<BlockType, BlockType> suits[] = {
        {ConfigData::newPlayerInitClothesMale, ConfigData::newPlayerInitClothesFemale},
        {ConfigData::newPlayerInitHatMale, ConfigData::newPlayerInitHatFemale}};
    for (const auto& [man, woman] : suits) {
        const BlockType worn = isFemale ? woman : man, other = isFemale ? man : woman;
        const bool isExchanged = account.record.IsItemAvailable(InventoryKey(other));
        if (isExchanged) account.Remove(InventoryKey(other));
        if (!account.record.IsItemAvailable(InventoryKey(worn)) && (isExchanged || Lessons::MayHelp(account)))
            account.Add(InventoryKey(worn), 1);
        Wear(session, worn);
    }
    session.SendInventory();
}
void KeepTerms(Session& session, const BSONObject& request) {
    session.account->record.optedToTerms = request["BewF"].boolValue();
    session.account->isChanged = true;
}
// The others see what has changed.
void ChangePlayerInfo(Session& session, const BSONObject& request) {
    const PlayerData& record = session.account->record;
    const auto before = std::tuple(record.gender, record.countryCode, record.skinColorIndex);
    KeepPlayerInfo(session, request);
    if (!session.isInside) return;
    const auto& [gender, country, skin] = before;
    if (record.gender != gender)
        session.Relay(Message("GenderUpdate").Add(NetStrings::playerInfoGenderKey, record.gender));
    if (record.countryCode != country)
        session.Relay(
            Message("CountryUpdate").Add(NetStrings::PlayerInfoCountryCodeKey, std::int32_t(record.countryCode)));
    if (record.skinColorIndex != skin) TellSkin(session);
}
void KeepFace(Session& session, const BSONObject& request) {
    const std::int32_t face =
        ConfigData::GetIndexOfFaceAnimation(AnimationNames(request[NetStrings::animationNames].int32Value()));
    if (face < 0) throw BSONError("there is no such face");
    session.account->record.defaultFaceAnimationIndex = face;
    session.account->isChanged = true;
    session.Relay(request);
}

// What the player has seen of news, catalogues and what characters tell.
template <class Type, bool (PlayerData::*note)(Type, int)>
void KeepSeen(Session& session, const BSONObject& request) {
    (session.account->record.*note)(Type(request["VT"].int32Value()), request["VV"].int32Value());
    session.account->isChanged = true;
}
const Source ENTRY{[] { return Yields{{{BlockType::FishingRodBambooBasic}, {BlockType::LureNoob}}}; }};

void KeepInstruction(Session& session, const BSONObject& request) {
    const int event = request[NetStrings::instructionEventsCompleted].int32Value();
    constexpr int end = int(InstructionEventsCompleted::InstructionEventVariables_Count);
    if (event < 0 || event >= end) return;
    const bool isNew = session.account->record.instructionState.CompleteEvent(InstructionEventsCompleted(event));
    session.account->isChanged = true;
    // Players who are shown how to fish need lures.
    constexpr int firstLures = 5;
    if (isNew && InstructionEventsCompleted(event) == InstructionEventsCompleted::FishingRodEquipped)
        GiveItem(session, InventoryKey(BlockType::LureNoob), firstLures);
}
const RequestTable seen{{"iEC", KeepInstruction},
                        {"GVN", KeepSeen<GenericVersionType, &PlayerData::SetGenericVersion>},
                        {"VVN", KeepSeen<VendorNPCCatalog, &PlayerData::SetVendorCatalogVersion>},
                        {"IVN", KeepSeen<InfoType, &PlayerData::SetInfoNPCVersion>}};

const RequestTable ENTRY{{"cZL", KeepZoomLevel},     {"cZva", KeepZoomValue}, {"PiU", ChangePlayerInfo},
                         {"CharC", CreateCharacter}, {"TermsOpt", KeepTerms}, {"CDf", KeepFace},
                         {"LoUPNM", Nothing},        {"IAPError", Nothing}};
}  // namespace
