#include "kit/OrderForm.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/Dialogue.h"
#include "kit/HeroColumns.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "stage/Theme.h"
#include <algorithm>

using namespace stage;

Amount::Amount(const std::string& text, const std::string& unit) : unit(unit) {
    const Theme& theme = Theme::current();
    flow = Flow::Row;
    valign = Place::Middle;
    gap = theme.size("gap");
    grow = 1, minHeight = 72; // it gives way in a row, never in a column
    caption = &add<Placed<TextField>>(text, theme.text("caption"));
    Box& place = add<Box>();
    place.flow = Flow::Row;
    place.align = Place::End;
    place.valign = Place::Middle;
    place.grow = 1;
    place.fixedHeight = minHeight;
    place.padLeft = place.padRight = theme.size("rowPad");
    place.setSkin("input");
    figure = &place.add<Placed<TextField>>("0" + unit, theme.text("value"));
    buttonMode = true;
    onClick([this] {
        if (Button::clickSound) Button::clickSound();
        if (std::string why = refusal ? refusal() : ""; !why.empty()) return showAlert(why);
        NumberRange bounds = range ? range() : NumberRange{0, 0};
        bounds.value = number;
        askNumber(bounds, [amount = Ref<Amount>(this)](int chosen) {
            if (!amount) return;
            amount->set(chosen);
            if (amount->changed) amount->changed();
        });
    });
}

void Amount::setCaption(const std::string& text, const std::string& newUnit) {
    caption->setText(text);
    if (!newUnit.empty()) unit = newUnit;
    set(number);
}

void Amount::set(int value) {
    number = value;
    figure->setText(std::to_string(value) + unit);
}

Choices::Choices(const std::string& caption) {
    const Theme& theme = Theme::current();
    flow = Flow::Row;
    valign = Place::Middle;
    gap = theme.size("gap");
    if (!caption.empty()) add<Placed<TextField>>(caption, theme.text("caption"));
    buttons = &add<Box>();
    buttons->flow = Flow::Grid;
    buttons->gap = theme.size("tight");
    buttons->grow = 1;
}

void Choices::set(const std::vector<std::string>& names, int chosen) {
    visible = !names.empty();
    if (names != options) {
        options = names;
        while (!buttons->children().empty()) buttons->children().back()->remove();
        double widest = 0;
        for (int i = 0; i < int(names.size()); ++i) {
            auto& button = buttons->add<Button>(names[std::size_t(i)], "choice");
            button.onClick([this, i] {
                if (changed) changed(i);
            });
            widest = std::max(widest, button.naturalSize(0).x);
        }
        const Theme& theme = Theme::current(); // long ones stand in fewer columns
        const double between = theme.size("tight"), room = theme.size("window") - 2 * theme.size("margin");
        buttons->columns =
            std::clamp(int((room + between) / (widest + between)), 1, std::clamp(int(names.size()), 1, 5));
    }
    for (int i = 0; i < int(names.size()); ++i)
        static_cast<Button&>(*buttons->children()[std::size_t(i)]).setChosen(i == chosen);
}

static const char* toChoose = "点此选择人物";
OfficerSlot::OfficerSlot(const std::string& figures) : figures(figures) {
    setColumns(heroColumns(figures));
    grow = 0;
    list().minHeight = list().rowHeight;
    empty = toChoose;
    onRow<Hero>([this](Hero&) {
        if (choose) choose();
    });
    on(Event::Click, [this](EventInfo&) {
        if (count() == 0 && choose) choose();
    });
    setRows(std::vector<Hero*>());
}

void OfficerSlot::set(const std::vector<HeroId>& officers) {
    std::vector<Hero*> all;
    for (HeroId id : officers) all.push_back(getHero(id));
    setRows(all);
}

OrderForm::OrderForm(const std::string& layout, CityId city) : Window(layout), city(city) {
    onClick("mConfirm", [this] {
        const std::string asked = refusal().empty() ? question() : "";
        if (asked.empty()) give();
        else showConfirm(asked, whileOpen([this] { give(); }));
    });
}

