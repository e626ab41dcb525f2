/*
 * Tests how values pass through text and bytes: JSON, decoding into records, printing and secrets.
 * Most tests make a round trip or compare exact messages. Server and Reply are sample records that
 * cover numbers, an optional text, a list of records and a map.
 */
#include "platform/base/Codec.h"
#include "platform/base/Decode.h"
#include "platform/base/Json.h"
#include "platform/base/Print.h"
#include "platform/base/Secret.h"

#include <gtest/gtest.h>

#include <sstream>

TEST(Json, ReadsBackWhatItHasWritten) {
    Value value;
    value.set("money", std::int64_t(9007199254740993));  // more than a double holds
    value.set("list", Value::List{1, 0.5, true, nullptr, "好\n\""});
    value.set("deep", Value::Object{{"er", Value::Object{}}});
    EXPECT_EQ(parseJson(toJson(value)), value);
    EXPECT_EQ(value["list"][4].text(), "好\n\"");
    // Each step looks into null and gives null again, whether by key or by index.
    EXPECT_TRUE(value["deep"]["missing"][3]["at all"].isNull());
    // This is 2^64 - 1, too large for a signed 64-bit number, so it is read as a double.
    EXPECT_EQ(parseJson("18446744073709551615").number(), 18446744073709551615.0);
    EXPECT_EQ(toJson("\xff"), "\"\xef\xbf\xbd\"");
}

TEST(Json, DamagedTextGivesOneLineWithoutItsContent) {
    // In order: nothing, an open object, a text without quotes, a comma too many, a cut word, two
    // values, an invalid byte, and a key that is no text.
    for (std::string text :
         {"", "{\"token\":\"s3cret\"", "{\"token\":s3cret}", "[1,]", "nul", "1 2", "\"\xff\"", "{1:2}"}) {
        std::string error;
        EXPECT_TRUE(parseJson(text, &error).isNull()) << text;
        EXPECT_EQ(error.rfind("JSON ", 0), 0u) << text;
        // A message that quoted the damaged place would give the token away.
        EXPECT_EQ(error.find("s3cret"), std::string::npos);
        EXPECT_EQ(error.find('\n'), std::string::npos);
        EXPECT_THROW(parseJson(text), Error);
    }
    // Far below the default size limit, so it is the depth limit of 64 that must stop it.
    EXPECT_THROW(parseJson(std::string(1000000, '[')), Error);
    // The text has 7 bytes, and 5 are allowed.
    EXPECT_THROW(parseJson("[1,2,3]", nullptr, {.bytes = 5}), Error);
}

struct Server {
    int id = 0;
    std::string name;
    RECORD(id, name)
};
struct Reply {
    std::int64_t time = 0;
    std::optional<std::string> channel;
    std::vector<Server> servers;
    std::map<std::string, double> rates;
    RECORD(time, channel, servers, rates)
};

TEST(Decode, ARecordTakesOnlyWhatFits) {
    Reply reply{.time = 5, .servers = {{1, "一"}, {2, "二"}}, .rates = {{"a", 0.5}}};
    // The channel is not set here, so the round trip also covers an absent optional field.
    EXPECT_EQ(decoded<Reply>(encoded(reply)), reply);

    // Each message names the path to the field that doesn't fit; the whole value is called "it".
    // The last case needs an index, and its id exceeds a 32-bit int.
    struct {
        const char *json, *error;
    } wrong[] = {
        {"[]", "it: no object"},
        {R"({"time":"5","servers":[],"rates":{}})", "time: no whole number"},
        {R"({"time":5.5,"servers":[],"rates":{}})", "time: no whole number"},
        {R"({"time":5,"rates":{}})", "servers: no list"},
        {R"({"time":5,"channel":7,"servers":[],"rates":{}})", "channel: no text"},
        {R"({"time":5,"servers":[{"id":1,"name":""},{"id":5000000000,"name":""}],"rates":{}})",
         "servers[1].id: too large a number"},
    };
    for (auto& [json, error] : wrong) {
        try {
            decoded<Reply>(parseJson(json));
            // Reached only if decoding has accepted the wrong text.
            ADD_FAILURE() << json;
        } catch (const Error& caught) {
            EXPECT_STREQ(caught.what(), error);
        }
    }
}

enum class Answer { yes, no };

TEST(Print, ShowsFieldsByNameAndEnumsAsNumbers) {
    // The invalid byte is replaced by U+FFFD, while the valid control character 1 is shown as a
    // code.
    EXPECT_EQ(testing::PrintToString(Reply{.time = 5, .servers = {{1, "一\xff\x01"}}}),
              "{time 5, channel none, servers [{id 1, name \"一\uFFFD\\x01\"}], rates []}");
    // The braces and spaces are GoogleTest's own list format; only the elements go through
    // PrintTo().
    EXPECT_EQ(testing::PrintToString(std::vector{Answer::yes, Answer::no}), "{ 0, 1 }");
}

TEST(Secret, IsPrintedAsStarsAndSentInFull) {
    Secret<std::string> token("s3cret"), other;
    std::ostringstream out;
    out << token;
    // Covers both ways to print: the stream operator and fmt's formatter.
    EXPECT_EQ(out.str() + fmt::format(" {}", token), "*** ***");

    Writer to;
    write(to, token);
    Reader from(to.bytes);
    read(from, other);
    EXPECT_EQ(other, token);
}
