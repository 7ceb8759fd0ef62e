// Rules for new passwords and e-mail addresses. The server checks them again.
#pragma once
#include <string>
#include <string_view>

#include "model/config/text/NameValidity.h"

namespace PasswordChecker {
inline constexpr int minPasswordLength = 8, maxPasswordLength = 64;
NameValidity Validate(std::string_view password, std::string_view playerName);
bool IsPasswordRareEnough(std::string_view password);
std::string GetErrorMessage(NameValidity validity);  // empty for a valid password
}  // namespace PasswordChecker

namespace EmailChecker {
bool IsValidEmail(std::string_view address);
}
