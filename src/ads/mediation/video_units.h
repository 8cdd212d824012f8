#pragma once

#include <map>
#include <optional>
#include <string>

#include "ads/mediation/ad_settings.h"
#include "platform/ads/ad_mediation.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

class HeaderBids;

// The latest load of a unit, which may have been shown since.
struct AvailableVideoInventory {
    bool IsRewarded = false;
    std::string AdUnitId;
    double CPM = 0;  // dollars for one impression
};

// Keeps the units of rewarded videos, or those of interstitials, loaded, and chooses the one to show.
class VideoUnits {
public:
    enum class LoadOutcome { Loaded, Failed, TimedOut, Cancelled };
    using Placement = std::optional<AdPlacementSettings>;

    // What it borrows must outlive it.
    VideoUnits(AdKind kind, PlatformAdSettings& settings, HeaderBids& bids);
    void GiveUp();  // whoever waits for a load gets a cancelled outcome
    void Stop();  // ends the waits and the retries

    void LoadDefault();
    void LoadHighCPM();
    void Load(std::string adUnitId);
    QCoro::Task<LoadOutcome> LoadAndWait(std::string adUnitId);
    void OnLoaded(const AdEvent& event);
    void OnLoadFailed(const AdEvent& event);

    Placement GetDefault() const;  // ready or not
    Placement GetReady() const;
    Placement GetHighCPMReady() const;
    Placement GetIfReady(const std::string& adUnitId) const;
    std::optional<AvailableVideoInventory> GetBestInventory() const;

private:
    struct Format;
    static const Format& FormatOf(AdKind kind);

    void LoadFirstEnabled(std::string_view friendlyName, std::string_view adjective);
    void EndWait(const std::string& adUnitId, LoadOutcome outcome);
    std::optional<std::chrono::seconds> GetRetryDelay(int failures) const;
    QCoro::Task<> RetryLoad(std::string adUnitId, std::chrono::seconds delay);
    PlatformAdSettings::PlacementList GetReadyAmong(
        std::initializer_list<std::string_view> friendlyNames) const;

    const AdKind kind_;
    const Format& format_;
    PlatformAdSettings& settings_;
    HeaderBids& bids_;
    bool isStopped_ = false;

    // All by unit.
    std::map<std::string, AvailableVideoInventory> loadedInventory_;
    std::map<std::string, CompletionSource<LoadOutcome>> waits_;
    std::map<std::string, int> failuresInARow_;
};

}
