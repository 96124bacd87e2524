#pragma once
#include "Jobs.h"

/// What the program folder gets, one function a subject. `content` is the folder of the sources.
namespace art {

inline const std::string Story = "story/Roziz_IzaVav/";

void addPortraits(Jobs& jobs, const std::string& content); ///< persons, speakers, the layers of new officers
void addIcons(Jobs& jobs, const std::string& content);     ///< goods and symbols
void addTreasures(Jobs& jobs, const std::string& content);
void addPlaces(Jobs& jobs);                              ///< places on the map, and their emblems
void addViews(Jobs& jobs);                               ///< places from near, in the city panel
void addArmies(Jobs& jobs, const std::string& content);  ///< armies, boats, teams, works, blows
void addLiving(Jobs& jobs);                              ///< clouds, birds, boats and herds of the map
void addMarks(Jobs& jobs);                               ///< flags, fog and signs on the map
void addLeaders(Jobs& jobs, const std::string& content); ///< the figures of single leaders
void addSkills(Jobs& jobs, const std::string& content);  ///< battle skills and what they do to whom they hit
void addScenes(Jobs& jobs, const std::string& content);  ///< notices and event pages
void addTrade(Jobs& jobs, const std::string& content);   ///< the map of foreign trade
void addVoyage(Jobs& jobs, const std::string& content);  ///< the chart of the treasure fleet
void addProgram(Jobs& jobs);                             ///< title, start, court

/// A movie as a layout text: `part(2, "picture", …)` writes one line, two blanks deeper for each level.
class MovieText {
  public:
    explicit MovieText(bool plays = false) : text(plays ? "movie\n" : "movie play=no\n") {}
    MovieText& part(int depth, const std::string& line) {
        text += std::string(size_t(depth) * 2, ' ') + line + "\n";
        return *this;
    }
    MovieText& picture(int depth, const std::string& path, double x = 0, double y = 0,
                       const std::string& more = "");
    const std::string& str() const { return text; }

  private:
    std::string text;
};

} // namespace art
