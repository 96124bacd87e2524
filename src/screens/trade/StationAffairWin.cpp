#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "kit/Alerts.h"
#include "kit/Figures.h"
#include "kit/Flags.h"
#include "kit/RealmMap.h"
#include "kit/Window.h"
#include "map/view/GameMap.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"
#include "model/orders/MerchantOffer.h"
#include "model/orders/PostOrder.h"
#include "screens/trade/OrderRow.h"
#include "stage/Shape.h"

using namespace stage;

/// A post station: the roads between all of them, what the power's stations store, and their orders.
class StationAffairWin : public Window {
  public:
    explicit StationAffairWin(CityId station);
    void refresh() override;

  private:
    void drawRoads();
    void showNames(); ///< those that would be cut at the edge stay away
    void askMerchants();
    std::vector<Plate*> names;
    const CityId station;
    OrderRow orders;
};
template <> const bool entered<StationAffairWin> = enterWindow<StationAffairWin, CityId>();

static const windows::Captions stationOrders =
    "任命驿使 人事任命 军事战略 基建拨款 急行转运 作战支援 物资管理 军粮转运 建设驿站 商人求购";

StationAffairWin::StationAffairWin(CityId id)
    : Window("StationAffairWin"), station(id),
      orders(part<Box>("mOrders"), id, stationOrders,
             {{"人事任命", {"人事安排"}}, {"商人求购", {"商人求购", [this] { askMerchants(); }}}}) {
    auto& map = part<RealmMap>("mMap");
    map.viewMoved = [this] { showNames(); };
    map.load(story().config().ArmyThumbMap, [this, &map] {
        const City* place = getCity(station);
        map.show(RealmMap::View::Covering, 2, place ? map.toPicture(*place) : map.pictureSize() * 0.5);
        drawRoads();
    });
}

void StationAffairWin::refresh() {
    const City* place = getCity(station);
    if (!place) return close();
    const Influence* power = place->getInfluence();
    const Hero* messenger = place->Leader();
    setText("mPanel", place->Name);
    setText("mMessenger", messenger ? messenger->getFullName() : "尚未任命");
    setText("mGarrison", doNumber(place->ArmyCount, 2, "人"));
    static constexpr const char* shown[] = {"战马", "布匹", "钢弩", "木材", "皮毛", "钢枪",
                                            "铁矿", "战象", "弩炮", "铜矿", "金矿", "铁鞍",
                                            "硫磺", "皮革", "铁剑", "石脂", "骆驼", "盾牌"};
    std::vector<Figure> figures;
    for (const char* goods : shown) {
        double stored = 0;
        for (const City* one : power ? power->getCityList(PlaceKind::Station) : std::vector<City*>())
            if (auto* there = one->Store.find(goods)) stored += there->count;
        figures.push_back({goods, doNumber(stored)});
    }
    showFigures(part<Box>("mStore"), figures, 2);
    orders.refresh();
    if (part<RealmMap>("mMap").isLoaded()) drawRoads();
}

/// Ours are tied by roads. A tap on a station leads there on the great map.
void StationAffairWin::drawRoads() {
    auto& map = part<RealmMap>("mMap");
    Container& marks = map.marks();
    marks.clear();
    names.clear();
    const double size = 1 / map.zoom();
    auto& roads = marks.add<Shape>();
    std::vector<Point> ours;
    for (auto* row : story().getCityStationList()) {
        const City *post = getCity(row->ID), *host = getCity(row->CityID);
        if (host && host->isOfPlayer() && post && post->isOfPlayer()) ours.push_back(map.toPicture(*host));
    }
    for (std::size_t i = 0; i < ours.size(); ++i)
        for (std::size_t k = i + 1; k < ours.size(); ++k)
            roads.line({ours[i], ours[k]}, {.line = 0xa8322au, .lineWidth = 4 * size, .lineAlpha = 0.7});
    for (auto* row : story().getCityStationList()) {
        const City *post = getCity(row->ID), *host = getCity(row->CityID);
        if (host) {
            const Influence* owner = host->getInfluence();
            const Point at = map.toPicture(*host);
            const double r = 9 * size;
            if (owner)
                marks.add<Shape>().ellipse(
                    {at.x - r, at.y - r, 2 * r, 2 * r},
                    {.fill = colorOf(owner->Color), .line = 0x2b2620u, .lineWidth = 2 * size});
            auto& name = marks.add<Plate>(host->Name, "hint");
            name.setSize(measure(name, 300));
            name.setScale(size * 0.62);
            name.moveTo(at.x - name.size().x * name.scaleX / 2, at.y + r * 1.3);
            name.enabled = false;
            names.push_back(&name);
        }
        if (!post || !post->InfluenceID) continue;
        const Point at = map.toPicture(*post);
        auto& mark = marks.add<Plate>("驿", "seal");
        mark.setSize(measure(mark, 100));
        mark.setScale(size * 0.5);
        mark.moveTo(at.x - mark.size().x * mark.scaleX / 2, at.y - mark.size().y * mark.scaleY / 2);
        mark.alpha = post->isOfPlayer() ? 1 : 0.7;
        mark.buttonMode = true;
        names.push_back(&mark);
        mark.onClick([this, id = post->CityID] {
            GameMap* land = GlobalConstant::myGameMap;
            if (!land) return;
            land->centerOn(id);
            close();
        });
    }
    showNames();
}
void StationAffairWin::showNames() {
    for (Plate* name : names) name->visible = part<RealmMap>("mMap").sees(*name);
}

void StationAffairWin::askMerchants() {
    const City* place = getCity(station);
    const auto offer = place ? MerchantOffer::draw(*place) : std::nullopt;
    if (!offer) return showAlert("陛下，暂无商人提供购买意向。");
    auto ruler = [] {
        const Influence* power = getInfluence(GlobalConstant::InfluenceID);
        return power ? power->Leader() : nullptr;
    };
    showConfirm(
        "陛下，有商人望能以" + std::to_string(offer->unit) + "的价格购买" + offer->goods +
            std::to_string(offer->count) + "份,预计共收入金钱" + doNumber(offer->price(), 2) +
            "两，是否执行？",
        whileOpen([offer = *offer, ruler, this] {
            offer.accept();
            refresh();
            showAlert("如此甚好。", ruler());
        }),
        [ruler] { showAlert("如此价格，真是痴心妄想。", ruler()); }, getHero(offer->officer));
}
