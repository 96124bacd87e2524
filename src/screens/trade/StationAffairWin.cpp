#include "core/Text.h"
#include "data/Lookup.h"
#include "data/PlaceKinds.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesCity.h"
#include "kit/Alerts.h"
#include "kit/Figures.h"
#include "kit/Flags.h"
#include "kit/MapNames.h"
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
#include <algorithm>
#include <cmath>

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
    double drawnAt = 0; ///< zoom: names keep their size
    const CityId station;
    OrderRow orders;
};
template <> const bool entered<StationAffairWin> = enterWindow<StationAffairWin, CityId>();

static const windows::Captions stationOrders =
    "任命驿使 人事任命 军事战略 基建拨款 急行转运 作战支援 物资管理 军粮转运 建设驿站 商人求购 详情";

StationAffairWin::StationAffairWin(CityId id)
    : Window("StationAffairWin"), station(id),
      orders(part<Box>("mOrders"), id, stationOrders,
             {{"人事任命", {"人事安排"}},
              {"商人求购", {"商人求购", [this] { askMerchants(); }}},
              {"详情", {"详情", [this] { windows::open("CityDetailsWin", station); }}}}) {
    auto& map = part<RealmMap>("mMap");
    map.viewMoved = [this, &map] { !drawnAt || map.zoom() == drawnAt ? showNames() : drawRoads(); };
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

/// Roads join neighbours, and are red between ours. A tap on a station leads there on the great map.
void StationAffairWin::drawRoads() {
    auto& map = part<RealmMap>("mMap");
    Container& marks = map.marks();
    marks.clear();
    names.clear();
    drawnAt = map.zoom();
    const double size = 1 / drawnAt, r = 9 * size;
    struct Stop {
        const City *host, *post;
        Point at;
    };
    std::vector<Stop> stops;
    for (auto* row : story().getCityStationList())
        if (const City* host = getCity(row->CityID))
            stops.push_back({host, getCity(row->ID), map.toPicture(*host)});

    auto& roads = marks.add<Shape>();
    MapNames room(map.pictureSize());
    auto far = [](const Stop& a, const Stop& b) { return std::hypot(a.at.x - b.at.x, a.at.y - b.at.y); };
    auto isOurs = [](const Stop& one) {
        return one.host->isOfPlayer() && one.post && one.post->isOfPlayer();
    };
    for (auto& a : stops)
        for (auto& b : stops) {
            if (&a >= &b || std::ranges::any_of(stops, [&](auto& between) {
                    return std::max(far(a, between), far(between, b)) < far(a, b);
                }))
                continue;
            const bool ours = isOurs(a) && isOurs(b);
            roads.line({a.at, b.at}, {.line = ours ? 0xa8322au : 0x2b2620u,
                                      .lineWidth = (ours ? 4 : 2) * size,
                                      .lineAlpha = ours ? 0.8f : 0.35f});
            room.keep({a.at, b.at});
        }
    for (auto& [host, post, at] : stops) {
        const Rect dot{at.x - r, at.y - r, 2 * r, 2 * r};
        if (const Influence* owner = host->getInfluence())
            marks.add<Shape>().ellipse(
                dot, {.fill = colorOf(owner->Color), .line = 0x2b2620u, .lineWidth = 2 * size});
        room.keep(dot);
    }
    for (auto& [host, post, at] : stops) {
        auto plate = [&, size](const std::string& text, const char* style, double scale) -> Plate& {
            auto& made = marks.add<Plate>(text, style);
            made.setSize(measure(made, 300));
            made.setScale(size * scale);
            return made;
        };
        Plate& name = plate(host->Name, "hint", 0.86);
        name.enabled = false;
        Plate* seal = post && post->InfluenceID ? &plate("驿", "seal", 0.7) : nullptr;
        const double before = seal ? seal->width() + 2 * size : 0;
        const Rect box = room.place(
            at, {before + name.width(), std::max(name.height(), seal ? seal->height() : 0)}, r * 1.3);
        if (box.empty()) { // from so far away there is no room for it
            name.remove();
            if (seal) seal->remove();
            continue;
        }
        roads.line({at, MapNames::nearest(box, at)}, {.line = 0x2b2620u, .lineWidth = 1.5 * size});
        const double middle = box.y + box.height / 2;
        name.moveTo(box.x + before, middle - name.height() / 2);
        names.push_back(&name);
        if (!seal) continue;
        names.push_back(seal);
        seal->moveTo(box.x, middle - seal->height() / 2);
        seal->alpha = post->isOfPlayer() ? 1 : 0.7;
        seal->buttonMode = true;
        seal->onClick([this, id = post->CityID] {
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
