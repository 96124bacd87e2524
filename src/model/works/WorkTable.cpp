#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "model/city/City.h"
#include "model/influence/Influence.h"
#include "model/world/ReportKinds.h"
#include "model/works/WorkNeeds.h"
#include "model/works/WorkEnds.h"

/// All great works, one after the other. What a row leaves open, its family fills in.

enum PaymentNews { OnLand = 45, OnWater = 46 };
static PowerEventId mark(const char* code) { return PowerEventId(code); }

// What many wait for
static Need after(const char* mark) { return {Need::Mark, 0, mark, Need::Hidden}; }
static Need later(int year) { return {Need::Year, year, "", Need::Hidden}; }
static Need levelFive(Need::Missing missing) {
    return {Need::Level, 5, "", missing, "陛下，城市等级达到五级才能扩建{place}城"};
}
static Need afterCanal() {
    return {Need::Mark, 0, "E21", Need::Told, "陛下，必须先建成大运河才能扩建{place}城"};
}

static void fill(std::string& text, const std::string& usual) {
    if (text.empty()) text = usual;
}
/// A great city, for money and bricks.
static GreatWork enlarged(GreatWork work) {
    work.days = 180, work.enlarges = true;
    work.needs.insert(work.needs.begin(), levelFive(Need::Told));
    fill(work.question, "陛下，{place}已颇具规模，恳请拨款{cost}扩建{place}城，耗时六个月。是否执行？");
    fill(work.refusal, "陛下，资源不足以扩建{place}城。");
    fill(work.offer, "陛下，若{place}达到五级，可以拨款{cost}扩建{place}城。探索本城事件，展开建设。");
    fill(work.underWay, "陛下，正在扩建{place}，预计{days}天后竣工。");
    return work;
}
/// A town of the provinces, for goods.
static GreatWork expanded(GreatWork work) {
    work.days = 90;
    fill(work.cost, "三万青砖、一万粘土");
    if (work.price.goods.empty() && !work.price.soldiers)
        work.price.goods = {{"青砖", 30000}, {"粘土", 10000}};
    fill(work.question, "陛下，{place}已颇具规模，恳请拨款{cost}扩建{place}城，耗时三个月。是否执行？");
    fill(work.refusal, "陛下，资源不足以扩建{place}城。");
    fill(work.underWay, "陛下，正在扩建{place}，预计{days}天后竣工。");
    fill(work.finished, "陛下，{place}城已经扩建完成。");
    return work;
}
/// The same for money and bricks, earlier.
static GreatWork developed(GreatWork work) {
    work.needs.push_back({Need::Level, 4, "", Need::Hidden});
    work.price = {200000, {{"青砖", 30000}}};
    work.cost = "三万青砖、金钱廿万两";
    return expanded(std::move(work));
}
/// A road to foreign countries, or a source of goods. `refusal` tells what it takes, `question` only asks.
static GreatWork opened(GreatWork work) {
    work.days = 90;
    fill(work.question, "请问是否执行？");
    work.question = work.refusal + work.question;
    work.refusal += "目前条件尚未满足。";
    return work;
}
static GreatWork quarry(GreatWork work) {
    work.needs = {{Need::Fame, 1000}};
    work.price.money = 500000, work.closing = "。";
    return opened(std::move(work));
}
/// Its places are mended every season.
static GreatWork keptUp(GreatWork work) {
    addTerms(work.question, "建成后每季修缮沿线城防，付到库金用尽为止[，首季约需{upkeep}]。");
    work.finished += "[下次修缮沿线城防约需{upkeep}，付到库金用尽为止。]";
    return work;
}
/// A wall along a chain of passes.
static GreatWork walled(GreatWork work) {
    for (auto& [pass, building] : work.passes) work.places += (work.places.empty() ? "" : ",") + pass;
    work.isTime = [](const City&, const Influence& power) { return power.CultureID != culture::Nomad; };
    work.needs = {{Need::Held, 1, work.places, Need::Hidden}};
    work.dues.needs = {{Need::Held, 1, work.places},
                       {Need::Garrison, work.dues.needs[0].amount, work.places}};
    work.dues.newsKind = OnLand, work.dues.paidTo = work.places;
    addTerms(work.question, "建成后沿线城池冬日不再遭游牧南侵，但长城挡不住敌国部队，他们仍可越墙而过。");
    work.button = "长城";
    work.also = strengthenPasses;
    return keptUp(std::move(work));
}

/// The princess waits there in those years.
static bool isOpenForLanzhou(const City&, const Influence&) {
    const int now = story().nGameRounds;
    return story().config().ID != "E00016" || now < 22420 || now > 22996;
}
static bool isMonkAbroad(const City&, const Influence& power) {
    const int year = story().nGameYear;
    return story().config().ID == "E00016" && year >= 637 && year <= 643 && power.StyleID == rank::Emperor &&
           power.CultureID == culture::Han && story().getActionByStyle(ActionStyleId("R62")).empty();
}

static const char *const canalCities = "C5,C2,C4,C23,C54,C53,C58,C56,C313,C68",
                         *const granaries =
                             "C5,C2,C4,C23,C273,C177,C104,C507,C503,C504,C505,C106,C105,C108,C993,C508,C193,"
                             "C175,C174,C512,C513,C204,C176,C418,C94,C206,C417,C25,C10,C93,C509",
                         *const jingCities = "C27,C26,C11,C10,C25", *const huaiCities = "C55,C54,C45,C44";

