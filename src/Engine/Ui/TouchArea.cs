namespace Stonewake.Engine.Ui;

/// <summary>Catches touches and shows nothing.</summary>
public sealed class TouchArea : Graphic;
