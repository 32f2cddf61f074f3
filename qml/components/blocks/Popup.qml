import "../base" as Base

Base.Popup {}
