#include "client/ui/hud/BlockUse.h"

#include <map>

#include "client/session/MessageReading.h"
#include "client/ui/framework/RootUI.h"
#include "model/config/text/CleanText.h"
#include "model/items/Portals.h"
#include "model/transport/BrindleTime.h"

namespace {
std::map<BlockType, BlockButtonKind>& Kinds() {
    static std::map<BlockType, BlockButtonKind> kinds;
    return kinds;
}
}  // namespace

BlockButton::BlockButton(std::initializer_list<BlockType> blocks, const BlockButtonKind& kind) {
    for (const BlockType block : blocks) Kinds()[block] = kind;
}
const BlockButtonKind& BlockButton::Of(BlockType block) {
    static constexpr BlockButtonKind plain{.isOnlyForOwners = true};
    const auto found = Kinds().find(block);
    return found == Kinds().end() ? plain : found->second;
}

bool BlockUse::IsInOwnClansWorld(Vector2i) { return Me().IsInClan() && Me().clanId == CurrentWorld().clanID; }
void BlockUse::Open(Screen screen) { ControllerHelper::rootUI->Open(screen); }
void BlockUse::Play(SoundType sound) { AudioManager::Play(sound); }
std::int64_t BlockUse::Now() { return BrindleTime::Get().ticks; }

bool BlockUse::Refuse(NotificationType why, Vector2i mapPoint, const NotificationController::Parameters& parameters) {
    MessageReading::Notify(why, mapPoint, parameters);
    return false;
}

std::string BlockUse::NameOfPortal(const WorldItemBase& item) {
    const auto* portal = dynamic_cast<const IPortal*>(&item);
    return portal ? CleanToShow(TextUse::Sign, portal->name) : "";
}
std::string BlockUse::Highlighted(const std::string& text) { return "<#FFB533>" + text + "</color>"; }

void BlockUse::AskToActivate(BlockType portal, const std::string& body, Ribbon ribbon, PopupEvent activate) {
    Ask({.topic = Text("ACTIVATE_THE_X", {TextManager::GetBlockTypeName(portal)}),
         .body = body,
         .yes = Text("ACTIVATE"),
         .onYes = std::move(activate),
         .useBlueRibbon = ribbon == Ribbon::Blue,
         .useRedRibbon = ribbon == Ribbon::Red,
         .analyticsKey = "ACTIVATE_THE_X"});
}
