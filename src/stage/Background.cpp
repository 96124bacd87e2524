#include "stage/Background.h"
#include "stage/Clock.h"
#include "stage/Stage.h"
#include <chrono>
#include <openssl/crypto.h>
#include <utility>
#include <vector>

namespace stage {

/// Whoever ends without a word is waited for here, as late as can be.
struct Works {
    std::vector<std::shared_future<void>> underWay;
    /// What began first ends last, and a save may still be encrypted then.
    Works() { OPENSSL_init_crypto(OPENSSL_INIT_ADD_ALL_CIPHERS, nullptr); }
    void finish() {
        for (auto& work : std::exchange(underWay, {})) work.wait();
    }
    ~Works() { finish(); }
};
static Works& works() {
    static Works all;
    return all;
}
void finishWork() { works().finish(); }

void whenFinished(std::shared_future<void> work, std::function<void()> done,
                  std::function<void()> meanwhile) {
    auto isFinished = [](auto& work) {
        return work.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    };
    std::erase_if(works().underWay, isFinished);
    works().underWay.push_back(work);
    auto timer = std::make_shared<TimerId>();
    *timer = Clock::main().every(10, [=] {
        const bool real = Stage::current() && !Stage::current()->waitsForPictures;
        if (real && !isFinished(work)) {
            if (meanwhile) meanwhile();
            return;
        }
        work.wait();
        Clock::main().cancel(*timer);
        done();
    });
}

} // namespace stage
