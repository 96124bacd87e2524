#include "core/Random.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/Window.h"
#include "model/hero/Hero.h"
#include "model/influence/Influence.h"

/// The court begs the player's ruler to take the throne. He may refuse, and they come again.
class InfluenceKingdomWin : public Window {
  public:
    explicit InfluenceKingdomWin(InfluenceId power);
    bool mustBeAnswered() const override { return true; }

  private:
    void plead();
    void refuse();
    void proclaim();
    InfluenceId power;
    int times = 0;
};

template <> const bool entered<InfluenceKingdomWin> = enterWindow<InfluenceKingdomWin, InfluenceId>();

static const struct {
    const char *plea, *refusal;
} rounds[] = {{"江山半壁无主，我公岂有意乎?", "吾等大汉臣子，汝欲置我与不义？"},
              {"汉室将亡，安天下者，必我公也！", "不像话，不像话 ……"},
              {"我公已是一人之下，何不更进一步呢？", "此事之重大，非一时半刻能定夺。"},
              {"寰宇四海，汉室衰微，唯我公势大，如不更进一步，恐陛下身后……", "立国之事，容我三思。"}};

InfluenceKingdomWin::InfluenceKingdomWin(InfluenceId id) : Window("InfluenceKingdomWin"), power(id) {
    after(1, [this] { plead(); }); // once it stands
}

void InfluenceKingdomWin::plead() {
    const Influence* ours = getInfluence(power);
    if (!ours) return close();
    const Hero* speaker = times == 0 ? ours->Counsellor() : nullptr;
    const auto officials = ours->getOffical();
    if (!speaker && !officials.empty())
        speaker = officials[std::size_t(randomNumber(0, int(officials.size()) - 1))];
    showAlert(rounds[times].plea, speaker, whileOpen([this] {
                  showConfirm("是否接受臣子劝谏，即日称帝？", whileOpen([this] { proclaim(); }),
                              whileOpen([this] { refuse(); }));
              }));
}

void InfluenceKingdomWin::refuse() {
    const Influence* ours = getInfluence(power);
    const char* refusal = rounds[times].refusal;
    times = (times + 1) % int(std::size(rounds));
    showAlert(refusal, ours ? ours->Leader() : nullptr, whileOpen([this] { plead(); }));
}

void InfluenceKingdomWin::proclaim() {
    const Influence* ours = getInfluence(power);
    showAlert("陛下治内国富民强，四夷臣服，沃野千里，兵甲百万。今即皇帝位，立国号为“" +
                  (ours ? ours->InfluenceName : "") + "”，乃天命所属，民心所归。",
              whileOpen([this] { close(); }));
}
