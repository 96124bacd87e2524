/*
 * Builds a small set of rules and a realm to go with them from plain loops and a fixed random
 * seed. sampleRules() makes its rows once and shares them; sampleGame() fills a new StoryInfo in a
 * set order: land, places with roads and goods, persons, powers, armies, items. Records name each
 * other by numbered ids, so a place can name its power before that is added, while persons and
 * armies look up records already filed and must come after them. writeSampleRules() stores the
 * same rules as a database, and the default RunningGame starts on the default sample.
 */
#include "data/SampleGame.h"
#include "core/Random.h"
#include "data/GameFile.h"
#include "data/Lists.h"
#include "data/codes/Armies.h"
#include "data/codes/People.h"
#include "data/codes/Places.h"
#include "data/codes/Powers.h"
#include "data/rules/Rules.h"
#include <cmath>

static const char* const cityNames[] = {"洛阳", "长安", "许昌", "邺城", "襄阳", "成都",
                                        "建业", "徐州", "寿春", "汉中", "宛城", "江陵"};
static const char* const surnames[] = {"赵", "钱", "孙", "李", "周", "吴",
                                       "郑", "王", "冯", "陈", "卫", "蒋"};
static const char* const goodsNames[] = {"稻米", "木材", "铁矿", "青砖", "丝绸"};

// Joins letter and number, as "C" and 12 to C12. Records find each other by repeating the same
// letter and arithmetic, so a change to one side must be made on the other too.
template <class Id> static Id numbered(const char* letter, int n) { return Id(letter + std::to_string(n)); }
// Wraps around, so the list needn't be as long as the loop: of twelve surnames 13 gives the same
// as 1. Loops that count from 1 begin with the second entry. A braced list may be passed, since
// its literals outlive the call.
template <std::size_t N> static const char* pick(const char* const (&list)[N], int n) {
    return list[std::size_t(n) % N];
}

