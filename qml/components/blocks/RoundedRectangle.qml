import "../base" as Base

Base.RoundedRectangle {}
