#include "core/Text.h"
#include "data/Lookup.h"
#include "data/rules/RulesCity.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/research/ResearchOrder.h"
#include "model/research/TechnologyEffects.h"
#include "model/search/Changes.h"
#include "screens/research/CityAffairTechnologyListWin.h"
#include "stage/Theme.h"

/// A technology of the board: what it brings, what it costs, and who researches it.
struct CityAffairTechnologyDevelopmentWin : FormOf<ResearchOrder> {
    CityAffairTechnologyDevelopmentWin(CityId city, TechnologyId technology);
    void show() override;
    std::string advice() const override;
    void answer(const std::string& words) override;
    void follow(const std::string& learnt); ///< offered right after another
};
template <>
const bool entered<CityAffairTechnologyDevelopmentWin> =
    enterWindow<CityAffairTechnologyDevelopmentWin, CityId, TechnologyId>({}, [] {
        const City& seat = *getInfluence(GlobalConstant::InfluenceID)->Leader()->getPosition();
        return &openWindow<CityAffairTechnologyDevelopmentWin>(seat.CityID, TechnologyId("T12"));
    });

CityAffairTechnologyDevelopmentWin::CityAffairTechnologyDevelopmentWin(CityId city, TechnologyId technology)
    : FormOf("CityAffairTechnologyDevelopmentWin", city) {
    if (const City* place = getCity(city)) order = ResearchOrder::proposal(*place, technology);
    const CityTechnologyRow* row = order.row();
    if (!row) return;
    part<stage::Panel>("mPanel").setTitle(row->Name);
    setText("txtDescription", row->Introduction);
    officer("mHero", order.officer, {.source = Offer::Researchers, .knowledge = row->Knowledge});
    speaker = nullptr; // the counsellor tells what came of it
}

void CityAffairTechnologyDevelopmentWin::show() {
    const City& place = *getCity(city);
    const CityTechnologyRow* row = order.row();
    if (!row) return;
    setText("mMoney", std::to_string(row->Money) + "两");
    setText("mTreasury", place.isOfPlayer() ? doNumber(place.getInfluence()->Money, 2, "两") : "－");
    setText("mKnowledge", std::to_string(row->Knowledge));
    stage::Box& goods = part<stage::Box>("mGoods");
    while (!goods.children().empty()) goods.children().back()->remove();
    for (const std::string& good : ResearchOrder::goodsFor(order.technology)) {
        auto& field = goods.add<stage::ValueField>();
        field.setCaption("须用" + good + std::to_string(ResearchOrder::AMOUNT));
        const int stock = order.stockOf(good);
        field.set("存" + doNumber(stock));
        if (stock < ResearchOrder::AMOUNT)
            field.figure().applyFormat({.color = stage::Theme::current().color("seal")});
    }
    goods.visible = !goods.children().empty();
}

std::string CityAffairTechnologyDevelopmentWin::advice() const {
    City after = *getCity(city);
    const Hero& hero = *getHero(order.officer);
    after.addTechnology(order.technology, hero.TianJi > 0 && hero.TanSuo > 0 ? 20 : 0);
    return "本城" + changesOf(*getCity(city), after) + "。" + missingIn(*getCity(city), order.technology);
}

void CityAffairTechnologyDevelopmentWin::answer(const std::string& words) {
    finish(words, [learnt = ReplaceAll(order.row()->Name, " ", "")] {
        auto* board = findWindow<CityAffairTechnologyListWin>();
        if (board) board->setNextTechnology();
        if (auto* next = findWindow<CityAffairTechnologyDevelopmentWin>()) next->follow(learnt);
    });
}

void CityAffairTechnologyDevelopmentWin::follow(const std::string& learnt) {
    setText("txtLearnt", "“" + learnt + "”已经掌握。");
    setShown("txtLearnt", true);
    rest(); // who clicks twice meant the one before
}
