/*
 * Turns a text into the modules of a QR code by libqrencode, with a light margin around them; no
 * text, too long a text or a failed encoding gives an empty result.
 */
#include "stage/Services.h"
#include <qrencode.h>

namespace stage {

std::vector<std::vector<bool>> qrModules(const std::string& text) {
    constexpr int quiet = 4;
    if (text.empty() || text.size() > 3000) return {};
    std::unique_ptr<QRcode, decltype(&QRcode_free)> code(
        QRcode_encodeData(int(text.size()), reinterpret_cast<const unsigned char*>(text.data()), 0,
                          QR_ECLEVEL_M),
        QRcode_free);
    if (!code) return {};
    std::vector<std::vector<bool>> modules(code->width + 2 * quiet,
                                           std::vector<bool>(code->width + 2 * quiet));
    // Only the lowest bit of a byte tells dark from light.
    for (int y = 0; y < code->width; ++y)
        for (int x = 0; x < code->width; ++x)
            modules[y + quiet][x + quiet] = code->data[y * code->width + x] & 1;
    return modules;
}

} // namespace stage
