namespace Stonewake.Game.Ui.Widgets;

/// <summary>Marks what is no button and yet answers to the player, such as a list. The tutorial can lock it like one.</summary>
public sealed class UIInteractableElement : Component;
