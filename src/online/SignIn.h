#pragma once
#include "kit/Window.h"
#include "online/Account.h"

/// What the windows share that lead into the account and out of it.
namespace signin {

/// The way in: the device, the request of that window, a token, the account's standing, the greeting. The
/// window closes at its end; until he is signed in it stays open whatever fails, with what was typed.
/// `welcomed` follows on the greeting.
void enter(Window& window, std::function<void(account::Ends)> request,
           std::function<void()> welcomed = nullptr);

/// The button that sends a code to the phone: then it counts a minute down before it can be used again.
void offerCode(Window& window, std::function<void(const std::string& phone, account::Ends)> send);

/// The way out. What was saved while signed in opens for this account alone, so the server is asked first
/// whether it still knows it, and the question says whether he can come back.
void signOut(const std::string& question, std::function<void()> yes);

} // namespace signin
