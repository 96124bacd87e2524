#pragma once
#include "kit/Window.h"
#include "online/Account.h"

/// What the windows for signing in and registering share.
namespace signin {

/// The way in: the device, the request of that window, a token, the account's standing, the greeting. The
/// window closes at its end, and where it can't go on at all; a refused request leaves it open, with what was
/// typed. `welcomed` follows on the greeting.
void enter(Window& window, std::function<void(account::Ends)> request,
           std::function<void()> welcomed = nullptr);

/// The button that sends a code to the phone: then it counts a minute down before it can be used again.
void offerCode(Window& window, std::function<void(const std::string& phone, account::Ends)> send);

} // namespace signin
