// Pages that are turned by a finger or by code, and the dots that tell which one is shown.
//
//     <PageViewScript name="pages" height="200"><Row gap="10">...pages...</Row><UIPageControl
//     bottom="8"/></PageViewScript>
#pragma once

#include "engine/ui/scrolling/pager.h"

namespace client {

class PageViewScript : public engine::Pager {
public:
    // Both tell an index from 0.
    engine::Event<int> onPageViewChangedDelegate;  // also during a drag
    engine::Event<int>& onPagePosStartChangeDelegate = settling;

    int ComputeCurrentPageIndex() const { return Page(); }
    int ComputeCurrentPageNumber() const { return Page() + 1; }
    void ScrollToPage(int pageNumber, bool animate);  // from 1

    void OnCreate() override;
};

// Inside a pager the dots follow it; elsewhere code sets them.
class UIPageControl : public engine::PageDots {
public:
    int NumberOfPages() const { return Count(); }
    void SetNumberOfPages(int count);
    int CurrentPage() const { return _currentPage; }
    void SetCurrentPage(int page);

    void Bind(engine::Binder& binder) override {
        binder.Bind("PageIndicatorTintColor, CurrentPageIndicatorTintColor", still_, present_);
    }

protected:
    int Count() const override { return _numberOfPages < 0 ? PageDots::Count() : _numberOfPages; }
    double Place() const override { return _numberOfPages < 0 ? PageDots::Place() : place_; }

private:
    int _currentPage = 0, _numberOfPages = -1;  // below 0: the pager's
    float place_ = 0;
    engine::TweenId moving_ = 0;
};

}  // namespace client
