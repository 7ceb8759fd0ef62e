// The settings of placed items that players choose on their screens, by kind of record.
#include "localserver/answers/Items.h"
#include "model/items/Containers.h"
#include "model/items/Doors.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/items/NPCs.h"
#include "model/items/Portals.h"
#include "model/items/Rules.h"
#include "model/items/Signs.h"
#include "model/items/SmallRecords.h"
#include "model/items/Spawners.h"
#include "model/items/Wiring.h"

std::vector<const char*> SettableFields::Of(const WorldItemBase& item) {
    std::vector<const char*> keys;
    for (const SettableFields* row : Entered<SettableFields>::All()) {
        if (row->isExactly(item)) return row->keys;
        if (row->isOf(item)) keys.insert(keys.end(), row->keys.begin(), row->keys.end());
    }
    return keys;
}

namespace {
const Settable<ISign> signs{"text"};
const Settable<TutorialBotData> robots{"text",          "bodyAnimation", "playFaceAnimation",
                                       "faceAnimation", "deltaKey",      "customData"};
const Settable<ISignSwitchableText> switchedSigns{"canEveryoneUse", "textA", "textB"};
const Settable<IRandomSign> talkers{"text"};

const Settable<IDoor> doors{"isLocked"};
const Settable<IDoorLevelVIP> levelDoors{"isVIPOnly", "minLevel", "maxLevel"};
const Settable<IBattleBarrier> barriers{"isOpen"};
const Settable<IDisappearingBlock> vanishing{"isOpen", "controlByFist"};

const Settable<IPortal> portals{"targetWorldID", "targetEntryPointID", "name", "entryPointID", "isLocked"};
// The server decides where these lead.
const Settable<RiftPortalData> rifts{};
const Settable<PortalCrypticData> crypticPortals{};
const Settable<GroupPortalData> groupPortals{};
const Settable<LabExitPortalData> laboratoryExits{};

const Settable<ILockWorld> worldLocks{"playersWhoHaveAccessToLock", "playersWhoHaveMinorAccessToLock", "isOpen",
                                      "punchingAllowed", "isBattleOn"};
const Settable<ILockSmall> smallLocks{"playersWhoHaveAccessToLock", "playersWhoHaveMinorAccessToLock", "isOpen",
                                      "ignoreEmptyArea", "isBattleOn"};

const Settable<IDonationBox> donationBoxes{"minRarity"};
const Settable<IDisplay> displays{"text"};
const Settable<IMannequin> mannequins{"gender"};
const Settable<IGiftBox> giftBoxes{"takeAmount"};
const Settable<IGuestBook> guestBooks{"locked"};

const Settable<IWiringTrigger> triggers{"canEveryoneUse"};
const Settable<IWiringTriggerCustom> customTriggers{"canEveryoneUse", "conditions1", "conditions2", "conditions3"};
const Settable<IWiringTriggerPuzzle> puzzleTriggers{"canEveryoneUse", "correctState"};
const Settable<ITrap> traps{"trapFrequencyType", "trapSyncIndex"};

const Settable<IFrequencyItem> radios{"isOn", "frequency"};
const Settable<TorchData> torches{"isFlameOn"};
const Settable<IQuestNPC> questGivers{"questLineType", "questNPCVisualLookType"};
const Settable<IVendorNPC> vendors{"vendorNPCVisualLookType", "vendorNPCCatalogs"};
const Settable<IInfoNPC> informants{"infoType", "infoNPCVisualLookType", "indexNumber"};

const Settable<IRule> jumpRules{"isDoubleJumpAllowed", "isLongJumpAllowed",          "isParachuteAllowed",
                                "isRocketAllowed",     "isContinuousJumpingAllowed", "isTripleJumpAllowed"};
const Settable<IRuleWeapon> weaponRules{"isWeaponAllowed", "allowedRange"};
const Settable<IRulePotion> potionRules{"isPotionsAllowed"};
const Settable<IRuleMount> mountRules{"isFlyingMountAllowed", "isTemporaryMountOn"};

const Settable<IBlockSpawner> blockSpawners{"possibleBlockTypes", "blockTypesShuffleBagValue", "offsetX", "offsetY"};
const Settable<IAIEnemySpawner> enemySpawners{"possibleAIEnemyTypes", "aiEnemyTypesShuffleBagValue",
                                              "aiEnemyDirections", "offsetX", "offsetY"};
}  // namespace
