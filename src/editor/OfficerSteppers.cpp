#include "editor/OfficerSteppers.h"
#include "data/rules/Rules.h"
#include "kit/Choose.h"
#include <algorithm>

using namespace stage;

/// A list that is answered after the box has gone changes nothing.
static void choose(Stepper& box, const std::string& title, const std::vector<Option>& options,
                   std::function<void(int)> take) {
    box.choose = [=, box = Ref<Stepper>(box)] {
        chooseOne(title, options, -1, [=](int choice) {
            if (box && choice >= 0) take(choice);
        });
    };
}

std::function<void()> bindSex(Stepper& box, std::string& sex, std::function<void()> changed) {
    box.step = [&sex, changed](int) { sex = sex == "男" ? "女" : "男", changed(); };
    choose(box, "选择性别", {"男", "女"},
           [&sex, changed](int choice) { sex = choice ? "女" : "男", changed(); });
    return [&box, &sex] { box.set(sex); };
}

std::function<void()> bindCulture(Stepper& box, std::shared_ptr<const RuleLookups> rules, CultureId& culture,
                                  std::function<void()> changed) {
    std::vector<CultureRow> all = rules->rules().tCulture;
    std::ranges::sort(all, {}, [](const CultureRow& row) { // C10 is the last
        return std::pair(row.ID.text().size(), row.ID.text());
    });
    std::vector<Option> names;
    for (const CultureRow& row : all) names.emplace_back(row.Culture);
    box.step = [=, &culture](int by) {
        const int count = int(all.size());
        const int now = int(std::ranges::find(all, culture, &CultureRow::ID) - all.begin());
        if (count) culture = all[std::size_t(now == count ? 0 : (now + by + count) % count)].ID;
        changed();
    };
    choose(box, "选择文化圈", names,
           [=, &culture](int choice) { culture = all[std::size_t(choice)].ID, changed(); });
    return [&box, &culture, rules] {
        auto* row = rules->getCulture(culture);
        box.set(row ? row->Culture : "");
    };
}
