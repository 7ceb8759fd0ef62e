#include "localserver/Names.h"

#include "base/Text.h"
#include "localserver/Server.h"
#include "model/config/text/NameValidity.h"

namespace {
// Names become names of files, which can't be longer.
constexpr std::size_t longest = 48;

std::string FileOf(std::string_view name) {
    std::string digits;
    for (const unsigned char byte : name) digits += fmt::format("{:02x}", byte);
    return digits;
}
std::string IdOfName(const std::string& name) { return FileOf(ToUpper(name).substr(0, longest)); }
// Letters that are easily confused: an O is nearly a zero or a D. Blanks don't count.
constexpr std::pair<char, char> alike[] = {{'L', 'I'}, {'0', 'O'}, {'D', 'O'}, {'8', 'B'},
                                           {'1', 'I'}, {'5', 'S'}, {'2', 'Z'}};
constexpr std::size_t allPairs = std::size(alike), olderPairs = 4;  // older versions noted names by the first four
std::string LooksOf(const std::string& name, std::size_t pairs = allPairs) {
    std::string looks = ToUpper(name);
    for (const auto& [letter, other] : std::span(alike).first(pairs)) std::ranges::replace(looks, letter, other);
    std::erase(looks, ' ');
    return looks;
}
std::string IdOfLooks(const std::string& name, std::size_t pairs = allPairs) {
    return FileOf(LooksOf(name, pairs).substr(0, longest));
}

std::string OwnerIn(const KeptDocument* document) {
    const BSONValue* owner = document ? document->content.Find("U") : nullptr;
    return owner ? owner->stringValue() : "";
}

// Whether a word names a staff role, as in "Mod_Anna" or "Admin2", or looks as if it started with one of these, as in
// "M0derator". A D is not taken for an O here, or nobody could be called "Aomine".
bool HasReservedWord(std::string text, std::initializer_list<std::string_view> beginnings) {
    for (char& letter : text)
        if (static_cast<unsigned char>(letter) < 128 && !std::isalnum(letter)) letter = ' ';
    const auto looksOf = [](std::string word) {
        for (const auto& [letter, other] : alike)
            if (letter != 'D') std::ranges::replace(word, letter, other);
        return word;
    };
    return std::ranges::any_of(Split(ToUpper(text), ' '), [&](const std::string& word) {
        return IsNameOfTeam(word.substr(0, word.find_last_not_of("0123456789") + 1)) ||
               std::ranges::any_of(beginnings, [&](std::string_view each) {
                   return looksOf(word).starts_with(looksOf(std::string(each)));
               });
    });
}
}  // namespace

bool Names::LookAlike(const std::string& one, const std::string& other) { return LooksOf(one) == LooksOf(other); }

bool Names::CouldPassForStaff(const std::string& text) { return HasReservedWord(text, {"ADMIN", "MODERATOR"}); }

void Names::Note(Server& server, const Account& account) {
    for (KeptDocument* document :
         {&server.Document("names", IdOfName(account.name)), &server.Document("looks", IdOfLooks(account.name))})
        if (OwnerIn(document) != account.id) {
            document->content.Set("U", account.id);
            document->isChanged = true;
        }
}

std::shared_ptr<Account> Names::Find(Server& server, const std::string& name) {
    const auto account = server.FindAccount(OwnerIn(server.FindDocument("names", IdOfName(name))));
    return account && EqualsIgnoringCase(account->name, name) ? account : nullptr;
}

bool Names::IsFree(Server& server, const std::string& name, const Account& forWhom) {
    const auto isTaken = [&](const std::shared_ptr<Account>& owner) {
        return owner && owner.get() != &forWhom && LookAlike(owner->name, name);
    };
    const auto looksTaken = [&](std::size_t pairs) {
        return isTaken(server.FindAccount(OwnerIn(server.FindDocument("looks", IdOfLooks(name, pairs)))));
    };
    return !isTaken(Find(server, name)) && !looksTaken(allPairs) && !looksTaken(olderPairs) &&
           !HasReservedWord(name, {"ADMIN", "MODERATOR", "SYSTEM", "SERVER", "SUPPORT", "BRINDLE"});
}
