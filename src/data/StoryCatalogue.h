#pragma once
#include <string>
#include <vector>

/// A story or a historical battle that the player can start.
struct StoryRow {
    std::string ID; ///< saved games name their story by it
    std::string StoryName;
    std::string DatabasePath; ///< its game file
    std::string BackgroundPath;
    int isFrozen = 0;
    std::string StoryMusic;
    int isExtra = 0;
    int Number = 0;       ///< place in every list
    std::string GameCode; ///< of its package
    int Type = 1;         ///< 1 base story, 2 added story, 3 historical battle
};

/// The list of stories, a small database in the data folder. Every question reads it anew.
class StoryCatalogue {
  public:
    explicit StoryCatalogue(std::string path = ""); ///< without a path the one in the data folder

    std::vector<StoryRow> getNewStoryList() const { return ofType(1); }
    std::vector<StoryRow> getNewStoryAddList() const { return ofType(2); }
    std::vector<StoryRow> getNewBattleList() const { return ofType(3); }
    int isExtraStory(const std::string& story) const; ///< 1 for one that isn't in the list
    std::string damage() const;                       ///< why the list can't be read; "" when it can
    /// Takes the program's own list after an update. What the player has fetched besides stays.
    bool renew(const std::string& own);
    /// Takes a new list, whole or not at all: an empty one, a story without id, name or file, an id that
    /// comes twice and a path that leaves its folder are refused, and `error` says why.
    bool setStoryData(const std::vector<StoryRow>& stories, std::string& error);

  private:
    std::vector<StoryRow> ofType(int type) const;
    std::string path;
};
