#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/People.h"
#include "kit/Alerts.h"
#include "kit/AudienceWin.h"
#include "kit/Choose.h"
#include "kit/HeroColumns.h"
#include "kit/StaffPicker.h"
#include "model/city/City.h"
#include "model/family/ImperialAudience.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "screens/round/ReportQueue.h"

using namespace stage;

/// "觐见天子": the player's ruler asks the emperor in his city for a favour. His officials attend, and have
/// no more time this round once he has spoken.
class InfluenceVisitKingWin : public AudienceWin {
  public:
    explicit InfluenceVisitKingWin(CityId city);

  private:
    using Audience = ImperialAudience;
    std::vector<Matter> matters() const override;
    void chosen(int matter) override;
    std::string plead(int matter) override {
        audience.attend();
        return audience.plea(favour = Audience::Favour(matter));
    }
    /// Brings it forward, when the player agrees to its price.
    void ask() {
        const std::string question = questionFor(audience.prices(favour));
        if (question.empty()) bring(favour);
        else showConfirm(question, whileOpen([this] { bring(favour); }));
    }
    std::string reply() override;
    void conclude() override;
    /// One record, which the audience is then about. Who chooses none can ask for something else.
    template <class Id> auto take(Id& subject) {
        return whileOpen([this, &subject](const std::vector<Id>& ids) {
            if (!ids.empty()) subject = ids.front(), ask();
        });
    }

    Audience audience;
    Audience::Favour favour = Audience::Greeting;
    Audience::Reply answer{};
};

/// Wherever an emperor lives.
static DisplayObject* audienceSample() {
    const auto emperors = story().getPastKing2();
    const Influence& we = *getInfluence(GlobalConstant::InfluenceID);
    const CityId seat = we.Leader()->Position;
    if (emperors.empty())
        for (Hero* official : story().getCityHero(seat))
            if (official->HeroID != we.LeaderID && official->CultureID == we.CultureID) {
                official->clearOffical2();
                official->IdentityID = identity::PastEmperor;
                official->dealData();
                return &openWindow<InfluenceVisitKingWin>(seat);
            }
    return &openWindow<InfluenceVisitKingWin>(emperors.empty() ? seat : emperors.front()->Position);
}
template <>
const bool entered<InfluenceVisitKingWin> =
    enterWindow<InfluenceVisitKingWin, CityId>({"觐见天子", ImperialAudience::refusalAt}, audienceSample);

static const Hero& present(const Hero* hero) {
    static const Hero nobody;
    return hero ? *hero : nobody;
}
InfluenceVisitKingWin::InfluenceVisitKingWin(CityId city)
    : AudienceWin("觐见天子", present(ImperialAudience{city}.ruler()),
                  present(ImperialAudience{city}.emperor())),
      audience{city} {
    setNote("【君臣厌恶度：" + std::to_string(audience.aversion()) + "；百官" +
            std::to_string(audience.attendants().size()) + "人同往，奏事后本旬不再行动】");
}

std::vector<AudienceWin::Matter> InfluenceVisitKingWin::matters() const {
    std::vector<Matter> all;
    for (const char* caption : Audience::captions)
        all.push_back({caption, audience.refusal(Audience::Favour(all.size()))});
    return all;
}

void InfluenceVisitKingWin::chosen(int matter) {
    favour = Audience::Favour(matter);
    switch (favour) {
    case Audience::RepairPalace:
        return showConfirm(
            "修缮工程需本城兵役保持在四万人以上，每旬消耗青砖伍千、粘土叁千、木材壹万，历时九十日，"
            "如果人力或材料不足，工期顺延。此举必使龙颜大悦，好让天子安于深宫，不问朝政。"
            "请问是否开始修缮？",
            whileOpen([this] { bring(favour); }));
    case Audience::DeclareWar:
    case Audience::GiveTitle: {
        const bool war = favour == Audience::DeclareWar;
        return pickInfluences({.city = audience.city,
                               .filter = war ? Counterparts::SameCulture : Counterparts::Promotable,
                               .title = war ? "讨伐何人" : "册封何人"},
                              take(audience.power));
    }
    case Audience::Arrest:
    case Audience::Honour: {
        const bool arrest = favour == Audience::Arrest;
        return pickStaff({.city = audience.city,
                          .source = arrest ? Staff::Commoners : Staff::Overlooked,
                          .title = arrest ? "捉拿何人" : "褒奖何人",
                          .people = audience.people(favour)},
                         take(audience.person));
    }
    case Audience::Marry:
        chooseFrom<Hero>("选择人物", heroColumns("能力 年龄 身份 所在"), audience.people(favour), {}, 1,
                         whileOpen([this](const std::vector<Hero*>& people) {
                             if (!people.empty()) audience.person = people.front()->HeroID, ask();
                         }));
        return;
    case Audience::Move:
        return pickCities({.city = audience.city, .source = CityWish::RoyalSeats, .title = "迁都何处"},
                          take(audience.place));
    case Audience::Restore:
        return pickCities({.city = audience.city, .source = CityWish::Others, .title = "陛下退居何处"},
                          take(audience.place));
    default: ask();
    }
}

std::string InfluenceVisitKingWin::reply() {
    answer = audience.reply(favour);
    if (answer.speaker) speakFor(answer.speaker, answer.face);
    return answer.words;
}

void InfluenceVisitKingWin::conclude() {
    const std::string report = audience.conclude(favour, answer.mood);
    close();
    windows::refresh();
    if (report.empty()) showTurnResult();
    else showAlert(report, showTurnResult);
}
