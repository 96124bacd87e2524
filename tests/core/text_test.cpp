/*
 * Tests the small helpers of the core: numbers, versions and dates as text, JSON, distances,
 * arithmetic that stays within int, and random numbers. Most tests are tables of input and
 * expected result that pin down the borders. The functions are asked directly and need no setup,
 * but the random numbers come from one seed shared by the program.
 */
#include "core/Distance.h"
#include "core/Json.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/Text.h"
#include <gtest/gtest.h>
#include <limits>
#include <nlohmann/json.hpp>
#include <set>

TEST(Text, numbersAreShort) {
    // A unit is used up to 100000 of it, and the next one begins just above: 1000000000 is still
    // 100000万, one more is 10亿. Two decimals are cut, not rounded (129999 is 12.99万), and zeros at
    // the end are dropped.
    const std::pair<double, const char*> cases[] = {{5000, "5000"},
                                                    {100000, "100000"},
                                                    {100001, "10万"},
                                                    {123456, "12.34万"},
                                                    {129999, "12.99万"},
                                                    {1234567, "123.45万"},
                                                    {999999999, "99999.99万"},
                                                    {1000000000, "100000万"},
                                                    {1000000001, "10亿"},
                                                    {123456789012, "1234.56亿"},
                                                    {10000000000000, "100000亿"},
                                                    {12345678901234, "12.34万亿"},
                                                    {-123456, "-12.34万"},
                                                    {-2500000000, "-25亿"},
                                                    {1234.5, "1234.5"}};
    for (auto [number, text] : cases) EXPECT_EQ(doNumber(number), text);
    EXPECT_EQ(doNumber(123456, 2, "两"), "12.34万两");
    // The split form rounds to one decimal and keeps its zero: 23.4567 becomes 23.5, where
    // doNumber would cut, and 15 is written 15.0.
    const std::tuple<double, const char*, const char*> split[] = {
        {123456, "12.3", "万"}, {150000, "15.0", "万"}, {2345678901, "23.5", "亿"}};
    for (auto [number, text, unit] : split) {
        EXPECT_EQ(doNumber2Object(number).number, text);
        EXPECT_EQ(doNumber2Object(number).unit, unit);
    }
    EXPECT_EQ(doNumber2Object(99999, 2, "两").unit, "两");
}

TEST(Text, versionsCompareAsNumbers) {
    // 1 means that the second version is newer. Parts are compared as numbers, so 10 comes after
    // 9; a missing part counts as 0, and no text at all is older than 1.2.3.
    const std::tuple<const char*, const char*, int> cases[] = {
        {"1.2.3", "1.2.4", 1},  {"1.2.3", "1.2.3", 0}, {"1.3.0", "1.2.9", -1}, {"1.2.10", "1.3.0", 1},
        {"1.2.9", "1.2.10", 1}, {"", "1.2.3", 1},      {"1.2", "1.2.0", 0}};
    for (auto [a, b, result] : cases) EXPECT_EQ(compareVersion(a, b), result) << a << " " << b;
}

TEST(Text, datesHaveNoYearZero) {
    // Three rounds make a month and 36 a year. Rounds 0 to 35 and 36 to 71 both read as year 1, as
    // there is no year 0; round -1 is the last month of the year before. Round 40 is 4 into its
    // year, so the second month.
    const std::pair<int, const char*> cases[] = {
        {0, "1年一月"},     {10, "1年四月"},      {35, "1年十二月"},   {36, "1年一月"},
        {40, "1年二月"},    {72, "2年一月"},      {-1, "前1年十二月"}, {-4, "前1年十一月"},
        {-36, "前1年一月"}, {-37, "前2年十二月"}, {7056, "196年一月"}};
    for (auto [round, text] : cases) EXPECT_EQ(getYearAndMonth2String(round), text) << round;
    EXPECT_EQ(lengthOfTime(0), "0个月");
    // 115 rounds are three years and 7 rounds; the 7 make two whole months, and the odd round is
    // dropped.
    EXPECT_EQ(lengthOfTime(36 * 3 + 7), "3年2个月");
}

