namespace Stonewake.Game.Summoning;

/// <summary>The Waking Ring behind its screen.</summary>
public sealed class Canvas3DGatcha : Canvas3DPlace
{
    protected override string SceneName => ScreenGatcha.NAME;
    public override eToLoad Type => eToLoad.E_GATCHA;

    /// <summary>Who has come out of a stone is welcomed where he is.</summary>
    protected override bool IsSeen => base.IsSeen || ScreenManager.Instance.isOnTop("NewCreature");
}
