// Who this device is to the server: an anonymous identity and the account's login token. The title scene and the
// network client wait for its state. It survives its component, which a new game destroys so that the next one asks
// anew.
//
// Account operations through cloud functions stand in Accounts.cpp.
#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "net/requests/SessionRequests.h"

enum class UserIdentState : std::int32_t {
    Nothing,       // an identity is due or being asked for
    LoggedOut,     // the player has logged out, or never chose between a new game and a login
    Success,       // there is an identity
    NoConnection,  // the last request failed for lack of a connection
    Error,         // ... or for another reason
    NotKept,       // this device cannot write into its own folder
};

class UserIdent : public Component {
public:
    static UserIdentState IsIdReady() { return idReady; }
    static OutgoingMessages::LoginInfo GetLoginInfo() { return {HaldenID, lastLogin}; }
    static void UpdateLastLogin(const std::string& token);
    static void SetHaldenIDAndMarkReady(const std::string& id);
    static void ForceNewHaldenId();  // a new game; the next component asks for an identity unless one is known
    static void LogOut();            // forgets the player, too
    static void ResumePendingRegistration(const std::string& username);  // one that the last run didn't finish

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
