#include "screens/round/EndActionWin.h"
#include "core/Constants.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "model/influence/Influence.h"
#include "screens/round/RealmNews.h"
#include "screens/round/ReportQueue.h"
#include <cmath>

using namespace stage;

template <> const bool entered<EndActionWin> = enterWindow<EndActionWin>();

EndActionWin::EndActionWin(const RealmFigures& before, const std::string& warning)
    : ActionTurnResultListWin("EndActionWin", takeNews(before)) {
    const StoryInfo& date = story();
    setText("mPanel",
            getYearFormation(date.nGameYear) + ARR_MONTH[date.nGameMonth] + ARR_MONTH_PART[date.nGameRound]);
    const Influence* power = getInfluence(GlobalConstant::InfluenceID);
    setShown("mBalance", power);
    if (power) {
        const RealmFigures now = RealmFigures::now();
        auto show = [this](const char* name, double amount, double was) {
            const double change = amount - was;
            part<stage::ValueField>(name).set(
                doNumber(amount), change == 0 ? "" : (change > 0 ? "+" : "-") + doNumber(std::abs(change)),
                change >= 0);
        };
        show("mMoney", now.money, before.money);
        show("mFood", now.food, before.food);
        show("mPeople", now.people, before.people);
        show("mSoldiers", now.soldiers, before.soldiers);
        show("mPlaces", now.places, before.places);
        show("mFamous", now.famous, before.famous);
    }
    setText("txtAdvice", warning);
    setShown("txtAdvice", !warning.empty());
    onClosed(showTurnResult);
}
