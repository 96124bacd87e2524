#include "core/Distance.h"
#include "core/Numbers.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"
#include "model/influence/Influence.h"

/// What rankings and lists compare.

int City::getCitySize() const {
    return cutDown(0.0001 * People + 0.1 * ChengFang + 0.05 * JianZhu +
                   0.1 * double(getCityNoOffical().size()) + double(getCityOffical().size()) +
                   getMathSQRT(0.001 * Area) + 0.001 * NormalSoldier);
}
int City::getCityFighting() const {
    return cutDown(0.0001 * People + 0.005 * ArmyCount + double(getCityOffical().size()) + 0.1 * JunShi +
                   0.1 * WuQi + 0.2 * ChengFang + 0.001 * NormalSoldier + 0.05 * YiShu +
                   1000.0 * NormalSoldier / (People + 1.0));
}
double City::getCitySpecialityPrice() const {
    double value = 0;
    for (Speciality* goods : getCitySpeciality()) value += double(goods->Buy) * goods->Count;
    return value;
}
int City::getCityEconomy() const {
    Influence* power = getInfluence();
    double price = power && power->FoodPrice ? power->FoodPrice : 1;
    return halfUp(0.0001 * People + 0.1 * (NongYe + GongYe + ShangYe) + 0.05 * (HangHai + MinSheng + ZhiAn) +
                  0.00001 * getCitySpecialityPrice() + getMathSQRT(getCityPerFoodForPeople() / price));
}
int City::getCityCulture() const {
    double crafts = 0;
    for (int i = 0; i < 12; ++i) crafts += this->*DEVELOPMENT[i].value;
    return halfUp(0.1 * crafts + 0.1 * MinZhong + 0.1 * ShengYu +
                  1000.0 * (XueShu + YiShu + ZongJiao + KaiHua) / (NongGeng + XuMu + GongYi + WuQi + 1.0));
}
int City::getCityManage() const { return cut(std::ceil((NongYe + GongYe + getCityPerWithoutTax()) / 3)); }
int City::getCityPower() const {
    double s = getCitySize(), f = getCityFighting(), e = getCityEconomy(), c = getCityCulture();
    return cutDown((s * f + s * e + s * c + f * e + f * c + e * c) / 2);
}
