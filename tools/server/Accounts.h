#pragma once
#include "online/Addresses.h"
#include "server/Service.h"

namespace service {

double now(); ///< seconds

/// Whose signed request it is; null when its token is none of ours or too old, or when the signature doesn't
/// fit. `values` names the fields in the order in which they are signed.
Json* signedBy(Service& service, const Call& call, const SignMark& mark,
               const std::vector<std::string>& values);
inline Json notSigned() { return refuse("登录已经过期，请重新登录。"); }

inline std::string inApi(const char* name) { return std::string(api::ACCOUNT) + name; }

} // namespace service
