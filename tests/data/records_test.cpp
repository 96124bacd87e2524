/*
 * Reads stored JSON into records, changes them and writes them back, checking that what nobody
 * touched keeps its wording and that unreadable text comes back as it was.
 */
#include "data/HistoryRecords.h"
#include <gtest/gtest.h>

TEST(CityYears, areReadOneByOne) {
    const std::string text =
        R"({"-1":{"people":5,"leader_icon":"{\"thumb\":[\"}\"]}"},"196":{"people":7,"influence_id":"C2","boom":1.5}})";
    Kept<CityYears> kept(text);
    EXPECT_EQ(kept.look().of(-1)->people, 5);
    EXPECT_EQ(kept.look().of(-1)->leader_icon, R"({"thumb":["}"]})");
    EXPECT_EQ(kept.look().of(196)->influence_id, "C2");
    EXPECT_EQ(kept.look().of(197), nullptr);
    EXPECT_EQ(kept.text(), text) << "what nobody changes stays as it was written";
    kept.edit().years[197].edit().people = 9;
    // Without the closing brace, since year 197 is added in front of it.
    EXPECT_EQ(kept.text().substr(0, text.size() - 1), text.substr(0, text.size() - 1));
    EXPECT_EQ(CityYears(kept.text()).of(197)->people, 9);
    EXPECT_EQ(CityYears("{\"196\":{").text(), "{\"196\":{");
    EXPECT_EQ(CityYears("EMPTYSTRING").years.size(), 0u);
}

TEST(StoryOpening, keepsWhatItDoesNotKnow) {
    StoryOpening opening(R"({"next":{"a":1},"ai_level":2,"position_mark":{"hero":["H1"]}})");
    EXPECT_TRUE(opening.markedHeroes.has("H1"));
    opening.ai_level = 5;
    opening.markedCities.add(CityId("C3"));
    StoryOpening again(opening.text());
    EXPECT_EQ(again.ai_level, 5);
    EXPECT_TRUE(again.markedCities.has("C3") && again.markedHeroes.has("H1"));
    // "next" has no field here, yet must survive the change of its neighbours.
    EXPECT_NE(again.text().find(R"("next":{"a":1})"), std::string::npos);
    EXPECT_EQ(StoryOpening("").text(), "");
    EXPECT_EQ(StoryOpening("{broken").text(), "{broken");
}
