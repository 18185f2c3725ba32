extends Lights/GIColor
define POSITION
