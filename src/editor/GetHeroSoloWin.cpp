#include "editor/GetHeroSoloWin.h"
#include "data/rules/Rules.h"
#include "editor/OfficerRules.h"
#include "kit/Search.h"
#include "kit/Entry.h"
#include "stage/Picture.h"
#include <algorithm>
#include <charconv>

using namespace stage;

template <>
const bool entered<GetHeroSoloWin> = enterWindow<GetHeroSoloWin, OnFigure>({}, [] {
    return &openWindow<GetHeroSoloWin>([](SoloId) {});
});
template <>
const bool entered<GetHeroSoloDetailsWin> = enterWindow<GetHeroSoloDetailsWin, SoloId, OnFigure>({}, [] {
    return &openWindow<GetHeroSoloDetailsWin>(SoloId("H1"), [](SoloId) {});
});

static constexpr int COUNT_PAGE = 10;

GetHeroSoloWin::GetHeroSoloWin(OnFigure then)
    : Window("GetHeroSoloWin"), rules(officerRules()), chosen(std::move(then)) {
    setCitySearch("");
    onClick("mSearch", [this] {
        askText({.title = "请输入关键字"},
                whileOpen([this](const std::string& keyword) { setCitySearch(keyword), refresh(); }));
    });
    onClick("mLast", [this] { --page, refresh(); });
    onClick("mNext", [this] { ++page, refresh(); });
}

/// Always among all of them; those that many share are no figures of their own.
void GetHeroSoloWin::setCitySearch(const std::string& keyword) {
    figures.clear();
    for (const HeroSoloRow& row : rules->rules().tHeroSolo)
        if (!row.SoloID.text().starts_with('S') && isFoundBy(row.Name, keyword)) figures.push_back(&row);
    page = 0;
}

void GetHeroSoloWin::refresh() {
    const int count = int(figures.size()), pages = std::max(1, (count + COUNT_PAGE - 1) / COUNT_PAGE);
    page = (page + pages) % pages;
    setText("txtPage", std::to_string(page + 1) + " / " + std::to_string(pages));
    setShown("txtEmpty", !count);
    auto& content = part<Box>("mContent");
    content.clear();
    for (int i = page * COUNT_PAGE; i < std::min(count, (page + 1) * COUNT_PAGE); ++i) {
        const HeroSoloRow& figure = *figures[std::size_t(i)];
        auto& item = dynamic_cast<Box&>(buildLayout(content, "GetHeroSoloItem"));
        item.name = figure.SoloID.text();
        stage::part<TextField>(item, "txtName").setText(figure.Name);
        if (auto* image = rules->getHeroSoloImage(figure.SoloID))
            stage::part<Picture>(item, "mPicture").loadLater(image->SoloPath);
        item.buttonMode = true;
        item.onClick([this, id = figure.SoloID] {
            if (Button::clickSound) Button::clickSound();
            openWindow<GetHeroSoloDetailsWin>(id, whileOpen([this](SoloId taken) { setHeroSolo(taken); }));
        });
    }
    while (count && content.childCount() < content.columns) content.add<Box>(); // as narrow as on other pages
}

void GetHeroSoloWin::setHeroSolo(SoloId figure) {
    auto then = chosen;
    close();
    then(figure);
}

static std::string factor(double value) {
    char text[32];
    return "x " + std::string(text, std::to_chars(text, text + sizeof text, value).ptr);
}

GetHeroSoloDetailsWin::GetHeroSoloDetailsWin(SoloId id, OnFigure chosen) : Window("GetHeroSoloDetailsWin") {
    closeOnBackdrop();
    setShown("mGet", bool(chosen));
    onClick("mGet", [=, this] {
        auto then = chosen;
        const SoloId figure = id;
        close();
        then(figure);
    });
    const auto rules = officerRules();
    if (auto* image = rules->getHeroSoloImage(id)) part<Picture>("mPicture").loadLater(image->SoloPath);
    const HeroSoloRow* figure = rules->getHeroSolo(id);
    if (!figure) return;
    setText("mPanel", figure->Name);
    setText("txtMorale", factor(figure->Morale));
    setText("txtRecover", factor(figure->Recover));
    setText("txtCatchPrisoner", factor(figure->CatchPrisoner));
    setText("txtChaos", figure->Chaos > 0 ? "免疫" : "无");
    setText("txtExcited", figure->Excited > 0 ? "永久" : "无");
    setText("txtDefense", factor(figure->Defense));
    setText("txtAttack", factor(figure->Attack));
    setText("txtNavyAttack", factor(figure->NavyAttack));
    setText("txtCityAttack", factor(figure->CityAttack));
    setText("txtSex", figure->Sex == 1 ? "男" : figure->Sex == 0 ? "女" : "");
    setText("txtIntroduction", figure->Introduction);
}
