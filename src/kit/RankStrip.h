#pragma once
#include "core/Id.h"
#include "stage/Widgets.h"

class Army;
class City;
class Hero;
class Influence;

/// One entry of a ranking: whose flag, which name, how much.
struct RankEntry {
    RankEntry(const City& place, double value);
    RankEntry(const Influence& power, double value);
    RankEntry(const Hero& hero, double value);
    RankEntry(const Army& army, double value);
    RankEntry(std::string caption, double value) : name(std::move(caption)), value(value) {}
    std::string name, letter; ///< the letter stands on the flag
    InfluenceId power;        ///< whose colours it shows
    double value;
    std::string text = {}; ///< how the value is written; empty: as a number
    CityId place = {};     ///< of ours: a tap opens it
    bool isOurs() const;
};

/// `rankStrip` in a layout: a ranking as a row of flags on poles, the greatest at full height. Bars exist
/// only in view, so thousands cost no more than a dozen. Ours stand out.
class RankStrip : public stage::ScrollArea {
  public:
    RankStrip();
    void setEntries(std::vector<RankEntry> list); ///< in their order, from the first
    const std::vector<RankEntry>& entries() const { return all; }
    void showEntry(int index); ///< comes to the middle
    int firstOfOurs() const;   ///< -1 when there is none
    stage::Point naturalSize(double available) const override { return {available, height}; }
    void setSize(stage::Point size) override;

    static constexpr double width = 160, full = 320; ///< of a bar; the highest pole, if there is room
  private:
    static constexpr double height = 590;
    void moved() override;
    void clearBars();
    std::vector<RankEntry> all;
    std::map<int, stage::Box*> bars;
    double scale = 1;
};

/// One bar.
class RankFlagItem : public stage::Box {
  public:
    RankFlagItem(const RankEntry& entry, int rank, double ratio, double height);
};
