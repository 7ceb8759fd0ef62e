// The settings of a portal: its destination, the name by which others lead to it, and who may pass.
#include "model/items/Portals.h"

#include "base/Text.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/ui/popups/Ask.h"
#include "engine/ui/InputField.h"
#include "model/config/Limits.h"
#include "model/config/text/CleanText.h"
#include "model/config/text/NameValidity.h"
#include "model/config/text/TextManager.h"
#include "model/requests/PlacedItemRequests.h"

namespace {
constexpr int mostLetters = WorldNameChecker::maxWorldNameLength, mostLettersOfName = 30;

std::string Complaint(NameValidity validity, int most) {
    switch (validity) {
        case NameValidity::Ok: return "";
        case NameValidity::TooShort:
            return Text("MIN_X_CHARACTERS", {std::to_string(WorldNameChecker::minWorldNameLength)});
        case NameValidity::TooLong: return Text("MAX_X_CHARACTERS", {std::to_string(most)});
        case NameValidity::ContainsIllegalChars: return Text("INPUT_VALIDITY_ILLEGALCHARS");
        case NameValidity::Banned: return Text("INPUT_VALIDITY_BANNED");
        default: return Text("INVALID_WORLD_NAME_ENTRY");
    }
}

// Letters, digits and plain signs.
NameValidity ValidatePassword(std::string_view password) {
    if (Utf16Length(password) > ConfigData::passwordMaxLength) return NameValidity::TooLong;
    const bool isPlain = std::ranges::all_of(password, [](char letter) {
        return (letter >= 'a' && letter <= 'z') || (letter >= '.' && letter <= '_') || Contains("!#$", {&letter, 1});
    });
    return isPlain ? NameValidity::Ok : NameValidity::ContainsIllegalChars;
}

std::string Trimmed(std::string text) { return std::string(Trim(ReplaceAll(std::move(text), "\u200B", ""))); }

class PortalMenuUI : public ItemSettingsUI {
    std::string Header() const override { return Text("PORTAL_SETTINGS"); }

    void Show() override {
        newPassword.reset();
        ItemSettingsUI::Show();
    }
    void Fill(Form& form) override {
        auto& portal = Edit<IPortal>();
        const auto& stored = dynamic_cast<const IPortal&>(*opening->item);
        // An unchanged name is accepted, as a word in it may have been banned since.
        const auto check = [&](std::string IPortal::*name, NameValidity (*validate)(std::string_view)) {
            return [&text = portal.*name, before = stored.*name, validate] {
                const std::string typed = Trimmed(text);
                return typed.empty() || typed == before ? "" : Complaint(validate(typed), mostLetters);
            };
        };
        form.Line("PORTAL_NAME", portal.name, mostLettersOfName, TextUse::Sign)
            .Line("TARGET_WORLD", portal.targetWorldID, mostLetters)
            .Check(check(&IPortal::targetWorldID, WorldNameChecker::Validate))
            .Line("PORTAL_TARGET_ID", portal.targetEntryPointID, mostLetters)
            .Check(check(&IPortal::targetEntryPointID, WorldNameChecker::ValidateEntryPoint))
            .Line("PORTAL_OWN_ID", portal.entryPointID, mostLetters)
            .Check(check(&IPortal::entryPointID, WorldNameChecker::ValidateEntryPoint))
            .Switch("OPEN_STATE", portal.isLocked, false)
            .Says([&portal] { return Text(portal.isLocked ? "LOCKED_STATE" : "OPEN_STATE"); })
            .Unless([this](const Node& part) { return RefuseIfWired(part); });
        if (const auto* guarded = As<PortalPasswordData>(edited))
            form.Press("HAS_PASSWORD", Text("SET_PASSWORD"), [this] { AskForPassword(); }).Says([this, guarded] {
                return Text((newPassword ? !newPassword->empty() : guarded->hasPassword) ? "HAS_PASSWORD"
                                                                                         : "NO_PASSWORD");
            });
    }

    void AskForPassword() {
        AskText({.topic = Text("SET_PASSWORD"),
                 .bodyTop = Text("SET_PORTAL_PASS_LONG"),
                 .onYes = [this](const std::string& password) {
                     const NameValidity validity = ValidatePassword(password);
                     if (validity != NameValidity::Ok)
                         return Ask({.topic = Text("SET_PASSWORD"),
                                     .body = Complaint(validity, ConfigData::passwordMaxLength),
                                     .mode = PopupMode::JustAction});
                     newPassword = password;
                     FindComponent<Form>("Form")->ShowAgain();
                 }});
    }

    void Write(WorldItemBase& item) const override {
        ItemSettingsUI::Write(item);
        auto& portal = dynamic_cast<IPortal&>(item);
        portal.targetWorldID = ToUpper(Trimmed(portal.targetWorldID));
        for (std::string* id : {&portal.targetEntryPointID, &portal.entryPointID}) *id = Trimmed(*id);
    }
    // The password is never in the item's data, which everybody in the world can read.
    void Send(const WorldItemBase& item) const override {
        ItemSettingsUI::Send(item);
        if (newPassword) OutgoingMessages::SendPortalPasswordChanged(opening->mapPoint, *newPassword);
    }

    std::optional<std::string> newPassword;
};

const ScreenMaker<PortalMenuUI> ENTRY{Screen::PortalMenuUI};
}  // namespace
