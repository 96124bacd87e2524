#include "stage/Background.h"
#include "stage/Clock.h"
#include "stage/Stage.h"

namespace stage {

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
}

} // namespace stage
