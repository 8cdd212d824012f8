/*
 * Plays a whole store: catalog, purchase sheet, payment, renewals and repeated deliveries. Sales
 * live in DesktopStoreLedger, which is read afresh for each operation, so the service itself holds
 * only its script, the registered products and the sheets now open. A purchase goes from
 * InitiatePurchase through Sell and TakePayment into the ledger, and is then raised as an event.
 * Until ConfirmPurchase marks it, each FetchPurchases that reaches the store delivers it again.
 */
#include "platform/store/desktop_purchase_service.h"

#include <QScopeGuard>
#include <QUuid>
#include <algorithm>

#include "common/texts/number_text.h"
#include "common/texts/qt_text.h"
#include "platform/display/desktop_sheet.h"
#include "runtime/clock/game_time.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

namespace {

using Entry = DesktopStoreLedger::Entry;
using Reason = PurchaseFailureReason;

std::string NewId() { return QUuid::createUuid().toString(QUuid::Id128).toStdString(); }

StoreProduct List(const ProductRegistration& product) {
    return {product.storeProductId, DollarText(product.listPennies), "USD", product.listPennies / 100.0,
            product.trialDays};
}

// A subscription with a trial first ends with the trial but renews by the full period: with 7
// trial days and a period of 30 it expires in 7 days, and renewsForDays is 30.
Entry Book(const ProductRegistration& product, bool isPaid, DateTime now) {
    Entry entry{{product.storeProductId, NewId(), {}, {}}, isPaid};
    if (product.type != ProductType::Subscription) return entry;
    entry.purchase.subscriptionId = NewId();
    entry.purchase.expiresOn =
        now + std::chrono::days(product.trialDays > 0 ? product.trialDays : product.periodDays);
    entry.renewsForDays = product.periodDays;
    return entry;
}

// Adds as many whole periods as it takes to end after now. With a period of 30 days that ended 60
// days ago, 60 / 30 + 1 = 3 periods move the end to 30 days from now. However many periods were
// missed, this makes one renewal, with a new transactionId and unconfirmed, so that it is
// delivered as a new payment. The subscriptionId stays.
void Renew(Entry& entry, DateTime now) {
    if (!entry.isPaid || entry.renewsForDays < 1 || entry.IsRunning(now)) return;
    const std::chrono::days period(entry.renewsForDays);
    entry.purchase.expiresOn =
        entry.purchase.expiresOn + ((now - entry.purchase.expiresOn) / period + 1) * period;
    entry.purchase.transactionId = NewId();
    entry.isConfirmed = false;
}

std::optional<Reason> CheckNotOwned(const std::string& storeProductId, DateTime now) {
    for (const Entry& entry : DesktopStoreLedger::Read().entries) {
        if (entry.purchase.storeProductId != storeProductId) continue;
        // This comes before the check for running, so a deferred order that nobody has paid yet
        // also blocks a second one.
        if (!entry.isConfirmed) return Reason::ExistingPurchasePending;
        if (entry.IsRunning(now)) return Reason::DuplicateTransaction;
    }
    return {};
}

// An order still waiting for approval doesn't use up the trial.
bool HasSubscribedBefore() {
    return std::ranges::any_of(DesktopStoreLedger::Read().entries, [](const Entry& entry) {
        return entry.isPaid && !entry.purchase.subscriptionId.empty();
    });
}

// Reads, changes and writes the whole ledger in one go, without a suspension between, so no other
// coroutine on this thread can slip in a sale that the write would lose.
void ChangeEach(const std::function<void(Entry&)>& change) {
    DesktopStoreLedger ledger = DesktopStoreLedger::Read();
    if (ledger.entries.empty()) return;
    std::ranges::for_each(ledger.entries, change);
    ledger.Write();
}

}

std::unique_ptr<PurchaseService> PurchaseService::MakeDesktopForm() {
    return std::make_unique<DesktopPurchaseService>();
}

QCoro::Task<StoreCatalog> DesktopPurchaseService::Initialize(std::string storeName,
                                                             std::vector<ProductRegistration> products) {
    StoreName = std::move(storeName);
    Registered = std::move(products);
    co_await Delay(LoadTime);

    StoreCatalog catalog{.failure = Unavailable};
    const bool hadTrial = HasSubscribedBefore();
    // A copy, so that taking the trial away leaves Registered as the game gave it.
    for (ProductRegistration product : Registered) {
        if (hadTrial) product.trialDays = 0;
        if (!Unavailable && !Unlisted.contains(product.id)) catalog.products.push_back(List(product));
    }
    if (!Unavailable && catalog.products.empty())
        catalog.failure = InitializationFailureReason::NoProductsAvailable;
    co_return catalog;
}

// No subscription lasts longer for a change of the device's date.
DateTime DesktopPurchaseService::Now() const { return GameTime::Now() + ClockAhead; }

void DesktopPurchaseService::Deliver(const Entry& entry) {
    StorePurchase purchase = entry.purchase;
    // Worked out at each delivery, because the answer changes with time and the ledger doesn't
    // store it.
    purchase.isRunning = entry.IsRunning(Now());
    OnPurchaseProcessed.Raise(purchase);
}

QCoro::Task<StoreAnswer> DesktopPurchaseService::FetchPurchases() {
    if (Unavailable) co_return StoreAnswer::OutOfReach;
    // Renewals come first and are written, so the loop below reads them back as unconfirmed and
    // delivers them.
    ChangeEach([this](Entry& entry) { Renew(entry, Now()); });
    for (const Entry& entry : DesktopStoreLedger::Read().entries)
        if (entry.isPaid && (!entry.isConfirmed || entry.IsRunning(Now()))) Deliver(entry);
    co_return StoreAnswer::Complete;
}

