vertex flat.vs
fragment streak.fs
blend mixed
value _TintColor .80 .88 1 .5
