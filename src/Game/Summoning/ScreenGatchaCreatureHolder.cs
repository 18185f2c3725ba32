using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Summoning;

/// <summary>The good that stands in the Waking Ring, and how it opens.</summary>
public sealed class ScreenGatchaCreatureHolder : Component
{
    public enum eState { E_IDLE, E_APPROACH, E_WAITING_SERVER, E_WAITING_TOUCH, E_OPEN, E_OPENED }

    private const float TIMER_TO_TAP = 3, ApproachTime = 0.5f, Near = 2.6f, DuskAlpha = 0.55f, Silence = 0.3f, Enlarged = 1.7f, FlashTime = 0.45f, PatienceForServer = 10;
    private const string Objects = "Scene/Objects/", Frames = "UI/Art/Frames/";
    private static readonly string[] RankLights = ["common", "common", "rare", "epic", "legend", "legend"];

    [Part("Dusk")] private SceneObject dusk = null!;
    [Part("Glow")] private ImageView glow = null!;
    [Part("Rays")] private ImageView rays = null!;
    [Part("RaysBright")] private SceneObject bright = null!;
    [Part("Flash")] private SceneObject flash = null!;

    private Canvas3DGatcha canvas = null!;
    private SceneObject? model;
    private SummonGood? good;
    private Routine? opening;
    private Vector3 cameraRest;
    private string result = "";
    private bool isPressed;

    public eState State { get; private set; }
    public bool IsIdle => State == eState.E_IDLE;

    /// <summary>The result is known, so the rest may be skipped.</summary>
    public bool CanSkip => State is eState.E_WAITING_TOUCH or eState.E_OPEN;

    public void configure(Canvas3DGatcha ring) => canvas = ring;

    /// <summary>Puts a good into the ring.</summary>
    public void setUp(SummonGood shown)
    {
        good = shown;
        if (model.Exists()) model.DestroyNow();
        model = null;
        if (!canvas.Loaded || !canvas.Base!.FindBelow("Stand").Exists(out var stand)) return;
        var (path, size) = shown.Model;
        if (!World.Current.Assets.Load<ObjectTemplate>(Objects + path).Exists(out var template)) return;
        var isTrunk = shown.Type == ScreenGatchaListItem.eType.E_CHEST;
        model = AnimatedObject.CreateAnimatedObject(template.Create(stand.Node), ActionsDataLoader.Find($"{Objects}{(isTrunk ? path.Split('/')[1] : "Napstone")}/ActionsData/CharacterActionsData"), canvas.Layer, createShadow: false, addHeightModifier: false);
        if (!model.Exists()) return;
        model.Node.LocalScale = new Vector3(size * Enlarged);
        model.Node.LocalAngles = Vector3.Zero;
        UIUtils.setLayer(model, canvas.Layer);
        Play("ACTION_IDLE");
    }

    /// <summary>Opens what was paid for. The creature of a bought one is known already.</summary>
    public void open(eOpenType type)
    {
        if (!IsIdle || good is null) return;
        cameraRest = canvas.Camera!.Node.LocalPosition;
        opening = Run(Opening(good, type));
    }

    /// <summary>Shows at once what was in it.</summary>
    public void skip()
    {
        if (!CanSkip) return;
        opening?.Stop();
        Finish();
    }

    /// <summary>Leaves a server that does not answer. What was paid comes with the next login.</summary>
    public bool giveUp()
    {
        if (State != eState.E_WAITING_SERVER || waitingSince + PatienceForServer > World.Current.Clock.RealTime) return false;
        opening?.Stop();
        firstState();
        return true;
    }

    private double waitingSince;

    /// <summary>Back to rest, for the next one.</summary>
    public void firstState()
    {
        State = eState.E_IDLE;
        canvas.Camera!.Node.LocalPosition = cameraRest;
        foreach (var light in new[] { dusk, glow.Owner, rays.Owner, bright, flash }) UIUtils.setAlpha(light, 0);
        Play("ACTION_IDLE");
    }

    public void press() => isPressed = true;

    private IEnumerator<Wait?> Opening(SummonGood wanted, eOpenType type)
    {
        State = eState.E_APPROACH;
        (result, isPressed) = ("", false);
        Sound(SummonSounds.Of(wanted.Type, wanted.GoodSize, false).In);
        Play("ACTION_OPEN_CHEST_1");
        var camera = canvas.Camera!.Node;
        var close = cameraRest + Vector3.UnitZ * Near - Vector3.UnitY * 0.5f;
        for (var time = 0f; time < ApproachTime; time += Delta)
        {
            var share = time / ApproachTime;
            UIUtils.setAlpha(dusk, DuskAlpha * share);
            camera.LocalPosition = Vector3.Lerp(cameraRest, close, share * share * (3 - 2 * share));
            yield return null;
        }
        State = eState.E_WAITING_SERVER;
        waitingSince = World.Current.Clock.RealTime;
        while (!wanted.HasNextReward) yield return Rattle();
        wanted.Open(type, found => result = found);

        // The light begins one rank lower, and jumps with the last knock.
        State = eState.E_WAITING_TOUCH;
        isPressed = false;
        var rank = CreatureManager.Instance.existsInBase(result) ? CreatureManager.Instance.get(result)?.Rank ?? 1 : 2;
        Light(Math.Max(1, rank - 1));
        for (var time = 0f; time < TIMER_TO_TAP && !isPressed; time += Delta)
        {
            UIUtils.setAlpha(glow.Owner, Math.Min(0.8f, time));
            yield return Rattle();
        }

        State = eState.E_OPEN;
        Light(rank);
        Play(rank >= 3 ? "ACTION_OPEN_CHEST_4" : "ACTION_OPEN_CHEST_3");
        yield return Wait.Seconds(Silence);
        Sound(SummonSounds.Of(wanted.Type, wanted.GoodSize, rank >= 3).Out);
        for (var time = 0f; time < FlashTime; time += Delta)
        {
            UIUtils.setAlpha(rays.Owner, time / FlashTime);
            UIUtils.setAlpha(bright, 0.7f * time / FlashTime);
            UIUtils.setAlpha(flash, MathF.Pow(time / FlashTime, 3));
            yield return null;
        }
        Finish();
    }

    private static float Delta => World.Current.Clock.GameDelta;

    private Wait? Rattle()
    {
        if (ActionsManager.SharedInstance.GetCurrentPlayingAction(model) is null) Play("ACTION_OPEN_CHEST_2");
        return null;
    }

    private void Light(int rank)
    {
        var colour = RankLights[Math.Clamp(rank, 0, RankLights.Length - 1)];
        glow.Sprite = World.Current.Assets.Load<Sprite>(Frames + "Glow@" + colour);
        rays.Sprite = World.Current.Assets.Load<Sprite>(Frames + "Rays@" + colour);
    }

    private void Play(string action)
    {
        if (!model.Exists()) return;
        if (model.Get<AEEventsController>().Exists(out var controller)) controller.ClearActions();
        ActionsManager.SharedInstance.PlayAction(model, null, action, false, 1, 0);
    }

    private static void Sound(string path) => GameAudioManager.SharedInstance.PlayGameSound(path, false, 0, 0, true);

    private void Finish()
    {
        State = eState.E_OPENED;
        if (good!.Type == ScreenGatchaListItem.eType.E_CHEST) ManagerGameFlow.getThis().changeState(E_GATCHA_ITEM_REWARD, null, result);
        else ManagerGameFlow.getThis().changeState(E_GATCHA_CREATURE_REWARD, null, result);
    }
}
