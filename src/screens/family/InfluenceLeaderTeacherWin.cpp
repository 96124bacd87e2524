#include "data/Lookup.h"
#include "kit/OrderForm.h"
#include "model/family/Household.h"
#include "model/family/ServiceOrder.h"
#include "model/hero/Hero.h"

/// "子女出仕": a child of the ruler enters his service, with a teacher or without.
struct InfluenceLeaderTeacherWin : FormOf<ServiceOrder> {
    explicit InfluenceLeaderTeacherWin(CityId city) : FormOf("InfluenceLeaderTeacherWin", city) {
        officer("mChild", order.child, {.source = Offer::Children, .title = "选择子女"});
        officer("mTeacher", order.teacher, {.source = Offer::IdleBesidesRuler, .title = "邀请老师"});
    }
    std::string advice() const override {
        const Hero* teacher = getHero(order.teacher);
        if (!teacher) return "可以请一位老师随行教导，也可以就此出仕。";
        return teacher->getFullName() + "会传授能力，也会传授自己的特技，取代孩子原有的特技。";
    }
};
template <>
const bool entered<InfluenceLeaderTeacherWin> = enterWindow<InfluenceLeaderTeacherWin, CityId>({"子女出仕",
                                                                                                rulerActed});
