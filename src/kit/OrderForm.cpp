#include "kit/OrderForm.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/HeroColumns.h"
#include "stage/Theme.h"

using namespace stage;

Amount::Amount(const std::string& text, const std::string& unit) : unit(unit) {
    const Theme& theme = Theme::current();
    flow = Flow::Row;
    valign = Place::Middle;
    gap = theme.size("gap");
    grow = 1;
    caption = &add<Placed<TextField>>(text, theme.text("caption"));
    Box& place = add<Box>();
    place.flow = Flow::Row;
    place.align = Place::End;
    place.valign = Place::Middle;
    place.grow = 1;
    place.fixedHeight = 72;
    place.padLeft = place.padRight = theme.size("rowPad");
    place.setSkin("input");
    figure = &place.add<Placed<TextField>>("0" + unit, theme.text("value"));
    buttonMode = true;
    onClick([this] {
        if (Button::clickSound) Button::clickSound();
        if (std::string why = refusal ? refusal() : ""; !why.empty()) return showAlert(why);
        NumberRange bounds = range ? range() : NumberRange{0, 0};
        bounds.value = anew ? 0 : number;
        askNumber(bounds, [amount = Ref<Amount>(this)](int chosen) {
            if (!amount) return;
            amount->set(chosen);
            if (amount->changed) amount->changed();
        });
    });
}

void Amount::setCaption(const std::string& text) { caption->setText(text); }

void Amount::set(int value) {
    number = value;
    figure->setText(std::to_string(value) + unit);
}

OfficerSlot::OfficerSlot(int set) {
    setColumns(heroColumns(set));
    grow = 0;
    list().minHeight = list().rowHeight;
    empty = "点此选择人物";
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

OrderForm::OrderForm(const std::string& layout) : Window(layout) {
    onClick("mConfirm", [this] {
        std::string why = refusal(); // much may have happened since it was shown
        if (why.empty()) carryOut();
        else
            showAlert(why, [window = Ref<Window>(this)] {
                if (window) window->refresh();
            });
    });
}

void OrderForm::refresh() {
    if (given) return; // what now speaks against a second one is no news
    show();
    std::string why = refusal();
    setText("txtAdvice", why.empty() ? advice() : why);
    allow("mConfirm", why);
}

void OrderForm::amount(std::string_view name, std::function<NumberRange()> range) {
    auto& field = part<Amount>(name);
    field.range = std::move(range);
    field.changed = [this] { refresh(); };
}

void OrderForm::finish(const std::string& words, const Hero* officer) {
    given = true;
    windows::refresh();
    showAlert(words, officer, whileOpen([this] { close(); }));
}
