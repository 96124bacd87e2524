#include "core/GlobalConstant.h"
#include "core/Random.h"
#include "core/Text.h"
#include "data/Lookup.h"
#include "data/StoryInfo.h"
#include "kit/Alerts.h"
#include "kit/Window.h"
#include "model/hero/Hero.h"
#include "model/influence/Bonds.h"
#include <iterator>

/// A new emperor: his court begs him to take the throne until he does, and tells the land.
class InfluenceKingdomWin : public Window {
  public:
    InfluenceKingdomWin(InfluenceId power, bool crownedHimself);
    bool mustBeAnswered() const override { return true; }

  private:
    void plead();
    void proclaim();
    InfluenceId power;
    std::size_t asked = 0;
};

template <>
const bool entered<InfluenceKingdomWin> = enterWindow<InfluenceKingdomWin, InfluenceId, bool>({}, [] {
    return &openWindow<InfluenceKingdomWin>(GlobalConstant::InfluenceID, false);
});

/// They go round.
static const struct {
    const char *plea, *refusal;
} rounds[] = {{"江山半壁无主，我公岂有意乎?", "吾等大汉臣子，汝欲置我与不义？"},
              {"汉室将亡，安天下者，必我公也！", "不像话，不像话 ……"},
              {"我公已是一人之下，何不更进一步呢？", "此事之重大，非一时半刻能定夺。"},
              {"寰宇四海，汉室衰微，唯我公势大，如不更进一步，恐陛下身后……", "立国之事，容我三思。"}};

/// The house that still claims the throne: the later story knows no Han.
static std::string ofToday(const char* words) {
    return story().nGameYear < 581 ? words : ReplaceAll(words, "汉", "隋");
}

static bool holdsMostOf(const Influence& power) {
    int places = 0;
    for (const Influence* one : houseOf(power)) places += one->getAllCityCount();
    return places * 2 > story().tCity.size();
}

InfluenceKingdomWin::InfluenceKingdomWin(InfluenceId id, bool crownedHimself)
    : Window("InfluenceKingdomWin"), power(id) {
    after(1, [this, crownedHimself] { crownedHimself ? proclaim() : plead(); }); // once it stands
}

void InfluenceKingdomWin::plead() {
    const Influence& ours = *getInfluence(power);
    const bool first = asked % std::size(rounds) == 0;
    const auto& round = rounds[asked++ % std::size(rounds)];
    const Hero* speaker = first ? ours.Counsellor() : nullptr;
    const auto officials = ours.getOffical();
    if (!speaker && !officials.empty()) speaker = *randomOf(officials);
    auto refuse = [this, &round] {
        showAlert(ofToday(round.refusal), getInfluence(power)->Leader(), whileOpen([this] { plead(); }));
    };
    showAlert(first && holdsMostOf(ours) ? "四海大半已归我公，天下岂可一日无君？" : ofToday(round.plea),
              speaker, whileOpen([this, refuse] {
                  showPetition("是否接受臣子劝谏，即日称帝？", whileOpen([this] { proclaim(); }),
                               whileOpen(refuse));
              }));
}

void InfluenceKingdomWin::proclaim() {
    showAlert("陛下治内国富民强，四夷臣服，沃野千里，兵甲百万。今即皇帝位，立国号为“" +
                  getInfluence(power)->InfluenceName + "”，乃天命所属，民心所归。",
              whileOpen([this] { close(); }));
}
