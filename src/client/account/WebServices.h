// The addresses of web services and pages, as set in deployment.txt. If they aren't, those of a game server on this
// machine are used. An empty address means that there is none.
#pragma once
#include <string>

namespace WebServices {
std::string Accounts();  // receives passwords, so only by https, or on this machine
bool TakePasswords();    // without Accounts(), players can only choose a name
std::string AddressLookUp(), RegionLookUp(const std::string&ip);
std::string RecoveryPage();  // for players who have forgotten their name or password
}  // namespace WebServices