TEST(Text, jsonWrittenByHandIsTheSame) {
    Json all = {{"list", {{{"n", 3}}, {{"n", -4}}}}, {"empty", Json::object()}};
    // The text begins as an open object, which is why one end('}') further down closes it. Commas
    // are the writer's business, not the caller's.
    JsonText out;
    out.name("list")
        .begin('[')
        .begin('{')
        .name("n")
        .value(3)
        .end('}')
        .begin('{')
        .name("n")
        .value(-4)
        .end('}')
        .end(']');
    out.name("empty").begin('{').end('}');
    // Besides quotes and control characters there are broken bytes: a lone 0xff, a character cut
    // off after its first byte and half of a surrogate pair. Both writers have to turn them into
    // the same text.
    for (const char* words : {"", "曹操 ok", "\"", "a\\b", "行\n", "\x01", "\xff", "曹\xe6", "\xed\xa0\x80",
                              "\xc3\xa9", "😀", "\x7f"})
        out.name(words).value(words), all[encodeJSON(Json(words))] = words;
    // The key is made from the number of entries, which grows each time, so no number replaces
    // another.
    for (double number : {0.0, -0.0, 10.0, -5093.0, 0.1, 1234.5678, 999999999999999.0, 1e15, 1e300, 1.0 / 3})
        out.name("").value(number), all["d" + std::to_string(all.size())] = number;
    const std::string text = out.end('}').text;
    // The search only moves forward, so it also checks the order; this needs a Json that keeps its
    // names as they were added.
    std::size_t at = 0;
    for (auto& [name, value] : all.items()) { // values in their order; a name may come twice here
        at = text.find(":" + encodeJSON(value), at);
        ASSERT_NE(at, std::string::npos) << encodeJSON(value) << " in " << text;
    }
    // A finished object can be taken up again: its last bracket gives way to a comma and the new
    // name.
    EXPECT_EQ(JsonText("{\"a\":1}").name("b").value(2).end('}').text, "{\"a\":1,\"b\":2}");
}

TEST(Text, whatIsNestedWithoutMeasureIsNoJson) {
    auto nested = [](std::size_t depth) { return std::string(depth, '[') + std::string(depth, ']'); };
    EXPECT_TRUE(decodeJSON(nested(100)).is_array());
    // Nesting this deep must give null instead of using up the stack.
    EXPECT_TRUE(decodeJSON(nested(200'000)).is_null());
    // The escaped quote doesn't end the string, so the 200 brackets after it are text. Whoever
    // counts depth has to follow strings and their backslashes.
    EXPECT_TRUE(decodeJSON("[\"\\\"" + std::string(200, '[') + "\"]").is_array()) << "words are no lists";
}

TEST(Distance, segmentsAndDays) {
    // The first two rows differ only in the side to which the second segment leaves the first:
    // touching counts towards larger y and not towards smaller. Two pieces of one line that lie
    // apart don't cross.
    const struct {
        double x1, y1, x2, y2, x3, y3, x4, y4;
        bool cross;
    } cases[] = {{0, 0, 2, 0, 1, 0, 1, 1, true},
                 {0, 0, 2, 0, 1, 0, 1, -1, false},
                 {0, 0, 1, 0, 5, 0, 6, 0, false},
                 {0, 0, 4, 4, 0, 4, 4, 0, true},
                 {0, 0, 1, 1, 5, 5, 5, 9, false}};
    for (auto& c : cases)
        EXPECT_EQ(isLineSegmentCross({c.x1, c.y1}, {c.x2, c.y2}, {c.x3, c.y3}, {c.x4, c.y4}), c.cross);
    EXPECT_EQ(getCrossPoint({0, 0}, {4, 4}, {0, 4}, {4, 0}), (stage::Point{2, 2}));
    // Read as x from 0 to 300 and y from 0 to 400, the way is 500 long and takes a day; 499 takes
    // none.
    EXPECT_EQ(getDays4Distance(0, 300, 0, 400), 1);
    EXPECT_EQ(getDays4Distance(0, 499, 0, 0), 0);
    EXPECT_EQ(getMathSQRT(-4), 0);
}

TEST(Numbers, nothingOverflows) {
    double nan = std::numeric_limits<double>::quiet_NaN(), infinite = std::numeric_limits<double>::infinity();
    // Turning NaN or a number beyond int into an int is undefined in C++, so cut has to catch them
    // first.
    EXPECT_EQ(cut(nan), 0);
    EXPECT_EQ(cut(infinite), std::numeric_limits<int>::max());
    EXPECT_EQ(cut(-1e30), std::numeric_limits<int>::min());
    EXPECT_EQ(cut(-2.7), -2);
    EXPECT_EQ(sum(std::numeric_limits<int>::max(), 5), std::numeric_limits<int>::max());
    EXPECT_EQ(halfUp(2.5), 3);
    // Rounds down where cut goes towards zero: -1 of 36 belongs to the year before, not to year 0.
    EXPECT_EQ(divideDown(-1, 36), -1);
}

TEST(Random, sameSeedSameGame) {
    setRandomSeed(7);
    std::vector<int> first, again;
    for (int i = 0; i < 20; ++i) first.push_back(randomNumber(5, 10));
    setRandomSeed(7);
    for (int i = 0; i < 20; ++i) again.push_back(randomNumber(5, 10));
    EXPECT_EQ(first, again);
    for (int v : first) EXPECT_TRUE(v >= 5 && v <= 10);
    // With the bounds the wrong way round the first one is returned.
    EXPECT_EQ(randomNumber(10, 5), 10);
    const std::vector<int> none;
    EXPECT_EQ(randomOf(none), nullptr);
    // Any order is right, so only the contents are compared.
    auto sorted = randomSort(std::vector<int>{1, 2, 3});
    EXPECT_EQ(std::set<int>(sorted.begin(), sorted.end()), (std::set<int>{1, 2, 3}));
}
