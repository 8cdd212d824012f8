#pragma once

#include <cstdint>
#include <map>
#include <random>
#include <set>
#include <string>

#include "common/files/json.h"
#include "runtime/logging/stats_names.h"

namespace Zedoza::Game {

// Decides which counts a provider gets. Rates are percentages.
class IAnalyticsSampler {
public:
    virtual ~IAnalyticsSampler() = default;

    struct Decision {
        bool isSent = true;
        float sampleRate = 100;
    };
    virtual void Init() {}
    virtual void SetUserId(std::int64_t /*playerId*/) {}
    virtual Decision ShouldFireCount(const std::string& action) = 0;
    virtual void LoadInstrumentConfiguration(const Json& /*section*/) {}

    virtual float GetGlobalSampleRate() { return 100; }  // of actions without a rate of their own
    virtual bool IsGloballySampled() { return false; }   // true: these are sampled away
};

// Lets everything through.
class PermissiveAnalyticsSampler final : public IAnalyticsSampler {
public:
    Decision ShouldFireCount(const std::string&) override { return {}; }
};

// Sends an action when a number between 0 and 100 lies below its rate times the country's multiplier.
class PercentageValueAnalyticsSampler : public IAnalyticsSampler {
public:
    static constexpr const char* Wildcard = "*";

    void Init() override;  // the built-in rates
    Decision ShouldFireCount(const std::string& action) override;
    void LoadInstrumentConfiguration(const Json& section) override;  // adds and replaces, never clears
    float GetGlobalSampleRate() override { return GetSampleRate(Wildcard); }
    bool IsGloballySampled() override { return !Decide(Wildcard).isSent; }

    void AddOrOverwriteConfig(const std::string& action, float rate) { rates_[action] = rate; }
    void AddOrOverwriteCountryConfig(const std::string& iso, float multiplier) {
        multipliers_[iso] = multiplier;
    }
    float GetSampleRate(const std::string& action) const;
    float GetSampleRateMultiplier(const std::string& action) const;

private:
    virtual bool IsSampleRateSet() const = 0;
    virtual float GetSampleCompareValue() = 0;
    Decision Decide(const std::string& action);

    bool isEnabled_ = true;
    std::map<std::string, float> rates_;        // by action
    std::map<std::string, float> multipliers_;  // by country
    std::set<std::string> countrySamplingExcludedActions_;
};

// A player is inside or outside a rate for good: the number comes from the id.
class UserPercentageAnalyticsSampler final : public PercentageValueAnalyticsSampler {
public:
    UserPercentageAnalyticsSampler() = default;
    explicit UserPercentageAnalyticsSampler(std::int64_t userId) { SetUserId(userId); }

    void SetUserId(std::int64_t userId) override;

private:
    bool IsSampleRateSet() const override { return isUserIdSet_; }
    float GetSampleCompareValue() override { return userSampleValue_; }

    bool isUserIdSet_ = false;
    float userSampleValue_ = 0;
};

// Draws the number for each event. Unused.
class EventPercentageAnalyticsSampler final : public PercentageValueAnalyticsSampler {
private:
    bool IsSampleRateSet() const override { return true; }
    float GetSampleCompareValue() override { return std::uniform_real_distribution<float>(0, 100)(dice_); }

    std::minstd_rand dice_{std::random_device{}()};
};

}
