/*
 * Checks how HttpMsg signs the parameters of a request and which text numbers it gives for codes.
 */
#include "core/net/HttpMsg.h"
#include "platform/zr/Digest.h"

#include <gtest/gtest.h>

TEST(HttpMsg, SignsLowerCaseValuesInTheOrderOfTheirNames) {
    HttpMsg::Params params{{"a", 2}, {"b", "ABC"}, {"time", 1500000000}, {"token", "Tk"}};
    EXPECT_EQ(HttpMsg::signature(HttpAPI::userLogin, params, true, std::string("key")),
              zr::MD5("post&/api/user/login&2abc1500000000tkkey"));
    // signature() changes the caller's parameters too, so the values sent match the signed ones.
    EXPECT_EQ(params["b"].text(), "abc");
    EXPECT_EQ(httpCodeText(639), 100061);
    EXPECT_EQ(httpCodeText(634), 0);
}
