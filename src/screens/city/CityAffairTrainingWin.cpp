#include "core/Text.h"
#include "data/Lookup.h"
#include "kit/OrderForm.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/orders/TrainingOrder.h"

/// "能力修炼": an official trains, or learns what the place teaches.
struct CityAffairTrainingWin : FormOf<TrainingOrder> {
    explicit CityAffairTrainingWin(CityId city);
    void show() override;
    std::string advice() const override;
    std::string question() override;
    bool isWasted() const { return order.isTraining() && order.gain().most <= 0; }
};
template <>
const bool entered<CityAffairTrainingWin> = enterWindow<CityAffairTrainingWin, CityId>({"能力修练 能力修炼"});

static std::string styleButton(int lesson) { return "mStyle" + std::to_string(lesson + 1); }

CityAffairTrainingWin::CityAffairTrainingWin(CityId city) : FormOf("CityAffairTrainingWin", city) {
    officer("mHero", order.pupil);
    for (int lesson = 0; lesson < TrainingOrder::LESSONS; ++lesson)
        onClick(styleButton(lesson), [this, lesson] { order.lesson = lesson, refresh(); });
}

void CityAffairTrainingWin::show() {
    const City& place = *getCity(city);
    for (int lesson = 0; lesson < TrainingOrder::LESSONS; ++lesson) {
        const std::string button = styleButton(lesson);
        setText(button, TrainingOrder::name(place, lesson));
        allow(button, TrainingOrder::refusalOf(place, lesson));
        part<stage::Button>(button).setChosen(lesson == order.lesson);
    }
    setText("mMoney", doNumber(order.cost(), 2, "两"));
    const auto gain = order.gain();
    setText("mGain", order.isTraining() && order.pupil
                         ? "+" + std::to_string(gain.least) + "～" + std::to_string(gain.most)
                         : "－");
}

std::string CityAffairTrainingWin::advice() const {
    if (isWasted()) return getHero(order.pupil)->getFullName() + "于此道已臻化境，再练也不会有长进。";
    return order.isTraining() ? "经验满一千，能力便升一点。今年每修炼一次，往后的费用便涨四分之一，来年复原。"
                              : "学成之后，技能终身不忘。今年每修炼一次，往后的费用便涨四分之一，来年复原。";
}
std::string CityAffairTrainingWin::question() {
    return isWasted() ? getHero(order.pupil)->getFullName() + "再练也不会有长进，仍要付" +
                            doNumber(order.cost(), 2, "两") + "吗？"
                      : "";
}
