#include "model/diplomacy/Missions.h"
#include "core/Distance.h"
#include "core/GlobalConstant.h"
#include "data/Lookup.h"
#include "data/codes/People.h"
#include "model/city/City.h"
#include "model/hero/Hero.h"
#include "model/hero/Journeys.h"
#include "core/Text.h"
#include "model/diplomacy/Petition.h"
#include "model/influence/Announce.h"
#include "model/influence/Shelter.h"
#include "model/world/AskAbove.h"
#include "model/world/World.h"
#include <algorithm>

void Embassy::onLastDay() {
    if (GlobalConstant::world) GlobalConstant::world->reports<EnvoyArrival>().push_back({envoy, host});
}
void Embassy::comeHome() const {
    Hero* person = getHero(envoy);
    if (!person || !isNowhere(*person)) return;
    if (const City* home = shelterFor(*person)) person->moveCity(home->CityID);
}
std::string Embassy::line() const {
    const Hero* person = getHero(envoy);
    const Influence* power = getInfluence(host);
    return person && power && GlobalConstant::isPlayer(person->InfluenceID)
               ? person->getFullName() + "出使" + power->InfluenceName
               : "";
}
template <> const bool runs<Embassy> = enterKind<Embassy>();

void recallEnvoy(const Hero& ruler) {
    std::vector<InfluenceId> hosts;
    for (Action* journey : running<Embassy>(ruler.HeroID)) {
        const auto embassy = contentOf<Embassy>(*journey);
        hosts.push_back(embassy.host);
        journey->deleteAction();
        embassy.comeHome();
    }
    if (World* world = GlobalConstant::world)
        std::erase_if(world->reports<EnvoyArrival>(), [&](const EnvoyArrival& arrival) {
            return arrival.envoy == ruler.HeroID && (hosts.push_back(arrival.power), true);
        });
    for (InfluenceId id : hosts)
        if (const Influence* host = getInfluence(id); host && GlobalConstant::isPlayer(ruler.InfluenceID))
            announce(news::Reminder, ruler.getFullName() + (ruler.isInfluenceLeader() ? "继位" : "另有任命") +
                                         "，中途折返，出使" + host->InfluenceName + "一事作罢。");
}

std::string missedAudience(HeroId id, InfluenceId host) {
    const Hero* envoy = getHero(id);
    const Influence* power = getInfluence(host);
    const std::string name = envoy ? "使者" + envoy->getFullName() : "我方使者",
                      court = power ? power->InfluenceName : "对方";
    if (!envoy || !GlobalConstant::isPlayer(envoy->InfluenceID) || !isOfficial(envoy->IdentityID))
        return name + "已不能为我方出使，此行作罢。";
    if (!power || power->isShow <= 0) return court + "已经灭亡，" + name + "无功而返。";
    return power->Leader() ? "" : court + "没有君主，无人接见" + name + "。";
}

EmbassyOrder EmbassyOrder::proposal(const City& city) {
    EmbassyOrder order; // to the nearest court where he has something to say
    order.propose(city, Counterparts::Others, [&] {
        auto open = order.matters();
        std::erase(open, Petition::captions[Petition::Parting]); // nobody is sent just to break a treaty
        return order.days() - (open.empty() ? 0 : 1e6);
    });
    return order;
}

const City* EmbassyOrder::court() const {
    const City* court = host() ? host()->getPosition() : nullptr;
    return court || !they() ? court : shelterFor(*they(), Guest::Ruler);
}
std::vector<std::string> EmbassyOrder::matters() const {
    const City* place = court();
    return place ? Petition{envoy, target, place->CityID}.matters() : std::vector<std::string>();
}
int EmbassyOrder::days() const {
    const City *start = getCity(from), *court = this->court();
    return court ? std::max(9, getDays4Distance(start->nX, court->nX, start->nY, court->nY)) : 0;
}
bool EmbassyOrder::isRulerHimself() const { return we() && envoy == we()->LeaderID; }
std::string EmbassyOrder::forecast() const {
    if (!they()) return "";
    const auto open = matters();
    return "预计出使前往" + they()->InfluenceName + "需要" + std::to_string(days()) + "天。" +
           (isRulerHimself() ? "陛下亲往，归来之前不能理政，也可能被对方扣留。" : "") +
           (open.empty() ? "眼下没有可向对方提起的事，只会空手而回。"
                         : "眼下可提：" + join(open, "、") + "。");
}
Outcome EmbassyOrder::carryOut() {
    if (std::string why = refusal(); !why.empty()) return refused(why);
    if (!file(Embassy{envoy, target}, days())) return refused("操作失败！");
    return done(isRulerHimself() ? "陛下亲自出使，臣等静候佳音。" : "臣立即出发，势必完成任务。");
}
