// How the server recognises this device: by an anonymous identity and the account's login token. The title scene and
// the network client wait for its state, which outlives the component: a new game destroys that, so that the next one
// asks again.
#pragma once
#include <string>

#include "base/Callback.h"
#include "engine/scene/Component.h"
#include "model/requests/SessionRequests.h"

enum class UserIdentState : std::int32_t {
    Nothing,       // an identity is needed, or has been requested
    LoggedOut,     // the player has logged out, or hasn't chosen yet between a new game and a login
    Success,       // there is an identity
    NoConnection,  // the last request failed for lack of a connection
    Error,         // ... or for another reason
    NotKept,       // this device cannot write into its own folder
};

// How an account operation ended.
enum class AccountOutcome : std::uint8_t {
    Done,
    Refused,
    TooManyAttempts,  // with wrong passwords; the player has to wait
    NoConnection,
    NotSecure,  // passwords are only sent by https, which this server doesn't have
    NameNotValid,
    NameTaken,
    NameAlreadyChanged  // more often than is allowed
};
using AccountAnswer = Callback<AccountOutcome>;

class UserIdent : public Component {
public:
    static UserIdentState IsIdReady() { return idReady; }
    static OutgoingMessages::LoginInfo GetLoginInfo();
    inline static bool endsOthers = false;  // the next login ends the player's session on another device
    static void UpdateLastLogin(const std::string& token);
    static void SetHaldenIDAndMarkReady(const std::string& id);
    static void BeginAsKnownPlayer();  // skips the questions of a first start, if nobody is there to answer them
    static void ForceNewHaldenId();    // for a new game; the next component asks for an identity unless one is known
    static void LogOut();              // forgets the player, too
    static void ForgetPlayer();        // clears the player's data from memory, so that the next player sees none of it

    // --- A name and a password (Accounts.cpp). Answers arrive between two frames. Their results are kept even if
    // nobody is listening any more.
    static void LoginWithUsernameAndPassword(const std::string& name, const std::string& password,
                                             AccountAnswer answer);
    // Renames the player first, if necessary. Without a connection, the next session tries again automatically.
    static void RegisterUser(const std::string& name, const std::string& password, AccountAnswer answer);
    static void ResumePendingRegistration(const std::string& username);  // one that the last run didn't finish
    static bool LogInWithPendingPassword(AccountAnswer answer);          // false if there is none
    static void ForgetPendingRegistration();
    static void ChangePassword(const std::string& oldPassword, const std::string& newPassword, AccountAnswer answer);
    static bool HasPassword() { return !lastLogin.empty(); }

    // --- The player's e-mail address
    static void RegisterEmail(const std::string& email, AccountAnswer answer);
    static void SendEmailVerificationClicked(AccountAnswer answer);
    static void SendEmailChangeVerification(AccountAnswer answer);
    static void RecoverUsernameOrPassword(AccountAnswer answer);

    // The names of accounts used on this device, sent once with the next request for the player's record.
    inline static bool sendAttachedPlayersList = false;
    inline static std::string attachedPlayersList;

    void RetryConnection();
    static const std::string& FolderThatRefuses() { return folderThatRefuses; }  // while the state is NotKept

    void Awake() override;
    void Start() override;
    void OnPause(bool paused) override;

private:
    void ConnectHalden();

    inline static std::string HaldenID, lastLogin, folderThatRefuses;
    inline static UserIdentState idReady = UserIdentState::Nothing;
};
