extends UI/Menus/UI-ImageModifier
