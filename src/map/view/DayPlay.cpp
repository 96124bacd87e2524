#include "map/view/DayPlay.h"
#include "map/view/ArmyItem.h"
#include "map/view/CityItem.h"
#include "map/view/Figures.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "data/rules/RulesArmy.h"
#include "kit/Music.h"
#include "kit/Portrait.h"
#include "map/view/LandView.h"
#include "model/hero/Hero.h"
#include "stage/Layout.h"
#include "stage/Movie.h"
#include "stage/Text.h"
#include <algorithm>
#include <cmath>
#include <map>
#include <unordered_set>

using namespace stage;

DayPlay::DayPlay(LandView& land, std::vector<Happening> list, double seconds, std::function<void()> then)
    : land(land), happenings(std::move(list)), done(std::move(then)) {
    land.holdArmies = true;
    std::unordered_set<ArmyId> known;
    for (auto& h : happenings)
        if (h.army && land.getArmyItem(h.army)) known.insert(h.army);
    land.takeArmies();
    for (auto& h : happenings) {
        if (h.kind != Happening::March || h.path.size() < 2) continue;
        Walk walk{h.army};
        for (MapPoint p : h.path) {
            Point next{double(p.x), double(p.y)};
            if (!walk.way.empty())
                walk.length += std::hypot(next.x - walk.way.back().x, next.y - walk.way.back().y);
            walk.way.push_back(next);
        }
        if (ArmyItem* item = land.getArmyItem(h.army); item && !known.contains(h.army))
            item->moveTo(walk.way[0].x, walk.way[0].y);
        if (land.getArmyItem(h.army)) walks.push_back(std::move(walk));
    }
    land.refresh();
    // First who stood in reach is struck, then they march, then those whom they have met.
    alpha = 0;
    strikes(true);
    rotation = 0;
    tween({.seconds = seconds * 0.6,
           .goals = {{stage::Motion::Rotation, 1}},
           .ease = Ease::Linear,
           .done = [this] { strikes(false); },
           .step = [this] { march(rotation); }});
    after(seconds * 1000, [this] { finish(); });
}

Point DayPlay::placeOf(ArmyId army, CityId city) const {
    if (ArmyItem* item = land.getArmyItem(army)) return {item->x, item->y};
    if (CityItem* item = land.getCityItem(city)) return item->getCenterPoint();
    return {-1e6, -1e6};
}

void DayPlay::march(double progress) {
    land.sailFleet(progress);
    Rect view = land.seen(0.3);
    for (Walk& walk : walks) {
        ArmyItem* item = land.getArmyItem(walk.army);
        if (!item) continue;
        double left = walk.length * progress;
        std::size_t i = 1;
        for (; i + 1 < walk.way.size(); ++i) {
            double part = std::hypot(walk.way[i].x - walk.way[i - 1].x, walk.way[i].y - walk.way[i - 1].y);
            if (left <= part) break;
            left -= part;
        }
        Point from = walk.way[i - 1], to = walk.way[i];
        double part = std::max(1.0, std::hypot(to.x - from.x, to.y - from.y));
        Point at = from + (to - from) * std::min(1.0, left / part);
        if (view.contains(at)) item->turnTo(to);
        item->moveTo(at.x, at.y);
        item->stride(progress < 1 ? walk.length * progress : 0);
        land.showArmy(*item);
    }
}

/// The day's blows, each army's own before it has marched or after. Numbers for one target come together.
void DayPlay::strikes(bool beforeMarch) {
    std::unordered_set<ArmyId> marched;
    std::map<std::string, std::pair<const Happening*, int>> lossOf;
    for (auto& h : happenings) {
        if (h.kind == Happening::March) marched.insert(h.army);
        bool ending = h.kind == Happening::Vanish || h.kind == Happening::Disband ||
                      h.kind == Happening::Enter || h.kind == Happening::CityFalls;
        bool early = !ending && !marched.contains(h.army);
        if (early != beforeMarch) continue;
        switch (h.kind) {
        case Happening::Strike:
        case Happening::CityStrike:
        case Happening::Fire:
        case Happening::Skill: {
            h.skill ? skill(h) : blow(h);
            std::string target = h.kind == Happening::Fire ? h.army.text()
                                 : h.otherArmy             ? h.otherArmy.text()
                                                           : "/" + h.city.text();
            auto& [first, sum] = lossOf[target];
            if (!first) first = &h;
            sum += h.amount;
            break;
        }
        case Happening::Loss: lossOf[h.army.text()].second += h.amount; break;
        case Happening::Speak:
            if (ArmyItem* item = land.getArmyItem(h.army); item && item->visible) item->speak(h.text);
            break;
        case Happening::CityFalls:
            if (CityItem* city = land.getCityItem(h.city); city && city->visible)
                city->showFire(), city->setCityStatus();
            break;
        case Happening::Disband:
            if (ArmyItem* item = land.getArmyItem(h.army); item && item->visible)
                playOnce(land.effects(), "dismiss", {item->x, item->y});
            [[fallthrough]];
        case Happening::Enter:
        case Happening::Vanish:
            if (ArmyItem* item = land.getArmyItem(h.army))
                item->tween({.seconds = 0.25, .goals = {{stage::Motion::Alpha, 0}}, .delay = 0.1});
            break;
        default: break;
        }
    }
    for (auto& [target, loss] : lossOf) {
        const int men = std::abs(loss.second);
        if (!men) continue;
        const bool back = loss.second < 0; // who was hurt stands in the ranks again
        if (target[0] == '/') {
            if (CityItem* city = land.getCityItem(CityId(target.substr(1))); city && city->visible)
                city->showBlood(men, back);
        } else if (ArmyItem* army = land.getArmyItem(ArmyId(target)); army && army->visible)
            army->showBlood(men, back);
    }
}

