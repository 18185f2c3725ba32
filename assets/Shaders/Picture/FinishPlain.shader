extends Picture/Finish
define PLAIN
