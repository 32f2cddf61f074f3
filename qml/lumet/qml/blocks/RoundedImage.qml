import "qrc:/components/base" as Base

Base.RoundedImage {
    radius: 0
}
