#pragma once
#include "online/Addresses.h"
#include "server/Service.h"

namespace service {

double now(); ///< seconds

/// The token is one of ours and not too old, and the signature fits. `values` names the fields in the order
/// in which they are signed.
bool isSigned(Service& service, const Call& call, const SignMark& mark,
              const std::vector<std::string>& values);
/// Whose signed request it is; null when it isn't signed or there is no such account.
Json* signedBy(Service& service, const Call& call, const SignMark& mark,
               const std::vector<std::string>& values);
/// Why not. Who reads that he should sign in anew must have an account to come back to.
Json notSigned(const Service& service, const Call& call);

inline std::string inApi(const char* name) { return std::string(api::ACCOUNT) + name; }

} // namespace service
