#include "data/rules/RulesCity.h"
#include "data/rules/RuleColumn.h"

RULE_TABLE(AreaRow, "area", "ID", "order by ID asc", ID, Area, Ripe, Reigning)
RULE_TABLE(CityNameRow, "city_name", "ID", "order by ID asc", ID, Style, Name)
RULE_TABLE(CityNameStyleRow, "city_name_style", "ID", "order by ID asc", ID, Style)
RULE_TABLE(CityBuildingRow, "city_building", "ID", "order by ID asc", ID, ViewPath, Name)
RULE_TABLE(CityDevelopmentRow, "city_development", "ID", "order by ID asc", ID, Development)
RULE_TABLE(CityEventRow, "city_event", "ID", "order by ID asc", ID, Event, EventFrame, MinZhong, NongYe,
           GongYe, ShangYe, ChengFang, ZhiAn, MinSheng, ShengYu, People, Food, Money)
RULE_TABLE(CityLevelRow, "city_level", "ID", "order by ID asc", ID, Name, Frame, Boom, Need)
RULE_TABLE(CityLookRow, "city_look", "ID", "order by ID asc", ID, Level, IconPath, MaxFrame)
RULE_TABLE(CityTechnologyRow, "city_technology", "ID", "order by ID asc", ID, Name, Money, Knowledge,
           Condition, NongGeng_City, XuMu_City, GongYi_City, JunShi_City, WuQi_City, YiShu_City, JianZhu_City,
           XueShu_City, ZongJiao_City, KaiHua_City, HangHai_City, YiXue_City, Introduction)
RULE_TABLE(CityTitleRow, "city_title", "ID", "order by ID asc", ID, CityID, Title)
RULE_TABLE(CultureRow, "culture", "ID", "order by ID asc", ID, Culture)
RULE_TABLE(ItemStyleRow, "item_style", "ID", "order by ID asc", ID, Style)
RULE_TABLE(ViewRow, "view", "ID", "order by ID desc", ID, Path, PositionX, PositionY, Probability, Click,
           Events)
RULE_TABLE(PathRow, "path", "ID", "order by ID desc", ID, Path)
RULE_TABLE(SpecialityIconRow, "city_speciality_icon", "Name", "", Name, IconPath, StyleID, Resource)
RULE_TABLE(SpecialityStyleRow, "city_speciality_style", "ID", "", ID, Style)
RULE_TABLE(CityStationRow, "city_station", "ID", "", ID, Name, CityID, nX, nY)
