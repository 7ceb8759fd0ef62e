// Guest books: visitors write one entry each, and editors decide which of them stay.
#include "base/Text.h"
#include "client/looks/AvatarCopy.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/RefusalReason.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockUse.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/ui/popups/ActionPopupUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/Figure.h"
#include "client/world/WorldController.h"
#include "engine/ui/Image.h"
#include "features/chat/Chat.h"
#include "model/config/Limits.h"
#include "model/config/text/CleanText.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/items/Containers.h"
#include "model/player/PlayerData.h"
#include "model/requests/ContainerRequests.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
// --- One new entry

class ItemGuestBookWriteUI : public PopupMenuUI {
public:
    static void Show(std::function<void(const std::string&)> written) {
        whenWritten = std::move(written);
        ControllerHelper::rootUI->Open(Screen::ItemGuestBookWriteUI);
    }

private:
    void FindOwnComponents() override {
        OnPress("PositiveButton", &ItemGuestBookWriteUI::Accept);
        OnPress("NegativeButton", &ItemGuestBookWriteUI::Close);
        SetLabel("HeaderText", Text("GUESTBOOK_ENTRY"));
        SetLabel("BodyText", Text("GUESTBOOK_ENTRY_INFO"));
    }
    void DoVisualRefresh() override {
        blackVeilLayer = LayerAboveOthers();
        PopupMenuUI::DoVisualRefresh();
        text.clear();
        FindComponent<Form>("Form")->Clear().Message(text, ConfigData::maxCharsPerSign, TextUse::Sign,
                                                     Text("TAP_TO_WRITE") + "...");
    }
    void Accept() {
        for (const char* lineBreak : {"\r\n", "\n\r", "\n", "\r", "\v", "\f"}) text = ReplaceAll(text, lineBreak, "-");
        Close();
        if (whenWritten) whenWritten(text);
    }
    inline static std::function<void(const std::string&)> whenWritten;
    std::string text;
};

// --- The book

class ItemGuestBookUI : public PlacedItemUI {
public:
    void ShowWriters(const std::vector<std::string>& ids, const std::vector<std::string>& names,
                     std::vector<std::shared_ptr<PlayerData>> records) {
        writers.clear();
        for (std::size_t i = 0; i < std::min({ids.size(), names.size(), records.size()}); i++)
            writers[ids[i]] = {names[i], std::move(records[i])};
        if (opening) Fill();
    }

private:
    struct Writer {
        std::string name;
        std::shared_ptr<PlayerData> record;
    };
    void RegisterListeners() override {
        World::itemChanged.Add(this, [this](const ItemChange& change) {
            if (opening && opening->mapPoint == change.mapPoint && As<IGuestBook>(change.now)) ShowNews(change.now);
        });
    }
    // Somebody has written an entry, or an editor has decided about one.
    void ShowNews(const WorldItem& item) {
        opening->item = item;
        Fill();
        AskForWriters();
    }

    const IGuestBook* Book() const { return Item<IGuestBook>(); }
    bool IsEditor() const { return CurrentWorld().CanPlayerEditGuestBookEntry(&Me(), opening->mapPoint); }

    void FindOwnComponents() override {
        OnPress("NegativeButton", &ItemGuestBookUI::Close);
        OnPress("Top", &ItemGuestBookUI::Write);
        SetLabel("Empty", Text("GUESTBOOK_EMPTY"));
    }
    void Show() override {
        SetLabel("HeaderText", TextManager::GetBlockTypeName(opening->item->blockType));
        writers.clear();
        Fill();
        AskForWriters();
    }
    void AskForWriters() { OutgoingMessages::SendGetGuestBookPlayerInfosMessage(opening->mapPoint, *opening->item); }

    void Fill() {
        const IGuestBook& book = *Book();
        const bool isEditor = IsEditor();
        std::vector<int> shown;  // visitors only see others' entries once they are approved
        for (int i = 0; i < book.GetEntryCount(); i++)
            if (isEditor || book.IsEntryApprovedAtIndex(i) || IsLocal(book.GetPlayerIDAtIndex(i))) shown.push_back(i);
        ShowTop(book, isEditor);
        FindGameObject("Empty")->SetActive(shown.empty());
        FindGameObject("Entries")->SetActive(!shown.empty());
        RowsOf("Entries/Row").Show(int(shown.size()), [&](Node& row, int i) {
            Rows::Shade(row, i);
            FillRow(row, book, shown[std::size_t(i)], isEditor);
        });
    }

