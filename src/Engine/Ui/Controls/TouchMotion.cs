namespace Stonewake.Engine.Ui;

/// <summary>Lets something that is no control, such as a card, give way under the finger like one.</summary>
public sealed class TouchMotion : Selectable;
