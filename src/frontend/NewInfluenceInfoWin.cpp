#include "data/Lookup.h"
#include "frontend/NewGameWin.h"
#include "frontend/OwnPower.h"
#include "kit/Figures.h"
#include "kit/HeroColumns.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Throne.h"
#include <algorithm>

/// "新增": who founds a power, with whom, where, and how it is known.
struct NewInfluenceInfoWin : FormOf<OwnPowerOrder> {
    NewInfluenceInfoWin() : FormOf("NewInfluenceInfoWin") {
        order = OwnPowerOrder::proposal();
        officer("mRuler", order.ruler);
        part<OfficerSlot>("mRuler").choose = [this] {
            chooseAmong("选择君主", OwnPowerOrder::candidates(), {order.ruler}, 1,
                        [this](auto chosen) { order.setRuler(chosen.empty() ? HeroId() : chosen.front()); });
        };
        officers("mFollowers", order.followers, HeroWish());
        part<OfficerSlot>("mFollowers").choose = [this] {
            auto others = OwnPowerOrder::candidates();
            std::erase(others, getHero(order.ruler));
            chooseAmong("选择部下", others, order.followers, OwnPowerOrder::room() - 1,
                        [this](auto chosen) { order.followers = chosen; });
        };
        onClick("mPlace", [this] { choosePlace(); });
    }

  private:
    void chooseAmong(const char* title, const std::vector<Hero*>& offered, const std::vector<HeroId>& chosen,
                     int most, std::function<void(std::vector<HeroId>)> then) {
        std::vector<Hero*> now;
        for (HeroId id : chosen) now.push_back(getHero(id));
        chooseFrom<Hero>(title, heroColumns("统帅 武艺 智谋 学识"), offered, now, std::max(1, most),
                         whileOpen([this, then](const std::vector<Hero*>& heroes) {
                             std::vector<HeroId> ids;
                             for (const Hero* hero : heroes) ids.push_back(hero->HeroID);
                             then(ids);
                             refresh();
                         }));
    }
    void choosePlace() {
        chooseFrom<City>("选择据点",
                         {{"名称", 0, [](const City& city) { return city.Name; }},
                          {"人口", 200, [](const City& city) { return city.People; }, nullptr, true},
                          {"地区", 200, [](const City& city) { return city.getCityArea(); }},
                          {"驻军", 180, [](const City& city) { return city.ArmyCount; }, nullptr, true}},
                         OwnPowerOrder::places(), {getCity(order.place)}, 1,
                         whileOpen([this](const auto& places) {
                             order.setPlace(places.empty() ? CityId() : places.front()->CityID);
                             refresh();
                         }));
    }
    void show() override {
        const City* place = getCity(order.place);
        setText("mPlace", place ? place->Name : "选择");
        const auto means = OwnPowerOrder::means();
        showFigures(part<stage::Box>("mMeans"),
                    {{"库金", std::to_string(means.money) + "两"},
                     {"存粮", std::to_string(means.food) + "石"},
                     {"守军", std::to_string(std::max(means.garrison, place ? place->ArmyCount : 0)) + "人"}},
                    3);
        showPowerLook(part<stage::Box>("mLook"), order.look, whileOpen([this](const PowerLook& look) {
                          order.look = look;
                          refresh();
                      }));
    }
    std::string advice() const override {
        const Hero* ruler = getHero(order.ruler);
        const std::string why = ruler ? whyNoCourt(ruler->CultureID, ruler) : "";
        return (why.empty() ? "" : why.substr(0, why.rfind("。")) + "，朝堂上的政令便无从下达。") +
               "钱粮与守军同剧本里最小的势力一样。选中别家开局，它便由电脑统领。";
    }
    void answer(const std::string& words) override {
        if (auto* list = findWindow<NewGameWin>()) list->takeChanges();
        finish(words);
    }
};
template <> const bool entered<NewInfluenceInfoWin> = enterWindow<NewInfluenceInfoWin>();
