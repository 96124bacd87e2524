#include "screens/diplomacy/EnvoyForm.h"
#include "data/Lookup.h"
#include "kit/Alerts.h"
#include "kit/Dialogue.h"
#include "model/hero/Hero.h"
#include <algorithm>

using namespace stage;

void sayAll(std::vector<Answer> answers, std::function<void()> then) {
    if (answers.empty()) return then();
    const Answer next = answers.front();
    answers.erase(answers.begin());
    getHeroFeedback(getHero(next.speaker), next.scene, next.words, [=] { sayAll(answers, then); });
}

std::string describe(const Influence* power) {
    if (!power) return "";
    const Hero* ruler = power->Leader();
    return (ruler ? "君主" + ruler->getFullName() + "，" : "") + "友好" + standing(*power);
}

void bindChoice(Box& row, const std::vector<std::string>& names, int& chosen, std::function<void()> then) {
    std::vector<Button*> buttons;
    for (auto& name : names) buttons.push_back(&row.add<Button>(name, "choice"));
    buttons[chosen]->setChosen(true);
    for (Button* button : buttons)
        button->onClick([button, buttons, &chosen, then] {
            buttons[chosen]->setChosen(false);
            button->setChosen(true);
            chosen = int(std::find(buttons.begin(), buttons.end(), button) - buttons.begin());
            then();
        });
}
