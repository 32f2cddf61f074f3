import QtQuick 2.15

ClosedProductCard_openedProduct {
    closedShape: "cartLine"
    cartNameFrame: 85
}
