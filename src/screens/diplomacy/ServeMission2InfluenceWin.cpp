#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/AudienceWin.h"
#include "kit/Dialogue.h"
#include "kit/Entry.h"
#include "model/army/Army.h"
#include "model/diplomacy/Petition.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "screens/diplomacy/EnvoyForm.h"

using namespace stage;

/// An envoy before a foreign ruler.
class ServeMission2InfluenceWin : public AudienceWin {
  public:
    ServeMission2InfluenceWin(HeroId envoy, InfluenceId host, CityId court)
        : AudienceWin(getHero(envoy)->getFullName() + "出使" + getInfluence(host)->InfluenceName + "拜见" +
                          getInfluence(host)->Leader()->getFullName(),
                      *getHero(envoy), *getInfluence(host)->Leader()),
          petition{envoy, host, court} {}

  private:
    HeroId ourRuler() const {
        const Influence* power = getHero(petition.envoy)->getInfluence();
        return power ? power->LeaderID : HeroId();
    }
    std::vector<Matter> matters() const override {
        std::vector<Matter> all;
        for (const char* caption : Petition::captions)
            all.push_back({caption, petition.refusal(Petition::Matter(all.size()))});
        return all;
    }
    std::string plead(int chosen) override {
        matter = Petition::Matter(chosen);
        return petition.words(matter);
    }
    std::string reply() override {
        verdict = petition.verdict(matter);
        return verdict.words;
    }
    /// He has travelled for days, and one key must not send him home.
    void takeLeave() override {
        auto leaves = [this] { petition.takeLeave(), close(); };
        if (petition.matters().empty()) return leaves();
        showConfirm("此行还一事未提。就此告退，便是空跑一趟。真要告退吗？", whileOpen(leaves), nullptr,
                    whoAnswers(petition.envoy));
    }
    void conclude() override {
        const std::string question = questionFor(verdict.prices);
        if (question.empty()) return carryOut();
        showPetition(question, whileOpen([this] { carryOut(); }), whileOpen([this] {
                         petition.takeLeave();
                         say({{ourRuler(), verdict.refused}});
                     }));
    }
    void carryOut() {
        const auto answers = verdict.agreed ? verdict.agreed() : std::vector<Answer>();
        if (matter == Petition::Troops && verdict.agreed) return nameArmy(answers);
        say(answers);
    }
    void say(std::vector<Answer> answers) {
        sayAll(std::move(answers), whileOpen([this] { close(); }));
    }
    /// The army that he has taken over. It has a name already, if the player has no better one.
    void nameArmy(const std::vector<Answer>& answers) {
        const auto led = story().getArmyJob2Leader(petition.envoy);
        if (led.empty()) return close();
        askText({.title = "请输入名称", .text = led[0]->Name, .most = 8},
                whileOpen([this, army = led[0]->ArmyID](const std::string& name) {
                    if (Army* named = getArmy(army); named && !name.empty())
                        named->Name = name, named->dealData();
                }));
        findWindow<InputKeyboardWin>()->onClosed(whileOpen([this, answers] { say(answers); }));
    }
    Petition petition;
    Petition::Matter matter = Petition::Captives;
    Verdict verdict;
};

static DisplayObject* sample() {
    const Influence& we = *getInfluence(GlobalConstant::InfluenceID);
    const auto others = story().getInfluenceList_Other(we.InfluenceID);
    const Influence& host = others.empty() ? we : *others.front();
    return &openWindow<ServeMission2InfluenceWin>(we.LeaderID, host.InfluenceID, host.Leader()->Position);
}
template <>
const bool entered<ServeMission2InfluenceWin> =
    enterWindow<ServeMission2InfluenceWin, HeroId, InfluenceId, CityId>({}, sample);
