#include "client/account/WebServices.h"

#include "model/config/Deployment.h"
#include "model/transport/AsynchronousClient.h"

namespace {
std::string Local(const char* path) {
    const std::string& host = AsynchronousClient::serverAddress;
    const bool isNumber = host.find_first_not_of("0123456789.") == std::string::npos;  // "127.example.net" is elsewhere
    const bool isHere = host == "localhost" || (isNumber && host.starts_with("127."));
    return isHere ? "http://" + host + ":" + std::to_string(AsynchronousClient::port) + path : "";
}
}  // namespace

std::string WebServices::Accounts() {
    const std::string& address = ConfigData::accountServiceAddress;
    return address.starts_with("https://") ? address : Local("");
}
bool WebServices::TakePasswords() { return !Accounts().empty(); }
std::string WebServices::AddressLookUp() {
    return ConfigData::checkIPURI.empty() ? Local("/ip") : ConfigData::checkIPURI;
}
std::string WebServices::RegionLookUp(const std::string& ip) {
    return ConfigData::locationServiceAddress.empty() ? Local("/region/") + ip : ConfigData::GetLocationServiceURI(ip);
}
std::string WebServices::RecoveryPage() {
    return ConfigData::lostPasswordPage.empty() ? Local("/recover") : ConfigData::lostPasswordPage;
}
