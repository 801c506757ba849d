#include "engine/services/purchases.h"

namespace engine {

std::string Purchases::Price(const std::string& /*product*/) const { return "€0.00"; }

void Purchases::Buy(const std::string& product) {
    if (!isAvailable || isPending_ || product.empty()) {
        const Failure failure = !isAvailable ? Failure::PurchasingUnavailable
                                : isPending_ ? Failure::ExistingPurchasePending
                                             : Failure::ProductUnavailable;
        return queue_.Post([this, product, failure] { failed.Raise(product, failure); });
    }
    isPending_ = true;
    const auto answer = [this, product](bool bought) { queue_.Post([=, this] { Answer(product, bought); }); };
    confirm ? confirm(product, answer) : answer(true);
}

void Purchases::Answer(const std::string& product, bool bought) {
    if (!std::exchange(isPending_, false)) return;
    bought ? completed.Raise(product, R"({"store":"practice","product":")" + product + "\"}")
           : failed.Raise(product, Failure::UserCancelled);
}

}  // namespace engine
