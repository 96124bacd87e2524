#pragma once
#include "data/Lookup.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/diplomacy/LandOrders.h"
#include "model/influence/Influence.h"
#include "screens/round/ReportQueue.h"

/// The window of an order that gives places of ours to an officer.
template <class Order> class LandForm : public FormOf<Order> {
  public:
    LandForm(const std::string& name, CityId city) : FormOf<Order>("LandForm", city) {
        this->setText("mPanel", name);
        this->setShown("mEnemyRow", false);
        this->officer("mHero", order.officer, {.source = Offer::WithoutPost});
        this->amount("mMoney", order.money, [this] { return order.we() ? order.we()->Money : 0; });
        this->amount("mFood", order.food, [this] { return order.we() ? order.we()->Food : 0; });
        this->onClick("mPlaces", [this, city] {
            pickCities({.city = city, .source = CityWish::ToGive, .most = 1000, .chosen = order.places},
                       this->whileOpen([this](const std::vector<CityId>& places) {
                           if (places != order.places) order.choose(places); // money and grain follow
                           this->refresh();
                       }));
        });
    }

  protected:
    using FormOf<Order>::order;
    void show() override {
        const City* first = order.places.empty() ? nullptr : getCity(order.places.front());
        this->setText("mPlaces", !first                     ? "选择据点"
                                 : order.places.size() == 1 ? first->Name
                                                            : first->Name + "等");
        this->setText("txtPlaces", first ? std::to_string(order.places.size()) + "处" : "");
    }
    std::string advice() const override {
        const std::string price = listed(order.prices());
        return (price.empty() ? "" : "此举将" + price + "。") + order.advice();
    }
    std::string question() override { return questionFor(order.prices()); }
    void answer(const std::string& words) override { this->finish(words, showTurnResult); }
};