std::shared_ptr<const Rules> sampleRules() {
    // Built on the first call and shared by all later ones; being const, the rows can't be altered
    // by one game under another.
    static const auto rules = [] {
        auto r = std::make_shared<Rules>();
        for (int i = 1; i <= 10; ++i) {
            ArmyStyleRow style;
            style.ID = numbered<ArmyStyleId>("S", i);
            style.Style = pick({"轻步兵", "重步兵", "轻骑兵", "弓兵", "水兵"}, i);
            style.Attack = style.NavyAttack = style.CityAttack = 10 + i;
            style.Defense = 10 + i, style.Blood = 10, style.AttackRange = i % 4 == 0 ? 3 : 1;
            style.Food = 10, style.Price = i, style.Hurt = 0.5, style.Recover = 1;
            style.Plain = style.Territory = style.Water = style.Swamp = style.Desert = style.Grassland =
                style.Snowland = 1;
            r->tArmyStyle.push_back(style);
            r->tCityLevel.push_back({numbered<LevelId>("L", i), "等级", i, i * 100, {}});
            r->tCulture.push_back({numbered<CultureId>("C", i), "文化"});
            r->tHeroFamilyName.push_back({i, culture::Han, pick(surnames, i)});
            r->tHeroLastName.push_back(
                {i, culture::Han, i % 2 ? "男" : "女", pick({"云", "飞", "羽", "权"}, i)});
            r->tHeroName2.push_back(
                {i, culture::Han, pick({"子", "仲", "孟"}, i), pick({"龙", "德", "谋"}, i)});
            r->tArea.push_back({numbered<AreaId>("A", i), "州", 1 + i % 3, TextList("魏,蜀")});
        }
        // The row counts here decide which codes exist. sampleGame() uses codes within them, such
        // as levels L3 to L8 out of ten, so lowering a count can leave a record naming a row that
        // isn't there.
        for (int i = 1; i <= 66; ++i) r->tCityLook.push_back({numbered<LookId>("L", i), "据点", "", 10});
        for (int i = 1; i <= 14; ++i) {
            CityEventRow event;
            event.ID = numbered<CityEventId>("E", i);
            event.Event = "状态", event.EventFrame = i;
            r->tCityEvent.push_back(event);
        }
        for (int i = 1; i <= 13; ++i) r->tArmyType.push_back({numbered<ArmyTypeId>("T", i), "部队", 1000, 5});
        for (int i = 1; i <= 12; ++i)
            r->tInfluenceStyle.push_back({numbered<RankId>("S", i), TextList("公"), TextList("国"), 15000});
        for (int i = 1; i <= 8; ++i)
            r->tArmyBoat.push_back({numbered<BoatId>("B", i), "船", 18.0 + i, 1000, 1, 1, {}, {}});
        for (int i = 1; i <= 7; ++i) {
            HeroSoloRow solo;
            solo.SoloID = numbered<SoloId>("S", i);
            solo.Name = "将";
            r->tHeroSolo.push_back(solo);
            r->tHeroIdentity.push_back({numbered<IdentityId>("I", i), "身份"});
        }
        for (int i = 1; i <= 5; ++i) {
            r->tHeroAmbition.push_back({numbered<AmbitionId>("A", i), "野心", ""});
            r->tHeroGift.push_back({numbered<GiftId>("G", i), "天赋", ""});
            r->tHeroQuality.push_back({numbered<QualityId>("Q", i), "品质", ""});
        }
        for (int i = 1; i <= 4; ++i)
            r->tHeroPersonality.push_back({numbered<PersonalityId>("P", i), "性格", ""});
        for (int i = 1; i <= 3; ++i) r->tArmyStatus.push_back({numbered<ArmyStatusId>("S", i), "状态"});
        r->tArmyFormation.push_back({FormationId("F1"), "方阵", 1, 20, 1, 1, 1, ""});
        r->tArmyFormation.push_back({FormationId("F2"), "锥形", 1, 26, 1.2, 1, 0.9, ""});
        r->tArmyFormation.push_back({FormationId("F16"), "行军", 1, 20, 1, 1, 1, ""}); // of parties
        // sampleGame() picks its goods from the same list, so each of them has its row here.
        for (auto name : goodsNames) r->tCitySpecialityIcon.push_back({name, "", "S1", {}});
        for (int i = 1; i <= 149; ++i)
            r->tRoundActionStyle.push_back({numbered<ActionStyleId>("R", i), "行动"});
        return r;
    }();
    return rules;
}

/// Open land with a river and some mountains, in cells of 100 pixels.
static void makeLand(ConfigRow& c, int cities) {
    // About 60 cells for each place, as the land is one and a half times as wide as high. 60
    // places give a side of 48 and so 72 by 48 cells; few places still get 30 by 20.
    const int side = std::max(20, int(std::sqrt(cities * 40.0)));
    c.MoveColumns = side * 3 / 2, c.MoveRows = side, c.MoveUnitWidth = c.MoveUnitHeight = 100;
    // A map unit spans five cells. The added one covers what the division cuts off: 72 columns
    // need 14.4 units and get 15.
    c.MapColumns = c.MoveColumns / 5 + 1, c.MapRows = c.MoveRows / 5 + 1,
    c.MapUnitWidth = c.MapUnitHeight = 500;
    // One character for each cell, row after row: the index is row * MoveColumns + column.
    c.MapMatrix.assign(std::size_t(c.MoveColumns) * std::size_t(c.MoveRows), '0');
    // The river fills the middle row. The mountains come after it and only on cells that are still
    // '0', so they never interrupt it.
    for (int column = 0; column < c.MoveColumns; ++column)
        c.MapMatrix[std::size_t(c.MoveRows / 2 * c.MoveColumns + column)] = '4';
    for (auto& cell : c.MapMatrix)
        if (cell == '0' && chance(0.12)) cell = '7';
}

