/*
 * Compares digests with a known value and with each other, and checks that base64 survives a round
 * trip and refuses malformed text.
 */
#include "platform/zr/Digest.h"

#include "platform/engine/Files.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

TEST(Digest, MatchesOtherPrograms) {
    EXPECT_EQ(zr::MD5("velkaro"), "de943633071fdb14fb0332be27df2f50");

    TempFolder temp;
    // Longer than three of addFile()'s parts of 65536 bytes, so the fourth is short.
    std::string large(200000, 'x');
    engine::writeFile(temp / "large", large);
    EXPECT_EQ(zr::getFileMD5(temp / "large"), zr::MD5(large));
    EXPECT_EQ(zr::getFileMD5(temp / "missing"), "");
}

TEST(Base64, DecodesOnlyValidText) {
    for (std::string bytes : {"", "a", "ab", "abc"}) EXPECT_EQ(zr::fromBase64(zr::base64(bytes)), bytes);
    EXPECT_EQ(zr::base64("ab"), "YWI=");
    for (const char* text : {"YWI", "YW=I", "YWI=\n", "Y===", "===="}) EXPECT_FALSE(zr::fromBase64(text)) << text;
}
