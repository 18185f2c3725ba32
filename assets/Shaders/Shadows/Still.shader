vertex scene.vs
fragment depth.fs
