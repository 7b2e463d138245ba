#pragma once

class IAssetBundleService;

// The way to every service of the game.
namespace HwServices {
IAssetBundleService *GetAssetBundleService();
} // namespace HwServices
