#include "platform/zr/Digest.h"

#include "platform/engine/Files.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

// Values that other programs give for the same bytes.
TEST(Digest, AgreesWithTheRestOfTheWorld) {
    EXPECT_EQ(zr::MD5("velkaro"), "de943633071fdb14fb0332be27df2f50");
    EXPECT_EQ(zr::sha1("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(zr::sha256("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(zr::hmacSha256("key", "The quick brown fox jumps over the lazy dog"),
              "f7bc83f430538424b13298e6aa6fb143ef4d59a14946175997479dbc2d1a3cd8");
    EXPECT_EQ(zr::crc32("123456789"), 0xcbf43926u);

    TempFolder temp;
    std::string large(200000, 'x');
    engine::writeFile(temp / "large", large);
    EXPECT_EQ(zr::getFileMD5(temp / "large"), zr::MD5(large));
    EXPECT_EQ(zr::getFileMD5(temp / "missing"), "");
}

TEST(Base64, TakesBackOnlyWhatItCouldHaveWritten) {
    for (std::string bytes : {"", "a", "ab", "abc"}) EXPECT_EQ(zr::fromBase64(zr::base64(bytes)), bytes);
    EXPECT_EQ(zr::base64("ab"), "YWI=");
    for (const char* text : {"YWI", "YW=I", "YWI=\n", "Y===", "===="}) EXPECT_FALSE(zr::fromBase64(text)) << text;
}
