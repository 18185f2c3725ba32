extends FX/DepthOfFieldV
define DEPTH
