extends FX/ReflectionRoughnessV
define ACROSS
