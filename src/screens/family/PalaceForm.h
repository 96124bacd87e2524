#pragma once
#include "kit/Figures.h"
#include "kit/OrderForm.h"
#include "kit/Portrait.h"
#include "model/family/PalaceScene.h"
#include "model/hero/Hero.h"

/// The form of an order that ends in a scene, for which there is a window of its own.
template <class Order> class PalaceForm : public FormOf<Order> {
  public:
    PalaceForm(const std::string& layout, CityId city, std::string result)
        : FormOf<Order>(layout, city), result(std::move(result)) {}

  protected:
    using FormOf<Order>::order;
    void answer(const std::string&) override {
        this->finish("", [result = result, scene = order.scene] { windows::open(result, scene); });
    }

  private:
    std::string result;
};

/// Two people side by side who may become a couple. `Left` and `Right` stand in the names of the parts.
template <class Order> class CoupleForm : public PalaceForm<Order> {
  public:
    CoupleForm(const std::string& title, CityId city, const std::string& result)
        : PalaceForm<Order>("CoupleForm", city, result) {
        this->setText("mPanel", title);
    }

  protected:
    /// `last` is what counts beside his temper. Nobody leaves the side empty.
    void showSide(const std::string& side, const Hero* hero, const Figure& last) {
        this->template part<Portrait>("m" + side).show(hero);
        this->setText("txt" + side, hero ? hero->getFullName() : "尚未选择");
        auto text = [hero](std::string (Hero::*words)() const) { return hero ? (hero->*words)() : "－"; };
        showFigures(this->template part<stage::Box>("m" + side + "Figures"),
                    {{"性格", text(&Hero::getPersonality)},
                     {"志向", text(&Hero::getAmbition)},
                     {"理义", text(&Hero::getQuality)},
                     {"能力", hero ? std::to_string(hero->getHeroTotal()) : "－"},
                     hero ? last : Figure{last.caption, "－"}},
                    1);
    }
};
