#include "model/influence/TradeCountry.h"
#include <algorithm>

void TradeCountry::dealData() {
    using F = TradeCountryFields;
    for (int F::*value : {&F::People, &F::Area, &F::Friendly, &F::ArmyCount})
        this->*value = std::clamp(this->*value, 0, 999999999);
    for (int F::*value :
         {&F::NongGeng, &F::XuMu,     &F::GongYi,    &F::JunShi,  &F::WuQi,     &F::YiShu,    &F::JianZhu,
          &F::XueShu,   &F::ZongJiao, &F::KaiHua,    &F::HangHai, &F::YiXue,    &F::MinZhong, &F::NongYe,
          &F::GongYe,   &F::ShangYe,  &F::ChengFang, &F::ZhiAn,   &F::MinSheng, &F::ShengYu})
        this->*value = std::clamp(this->*value, 1, 999);
}
