#include "stage/Background.h"
#include "stage/Clock.h"
#include "stage/Stage.h"
#include <algorithm>
#include <chrono>
#include <openssl/crypto.h>
#include <utility>
#include <vector>

namespace stage {

struct Work {
    std::shared_future<void> end;
    TimerId teller; ///< runs until `done` is called
    bool isTold() const { return !Clock::main().running(teller); }
};

/// Whoever ends without a word is waited for here, as late as can be.
struct Works {
    std::vector<Work> underWay;
    /// What began first ends last, and a save may still be encrypted then.
    Works() { OPENSSL_init_crypto(OPENSSL_INIT_ADD_ALL_CIPHERS, nullptr); }
    void finish() {
        for (auto& work : std::exchange(underWay, {})) work.end.wait();
    }
    ~Works() { finish(); }
};
static Works& works() {
    static Works all;
    return all;
}
void finishWork() { works().finish(); }
bool isWorking() { return !std::ranges::all_of(works().underWay, &Work::isTold); }

void whenFinished(std::shared_future<void> work, std::function<void()> done,
                  std::function<void()> meanwhile) {
    auto timer = std::make_shared<TimerId>();
    *timer = Clock::main().every(10, [=] {
        const bool real = Stage::current() && !Stage::current()->waitsForPictures;
        if (real && work.wait_for(std::chrono::seconds(0)) != std::future_status::ready) {
            if (meanwhile) meanwhile();
            return;
        }
        work.wait();
        Clock::main().cancel(*timer);
        done();
    });
    std::erase_if(works().underWay, [](const Work& one) { return one.isTold(); });
    works().underWay.push_back({work, *timer});
}

} // namespace stage
