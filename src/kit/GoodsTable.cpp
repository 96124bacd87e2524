#include "kit/GoodsTable.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/Entry.h"
#include "model/goods/Speciality.h"
#include "stage/Picture.h"
#include "stage/Theme.h"

using namespace stage;

Cell goodsCell(const std::string& name) {
    Speciality goods;
    goods.Name = name;
    return Cell([name, path = goods.getSpecialityIcon()](Box& place) {
               place.gap = Theme::current().size("gap");
               auto& icon = place.add<Placed<Picture>>();
               if (!path.empty()) icon.load(path);
               icon.fixedWidth = icon.fixedHeight = 52;
               icon.size = {52, 52};
               place.add<Placed<TextField>>(name, Theme::current().text("text")).multiline = false;
           })
        .sortedBy(name);
}
Column<Speciality> goodsNameColumn() {
    return {"货物", 0, [](const Speciality& goods) { return goodsCell(goods.Name); }};
}
Column<Speciality> goodsStockColumn() {
    return {"库存", 130, [](const Speciality& goods) { return Cell(goods.Count); }, nullptr, true};
}
Column<Speciality> goodsPriceColumn() {
    return {"单价", 120, [](const Speciality& goods) { return Cell(goods.Buy); }, nullptr, true};
}

void GoodsTable::show(std::function<int(SpecialityId)> countOf, std::function<int(SpecialityId)> room,
                      std::function<void(SpecialityId, int)> take, const char* taken,
                      std::vector<Column<Speciality>> more) {
    std::vector<Column<Speciality>> columns{goodsNameColumn()};
    for (auto& column : more) columns.push_back(std::move(column));
    columns.push_back(goodsStockColumn());
    columns.push_back(goodsPriceColumn());
    columns.push_back({taken, 150,
                       [countOf](const Speciality& goods) {
                           Cell cell(countOf(goods.SpecialityID));
                           if (cell.order > 0) cell.color = "jade";
                           return cell;
                       },
                       nullptr, true});
    setColumns(columns);
    onRow<Speciality>([this, countOf, room, take](Speciality& goods) {
        if (std::string why = refusal ? refusal() : ""; !why.empty()) return showAlert(why);
        const SpecialityId id = goods.SpecialityID;
        const int most = std::min(room(id), mostOf ? mostOf(goods) : goods.Count);
        askNumber({.to = std::max(0, most), .value = countOf(id)},
                  [table = Ref<GoodsTable>(this), take, id](int count) {
                      if (table) take(id, count);
                  });
    });
}
