#include "engine/services/purchases.h"

#include <random>

namespace engine {

namespace {

// Each receipt is one of its kind, whatever repeats.
std::string NewReceipt(const std::string& product) {
    std::random_device chance;
    std::string id;
    for (int i = 0; i < 4; ++i) id += std::to_string(chance()) + '-';
    return R"({"store":"practice","product":")" + product + R"(","id":")" + id + "\"}";
}

}  // namespace

std::string Purchases::Price(const std::string& /*product*/) const { return "€0.00"; }

void Purchases::Buy(const std::string& product) {
    if (!isAvailable || isPending_ || product.empty()) {
        const Failure failure = !isAvailable ? Failure::PurchasingUnavailable
                                : isPending_ ? Failure::ExistingPurchasePending
                                             : Failure::ProductUnavailable;
        return queue_.Post([this, product, failure] { failed.Raise(product, failure); });
    }
    isPending_ = true;
    // Only the first answer counts: a later one would be taken for that of the next purchase.
    const auto answer = [this, product, isOpen = std::make_shared<bool>(true)](bool bought) {
        if (std::exchange(*isOpen, false)) queue_.Post([=, this] { Answer(product, bought); });
    };
    confirm ? confirm(product, answer) : answer(true);
}

void Purchases::Answer(const std::string& product, bool bought) {
    if (!std::exchange(isPending_, false)) return;
    bought ? completed.Raise(product, NewReceipt(product)) : failed.Raise(product, Failure::UserCancelled);
}

}  // namespace engine
