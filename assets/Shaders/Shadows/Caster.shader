vertex model.vs
fragment depth.fs