bool DesktopPurchaseService::IsAwaitingPayment(const std::string& storeProductId) const {
    const std::vector<Entry> entries = DesktopStoreLedger::Read().entries;
    return std::ranges::any_of(entries, [&](const Entry& entry) {
        return entry.purchase.storeProductId == storeProductId && !entry.isPaid;
    });
}

// The lookup goes by the game's own id, while the events from Sell carry the store's. Sell takes
// the product by value, so its copy outlasts a later Initialize that replaces Registered.
void DesktopPurchaseService::InitiatePurchase(const std::string& registeredId) {
    const auto product = std::ranges::find(Registered, registeredId, &ProductRegistration::id);
    if (product == Registered.end()) OnPurchaseFailed.Raise({registeredId, Reason::ProductUnavailable, {}});
    else TaskExtensions::WrapErrors(Sell(*product));
}

QCoro::Task<> DesktopPurchaseService::Sell(ProductRegistration product) {
    const std::string& id = product.storeProductId;
    // Registered still holds the full trial, so it must be taken away here as it was in the
    // catalog. Otherwise a second subscription would start with a trial that wasn't offered.
    if (HasSubscribedBefore()) product.trialDays = 0;
    // While the sheet is open the ledger knows nothing of the order, so onSheet_ is what stops a
    // second one for the same product.
    std::optional<Reason> refusal =
        onSheet_.contains(id) ? Reason::ExistingPurchasePending : CheckNotOwned(id, Now());
    if (!refusal) refusal = co_await TakePayment(product);

    // A deferred order is booked as unpaid and still reported as a failure, since refusal stays
    // set. A sale that can't be written becomes a failure too and is not delivered. PaidUnheard is
    // booked but raises neither event, and the next FetchPurchases delivers it.
    if (!refusal || refusal == Reason::Deferred) {
        // Read only after the payment, because the ledger may have changed while the coroutine
        // waited.
        DesktopStoreLedger ledger = DesktopStoreLedger::Read();
        const Entry entry = ledger.entries.emplace_back(Book(product, !refusal, Now()));
        if (!ledger.Write()) refusal = Reason::PurchasingUnavailable;
        if (!refusal && Purchasing != Outcome::PaidUnheard) Deliver(entry);
    }
    if (refusal) OnPurchaseFailed.Raise({id, *refusal, "No money was taken"});
}

QCoro::Task<std::optional<Reason>> DesktopPurchaseService::TakePayment(ProductRegistration product) {
    onSheet_.insert(product.storeProductId);
    // Runs however the coroutine ends, also by an exception, so the product can't stay blocked.
    const QScopeGuard closed([&] { onSheet_.erase(product.storeProductId); });

    Outcome outcome = Purchasing;
    if (outcome == Outcome::OnScreen) {
        DesktopSheet sheet("PurchaseSheet", {{"productId", ToQt(product.id)},
                                             {"price", ToQt(List(product).localizedPriceString)},
                                             {"periodDays", product.periodDays},
                                             {"trialDays", product.trialDays}});
        // Any answer but "pay" counts as closing the sheet.
        outcome = co_await sheet.NextAnswer() == "pay" ? Outcome::Paid : Outcome::Cancelled;
    }
    co_await Delay(PayTime);
    switch (outcome) {
        case Outcome::Cancelled: co_return Reason::UserCancelled;
        case Outcome::Declined: co_return Reason::PaymentDeclined;
        case Outcome::Deferred: co_return Reason::Deferred;
        // The sheet has already turned OnScreen into Paid or Cancelled, so this case is there only
        // to name every outcome.
        case Outcome::OnScreen:
        case Outcome::Paid:
        case Outcome::PaidUnheard: co_return std::nullopt;
    }
}

void DesktopPurchaseService::ConfirmPurchase(const std::string& transactionId) {
    if (LosesConfirmations) return;
    // The |= keeps earlier confirmations, which a plain assignment would clear for every other
    // entry.
    ChangeEach([&](Entry& entry) { entry.isConfirmed |= entry.purchase.transactionId == transactionId; });
}

QCoro::Task<RestoreResult> DesktopPurchaseService::RestoreTransactions() {
    co_await Delay(LoadTime);
    if (Unavailable) co_return {false, NameOf(*Unavailable)};
    // Awaited, so that the purchases are raised before the restore answers.
    co_await FetchPurchases();
    co_return {true, {}};
}

void DesktopPurchaseService::ApproveDeferred() {
    // The entries stay unconfirmed, which is why the fetch below delivers them.
    ChangeEach([](Entry& entry) { entry.isPaid = true; });
    TaskExtensions::WrapErrors(FetchPurchases());
}

void DesktopPurchaseService::RefuseDeferred() {
    DesktopStoreLedger ledger = DesktopStoreLedger::Read();
    // With the unpaid entry gone, CheckNotOwned lets the player order the product again.
    std::erase_if(ledger.entries, [](const Entry& entry) { return !entry.isPaid; });
    ledger.Write();
}

void DesktopPurchaseService::CancelSubscriptions() {
    // IsRunning looks only at expiresOn, so the paid period runs out as before, and then Renew
    // passes the entry by.
    ChangeEach([](Entry& entry) { entry.renewsForDays = 0; });
}

}