void OrderForm::give() {
    const std::string why = refusal(); // much may have happened since it was shown
    const Outcome outcome = why.empty() ? carryOut() : refused(why);
    if (!outcome.done) return showAlert(outcome.words, whileOpen([this] { refresh(); }));
    if (carriedOut) carriedOut(name);
    rest(); // a form may stay for the next order, which a double click doesn't give
    afterwards = outcome.then;
    answer(getHeroDialog(voice(), outcome.scene, outcome.words));
}

const Hero* OrderForm::voice() const {
    if (!rulerDecides) return speaker ? whoAnswers(speaker()) : nullptr;
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    return power ? power->Leader() : nullptr;
}

/// An empty list in there says the same already.
static bool isSaidByList(const Container& in, const std::string& words) {
    return std::ranges::any_of(in.children(), [&](auto& child) {
        if (auto* list = dynamic_cast<const SortedList*>(child.get()))
            return list->visible && !list->count() && list->empty == words;
        auto* inner = dynamic_cast<const Container*>(child.get());
        return inner && isSaidByList(*inner, words);
    });
}

void OrderForm::refresh() {
    if (given) return; // what now speaks against a second one is no news
    if (city) {
        const City* place = getCity(city);
        if (!place) return close();
        auto& panel = part<Panel>("mPanel");
        if (title.empty()) title = panel.title().text();
        panel.setTitle(place->Name + " · " + title);
    }
    for (auto& show : bound) show();
    show();
    std::string why = refusal();
    setText("txtAdvice", why.empty() ? advice() : isSaidByList(*this, why) ? "" : why);
    allow("mConfirm", why);
}

// One officer or several: the same to a slot and to a table.
static std::vector<HeroId> all(HeroId one) { return one ? std::vector{one} : std::vector<HeroId>(); }
static const std::vector<HeroId>& all(const std::vector<HeroId>& several) { return several; }
static HeroId as(HeroId, const std::vector<HeroId>& chosen) {
    return chosen.empty() ? HeroId() : chosen.front();
}
static std::vector<HeroId> as(const std::vector<HeroId>&, const std::vector<HeroId>& chosen) {
    return chosen;
}
template <class Chosen> static std::function<HeroId()> firstOf(const Chosen& chosen) {
    return [&chosen] { return all(chosen).empty() ? HeroId() : all(chosen).front(); };
}

/// Whoever is wanted must be in the place, and nobody is.
static bool lacksOfficials(const HeroWish& wish) {
    static constexpr Offer::Source local[] = {Offer::Idle,       Offer::Movable,    Offer::IdleMovable,
                                              Offer::Envoys,     Offer::Travellers, Offer::Examiners,
                                              Offer::Ambassadors};
    const City* place = getCity(wish.city);
    return place && std::ranges::count(local, wish.source) && heroesOffered(wish.source, *place).empty();
}

template <class Chosen>
void OrderForm::bindSlot(std::string_view name, Chosen& chosen, HeroWish wish, Then then) {
    if (!speaker) speaker = firstOf(chosen);
    if (!wish.city) wish.city = city;
    auto& slot = part<OfficerSlot>(name);
    if (wish.figures.empty()) wish.figures = slot.figures;
    slot.choose = [this, &chosen, wish, then]() mutable {
        wish.chosen = all(chosen);
        pickHeroes(wish, whileOpen([this, &chosen, then](const std::vector<HeroId>& heroes) {
                       take(chosen, as(chosen, heroes), then);
                   }));
    };
    bound.push_back([&slot, &chosen, wish] {
        slot.empty = all(chosen).empty() && lacksOfficials(wish) ? "此地没有空闲的官员，可先传召" : toChoose;
        slot.set(all(chosen));
    });
}
void OrderForm::officer(std::string_view slot, HeroId& chosen, const HeroWish& wish, Then then) {
    bindSlot(slot, chosen, wish, std::move(then));
}
void OrderForm::officers(std::string_view slot, std::vector<HeroId>& chosen, const HeroWish& wish,
                         Then then) {
    bindSlot(slot, chosen, wish, std::move(then));
}

