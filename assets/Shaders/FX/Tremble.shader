vertex picture.vs
fragment tremble.fs
value _TimeX 1
value _Value 30
value _Value2 0
value _Value3 0
