#include "data/Lookup.h"
#include "kit/SortedList.h"
#include "kit/Window.h"
#include "model/city/City.h"
#include "model/goods/Speciality.h"

/// "城市特产详情": the goods of a place, as they are when it opens.
struct CityAffairSpecialityDetailWin : Window {
    explicit CityAffairSpecialityDetailWin(CityId city);
};
template <>
const bool entered<CityAffairSpecialityDetailWin> = enterWindow<CityAffairSpecialityDetailWin, CityId>();

struct GoodsLine {
    std::string name;
    int count, buy, sell, made;
};

CityAffairSpecialityDetailWin::CityAffairSpecialityDetailWin(CityId city)
    : Window("CityAffairSpecialityDetailWin") {
    auto number = [](const char* title, auto value) {
        return Column<GoodsLine>{
            title, 170, [value](const GoodsLine& line) { return Cell(double(value(line))); }, nullptr, true};
    };
    auto& list = part<SortedList>("mList");
    list.setColumns<GoodsLine>(
        {{"商品名称", 0, [](const GoodsLine& line) { return Cell(line.name); }},
         number("库存量", [](const GoodsLine& line) { return line.count; }),
         number("买入价", [](const GoodsLine& line) { return line.buy; }),
         number("卖出价", [](const GoodsLine& line) { return line.sell; }),
         number("每旬产量", [](const GoodsLine& line) { return line.made; }),
         number("总值", [](const GoodsLine& line) { return double(line.sell) * line.count; })});
    std::vector<GoodsLine> lines;
    if (const City* place = getCity(city))
        for (const Speciality* goods : place->getCitySpeciality())
            lines.push_back({goods->Name, goods->Count, goods->Buy, goods->Sell, goods->getSpecialityAdd()});
    list.setRows(lines);
    list.sortBy(0);
    closeOnBackdrop();
}