std::unique_ptr<StoryInfo> sampleGame(const SampleSize& size, std::shared_ptr<const Rules> rules) {
    // The fixed seed makes equal sizes draw equal numbers, and the state put back at the end keeps
    // the caller's own sequence undisturbed. Each draw shifts those after it, so one more random
    // value changes all that is drawn later.
    const auto before = randomState();
    setRandomSeed(7);
    auto game = std::make_unique<StoryInfo>(std::move(rules));
    ConfigRow& config = game->config();
    config.ID = "G00001", config.StoryName = "样例", config.InfluenceID = "C1",
    config.BaseInfoPath = "rules.sqlite", config.GameRound = 196 * 36, config.Version = "1.1.8";
    // Set before the persons are made, whose births are counted back from it.
    game->nGameRounds = config.GameRound;
    game->setGameTime();
    makeLand(config, size.cities);

    // The powers get runs of neighbouring numbers. With 60 places and 6 powers a run is 10 long,
    // so C11 falls to power C2. When the division leaves a rest, min gives it to the last power:
    // of 400 places for 30 powers, C391 and those after it go to C30.
    const int perPower = std::max(1, size.cities / std::max(1, size.powers));
    for (int i = 1; i <= size.cities; ++i) {
        City city;
        city.CityID = numbered<CityId>("C", i);
        city.Name = pick(cityNames, i) + std::to_string(i);
        // Every tenth place belongs to nobody; the others lie in the order of their powers.
        if (i % 10 || i == 1)
            city.InfluenceID = numbered<InfluenceId>("C", std::min((i - 1) / perPower + 1, size.powers));
        city.LookID = i % 5 == 1   ? look::HarbourCity
                      : i % 5 == 2 ? look::Town
                      : i % 5 == 3 ? look::Village
                      : i % 5 == 4 ? look::PaintedPort
                                   : look::PaintedPass;
        // Gives L3 to L8, and the area below A1 to A10, all of which sampleRules() has. Other
        // rules passed in need the same codes.
        city.LevelID = numbered<LevelId>("L", 3 + i % 6);
        city.Area = 50000, city.People = 100000 + randomNumber(0, 100000), city.Tax = 20;
        city.NormalSoldier = 5000, city.ArmyCount = 8000;
        city.AreaID = numbered<AreaId>("A", i % 10 + 1);
        city.ArmyStyle = IdList<ArmyStyleKind>("S1,S2,S3,S4");
        city.BoatStyle = IdList<BoatKind>("B1");
        for (auto value :
             {&City::NongGeng, &City::XuMu,      &City::GongYi,   &City::JunShi,   &City::WuQi,
              &City::YiShu,    &City::JianZhu,   &City::XueShu,   &City::ZongJiao, &City::KaiHua,
              &City::HangHai,  &City::YiXue,     &City::MinZhong, &City::NongYe,   &City::GongYe,
              &City::ShangYe,  &City::ChengFang, &City::ZhiAn,    &City::MinSheng, &City::ShengYu})
            city.*value = randomNumber(50, 300);
        int cell;
        // Drawn again until the cell is open land, so that no gate stands in the river or on a
        // mountain. This needs makeLand() to have run.
        do cell = randomNumber(0, int(config.MapMatrix.size()) - 1);
        while (config.MapMatrix[std::size_t(cell)] != '0');
        const PlaceShape& shape = shapeOf(city.LookID); // its gate stands on that cell
        // The position is the middle of the cell less the gate's offset. On 72 columns cell 75 is
        // column 3, row 1, with its middle at 350, 150. Armies add the same offset to stand at the
        // gate.
        city.nX = cell % config.MoveColumns * 100 + 50 - int(shape.x),
        city.nY = cell / config.MoveColumns * 100 + 50 - int(shape.y);
        city.FoodPrice = 3;
        city.EventID = state::Normal;
        city.DevelopmentID = plan::Economy;
        City* filed = game->addCity(city);
        if (i > 1) { // a road to the place before
            // Already filed, since the loop goes upwards. Both ends note the road, and the chain
            // from C1 to the last place makes each reachable from every other.
            City* last = game->getCity(numbered<CityId>("C", i - 1));
            filed->NearCity.add(last->CityID);
            last->NearCity.add(filed->CityID);
        }
        for (int k = 0; k < 2; ++k) {
            Speciality goods;
            // Two numbers for each place without overlap: C1 has S2 and S3, C2 has S4 and S5. The
            // names are neighbours in the list and so differ within a place.
            goods.SpecialityID = numbered<SpecialityId>("S", i * 2 + k);
            goods.Name = pick(goodsNames, i + k);
            goods.Count = 500, goods.Buy = 10, goods.Sell = 12, goods.CityID = city.CityID,
            goods.Capacity = 10;
            game->addSpeciality(goods);
        }
    }
    for (int i = 1; i <= size.heroes; ++i) {
        Hero hero;
        hero.HeroID = numbered<HeroId>("H", i);
        hero.FamilyName = pick(surnames, i), hero.Name = "之" + std::to_string(i);
        hero.Sex = i % 5 ? "男" : "女";
        // Ages run from 18 * 36 to 57 * 36 rounds. With a life of 70 * 36 even the oldest has 13 *
        // 36 = 468 rounds left.
        hero.BirthRound = game->nGameRounds - (18 + i % 40) * 36, hero.DeathRound = hero.BirthRound + 70 * 36;
        for (auto value : {&Hero::Control, &Hero::Power, &Hero::Intelligence, &Hero::Knowledge})
            hero.*value = randomNumber(30, 99);
        hero.HealthyID = health::Adult, hero.isShow = 1, hero.Honor = randomNumber(60, 100),
        hero.Friendly = randomNumber(0, 999);
        hero.ArmyCount = 10000, hero.Credit = 1000, hero.Income = 50,
        hero.FamilyID = numbered<FamilyId>("F", i % 12);
        hero.SoloID = numbered<SoloId>("S", i % 7 + 1), hero.StatusID = condition::Well;
        hero.PersonalityID = numbered<PersonalityId>("P", i % 4 + 1),
        hero.AmbitionID = numbered<AmbitionId>("A", i % 5 + 1);
        hero.GiftID = numbered<GiftId>("G", i % 5 + 1), hero.QualityID = numbered<QualityId>("Q", i % 5 + 1);
        hero.Introduction = "生于" + std::string(pick(cityNames, i)) + "，少有大志，好读兵书，乡里称之。";
        // The first persons, one for each power, go to the start of that power's run: with the
        // default sizes H2 goes to C11. The others are spread over all places in turn, so H7 lives
        // in C7 and H61 in C1.
        City* city = game->getCity(
            numbered<CityId>("C", i <= size.powers ? (i - 1) * perPower + 1 : (i - 1) % size.cities + 1));
        hero.Position = city->CityID;
        // The person follows the place: in one that belongs to nobody they have no power either
        // and count as free below.
        hero.InfluenceID = city->InfluenceID;
        hero.IdentityID = !hero.InfluenceID  ? identity::Free
                          : i <= size.powers ? identity::Ruler
                                             : identity::Official;
        game->addHero(hero);
        // The first person with a power to arrive in a place leads it. As rulers have the lowest
        // numbers, H1 leads C1 and the later H61 doesn't.
        if (hero.InfluenceID && !city->LeaderID) city->LeaderID = hero.HeroID, game->changed(*city);
    }
    for (int i = 1; i <= size.powers; ++i) {
        Influence power;
        power.InfluenceID = numbered<InfluenceId>("C", i);
        // Ruler and power pick by the same number, so the power bears its ruler's surname.
        power.InfluenceName = power.FlagName = pick(surnames, i);
        power.LeaderID = numbered<HeroId>("H", i);
        power.StyleID = rank::RegionalGovernor;
        power.Money = 100000, power.Food = 500000, power.FoodPrice = 3, power.Famous = 100, power.isShow = 1;
        game->addInfluence(power);
    }
    // Armies of all powers; half of each power's are on the map.
    const int step = std::max(1, size.heroes / std::max(1, size.armies) - 1);
    // Goes down from the last person, because places took their leaders from the low numbers.
    // size.armies is an upper limit: the walk stops at the rulers even if it has found fewer.
    for (int i = size.heroes, armies = 0; i > size.powers && armies < size.armies; i -= step) {
        Hero* leader = game->getHero(numbered<HeroId>("H", i));
        // Passing someone by doesn't count as an army, so the walk goes on to the next candidate.
        if (!leader->InfluenceID || game->isGovernor(leader->HeroID)) continue;
        City* city = game->getCity(leader->Position);
        Army army;
        army.LeaderID = leader->HeroID;
        army.Name = leader->getFullName() + "军";
        // The slots of both lists belong together: 2000 of S1, 2000 of S2, then 1000 each of S3,
        // S4 and S1 again.
        army.ArmyStyle = ArmySlots<ArmyStyleId>("S1,S2,S3,S4,S1");
        army.ArmyCount = ArmySlots<int>("2000,2000,1000,1000,1000");
        army.BoatStyle = BoatId("0"), army.FormationID = FormationId("F1"), army.Status = spirits::Normal;
        army.InfluenceID = leader->InfluenceID;
        army.ArmyType = armyType::Field, army.Morale = 80, army.FromCity = army.RetreatCity = city->CityID;
        ++armies;
        // Asked before this army is added, so only the earlier ones count. A power's first finds 0
        // against 0 and stays inside, the second finds 1 against 0 and goes out, the third stays
        // in again.
        army.isOut = game->getInfluenceArmyInsideList(army.InfluenceID).size() >
                     game->getInfluenceArmyOutList(army.InfluenceID).size();
        // Adding the gate's offset back gives the middle of the gate's cell. An army inside has a
        // place as its position instead of coordinates.
        if (army.isOut)
            army.ArmyX = city->nX + int(shapeOf(city->LookID).x),
            army.ArmyY = city->nY + int(shapeOf(city->LookID).y);
        else army.Position = city->CityID;
        game->addArmy(army);
    }
    for (int i = 1; i <= 10; ++i) {
        Item item;
        item.ItemID = numbered<ItemId>("I", i);
        item.Name = "宝物" + std::to_string(i), item.StyleID = numbered<ItemStyleId>("S", i % 5 + 1);
        // Odd numbers are hidden in the place of the same number, up to C9, so nine places are
        // needed for all of them to exist. Even ones are shown and belong to power C1.
        item.DiscoverType = i % 2, item.isShow = i % 2 == 0;
        if (item.DiscoverType) item.CityID = numbered<CityId>("C", i);
        else item.InfluenceID = InfluenceId("C1");
        // Filed straight into its table, so the change is reported here as well.
        game->changed(game->tItem.add(item.ItemID, std::make_unique<Item>(item)));
    }
    setRandomState(before);
    return game;
}

bool writeSampleRules(const std::string& programFolder) {
    // A copy, so the rules shared with running games stay untouched.
    Rules rules = *sampleRules();
    std::vector<SqlTable> tables;
    // Called once for each kind of row. The row type alone leads to the table's description, and a
    // kind without rows still gets its empty table.
    rules.each([&](auto& rows) {
        const TableInfo& info = tableOf<typename std::decay_t<decltype(rows)>::value_type>();
        tables.push_back(gamefile::empty(info));
        for (auto& row : rows) gamefile::add(tables.back(), info, &row);
    });
    std::string error;
    // The file name has to match the BaseInfoPath that sampleGame() sets.
    return databasewriter::writeNow(tables, programFolder + "/data/rules.sqlite", "", error);
}

// C1 is also the InfluenceID in the sample's config, and H1 is its ruler.
RunningGame::RunningGame() : RunningGame(sampleGame(), InfluenceId("C1")) {}
