#include "localserver/answers/Passwords.h"

#include <sodium.h>

#include "localserver/Allowance.h"
#include "localserver/Limits.h"
#include "localserver/Server.h"

namespace {
struct Guesses {
    // Guesses at one password, and at all of them together: each takes a while.
    Allowance forOne{5, Limits::timeForGuesses}, forAll{30, 60};
};

std::string Hashed(const std::string& word) {
    char hash[crypto_pwhash_STRBYTES];
    const bool isMade = crypto_pwhash_str(hash, word.data(), word.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                                          crypto_pwhash_MEMLIMIT_INTERACTIVE) == 0;
    return isMade ? hash : "";  // there is no memory for it
}
}  // namespace

void Passwords::Try(Server& server, Attempt attempt, std::function<void(Result, const std::string&)> then) {
    Guesses& guesses = server.Of<Guesses>();
    const std::string both = attempt.who + " " + attempt.what;
    if (!guesses.forOne.Use(both) || !guesses.forAll.Use(attempt.from)) return then(Result::TooMany, "");
    struct Outcome {
        bool isRight = false;
        std::string nextHash;
    };
    const auto outcome = std::make_shared<Outcome>();
    server.slowWork.Do(
        [outcome, attempt = std::move(attempt)] {
            outcome->isRight =
                attempt.hash.empty() ||
                crypto_pwhash_str_verify(attempt.hash.c_str(), attempt.typed.data(), attempt.typed.size()) == 0;
            if (outcome->isRight && !attempt.next.empty()) {
                outcome->nextHash = Hashed(attempt.next);
                outcome->isRight = !outcome->nextHash.empty();
            }
        },
        [&guesses, outcome, both, then = std::move(then)] {
            if (outcome->isRight) guesses.forOne.GiveBack(both);
            then(outcome->isRight ? Result::Right : Result::Wrong, outcome->nextHash);
        });
}