void DayPlay::blow(const Happening& h) {
    bool fire = h.kind == Happening::Fire;
    Point from = fire ? placeOf({}, h.city) : placeOf(h.army, h.city);
    Point to = fire ? placeOf(h.army, {}) : h.otherArmy ? placeOf(h.otherArmy, {}) : placeOf({}, h.city);
    Rect view = land.seen();
    if (!view.contains(to) && !view.contains(from)) return;
    if (ArmyItem* striker = fire ? nullptr : land.getArmyItem(h.army)) striker->turnTo(to);
    double far = std::hypot(to.x - from.x, to.y - from.y);
    if (constexpr double flight = 350;
        far > flight) // of the longest picture: what comes from afar is seen at its end
        from = to + (from - to) * (flight / far), far = flight;
    int range = std::clamp(int(far / 60), 1, 6);
    auto movie = loadMovie("asset/figures/blow/" + std::to_string(range) + "-" +
                           std::to_string(headingOf(from, to)) + ".movie");
    if (!movie) return;
    Movie& swing = *movie;
    swing.moveTo(from.x, from.y);
    land.effects().adopt(std::move(movie));
    swing.gotoAndPlay(2);
    swing.onFrameReached(swing.frameCount(), [&swing] { swing.remove(); });
}

/// A film that was fetched may lack the part: then it is left out.
static void playClip(Movie& movie, const char* clip, std::function<void()> then) {
    auto end = [&movie, then = std::move(then)] {
        if (then) then();
        movie.remove();
    };
    Movie* part = movie.find<Movie>(clip);
    if (!part) return end();
    part->gotoAndPlay(1);
    part->onFrameReached(part->frameCount(), end);
}

/// Its name is brushed over whoever uses it, with his face where all troops follow him; then it strikes.
/// Those to whom it spreads only feel it.
void DayPlay::skill(const Happening& h) {
    const ArmySkillRow* row = story().getArmySkill(h.skill);
    const Point from = placeOf(h.army, h.army ? CityId() : h.city),
                to = h.otherArmy         ? placeOf(h.otherArmy, {})
                     : h.army && !h.city ? from
                                         : placeOf({}, h.city);
    const Rect view = land.seen();
    if (!row || (!view.contains(to) && !view.contains(from))) return;
    auto hit = [land = Ref<LandView>(&land), to, shot = !h.text.empty(),
                path = h.text.empty() ? row->TargetMovie : "story/Roziz_IzaVav/swfs/skill/shoot.movie",
                outcome = !h.text.empty() ? h.text
                          : h.outwitted   ? "failed"
                          : h.otherArmy   ? "army"
                                          : "place"] {
        auto movie = land ? loadMovie(path) : nullptr;
        if (!movie) return;
        Movie& blow = *movie;
        blow.moveTo(to.x - 50, to.y - 50);
        if (shot) { // an arrow for one of their officers flies over the whole screen
            const Rect view = land->seen(-0.05);
            blow.setScale(view.width / canvasWidth);
            blow.moveTo(view.x, view.y);
        }
        land->effects().adopt(std::move(movie));
        blow.gotoAndStop(outcome);
        playClip(blow, "zhong", nullptr);
    };
    if (!h.spread) setGameVoiceByURL(row->SkillVoice);
    auto movie = h.spread ? nullptr : loadMovie(row->AttackMovie);
    if (!movie) return hit();
    Movie& name = *movie;
    name.moveTo(from.x, from.y);
    land.effects().adopt(std::move(movie));
    const Hero* hero = getHero(h.hero);
    if (auto* frame = name.find<Container>("face"); frame && hero) {
        auto& face = frame->add<Portrait>();
        face.setSize({160, 160});
        face.show(hero);
        if (auto* title = name.find<TextField>("hero_name")) title->setText(hero->getFullName());
    }
    playClip(name, "fang", hit);
}

void DayPlay::finish() {
    march(1);
    land.holdArmies = false;
    land.refresh();
    auto next = std::move(done);
    remove();
    if (next) next();
}
