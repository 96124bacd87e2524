#include "data/rules/RulesInfluence.h"
#include "data/rules/RuleColumn.h"

RULE_TABLE(OfficeRow, "influence_offical", "ID", "order by ID asc", ID, Offical, Type, StyleID, MinControl,
           MinPower, MinIntelligence, MinKnowledge, MinCredit, ArmyCount, Income, Honor, Control, Power,
           Intelligence, Knowledge, ChongFeng, TuJi, FeiShe, KuangNu, TianHuo, MieJue, ZhenShi, HuiTian,
           HuiQiang, FuYan, JuShi, ShenSu, FengRen, BenShou, YuSui, CheMie, FuBing, TouXi, FenLiang, XianJing,
           ShangCai, ShuiKe, RenDe, ShenNong, RaoLuan, GongXin, YiShu, JiLi, JunXin, TianJi, ShenGong, TanSuo,
           SoloID)
RULE_TABLE(RankRow, "influence_style", "ID", "order by ID asc", ID, Style, NameStyle, ArmyCount)
RULE_TABLE(PowerEventRow, "influence_event", "ID", "order by ID asc", ID, Event, Content, AchievementName,
           AchievementCity, isShow)
