#include "data/GamePackage.h"
#include "kit/Window.h"

/// What its maker says of a portrait package.
class DownloadPackageDescriptionWin : public Window {
  public:
    explicit DownloadPackageDescriptionWin(const PackageRow& package)
        : Window("DownloadPackageDescriptionWin") {
        setText("mPanel", package.Name);
        setText("txtSize", package.ZipSize.empty() ? "未注明" : package.ZipSize);
        setText("txtDescription", package.Description.empty() ? "作者没有留下说明。" : package.Description);
    }
};

template <>
const bool
    entered<DownloadPackageDescriptionWin> = enterWindow<DownloadPackageDescriptionWin, PackageRow>({}, [] {
        return &openWindow<DownloadPackageDescriptionWin>(
            PackageRow{.Name = "水墨人物", .ZipSize = "12.5MB", .Description = "所有人物都换成水墨。"});
    });
