import "../base" as Base

Base.Drawer {}
