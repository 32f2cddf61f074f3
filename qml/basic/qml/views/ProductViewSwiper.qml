import QtQuick 2.15

// Pages between categories. A category with children shows those as cards.
ProductSwiper {
    id: root

    component_1: SwiperProductView {
        swiper: root
    }
}
