/*
 * Lets a tester step through the game's .wav resources and play them. Show collects the names
 * once, and activeGroupIndex_ then picks the one that the play, stop and label code works on.
 * Methods that use this index first check for an empty list, so a build without sounds just shows
 * "NO GROUPS".
 */
#include "devtools/game/sound_test_dialog.h"

#include "common/texts/text.h"
#include "devtools/stepped_index.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<SoundTestDialog> registered;

QCoro::Task<> SoundTestDialog::Display() { return ShowDialog<SoundTestDialog>("UI/Dialogs/SoundTestDialog"); }

void SoundTestDialog::Show() {
    for (const std::string& path : ListResources("Sounds", ".wav"))
        groups_.push_back(path.substr(path.find('/') + 1));
    // Set before StepGroup(0), which replaces it with the first name or, with an empty list,
    // returns and lets it stand.
    groupLabel_ = "NO GROUPS";
    groupCountLabel_ = ToQt(Text(groups_.size(), " Groups"));
    StepGroup(0);

    SoundManager& sound = *ServiceLocator::Sound;
    // The subscription reports later changes, so the present state is put in by hand. This call
    // also emits changed() for the labels above when there are no groups.
    OnDeviceMuteStateChanged(sound.IsDeviceMuted());
    Keep(sound.OnDeviceMuteStateChanged.Subscribe(
        [this](bool isMuted) { OnDeviceMuteStateChanged(isMuted); }));
}

void SoundTestDialog::OnDeviceMuteStateChanged(bool isMuted) {
    deviceMutedLabel_ = ToQt(Text("Is Device Muted: ", isMuted));
    emit changed();
}

void SoundTestDialog::StepGroup(int step) {
    if (groups_.empty()) return;
    // Must come before the index moves, because StopPlaying stops the clip that the index points
    // to.
    StopPlaying();
    activeGroupIndex_ = SteppedIndex(activeGroupIndex_, step, groups_.size());
    groupLabel_ = ToQt(groups_[activeGroupIndex_]);
    variationLabel_ = QString("%1\n(Sounds/%1.wav)").arg(groupLabel_);
    emit changed();
}

void SoundTestDialog::PlayGroup() {
    if (!groups_.empty()) ServiceLocator::Sound->PlayClip(groups_[activeGroupIndex_]);
}

void SoundTestDialog::PlayVariation() {
    if (!groups_.empty()) ServiceLocator::Sound->PlayAsMade(groups_[activeGroupIndex_]);
}

// A tune would go on for a minute.
void SoundTestDialog::StopPlaying() {
    if (!groups_.empty()) ServiceLocator::Sound->StopSound(groups_[activeGroupIndex_]);
}

}

#include "moc_sound_test_dialog.cpp"
