import QtQuick 2.15

// A grid that takes its measures from a `ProductSwiper` and reports to it.
ProductView {
    id: root

    property Item swiper

    function report(signalOfSwiper, product, sourceRect, destRect, item) {
        signalOfSwiper(product, mapToItem(swiper, sourceRect), mapToItem(swiper, destRect), item)
    }

    columns: swiper.columns
    horizontalSpacing: swiper.horizontalSpacing
    verticalSpacing: swiper.verticalSpacing
    displayMarginBeginning: swiper.displayMarginBeginning
    bottomMargin: swiper.bottomViewMargin
    onDishClicked: report(swiper.dishClicked, product, sourceRect, destRect, item)
    onDishQuickAddClicked: report(swiper.dishQuickAddClicked, product, sourceRect, destRect, item)
    onPackageClicked: report(swiper.packageClicked, product, sourceRect, destRect, item)
    onGroupClicked: swiper.groupClicked(group, index)
}
