using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleResults;

/// <summary>Says how a battle has ended before anything is counted: nothing lies over those who celebrate. A tap goes on at once.</summary>
public sealed class ResultMoment : Component
{
    private const string Template = "UI/Popups/PopupVictoryDefeatLoot Items/ResultMoment";
    private const float FirstStar = 0.45f, NextStar = 0.22f, Victory = 1.9f, Defeat = 1.3f, Fading = 0.2f;

    /// <summary>So long everybody's experience is counted before other news cover it.</summary>
    private const float Counting = 1.8f;

    [Part("Outcome")] private TextView outcome = null!;
    [Part("Glory")] private SceneObject glory = null!;
    [Part("Stars")] private SceneObject stars = null!;

    private readonly VisualFXManager fading = new();
    private double begun = World.Current.Clock.RealTime;
    private SceneObject body = null!;
    private bool isVictory, isOver, isHurried;
    private int shining;

    /// <summary>Whether other news follow. Nothing can be pressed before them; a tap or the back key brings them at once.</summary>
    public Func<bool> HasNews { get; set; } = static () => false;

    /// <param name="body">What the popup shows, and what waits meanwhile.</param>
    public static ResultMoment Begin(IPopup popup, SceneObject body, bool isVictory, string words)
    {
        var moment = popup.Node.Make<ResultMoment>(Template);
        (moment.body, moment.isVictory) = (body, isVictory);
        UIUtils.setText(moment.outcome, words);
        moment.glory.SetActive(isVictory);
        body.SetActive(false);
        // It falls from the first moment on, and over everything.
        if (isVictory) UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIConfetti", popup.Owner, "ui_confetti");
        return moment;
    }

    /// <summary>The back key first ends this, and only then does what the popup wants.</summary>
    public static Action? BackOf(IPopup popup, Action? next) => popup.Owner.GetBelow<ResultMoment>().Exists(out var moment) ? moment.End : next;

    [Tap("Skip")]
    private void End()
    {
        isHurried = isOver;
        if (isOver) return;
        (isOver, begun) = (true, World.Current.Clock.RealTime);
        PopupManager.Instance.veilVisible(true);
        body.SetActive(true);
        foreach (var fx in body.GetAll<IUIFXAppear>()) fx.execute();
        fading.addAlpha(Owner, Fading, 0, IEaseFunction.eType.E_LINEAL, false, false, 0);
    }

    protected override void OnFrame()
    {
        fading.update();
        var passed = World.Current.Clock.RealTime - begun;
        if (isOver)
        {
            if (!fading.Updating && (isHurried || passed > Counting || !HasNews())) Owner.Destroy();
            return;
        }
        PopupManager.Instance.veilVisible(false);
        if (passed > (isVictory ? Victory : Defeat)) End();
        else if (isVictory && shining < stars.Node.Children.Count && passed > FirstStar + shining * NextStar) Shine(stars.Node.Children[shining++].Owner);
    }

    private static void Shine(SceneObject star)
    {
        star.SetActive(true);
        UIUtils.uiTrigger("Pop", star);
        GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "star_pop");
    }
}
