vertex sprite.vs
fragment sprite.fs
blend added
