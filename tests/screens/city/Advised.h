#pragma once
#include "core/GlobalConstant.h"
#include "kit/Alerts.h"
#include "kit/OrderForm.h"
#include "model/world/World.h"
#include "screens/city/PlaceAdvice.h"
#include "stage/Driver.h"

/// A player who does what the panel of a place advises.
struct Advised {
    stage::Driver& player;
    int opened = 0, given = 0; ///< forms, and orders that came of them

    static void press(stage::DisplayObject& button) {
        stage::EventInfo click{stage::Event::Click, &button};
        button.emit(click);
    }
    static void closeAll() {
        for (stage::Container* layer : {GlobalConstant::infoContainer, GlobalConstant::winContainer})
            layer->clear();
    }
    void confirm(stage::Button& button) {
        const int before = given;
        bool selects = false;
        OrderForm::carriedOut = [&](const std::string& form) {
            ++given, selects = form == "CityHRSelectWin";
        };
        press(button);
        // Once the order is given, whoever asks is an envoy with a matter of his own.
        if (auto* question = given == before ? findWindow<ConfirmWin>() : nullptr)
            if (auto* yes = question->find<stage::Button>("mConfirm")) press(*yes);
        OrderForm::carriedOut = nullptr;
        if (!selects) return;
        if (auto* report = findWindow<AlertWin>()) report->close(); // the young people come in
        player.wait(0.05);
        if (auto* first = player.find("mTake")) press(*first);
    }
    /// Opens the form behind a button. What speaks against confirming it as it stands; empty when nothing
    /// does, and then the order is given.
    std::string follow(const PlaceAdvice& advice, bool confirms) {
        // An envoy who still waits would be asked in after the order, and get the yes that the next one
        // wants.
        if (GlobalConstant::world) GlobalConstant::world->forgetReports();
        advice.action();
        player.wait(0.05);
        ++opened;
        std::string why;
        if (Window::open().empty()) why = "nothing opens";
        else if (auto* form = findWindow<OrderForm>()) {
            auto* confirm = form->find<stage::Button>("mConfirm");
            if (confirm && !confirm->isOn())
                why = "off: " + (form->find<stage::TextField>("txtAdvice")
                                     ? form->find<stage::TextField>("txtAdvice")->text()
                                     : "");
            else if (confirm && confirms) this->confirm(*confirm);
        } else if (auto* list = Window::open().back()->find<SortedList>("mList"); list && !list->count())
            why = "an empty list";
        else if (auto* row = confirms ? player.find("row0") : nullptr) { // he takes the first, if it will do
            press(*row), player.wait(0.05);
            auto* form = findWindow<OrderForm>();
            auto* button = form ? form->find<stage::Button>("mConfirm") : nullptr;
            if (button && button->isOn()) confirm(*button);
        }
        closeAll();
        return why;
    }
};
