#include <gtest/gtest.h>

#include "model/config/text/AccountRules.h"

TEST(Password, FirstRuleThatAppliesDecides) {
    using enum NameValidity;
    const std::pair<std::string, NameValidity> cases[] = {{"", IsNull},
                                                          {"a b c", TooShort},
                                                          {std::string(65, 'x'), TooLong},
                                                          {std::string(64, 'x'), Ok},
                                                          {"with-dash1", ContainsIllegalChars},
                                                          {"with space", ContainsIllegalChars},
                                                          {"lösung.123", ContainsIllegalChars},
                                                          {"Test.BOB.99", ReservedName},
                                                          {"TESTING.99", Banned},
                                                          {"12345678", Banned},
                                                          {"myPassword", Banned},
                                                          {"Blue[Whale]@7", Ok}};
    for (const auto& [password, expected] : cases)
        EXPECT_EQ(PasswordChecker::Validate(password, "Bob"), expected) << password;
}

TEST(Email, HasALocalPartAndADomainWithADot) {
    for (const char* good : {"a@b.fi", "Anna.Berta+game@mail.Example.COM", "x_y'z@a-b.c"})
        EXPECT_TRUE(EmailChecker::IsValidEmail(good)) << good;
    const std::string longLocal = std::string(65, 'a') + "@b.fi";
    for (const std::string& bad :
         {std::string(""), std::string("anna"), std::string("a@b"), std::string(".a@b.fi"), std::string("a..b@b.fi"),
          std::string("a@1b.fi"), std::string("a@b-.fi"), std::string("a@b.fi\n"), std::string("a@b@c.fi"), longLocal})
        EXPECT_FALSE(EmailChecker::IsValidEmail(bad)) << bad;
}
