#include "core/Text.h"
#include "data/Lookup.h"
#include "data/rules/RulesHero.h"
#include "kit/Alerts.h"
#include "kit/Figures.h"
#include "kit/OrderForm.h"
#include "kit/Portrait.h"
#include "model/city/City.h"
#include "model/city/YoungOfficers.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/SelectionOrder.h"
#include "screens/people/HeroPages.h"

using namespace stage;

/// "选拔人才": once a season an official examines the young people of a place.
struct CityHRSelectWin : FormOf<SelectionOrder> {
    explicit CityHRSelectWin(CityId city) : FormOf("CityHRSelectWin", city) {
        officer("mHero", order.examiner, HeroWish{.source = Offer::Examiners});
    }
    void show() override {
        setText("mCost", doNumber(SelectionOrder::PRICE, 2, "两"));
        setText("mCount", std::to_string(order.count()) + "人");
    }
    std::string advice() const override {
        return "学识八十以上的官员多荐一人，学术四百以上的地方再多一人。每季只能选拔一次。";
    }
    void answer(const std::string& words) override;
};
template <>
const bool entered<CityHRSelectWin> = enterWindow<CityHRSelectWin, CityId>({"选拔人才",
                                                                            SelectionOrder::refusalAt});

/// Those whom he has found. The player takes one of them or nobody.
class NewcomersWin : public Window {
  public:
    explicit NewcomersWin(const std::vector<Hero>& candidates);
};
template <>
const bool entered<NewcomersWin> = enterWindow<NewcomersWin, std::vector<Hero>>({}, [] {
    const City& place = *getCity(getInfluence(GlobalConstant::InfluenceID)->Leader()->Position);
    return &openWindow<NewcomersWin>(std::vector{drawOfficer(place), drawOfficer(place), drawOfficer(place)});
});

void CityHRSelectWin::answer(const std::string& words) {
    finish(words, [candidates = order.candidates] { openWindow<NewcomersWin>(candidates); });
}

NewcomersWin::NewcomersWin(const std::vector<Hero>& candidates) : Window("NewcomersWin") {
    for (const Hero& young : candidates) {
        auto& card = dynamic_cast<Box&>(buildLayout(part<Box>("mPeople"), "Newcomer"));
        stage::part<Portrait>(card, "mIcon").show(&young);
        stage::part<TextField>(card, "txtName").setText(young.getFullName());
        showFigures(stage::part<Box>(card, "mFigures"), {{"统帅", std::to_string(young.Control)},
                                                         {"武艺", std::to_string(young.Power)},
                                                         {"智谋", std::to_string(young.Intelligence)},
                                                         {"学识", std::to_string(young.Knowledge)}});
        std::string skills = std::to_string(young.getHeroAge()) + "岁";
        for (auto& [skill, level] : skillsOf(young)) skills += " " + skill->Skill;
        stage::part<TextField>(card, "txtSkills").setText(skills);
        stage::part<Button>(card, "mTake").onClick([this, young] {
            close();
            if (const Hero* officer = enlist(young))
                showAlert("蒙陛下不弃，愿效犬马之劳。", officer, [] { windows::refresh(); });
        });
    }
}
