#include "frontend/PowerLook.h"
#include "kit/Entry.h"
#include "kit/Flags.h"
#include "model/influence/Influence.h"

using namespace stage;

PowerLook::PowerLook(const Influence& power)
    : name(power.InfluenceName), flag(power.FlagName), color(power.Color), letter(power.TextColor) {}
void PowerLook::applyTo(Influence& power) const {
    power.InfluenceName = name, power.FlagName = flag, power.Color = color;
    power.TextColor = letter;
}
std::string PowerLook::refusal() const { return name.empty() || flag.empty() ? "请给势力名称和旗号。" : ""; }

const std::vector<std::string> PowerLook::dyes = {"0x9e2b25", "0xc8553d", "0xd98e2b", "0xc9a227", "0x7f8f3a",
                                                  "0x3f7d4e", "0x2f7f79", "0x3a6ea5", "0x2b4c7e", "0x5b4a8a",
                                                  "0x8c4a7a", "0x6b4f3a", "0x4a4a4a", "0xe8dcc0"};

void showPowerLook(Box& place, const PowerLook& look, std::function<void(const PowerLook&)> then) {
    place.clear();
    buildLayout(place, "PowerLook");
    auto field = [&](const char* button, std::string PowerLook::*text, const char* title, int most) {
        part<Button>(place, button).setText(look.*text);
        part(place, button).onClick([=] {
            askText({.title = title, .text = look.*text, .most = most}, [=](const std::string& typed) {
                PowerLook other = look;
                other.*text = typed;
                if (!typed.empty()) then(other);
            });
        });
    };
    field("mName", &PowerLook::name, "势力名称", PowerLook::longestName);
    field("mFlag", &PowerLook::flag, "旗号", 2);
    Influence power;
    look.applyTo(power);
    addSeal(part<Box>(place, "mSeal"), &power, look.flag, 84);
    for (const std::string& dye : PowerLook::dyes) {
        power.Color = dye;
        auto& cloth = addSeal(part<Box>(place, "mColors"), &power, "", 50);
        cloth.name = dye;
        cloth.buttonMode = true;
        cloth.onClick([=] {
            PowerLook other = look;
            other.color = dye;
            then(other);
        });
    }
}
