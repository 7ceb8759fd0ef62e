// Where the makers' web services and pages are: as deployment.txt says. A game server on this machine has some of its
// own, which serve until then. An empty address means that there is none.
#pragma once
#include <string>

namespace WebServices {
std::string Accounts();  // gets passwords: by https, or on this machine
std::string AddressLookUp(), RegionLookUp(const std::string&ip);
std::string RecoveryPage();  // for who has lost the name or the password
}  // namespace WebServices