template <class Chosen>
void OrderForm::bindTable(std::string_view name, Chosen& chosen, Offered offered, int most, Then then) {
    if (!speaker) speaker = firstOf(chosen);
    auto& table = part<SortedList>(name);
    table.most = most;
    table.onChoice = [this, &table, &chosen, then] {
        std::vector<HeroId> heroes;
        for (const Hero* hero : table.chosen<Hero>()) heroes.push_back(hero->HeroID);
        take(chosen, as(chosen, heroes), then);
    };
    bound.push_back([&table, &chosen, offered] {
        table.setRows(offered());
        std::vector<Hero*> heroes;
        for (HeroId id : all(chosen)) heroes.push_back(getHero(id));
        table.setChosen(heroes);
    });
}
void OrderForm::officer(std::string_view table, HeroId& chosen, Offered offered, Then then) {
    bindTable(table, chosen, std::move(offered), 1, std::move(then));
}
void OrderForm::officers(std::string_view table, std::vector<HeroId>& chosen, Offered offered, Then then) {
    bindTable(table, chosen, std::move(offered), 1000, std::move(then));
}

void OrderForm::pickPlace(CityId& chosen, CityWish wish, Then then) {
    if (!wish.city) wish.city = city;
    wish.chosen = {chosen};
    pickCities(wish, whileOpen([this, &chosen, then](const std::vector<CityId>& places) {
                   take(chosen, places.empty() ? chosen : places.front(), then);
               }));
}
void OrderForm::place(std::string_view name, CityId& chosen, const CityWish& wish, Then then) {
    auto& button = part<Button>(name);
    button.onClick([this, &chosen, wish, then] { pickPlace(chosen, wish, then); });
    bound.push_back([&button, &chosen, nowhere = button.text()] {
        const City* place = getCity(chosen);
        button.setText(place ? place->Name : nowhere);
    });
}

void OrderForm::power(std::string_view name, InfluenceId& chosen, InfluenceWish wish, Then then) {
    auto& button = part<Button>(name);
    button.onClick([this, &chosen, wish, then]() mutable {
        if (!wish.city) wish.city = city;
        wish.chosen = {chosen};
        pickInfluences(wish, whileOpen([this, &chosen, then](const std::vector<InfluenceId>& powers) {
                           take(chosen, powers.empty() ? InfluenceId() : powers.front(), then);
                       }));
    });
    bound.push_back([&button, &chosen, nobody = button.text()] {
        const Influence* power = getInfluence(chosen);
        button.setText(power ? power->InfluenceName : nobody);
    });
}

Amount& OrderForm::amount(std::string_view name, int& number, std::function<int()> most, Then then) {
    auto& field = part<Amount>(name);
    field.range = [most = std::move(most)] { return NumberRange{0, most()}; };
    field.changed = [this, &field, &number, then] { take(number, field.value(), then); };
    bound.push_back([&field, &number] { field.set(number); });
    return field;
}

void OrderForm::choices(std::string_view name, int& chosen, std::function<std::vector<std::string>()> names,
                        Then then) {
    auto& row = part<Choices>(name);
    row.changed = [this, &chosen, then](int choice) { take(chosen, choice, then); };
    bound.push_back([&row, &chosen, names = std::move(names)] { row.set(names(), chosen); });
}

void OrderForm::finish(const std::string& words, Then then) {
    given = true;
    windows::refresh();
    auto leave = [window = Ref<Window>(this), then = std::move(then), afterwards = afterwards] {
        if (window) window->close();
        if (then) then();
        if (afterwards) afterwards();
    };
    if (words.empty()) leave();
    else showAlert(words, voice(), leave);
}