    void ShowTop(const IGuestBook& book, bool isEditor) {
        const bool hasWritten = book.ContainsMessageFromPlayerID(Me().playerId), isFull = !book.HasRoomForEntries();
        const std::string most = std::to_string(book.maxEntries);
        const std::string text = book.locked ? Text("GUESTBOOK_LOCKED")
                                 : isEditor || hasWritten
                                     ? Text("ENTRIES_NUMBER", {std::to_string(book.GetEntryCount()), most})
                                 : isFull ? fmt::format("{} ({})", Text("GUESTBOOK_FULL"), Text("MAX_ENTRIES", {most}))
                                          : Text("TAP_TO_WRITE");
        mayWrite = !book.locked && !isEditor && !hasWritten && !isFull;
        FindGameObject("Top")->SetActive(mayWrite);
        FindGameObject("Count")->SetActive(!mayWrite);
        SetLabel("Count", text);
        SetLabel("Top/Text", text);
    }

    void FillRow(Node& row, const IGuestBook& book, int index, bool isEditor) {
        const std::string writer = book.GetPlayerIDAtIndex(index);
        const bool isApproved = book.IsEntryApprovedAtIndex(index), isToDecide = isEditor && !isApproved;
        const auto known = writers.find(writer);
        const bool isKnown = known != writers.end();

        auto* face = FindComponent<Figure>(&row, "Face");
        isKnown && known->second.record ? face->ShowHead(LooksOf(*known->second.record)) : face->Clear();
        std::string name = isKnown ? known->second.name : "";
        const PlayerData* record = isKnown ? known->second.record.get() : nullptr;
        if (record && !record->clanName.empty() && !record->clanTag.empty())
            name += fmt::format("  <size=-10>{} [{}]</size>", record->clanName, record->clanTag);
        auto* label = FindComponent<Label>(&row, "Name");
        label->SetText(name);
        label->color = IsLocal(writer) ? Color::FromBytes(0x05, 0x8A, 0x11) : Color::FromBytes(0x4A, 0x2A, 0x2A);
        FindComponent<Label>(&row, "Bubble/Message")
            ->SetText(CleanToShow(TextUse::Sign, book.GetMessageAtIndex(index)));
        FindComponent<Image>(&row, "Bubble")->color = isApproved ? Color::white : Color::FromBytes(0xB8, 0xE0, 0xF4);

        const TimeSpan age = BrindleTime::Get() - DateTime{book.GetTimestampAtIndex(index)};
        const std::string when = Text("TIME_AGO", {TextManager::ParseTimespan(age, 1, true, true, false, false)});
        FindComponent<Label>(&row, "Time")
            ->SetText(isToDecide   ? ""
                      : isApproved ? when
                                   : ToLower(Text("WAITING_FOR_APPROVAL")));

        FindGameObject(&row, "Approve")->SetActive(isToDecide);
        FindGameObject(&row, "Reject")->SetActive(isToDecide);
        FindGameObject(&row, "More")->SetActive(isEditor);
        Rows::OnPress(row, "Approve", [=, this] {
            OutgoingMessages::SendAcceptGuestBookEntry(opening->mapPoint, *opening->item, index, writer);
        });
        Rows::OnPress(row, "Reject",
                      [=, this] { AskToRemove<&OutgoingMessages::SendRejectGuestBookEntry>(index, writer); });
        Rows::OnPress(row, "More", [=, this, &row] { ShowActions(row, index, writer, isApproved); });
    }

    // --- What editors do. The entry is the one that was tapped, even if the list has changed since.

    using Request = void (*)(Vector2i mapPoint, const WorldItemBase& book, int index, const std::string& writer);
    template <Request send>
    void AskToRemove(int index, const std::string& writer) {
        AskFirst({.body = Text("DELETE_CONFIRMATION"), .yes = Text("DELETE"), .destroys = true}, send, index, writer);
    }
    void AskToReport(int index, const std::string& writer) {
        AskFirst({.body = Text("ARE_YOU_SURE_REPORT") + "\n\n<size=26>" + Text("FALSE_REPORT_WARNING"),
                  .yes = Text("REPORT"),
                  .pays = true},
                 &OutgoingMessages::SendReportGuestBookEntry, index, writer);
    }
    // The question covers the entry, so it repeats it.
    void AskFirst(Question question, Request send, int index, const std::string& writer) {
        if (const auto* book = opening ? As<IGuestBook>(opening->item) : nullptr)
            question.body =
                "\"" + CleanToShow(TextUse::Sign, book->GetMessageAtIndex(index)) + "\"\n\n" + question.body;
        question.topic = Text("ARE_YOU_SURE");
        question.onYes = [=, this] {
            if (opening) send(opening->mapPoint, *opening->item, index, writer);
        };
        Ask(std::move(question));
    }
    void ShowActions(Node& row, int index, const std::string& writer, bool isApproved) {
        std::vector<ActionPopupUI::Entry> entries;
        if (isApproved)
            entries.push_back({Text("REMOVE"), ButtonIconSprites::Trash,
                               [=, this] { AskToRemove<&OutgoingMessages::SendRemoveGuestBookEntry>(index, writer); }});
        entries.push_back({Text("REPORT"), ButtonIconSprites::Report, [=, this] { AskToReport(index, writer); }});
        const Rect place = FindGameObject(&row, "More")->rectangle->OnScreen();
        ActionPopupUI::SetActionPopupUI({place.x, place.y + place.height / 2}, Text("MESSAGE_ACTIONS"), entries);
        ControllerHelper::rootUI->Open(Screen::ActionPopupUI);
    }

