extends Picture/Finish
define SMALL