static std::vector<GreatWork> makeTable() {
    // clang-format off
    return {
        // Walls
        walled({.kind = "R22", .place = "C2005", .begun = marker::MonanWallBegun, .done = marker::MonanWall, .days = 720, .tiles = 1, .notice = notice::WallBuilt, .line = "修筑漠南长城。",
            .question = "修筑漠南长城，期间需要占据沿线关口，且总驻军兵达三十万（部队不算），每旬消耗库金五万两、青砖一万、粘土五千，历时两年，若某一旬物质供应不上，则延迟一旬。是否修筑？",
            .begins = "大兴土木，修筑漠南长城，历时两年。", .beginsPicture = notice::WallBegun,
            .dues = {.price = {50000, {{"青砖", 10000}, {"粘土", 5000}}}, .needs = {{Need::Garrison, 300000}}, .news = "修筑漠南长城，每旬消耗库金五万两、青砖一万、粘土五千。预计{months}月完工。"},
            .passes = {{"C1221", 208}, {"C310", 209}, {"C311", 209}, {"C312", 209}, {"C2000", 207}, {"C2001", 206}, {"C2002", 204}, {"C392", 201}, {"C742", 204}},
            .closing = "，让北方免于游牧民族的侵袭。",
            .offer = "主上，我军尚未修建漠南长城。修建漠南长城，需要占领沿线关口，并且驻军超卅万，现有{garrison}人。修建期，每旬消耗金钱五万，青砖一万，粘土五千，历时两年。决定修建的话，请探索易水燕长城。",
            .underWay = "陛下，漠南长城完工还有{days}天，请确保漠南长城沿线关口的防御和保有卅万驻军，现有{garrison}人。以及每旬库金五万、一万青砖与五千粘土的供应，否则竣工遥遥无期。",
            .finished = "漠南长城已经修好，请确保长城沿线关口不被占领，否则长城将被摧毁。"}),
        walled({.kind = "R23", .place = "C2006", .begun = marker::GuanzhongWallBegun, .done = marker::GuanzhongWall, .days = 360, .tiles = 2, .notice = notice::WallBuilt2, .line = "修筑关中长城",
            .question = "修筑关中长城，期间需要占据沿线关口，且总驻军兵达十万（部队不算），每旬消耗库金三万两、青砖五千、粘土两千，历时一年，若某一旬物质供应不上，则延迟一旬。是否修筑？",
            .begins = "大兴土木，修筑关中长城，历时一年。", .beginsPicture = notice::WallBegun2,
            .dues = {.price = {30000, {{"青砖", 5000}, {"粘土", 2000}}}, .needs = {{Need::Garrison, 100000}}, .news = "修筑关中长城，每旬消耗库金三万两、青砖五千、粘土两千。预计{months}月完工。"},
            .passes = {{"C2003", 201}, {"C2004", 202}},
            .closing = "，让北方免于游牧民族的侵袭。",
            .offer = "主上，我军尚未修建关中长城。修建关中长城，需要占领沿线关口，并且驻军超十万，现有{garrison}人。修建期，每旬消耗金钱三万，青砖五千，粘土两千，历时一年。决定修建的话，请探索秦昭王长城。",
            .underWay = "陛下，关中长城完工还有{days}天，请确保关中长城沿线关口的防御和保有十万驻军，现有{garrison}人。以及每旬库金三万、五千青砖与两千粘土的供应，否则竣工遥遥无期。",
            .finished = "关中长城已经修好，请确保长城沿线关口不被占领，否则长城将被摧毁。"}),
        walled({.kind = "R24", .place = "C2007", .begun = marker::LiangzhouWallBegun, .done = marker::LiangzhouWall, .days = 360, .tiles = 3, .notice = notice::WallBuilt3, .line = "修筑凉州长城",
            .question = "修筑凉州长城，期间需要占据沿线关口，且总驻军兵达二十万（部队不算），每旬消耗库金三万两、青砖八千、粘土三千，历时一年，若某一旬物质供应不上，则延迟一旬。是否修筑？",
            .begins = "大兴土木，修筑凉州长城，历时一年。", .beginsPicture = notice::WallBegun3,
            .dues = {.price = {30000, {{"青砖", 8000}, {"粘土", 3000}}}, .needs = {{Need::Garrison, 200000}}, .news = "修筑凉州长城，每旬消耗库金三万两、青砖八千、粘土三千。预计{months}月完工。"},
            .passes = {{"C731", 204}, {"C732", 203}},
            .closing = "，让河西免于游牧民族的侵袭。",
            .offer = "主上，我军尚未修建凉州长城。修建凉州长城，需要占领沿线关口，并且驻军超廿万，现有{garrison}人。修建期，每旬消耗金钱三万，青砖八千，粘土三千，历时一年。决定修建的话，请探索拒胡长城。",
            .underWay = "陛下，凉州长城完工还有{days}天，请确保凉州长城沿线关口的防御和保有廿万驻军，现有{garrison}人。以及每旬库金三万、八千青砖与三千粘土的供应，否则竣工遥遥无期。",
            .finished = "凉州长城已经修好，请确保长城沿线关口不被占领，否则长城将被摧毁。"}),

        // Rivers
        keptUp({.kind = "R25", .place = "C95", .begun = marker::CanalBegun, .done = marker::Canal, .days = 720, .tiles = 4, .notice = notice::CanalBuilt, .line = "开凿运河",
            .needs = {{Need::Held, 0, canalCities}, {Need::Harvest, 20000000, granaries}, {Need::Farmers, 5000000, granaries}},
            .question = "如须建大运河，须统治{names}，并{C23}及江淮地区总粮产达两千万石（目前为{harvest}石），人口达五百万（目前为{farmers}人）。运河建设每旬消耗青砖一万，粘土两万，廿万库金，历时两年。是否开始建设？",
            .refusal = "如须建大运河，须统治{names}，并{C23}及江淮地区总粮产达两千万石（目前为{harvest}石），人口达五百万（目前为{farmers}人）。运河建设每旬消耗青砖一万，粘土两万，廿万库金，历时两年。目前建设条件不满足。把官田卖给农户，善治各城，粮产与人口自会增长。",
            .begins = "大兴土木，开凿大运河，历时两年。", .beginsPicture = notice::CanalBegun,
            .dues = {.price = {200000, {{"青砖", 10000}, {"粘土", 20000}}}, .needs = {{Need::Held, 0, canalCities}, {Need::Harvest, 20000000, granaries}, {Need::Farmers, 5000000, granaries}},
                .news = "开凿大运河，每旬消耗库金廿万两、青砖一万、粘土两万。预计{months}月完工。", .newsKind = OnWater, .paidTo = canalCities},
            .places = canalCities, .also = openHarbourOfCanal, .closing = "。沟通扬州、徐州、青州、兖州、冀州直至幽州的大运河，能把江南富庶的粮食运到北方。",
            .offer = "主上，我军尚未开凿运河。如果要建设大运河，请确保统治{names}，并且{C23}及以南的江淮地区总粮产达两千万石（目前为{harvest}石），人口达五百万（目前为{farmers}人）。运河建设每旬消耗青砖一万，粘土两万，廿万库金，历时两年。把官田卖给农户，善治各城，粮产与人口自会增长。",
            .underWay = "我军正在建设运河，请确保统治{names}，并且{C23}及以南的江淮地区总粮产达两千万石（目前为{harvest}石），人口达五百万（目前为{farmers}人），运河建设每旬消耗青砖一万，粘土两万，廿万库金，预计还需{days}天完成。",
            .finished = "大运河已修建完成，江南的余粮每季都会运来，供给军队。"}),
        {.kind = "R65", .place = "C144", .begun = mark("E63"), .done = mark("E64"), .days = 720, .tiles = 25, .notice = notice::JingRiver, .line = "治理荆江。",
            .needs = {{Need::Held, 0, jingCities, Need::Hidden}},
            .question = "陛下，[请确保{names}的总兵役超过二十万，]每旬消耗木材五万，青砖两万，粘土一万，历时两年即可建成。如果有一旬资源不满足，将停工一旬。是否动工治理荆江？",
            .dues = {.price = {0, {{"木材", 50000}, {"青砖", 20000}, {"粘土", 10000}}}, .needs = {{Need::Held, 0, jingCities}, {Need::Reserves, 200000, jingCities}},
                .news = "治理荆江水患，每旬消耗木材五万、青砖两万、粘土一万。预计{months}月完工。", .newsKind = OnWater},
            .places = jingCities, .comma = ",",
            .goods = {{"C170,C171,C272,C289,C192,C173,C174,C193", "", "丝绸,瓷器,钢弩,铁甲,钢枪,茶叶", false, true}},
            .also = endFloods, .closing = "。百姓安居乐业，商贾汇聚。", .button = "治水",
            .offer = "陛下，荆江常年泛滥，沿岸民众苦不堪言。如能修筑河堤，必能防止水患。请确保{names}的总兵役超过二十万，每旬消耗木材五万，青砖两万，粘土一万，历时两年即可建成。寻访洞庭可以启动建设。",
            .underWay = "陛下，我方正在治理荆江水患，请确保{names}的总兵役超过二十万，每旬消耗木材五万，青砖两万，粘土一万，预计{days}天后完成。",
            .finished = "陛下，荆江水患已经治理，百姓安居乐业，商贾汇聚。", .marksPlace = true},
        {.kind = "R67", .place = "C157", .begun = mark("E65"), .done = mark("E66"), .days = 720, .tiles = 27, .notice = notice::HuaiRiver, .line = "治理淮河。",
            .needs = {{Need::Held, 0, huaiCities, Need::Hidden}},
            .question = "陛下，[请确保{names}的总兵役超过十五万，]每旬消耗木材三万，青砖一万，粘土八千，历时两年即可建成。如果有一旬资源不满足，将停工一旬。是否动工治理淮河？",
            .dues = {.price = {0, {{"木材", 30000}, {"青砖", 10000}, {"粘土", 8000}}}, .needs = {{Need::Held, 0, huaiCities}, {Need::Reserves, 150000, huaiCities}},
                .news = "治理淮河水患，每旬消耗木材三万、青砖一万、粘土八千。预计{months}月完工。", .newsKind = OnWater},
            .places = huaiCities, .comma = ",", .also = endFloods, .closing = "。百姓安居乐业，商贾汇聚。", .button = "治水",
            .offer = "陛下，淮水常年泛滥，沿岸民众苦不堪言。如能修筑河堤，必能防止水患。请确保{names}的总兵役超过十五万，每旬消耗木材三万，青砖一万，粘土八千，历时两年即可建成。寻访淮阴港可以启动建设。",
            .underWay = "陛下，我方正在治理淮河水患，请确保{names}的总兵役超过十五万，每旬消耗木材三万，青砖一万，粘土八千，预计{days}天后完成。",
            .finished = "陛下，淮河水患已经治理，百姓安居乐业，商贾汇聚。", .marksPlace = true},

        // Roads to other countries, and what they ask for
        opened({.kind = "R26", .place = "C604", .begun = mark("E22"), .done = marker::LandSilkRoad, .tiles = 5, .notice = notice::LandSilkRoad, .line = "开通陆上丝绸之路",
            .office = PlaceKind::LandTradePlace,
            .needs = {{Need::Held, 1, "C39"}, {Need::People, 1000000, "C39"}, {Need::Level, 5, "C39"}, {Need::Boom, 120000, "C39"}},
            .price = {2000000, {{"骆驼", 20000}}}, .question = "商路一通，与我不睦的远国也会前来索粮；{C732}、{C731}若归我方，还会遭其攻打。请问是否建立商路？",
            .refusal = "根据使者探报，从{C39}以西的西方诸国，对我华夏的丝绸、瓷器喜爱有加。故恳请陛下开辟商路，互通有无，外扬国威、内实国库。建立商路和商队需要{C39}等级达到五级，人口超过百万且繁荣值十二万以上、两百万库金和两万只骆驼【现有{骆驼}只】，耗时三个月。",
            .goods = {{"C643,C85,C88,C79,C81,C245,C77,C87,C185,C275,C212,C218,C220,C253", "", "丝绸"}, {"C39", "木材,铁矿", "丝绸,瓷器"}},
            .closing = "，修建西域都护府，打通与西方各国的贸易。", .button = "通商",
            .offer = "陛下，开通陆上丝绸之路。需要{C39}的城市等级达到五级，人口超过百万且繁荣值十二万以上，建设需要两百万库金和两万匹骆驼，寻访探索{place}开展筹建。",
            .underWay = "陛下，我方正在筹建陆上丝绸之路，预计{days}天后开通。", .finished = "陛下，我方已经开通陆上丝绸之路，请在都护府管理外贸。"}),
        opened({.kind = "R27", .place = "C9", .begun = mark("E24"), .done = marker::SeaSilkRoad, .tiles = 6, .notice = notice::SeaSilkRoad, .line = "开通水上丝绸之路",
            .office = PlaceKind::SeaTradePlace,
            .needs = {{Need::People, 800000}, {Need::Level, 5}, {Need::Boom, 30000}, {Need::Sailing, 900}, {Need::Caravans, 300000}},
            .price = {2000000, {{"青砖", 30000}}}, .question = "商路一通，与我不睦的远国也会前来索粮；{C158}、{C91}若归我方，还会遭其攻打。请问是否建立商路？",
            .refusal = "根据使者探报，从{place}出海到达西方诸国，对我华夏的丝绸、瓷器喜爱有加。故恳请陛下开辟商路，互通有无，外扬国威、内实国库。修建通商港口需要两百万库金和三万青砖【现有{青砖}】且城市等级达到五级，人口超过八十万且繁荣值三万以上，航海值九百以上，并且本城商队年利润超过三十万【现有{caravans}】，耗时三个月。",
            .goods = {{"C166,C197,C159,C167,C200,C231", "", "丝绸"}, {"C201,C451,C412,C283,C288,C458", "", "瓷器"}, {"C9", "木材,布匹", "丝绸,瓷器"}}, .newName = "广州",
            .closing = "，设置市舶司，打通与西方各国的贸易。", .button = "通商",
            .offer = "陛下，开通海上丝绸之路。需要{place}的城市等级达到五级，人口超过八十万且繁荣值三万以上，航海值九百以上，并且本城商队年利润超过三十万【目前为{caravans}】。建设需要两百万库金和三万青砖，耗时三个月，寻访探索{place}开展筹建。",
            .underWay = "陛下，我方正在筹建海上丝绸之路，预计{days}天后开通。", .finished = "陛下，我方已经开通海上丝绸之路，请在市舶司管理外贸。"}),
        opened({.kind = "R28", .place = "C76", .begun = mark("E26"), .done = mark("E27"), .tiles = 7, .notice = notice::QuanzhouPort, .line = "修建泉州港",
            .needs = {{Need::Year, 600}, {Need::People, 800000}, {Need::Level, 5}, {Need::Boom, 30000}, {Need::Sailing, 900}, {Need::Caravans, 300000}},
            .price = {1000000, {{"青砖", 20000}}}, .question = "请问是否修整泉州港？",
            .refusal = "根据使者探报，番邦诸国商人在{place}采购货品，建议请陛下修整堤岸，兴建作坊。工程花费一百万库金和两万只青砖【现有{青砖}只】，耗时三个月。",
            .goods = {{"C76", "木材,铁矿", "丝绸,茶叶"}, {"C93,C284,C176,C204,C206,C94,C175,C92", "", "茶叶"}}, .newName = "泉州",
            .closing = "。番邦诸国商人在泉州采购货品，建议修整堤岸，兴建作坊。",
            .offer = "陛下，修建泉州港，需要{place}的城市等级达到五级，人口超过八十万且繁荣值三万以上，航海值九百以上，并且本城商队年利润超过三十万【目前为{caravans}】。建设需要一百万库金和两万青砖，耗时三个月，寻访探索{place}开展筹建。",
            .underWay = "陛下，我方正在修建泉州港，预计{days}天后建成。", .finished = "陛下，我方已经建成泉州港，现今番商云集，百业兴旺。", .since = 600}),
        {.kind = "R34", .place = "C712", .begun = mark("E38"), .done = marker::SkyRoad, .days = 360, .tiles = 13, .notice = notice::SkyRoad, .line = "修建天路",
            .question = "陛下，{tribes}有丰富的特产，但是道路崎岖恶劣。建议打通进入{tribes}的道路，每旬消耗库金十万、青砖一万，耗时一年。请问是否执行？",
            .dues = {.price = {100000, {{"青砖", 10000}}}, .news = "开通天路，每旬消耗库金十万两、青砖一万。预计{months}月完工。", .newsKind = OnLand, .paidTo = "C712"},
            .goods = {{"C712", "木材,皮毛"}}, .closing = "。",
            .offer = "陛下，{tribes}有丰富的特产，但是道路崎岖恶劣。建议打通进入{tribes}的道路，每旬消耗库金十万、青砖一万，历时一年。请问是否开始建设？",
            .underWay = "陛下，我方正在修建天路，每旬消耗库金十万、青砖一万，预计{days}天后建成。", .finished = "陛下，我方已经建成天路。"},

        // Kilns, mines, coasts
        quarry({.kind = "R29", .place = "C176", .begun = mark("E28"), .done = mark("E29"), .tiles = 8, .notice = notice::HongyaKiln, .line = "修建洪崖砖窑",
            .refusal = "陛下，修筑长城和运河都需要大量石材。据探报，洪崖地区粘土广布，林木茂盛，烧制的青砖硬如铁，轻如木。须势力声望1000以上，建议拨款五十万库金设制砖作坊，耗时三个月。",
            .offer = "陛下，修建洪崖砖窑需要五十万库金，寻访探索本地展开建设。", .underWay = "陛下，我方正在修建洪崖砖窑，预计{days}天后建成。", .finished = "陛下，我方已经建成洪崖砖窑。"}),
        quarry({.kind = "R30", .place = "C165", .begun = mark("E30"), .done = mark("E31"), .tiles = 9, .notice = notice::CopperMine, .line = "修建安广铜矿",
            .refusal = "陛下，军队组建都需要大量铜矿。据探报，苍梧地区发现了大铜矿。须势力声望1000以上，建议拨款五十万库金设炼铜作坊，耗时三个月。",
            .offer = "陛下，修建安广铜矿需要五十万库金，寻访探索本地展开建设。", .underWay = "陛下，我方正在修建安广铜矿，预计{days}天后建成。", .finished = "陛下，我方已经建成安广铜矿。"}),
        quarry({.kind = "R31", .place = "C288", .begun = mark("E32"), .done = mark("E33"), .tiles = 10, .notice = notice::SulphurMine, .line = "修建句町硫矿",
            .refusal = "陛下，火器军队组建都需要大量硫磺。据探报，句町地区发现了大量硫磺。须势力声望1000以上，建议拨款五十万库金设开采作坊，耗时三个月。",
            .offer = "陛下，修建句町硫矿需要五十万库金，寻访探索本地展开建设。", .underWay = "陛下，我方正在修建句町硫矿，预计{days}天后建成。", .finished = "陛下，我方已经建成句町硫矿。"}),
        opened({.kind = "R32", .place = "C96", .begun = mark("E34"), .done = mark("E35"), .tiles = 11, .notice = notice::EastSeaView, .line = "修建望东海",
            .needs = {afterCanal()}, .price = {3000000, {{"青砖", 50000}}}, .spare = 1,
            .refusal = "陛下，东海之滨向来香火鼎盛，甬东更是方士信众集中地。建议拨款三百万库金和五万青砖，修建新城和佛寺，耗时三个月。", .closing = "。",
            .offer = "陛下，在甬东修建新城和佛寺，需要建成大运河，需要三百万库金和五万青砖，耗费三个月，寻访探索本地展开建设。", .underWay = "陛下，我方正在修建望东海，预计{days}天后建成。", .finished = "陛下，我方已经建成望东海。"}),
        opened({.kind = "R33", .place = "C60", .begun = mark("E36"), .done = mark("E37"), .tiles = 12, .notice = notice::SeaDyke, .line = "修建胶东海堤",
            .needs = {afterCanal(), {Need::People, 300000}, {Need::Level, 3}, {Need::Boom, 10000}, {Need::Caravans, 300000}}, .price = {500000, {{"青砖", 20000}}}, .spare = 1,
            .refusal = "陛下，胶东地区物产丰富，建议拨款五十万库金和两万青砖，修建岸堤和发掘特产，耗时三个月。",
            .goods = {{"C60", "木材,布匹,战马", "丝绸,阿胶,海盐"}, {"C232,C156,C224,C225", "", "阿胶"}}, .closing = "。",
            .offer = "陛下，修建胶东海堤。需要{place}的城市等级达到三级，人口超过三十万且繁荣值一万以上，须建成大运河，并且本城商队年利润超过三十万【目前为{caravans}】。建设需要五十万库金和两万青砖，耗时三个月，寻访探索{place}开展筹建。",
            .underWay = "陛下，我方正在修建胶东海堤，预计{days}天后建成。", .finished = "陛下，我方已经建成胶东海堤。"}),

        // Great cities
        enlarged({.kind = "R38", .place = "C11", .begun = mark("E40"), .done = mark("E41"), .tiles = 14, .notice = notice::Changsha, .line = "修建长沙城", .price = {5000000, {{"青砖", 50000}}}, .cost = "五百万两库金和五万青砖",
            .goods = {{"C11", "木材,布匹,铁矿", "宝石,琵琶,编钟", true}}, .closing = "。城内百业兴旺，城外新建临湘镇和农场，物产丰茂，百姓安居乐业。",
            .underWay = "陛下，正在扩建{place}城，预计{days}天后竣工。", .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建临湘镇和农场，物产丰茂，百姓安居乐业。"}),
        enlarged({.kind = "R39", .place = "C35", .begun = mark("E42"), .done = mark("E43"), .tiles = 15, .notice = notice::Hanzhong, .line = "修建汉中城", .price = {8000000, {{"青砖", 80000}}}, .cost = "八百万两库金和八万青砖",
            .goods = {{"C35", "木材,布匹,铁矿", "茶叶,钢枪,饰物", true}}, .closing = "。城内百业兴旺，城外建有城镇、粮仓、军营等，汉中地区物产丰茂，实为三军粮仓。",
            .underWay = "正在扩建{place}，预计{days}天后竣工。", .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外建有城镇、粮仓、军营等，汉中地区物产丰茂，百姓安居乐业。"}),
        enlarged({.kind = "R40", .place = "C34", .begun = mark("E44"), .done = mark("E45"), .tiles = 16, .notice = notice::Chengdu, .line = "修建成都", .price = {5000000, {{"青砖", 50000}}}, .cost = "五百万两库金和五万青砖",
            .goods = {{"C34", "木材,铁矿", "夜光杯,漆器", true}}, .closing = "。城内百业兴旺，城外新建广都镇、农场和雄关两座，物产丰茂，固若金汤。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建广都镇、农场和雄关两座，物产丰茂，百姓安居乐业。"}),
        enlarged({.kind = "R41", .place = "C28", .begun = mark("E46"), .done = mark("E47"), .tiles = 17, .notice = notice::Xiangyang, .line = "修建襄阳", .price = {5000000, {{"青砖", 50000}}}, .cost = "五百万两库金和五万青砖",
            .goods = {{"C28", "木材,铁矿", "饰物,稻米", true}}, .closing = "。城内百业兴旺，城外新建方士馆和农场，物产丰茂，名士聚集。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建方士馆和农场，物产丰茂，百姓安居乐业。"}),
        enlarged({.kind = "R42", .place = "C66", .begun = mark("E48"), .done = mark("E49"), .tiles = 18, .notice = notice::BronzeTerrace, .line = "修建铜雀台", .price = {10000000, {{"青砖", 100000}}}, .cost = "一千万两库金和十万青砖",
            .goods = {{"C66", "木材,铁矿", "钢弩,钢枪", true}}, .closing = "。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建铜雀台和农场，物产丰茂，百姓安居乐业。"}),
        enlarged({.kind = "R43", .place = "C4", .begun = mark("E50"), .done = mark("E51"), .tiles = 19, .notice = notice::Nanjing, .line = "修建南京城", .price = {10000000, {{"青砖", 100000}}}, .cost = "一千万两库金和十万青砖",
            .goods = {{"C4", "木材,布匹", "书籍,丝绸", true}}, .closing = "。城内物产丰茂，百姓安居乐业。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建石城镇和丹阳军械厂，物产丰茂，百姓安居乐业。"}),
        enlarged({.kind = "R44", .place = "C313", .begun = mark("E52"), .done = mark("E53"), .tiles = 20, .notice = notice::Beijing, .line = "修建北京城", .needs = {afterCanal()}, .price = {10000000, {{"青砖", 100000}}}, .cost = "一千万两库金和十万青砖",
            .goods = {{"C313", "木材", "药材", true}, {"C237,C238", "", "铁甲"}}, .closing = "。城内百业兴旺，百姓安居乐业。",
            .offer = "陛下，若建成大运河，且{place}达到五级，可以拨款{cost}扩建{place}城。探索本城事件，展开建设。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建碣石山军械厂，物产丰茂，百姓安居乐业。"}),
        enlarged({.kind = "R45", .place = "C39", .begun = mark("E54"), .done = mark("E55"), .tiles = 21, .notice = notice::Changan, .line = "修建长安城", .price = {10000000, {{"青砖", 100000}}}, .cost = "一千万两库金和十万青砖",
            .goods = {{"C39", "木材,铁矿", "药材,玉器", true}}, .closing = "。城内百业兴旺，百姓安居乐业。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建霸陵镇和农田，物产丰茂，百姓安居乐业。"}),
        enlarged({.kind = "R46", .place = "C52", .begun = mark("E56"), .done = mark("E57"), .tiles = 22, .notice = notice::Xuchang, .line = "修建许昌城", .price = {5000000, {{"青砖", 50000}}}, .cost = "五百万两库金和五万青砖",
            .goods = {{"C52", "布匹,铁矿", "字画,玉器", true}}, .closing = "。城内物产丰茂，名士聚集。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建颍川礼贤馆和农田关口，物产丰茂，百姓安居乐业。"}),
        enlarged({.kind = "R47", .place = "C50", .begun = mark("E58"), .done = mark("E59"), .tiles = 23, .notice = notice::Luoyang, .line = "修建洛阳城", .price = {8000000, {{"青砖", 80000}}}, .cost = "八百万两库金和八万青砖",
            .question = "陛下，{place}已颇具规模，恳请拨款{cost}扩建{place}城，耗时六个月。是否执行？",
            .goods = {{"C50", "布匹,铁矿", "铜器,玉器", true}}, .closing = "。城内百业兴旺，百姓安居乐业。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建偃师镇、平阴军营和谷城烽火台，物产丰茂，百姓安居乐业。"}),

        // Towns of the provinces
        expanded({.kind = "R75", .place = "C285", .begun = mark("E67"), .done = mark("E68"), .tiles = 28, .notice = notice::Datong, .line = "修建大同城。",
            .needs = {after("E17"), later(500), levelFive(Need::Told)}, .price = {0, {{"青砖", 30000}, {"银矿", 10000}}}, .cost = "三万青砖、一万银矿", .closing = "。百姓安居乐业，商贾汇聚。",
            .offer = "陛下，若{place}达到五级，且已建成漠南长城，可以调拨三万青砖、一万银矿扩建{place}城。探索本城事件，展开建设。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建武周矿场和悬空寺。", .since = 500}),
        expanded({.kind = "R76", .place = "C528", .begun = mark("E69"), .done = mark("E70"), .tiles = 29, .notice = notice::HetaoFarms, .line = "兴建屯田河套。",
            .needs = {{Need::Garrison, 100000, "", Need::Told, "陛下，城内驻军大于十万才能扩建{place}城"}, {Need::Held, 2, "C1008,C436", Need::Told, "陛下，条件不足不能扩建{place}城。"}}, .price = {.soldiers = 80000},
            .question = "陛下，{place}已颇具规模，调拨八万驻军扩建{place}城，耗时三个月。是否执行？", .closing = "。屯田河套平原，建设万顷良田牧场。",
            .offer = "陛下，若{place}城内驻军大于十万，且占领{C1008}和{C436}两城后，探索本城事件，展开建设。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建临戎农场、修都农场、渠首农场、青盐泽砖场和狼关。"}),
        expanded({.kind = "R77", .place = "C89", .begun = mark("E71"), .done = mark("E72"), .tiles = 30, .notice = notice::WeiDyke, .line = "修建渭水河堤。", .needs = {levelFive(Need::Told)}, .closing = "。",
            .offer = "陛下，若{place}达到五级，可以调拨三万青砖、一万粘土扩建{place}城，探索本城事件，展开建设。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建渭城互市、谷口农场和船司镇。"}),
        expanded({.kind = "R78", .place = "C309", .begun = mark("E73"), .done = mark("E74"), .tiles = 31, .notice = notice::Hengyang, .line = "修建衡阳城。", .needs = {after("E41"), levelFive(Need::Told)}, .closing = "。城内百业兴旺，百姓安居乐业。",
            .offer = "陛下，若{place}达到五级且已建成长沙城（潭州城），可以调拨三万青砖、一万粘土扩建{place}城，探索本城事件，展开建设。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建承阳渔场和钟武镇。"}),
        expanded({.kind = "R79", .place = "C74", .begun = mark("E75"), .done = mark("E76"), .tiles = 32, .notice = notice::Liaodong, .line = "修建辽东城。", .needs = {after("E53"), levelFive(Need::Told)}, .closing = "。城内百业兴旺，百姓安居乐业。",
            .offer = "陛下，若{place}达到五级，且已建成北京城，即可调拨三万青砖、一万粘土扩建{place}城，探索本城事件，展开建设。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建西安平渔场和房县。"}),
        expanded({.kind = "R80", .place = "C374", .begun = mark("E77"), .done = mark("E78"), .tiles = 33, .notice = notice::SaishangFarms, .line = "修建塞上江南。", .needs = {later(500), levelFive(Need::Told)}, .closing = "。",
            .offer = "陛下，若{place}达到五级，可以调拨三万青砖、一万粘土扩建{place}城，探索本城事件，展开建设。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建灵武盐场、灵武田、怀远田、新堡林场和兰池渔场。", .since = 500}),
        expanded({.kind = "R81", .place = "C7", .begun = mark("E79"), .done = mark("E80"), .tiles = 34, .notice = notice::Jiangyou, .line = "修建江右。", .laterPlace = "C372", .until = 500, .needs = {after("E29"), levelFive(Need::Told)}, .closing = "。",
            .offer = "陛下，若{place}达到五级，且已建成洪崖砖窑，即可以调拨三万青砖、一万粘土扩建{place}城，探索本城事件，展开建设。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建吉阳镇和平阳砖厂。"}),
        expanded({.kind = "R82", .place = "C36", .begun = mark("E81"), .done = mark("E82"), .tiles = 35, .notice = notice::Tianshui, .line = "修建天水城。", .needs = {after("E43"), levelFive(Need::Told)}, .closing = "。城内百业兴旺，百姓安居乐业。",
            .offer = "陛下，若{place}达到五级，且已建成汉中城（唐 · 梁州 、宋 · 兴元府），即可以调拨三万青砖、一万粘土扩建{place}城，探索本城事件，展开建设。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建上邽农场和望垣。"}),
        expanded({.kind = "R83", .place = "C64", .begun = mark("E83"), .done = mark("E84"), .tiles = 36, .notice = notice::Taiyuan, .line = "修建太原城。", .needs = {levelFive(Need::Told)}, .closing = "。城内百业兴旺，百姓安居乐业。",
            .offer = "陛下，若{place}达到五级，即可以调拨三万青砖、一万粘土扩建{place}城，探索本城事件，展开建设。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建狼孟林场和盂县。"}),
        expanded({.kind = "R84", .place = "C988", .begun = mark("E85"), .done = mark("E86"), .tiles = 37, .notice = notice::Taizhou, .line = "修建台州城。", .needs = {after("E35"), levelFive(Need::Told)}, .closing = "。城内百业兴旺，百姓安居乐业。",
            .offer = "陛下，若{place}达到五级，且已建成望东海，即可以调拨三万青砖、一万粘土扩建{place}城，探索本城事件，展开建设。"}),
        expanded({.kind = "R85", .place = "C59", .begun = mark("E87"), .done = mark("E88"), .tiles = 38, .notice = notice::Qingzhou, .line = "修建青州。", .needs = {levelFive(Need::Told)}, .closing = "。城内百业兴旺，百姓安居乐业。",
            .offer = "陛下，若{place}达到五级，即可以调拨三万青砖、一万粘土扩建{place}城，探索本城事件，展开建设。"}),
        expanded({.kind = "R86", .place = "C1", .begun = mark("E89"), .done = mark("E90"), .tiles = 39, .notice = notice::Yizhou, .line = "修建夷洲设治。", .needs = {levelFive(Need::Told)}, .closing = "。",
            .offer = "陛下，若{place}达到五级，即可以调拨三万青砖、一万粘土扩建{place}城，探索本城事件，展开建设。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建竹堑港、鸡笼镇、鸡头农场和浊水渔场。"}),

        // The west
        expanded({.kind = "R87", .place = "C601", .begun = mark("E91"), .done = mark("E92"), .tiles = 40, .notice = notice::HexiBuilt, .line = "修建河西。", .needs = {after("E2"), after("E19")}, .closing = "，发展河西走廊",
            .offer = "陛下，若已完成拓通河西和凉州长城，即可以调拨三万青砖、一万粘土扩建{place}城，探索本城事件，展开建设。",
            .finished = "陛下，{place}城已经扩建完成。城内百业兴旺，城外新建牧苑镇、骊靬镇、番和棉田、屋兰果园、乐涫马市、安弥渔池、沙头农庄和广至农庄。"}),
        developed({.kind = "R122", .place = "C41", .begun = mark("E93"), .done = mark("E94"), .tiles = 47, .notice = notice::Longxi, .line = "修建陇西城。", .laterPlace = "C999", .until = 600, .needs = {after("E82")}, .closing = "，发展陇西城",
            .offer = "陛下，若已在{C36}建成天水城，且{place}达到四级，即可以调拨三万青砖、金钱廿万两扩建{place}城，探索本城事件，展开建设。"}),
        developed({.kind = "R123", .place = "C600", .begun = mark("E95"), .done = mark("E96"), .tiles = 48, .notice = notice::Lanzhou, .line = "修建兰州城。", .isTime = isOpenForLanzhou, .closing = "，发展兰州城",
            .offer = "陛下，若{place}达到四级，即可以调拨三万青砖、金钱廿万两扩建{place}城，探索本城事件，展开建设。{princess}"}),
        developed({.kind = "R124", .place = "C602", .begun = mark("E97"), .done = mark("E98"), .tiles = 49, .notice = notice::HexiGuarded, .line = "守护河西", .needs = {after("E92")}, .closing = "，完成守护河西",
            .offer = "陛下，若已完成河西走廊且{place}达到四级，即可以调拨三万青砖、金钱廿万两扩建{place}城，探索本城事件，展开建设。"}),
        {.kind = "R125", .place = "C129", .begun = mark("E99"), .done = mark("E100"), .days = 360, .tiles = 50, .notice = notice::StraightRoad, .line = "修建大秦直道",
            .needs = {after("E18"), after("E72")}, .price = {1000000, {{"青砖", 200000}, {"粘土", 100000}, {"木材", 300000}}},
            .question = "陛下，恳请拨款廿万青砖、十万粘土、三十万木材、金钱一百万两修建大秦直道，耗时一年。是否执行？", .refusal = "陛下，资源不足以修建大秦直道。", .closing = "，完成大秦直道",
            .offer = "陛下，若已建成关中长城和渭水河堤，即可以调拨廿万青砖、十万粘土、三十万木材、金钱一百万两修建大秦直道，探索本城事件，展开建设。",
            .underWay = "陛下，我方正在修建大秦直道，预计{days}天后建成。", .finished = "陛下，我方已经建成大秦直道。"},

        // A monk comes home from the country of the Buddha
        {.kind = "R62", .place = "C613", .done = mark("E62"), .days = 720, .line = "高僧取经归来。", .isTime = isMonkAbroad,
            .question = "陛下，十年前一高僧请允西行求法未允，私自跋涉五万余里到达天竺。有闻此人已经翻译佛经近万颂。回国路程历时两年，期间我们必须与健驮罗、烂达罗、德里和曲女城的统治者关系友好（友好度80以上）或者占领，才能获得通关批文。陛下是否召此人回国？",
            .dues = {.needs = {{Need::Friends, 80, "C879,C865,C902,C909"}}}, .also = welcomeMonk, .button = ""},
    };
    // clang-format on
}

std::span<const GreatWork> greatWorks() {
    static const std::vector<GreatWork> all = makeTable();
    return all;
}