    // --- What visitors do
    void Write() {
        if (!mayWrite) return;
        ItemGuestBookWriteUI::Show([this](const std::string& text) {
            if (!opening || !CurrentWorld().CanPlayerAddGuestBookEntry(&Me(), opening->mapPoint)) return;
            if (text.empty()) {
                Say(NotificationType::CantBeEmpty);
                return;
            }
            LoadingScreenController::ShowLoading(Text("WRITING"), {.fullScreen = false});
            OutgoingMessages::SendAddGuestBookEntry(opening->mapPoint, *opening->item, text);
        });
    }

    std::map<std::string, Writer> writers;  // by id
    bool mayWrite = false;
};

// --- Whether anybody may write

class ItemGuestBookLockUI : public ItemSettingsUI {
    std::string Header() const override { return TextManager::GetBlockTypeName(opening->item->blockType); }
    std::string Body() const override { return Text("GUESTBOOK_LOCK_INFO"); }
    void Fill(Form& form) override {
        bool& isLocked = Edit<IGuestBook>().locked;
        form.Switch("GUESTBOOK_OPEN_TOGGLE", isLocked, false).Says([&isLocked] {
            return Text(isLocked ? "GUESTBOOK_LOCKED_TOGGLE" : "GUESTBOOK_OPEN_TOGGLE");
        });
    }
};

const ScreenMaker<ItemGuestBookUI> book{Screen::ItemGuestBookUI};
const BlockButton ENTRY{
    {BlockType::GuestBook, BlockType::GuestBookAnniversary},
    {.picture = "Book", .tap = BlockUse::OpenForOne<Screen::ItemGuestBookUI>, .screen = Screen::ItemGuestBookUI}};
const ScreenMaker<ItemGuestBookWriteUI> ENTRY{Screen::ItemGuestBookWriteUI};
const ScreenMaker<ItemGuestBookLockUI> ENTRY{Screen::ItemGuestBookLockUI};

// --- The server's answers

void HandleGuestBook(const BSONObject& message) {
    if (!LoadingScreenController::IsFullScreen()) LoadingScreenController::HideLoading();
    if (!Get(message, NetStrings::Success, false)) {
        if (ShownScreen<ItemGuestBookUI>())
            Ask({.topic = Text("ERROR"),
                 .body = RefusalReason(message),
                 .yes = Text("CLOSE"),
                 .mode = PopupMode::JustAction});
        return;
    }
    if (const BSONValue* item = message.Find(NetStrings::WorldItemBase))
        CurrentWorld().WorldItemUpdate(item->objectValue());
    if (const std::string reported = Get(message, NetStrings::RealUsernameKey, std::string()); !reported.empty())
        ChatUI::ShowReportedMessage(reported);
}

void HandleWriters(const BSONObject& message) {
    ItemGuestBookUI* shown = ShownScreen<ItemGuestBookUI>();
    if (!shown || !Get(message, NetStrings::Success, false)) return;
    const auto ids = message[NetStrings::friendIDs].stringListValue();
    shown->ShowWriters(ids, message[NetStrings::FriendRequestNames].stringListValue(), Records(message, ids.size()));
}

const MessageTable ENTRY{{"AddGB", Needs::World, HandleGuestBook},    {"AcceptGB", Needs::World, HandleGuestBook},
                         {"RejectGB", Needs::World, HandleGuestBook}, {"RmGB", Needs::World, HandleGuestBook},
                         {"RpGB", Needs::World, HandleGuestBook},     {"GBInfos", Needs::World, HandleWriters}};
}  // namespace
