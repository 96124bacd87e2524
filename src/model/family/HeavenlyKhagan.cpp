#include "core/Constants.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/city/City.h"
#include "model/influence/Dealings.h"
#include "model/family/AmnestyOrder.h"
#include "model/hero/Hero.h"
#include "model/influence/Announce.h"
#include <algorithm>
#include <unordered_map>

/// "拜天可汗": one story ends in an empire whose ruler the peoples of the four quarters call theirs. It
/// happens once; the mark tells of it.
static const PowerEventId HAILED{"E60"};

/// A place far away that becomes the seat of a protectorate. Empty: that stays as it is.
struct Protectorate {
    const char *place, *name, *look = "", *building = "";
};
static constexpr Protectorate protectorates[] = {{"C607", "伊州", "L3", "B63"},
                                                 {"C618", "北庭都督府", "L3", "B63"},
                                                 {"C807", "双河都督府", "L4", "B63"},
                                                 {"C620", "呼延都督府", "L4", "B63"},
                                                 {"C73", "哥勿都督府", "L5", "B63"},
                                                 {"C953", "坚昆都督府"},
                                                 {"C827", "大宛都督府", "L3", "B63"},
                                                 {"C973", "安北都护府", "L4", "B63"},
                                                 {"C965", "室韦都督府"},
                                                 {"C856", "康居都督府", "L3", "B63"},
                                                 {"C378", "新城都督府", "L5", "B63"},
                                                 {"C844", "月氏都督府", "L3", "B63"},
                                                 {"C855", "条支都督府", "L3", "B63"},
                                                 {"C377", "松漠都督府", "L5", "B63"},
                                                 {"C1800", "波斯都督府", "L3", "B63"},
                                                 {"C610", "渠黎都督府", "L3", "B63"},
                                                 {"C429", "渤海都督府", "L7"},
                                                 {"C619", "温鹿都督府", "L3", "B63"},
                                                 {"C840", "至拔州都督府", "L3", "B63"},
                                                 {"C975", "金微都督府", "L4", "B63"},
                                                 {"C804", "阴山州都督府", "L3", "B63"},
                                                 {"C72", "饶乐都督府"},
                                                 {"C611", "龟兹都督府", "L3", "B63"}};

static bool isReady(const Influence& power) {
    if (power.isEvent(HAILED) || story().config().ID != PACKAGECODE_20 || power.StyleID != rank::Emperor ||
        power.CultureID != culture::Han || !power.Leader())
        return false;
    for (const char* id : {"C14", "C16", "C19", "C21", "C23", "C24", "C32"})
        if (const Influence* frontier = getInfluence(InfluenceId(id));
            frontier && frontier->isShow > 0 && !power.isAttachedWithInfluence(frontier->InfluenceID))
            return false;
    const auto officials = power.getOffical();
    const auto foreigners = std::count_if(officials.begin(), officials.end(), [](const Hero* official) {
        return official->CultureID == culture::Nomad || official->CultureID == culture::India;
    });
    return foreigners > 30 && power.getCityList(PlaceKind::AnyCity).size() > 120 &&
           power.getPeopleCount() > 80'000'000;
}

void hailAsKhagan(Influence& power) {
    if (!isReady(power)) return;
    // The picture of the whole realm lies beside the usual one.
    std::string& map = story().config().CityThumbMap;
    map = map.substr(0, map.rfind('/') + 1) + "minimap.E00016.B" +
          (map.rfind('.') == std::string::npos ? "" : map.substr(map.rfind('.')));

    static const std::unordered_map<std::string, const char*> regions = {
        {"A4", "A1"}, {"A6", "A1"}, {"A15", "A1"}, {"A11", "A46"}, {"A10", "A61"}};
    for (City* place : power.getCityList())
        if (auto merged = regions.find(place->AreaID.text()); merged != regions.end()) {
            place->AreaID = AreaId(merged->second);
            place->dealData();
        }

    const auto others = story().getInfluenceList_Other(power.InfluenceID);
    for (std::size_t i = 0; i < others.size(); ++i) {
        Influence& one = *others[i];
        for (std::size_t j = i + 1; j < others.size(); ++j) { // in peace: nobody has two lords
            if (!power.isCorpsByForInfluence(one.InfluenceID)) part(one, *others[j]);
            one.setInfluenceFriendly(*others[j], 100);
            ally(one, *others[j], 36);
        }
        one.setAttached(power);
        one.setInfluenceFriendly(power, 100);
    }
    for (auto& seat : protectorates) {
        City* place = getCity(CityId(seat.place));
        if (!place) continue;
        place->Name = seat.name;
        if (*seat.look) place->LookID = LookId(seat.look);
        if (*seat.building) place->BuildingID = BuildingId(seat.building);
        place->dealData();
    }
    power.setEvents(HAILED);
    notify(notice::HeavenlyKhagan, power.InfluenceName + power.Leader()->getFullName() +
                                       "怀柔四海、威名远播。四夷君长诣阙请" + power.InfluenceName +
                                       "皇帝为天可汗，群臣四夷皆称万岁。");
}
