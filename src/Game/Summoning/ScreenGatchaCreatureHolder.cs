using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Summoning;

/// <summary>The good that stands in the Waking Ring, and how it opens.</summary>
public sealed class ScreenGatchaCreatureHolder : Component
{
    public enum eState { E_IDLE, E_APPROACH, E_WAITING_SERVER, E_WAITING_TOUCH, E_OPEN, E_CHANGE_STONE, E_OPENED }

    private const float TIMER_TO_TAP = 3, ApproachTime = 0.5f, Near = 1.6f, DuskAlpha = 0.55f,
        Silence = 0.3f, Enlarged = 1.55f, FlashTime = 0.45f, PatienceForServer = 10;
    private const float FadeTime = 0.25f, GuessTime = 0.7f, LongerGuess = 0.5f, GreetTime = 0.5f, Painted = 0.6f, Brightest = 0.85f;
    private const string Objects = "Scene/Objects/", Frames = "UI/Art/Frames/";
    private static readonly string[] RankLights = ["common", "common", "rare", "epic", "legend", "legend"];

    [Part("Dusk")] private SceneObject dusk = null!;
    [Part("Glow")] private ImageView glow = null!;
    [Part("Rays")] private ImageView rays = null!;
    [Part("RaysBright")] private SceneObject bright = null!;
    [Part("OutlineAnchor")] private SceneObject outline = null!;
    [Part("Flash")] private SceneObject flash = null!;

    private ICanvas3D canvas = null!;
    private SceneObject? model;
    private Canvas3DCreature? newcomer;
    private SummonGood? good;
    private Routine? opening;
    private Vector3 cameraRest;
    private string result = "";
    private bool isPressed, isResultSeen;

    public eState State { get; private set; }
    public bool IsIdle => State == eState.E_IDLE;

    /// <summary>The result is known, so the rest may be skipped.</summary>
    public bool CanSkip => State is eState.E_WAITING_TOUCH or eState.E_OPEN;

    /// <param name="stage">It has a "Stand". Who opens something steps to "Near", or a little closer if there is none.</param>
    public void configure(ICanvas3D stage) => canvas = stage;

    /// <summary>Puts a good into the ring.</summary>
    public void setUp(SummonGood shown)
    {
        good = shown;
        Put(shown, shown.Pieces ?? shown.Model.Path);
        Play("ACTION_OPEN_CHEST_1");
    }

    private void Put(SummonGood shown, string path)
    {
        if (model.Exists()) model.DestroyNow();
        model = null;
        if (!canvas.Loaded || !canvas.Base!.FindBelow("Stand").Exists(out var stand)) return;
        if (!World.Current.Assets.Load<ObjectTemplate>(Objects + path).Exists(out var template)) return;
        var isTrunk = shown.Type == ScreenGatchaListItem.eType.E_CHEST;
        model = AnimatedObject.CreateAnimatedObject(template.Create(stand.Node),
            ActionsDataLoader.Find($"{Objects}{(isTrunk ? path.Split('/')[1] : "Napstone")}/ActionsData/CharacterActionsData"),
            canvas.Layer, createShadow: false, addHeightModifier: false);
        if (!model.Exists()) return;
        model.Node.LocalScale = new Vector3(shown.Model.Size * Enlarged);
        // Its lock is in front, and the lid hides nothing that lies inside.
        model.Node.LocalAngles = isTrunk ? new Vector3(0, 180, 0) : Vector3.Zero;
        UIUtils.setLayer(model, canvas.Layer);
        if (path != shown.Pieces) return;
        foreach (var view in model.GetAllBelow<MeshView>())
            if (view.Material.Exists(out var material)) material.Set("_Color", Colour.Mix(Colour.White, Theme.Current.ColourOf(shown.Paint), Painted));
    }

    /// <summary>Opens what was paid for. The creature of a bought one is known already.</summary>
    public void nextState(eOpenType type)
    {
        if (!IsIdle || good is null) return;
        cameraRest = canvas.Camera!.Node.LocalPosition;
        opening = Run(Opening(good, type));
        UIUtils.uiTrigger("OnTapToOpenChest");
    }

    /// <summary>Shows at once what was in it.</summary>
    public void skip()
    {
        if (!CanSkip) return;
        opening?.Stop();
        // The creature that came out is shown next, so the stone goes.
        if (newcomer.Exists() && model.Exists()) model.SetActive(false);
        Finish();
    }

    /// <summary>The server has not answered for long.</summary>
    public bool IsLost => State == eState.E_WAITING_SERVER && waitingSince + PatienceForServer <= World.Current.Clock.RealTime;

    /// <summary>Leaves a server that does not answer. What was paid comes with the next login.</summary>
    public bool giveUp()
    {
        if (!IsLost) return false;
        opening?.Stop();
        LowerMusic("1.0");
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
        if (newcomer.Exists()) newcomer.Owner.DestroyNow();
        if (good is { Pieces: { } pieces }) Put(good, pieces);
        if (model.Exists()) model.SetActive(true);
        Play("ACTION_IDLE");
    }

    public void nextStepPressed() => isPressed = true;

    private IEnumerator<Wait?> Opening(SummonGood wanted, eOpenType type)
    {
        State = eState.E_APPROACH;
        LowerMusic("0.1");
        (result, isPressed) = ("", false);
        Sound(SummonSounds.Of(wanted.Type, wanted.GoodSize, false).In);
        var camera = canvas.Camera!.Node;
        var close = canvas.Base!.FindBelow("Near").Exists(out var near) ? near.Node.LocalPosition : cameraRest + Vector3.UnitZ * Near / wanted.Model.Size;
        foreach (var share in Shares(ApproachTime))
        {
            UIUtils.setAlpha(dusk, DuskAlpha * share);
            camera.LocalPosition = Vector3.Lerp(cameraRest, close, share * share * (3 - 2 * share));
            yield return null;
        }
        if (wanted.Pieces is not null)
        {
            State = eState.E_CHANGE_STONE;
            Play("ACTION_OPEN_CHEST_2");
            foreach (var share in Shares(FlashTime))
            {
                UIUtils.setAlpha(flash, MathF.Pow(share, 3));
                yield return null;
            }
            Put(wanted, wanted.Model.Path);
            foreach (var share in Shares(FadeTime))
            {
                UIUtils.setAlpha(flash, 1 - share);
                yield return null;
            }
            UIUtils.setAlpha(flash, 0);
        }
        State = eState.E_WAITING_SERVER;
        waitingSince = World.Current.Clock.RealTime;
        while (!wanted.HasNextReward) yield return Rattle();
        wanted.Open(type, found => result = found);
        UIUtils.uiTrigger("OnTapToOpenChest2");

        // The light begins one rank lower, and jumps with the last knock.
        State = eState.E_WAITING_TOUCH;
        isPressed = false;
        var creature = CreatureManager.Instance.existsInBase(result) ? CreatureManager.Instance.get(result) : null;
        var rank = creature?.Rank ?? 2;
        if (creature is not null) Prepare(creature);
        Light(Math.Max(1, rank - 1));
        foreach (var share in Shares(TIMER_TO_TAP))
        {
            UIUtils.setAlpha(glow.Owner, Brightest * share);
            yield return Rattle();
        }

        UIUtils.uiTrigger("OnTapToOpenedChest");
        State = eState.E_OPEN;
        Light(rank);
        var isPowered = rank > wanted.UsualRank;
        Play(isPowered ? "ACTION_OPEN_CHEST_4" : "ACTION_OPEN_CHEST_3");
        yield return Wait.Seconds(Silence);
        Sound(SummonSounds.Of(wanted.Type, wanted.GoodSize, isPowered).Out);
        foreach (var share in Shares(FlashTime))
        {
            UIUtils.setAlpha(rays.Owner, share);
            UIUtils.setAlpha(bright, 0.7f * share);
            UIUtils.setAlpha(flash, MathF.Pow(share, 3));
            yield return null;
        }
        var hasNewcomer = newcomer.Exists(out var coming);
        if (hasNewcomer)
        {
            if (model.Exists()) model.SetActive(false);
            while (!coming!.Loaded) yield return null;
            UIUtils.setAlpha(coming.Owner, 1);
        }
        foreach (var share in Shares(FadeTime))
        {
            UIUtils.setAlpha(flash, 1 - share);
            yield return null;
        }
        UIUtils.setAlpha(flash, 0);
        if (hasNewcomer)
        {
            foreach (var _ in Shares(isPowered ? GuessTime + LongerGuess : GuessTime)) yield return null;
            coming!.playAnimationWhenLoaded(LivelyModel.Victory);
            foreach (var share in Shares(FadeTime))
            {
                Tint(coming, Colour.Mix(Unknown, Colour.White, share));
                yield return null;
            }
            Tint(coming, Colour.White);
            foreach (var _ in Shares(GreetTime)) yield return null;
        }
        Finish();
    }

    /// <summary>All listen to the stone.</summary>
    private static void LowerMusic(string volume)
    {
        if (ScreenManager.Instance.ask(static (ScreenGatcha ring) => ring.GetAudioObject).Exists(out var music))
            music.onEvent(GameAudioComposer.EVENT_CHANGE_MUSIC_VOLUME, volume, "1.0");
    }

    /// <summary>Goes from 0 to 1 in that time; a tap ends the step.</summary>
    private IEnumerable<float> Shares(float seconds)
    {
        isPressed = false;
        for (var time = 0f; time < seconds && !isPressed; time += Delta) yield return time / seconds;
    }

    /// <summary>Loads whoever sleeps in it, while the stone still rocks.</summary>
    private void Prepare(CreatureData creature)
    {
        var place = new SceneObject("Newcomer", outline.Node, rect: true) { Layer = Owner.Layer };
        ((RectNode)place.Node).SetSize(((RectNode)outline.Node).Rect.Size);
        newcomer = place.Add<Canvas3DCreature>();
        newcomer.configureScene(creature, "NewCreature", 0, CreatureHolder.eMode.E_CHARACTER_VIEWER_SCREEN, withPlatform: false);
        UIUtils.setAlpha(place, 0);
    }

    /// <summary>Hands over who has come out, to whoever shows him next.</summary>
    public Canvas3DCreature? TakeNewcomer()
    {
        if (!newcomer.Exists(out var taken)) return null;
        newcomer = null;
        Tint(taken, Colour.White);
        UIUtils.setAlpha(taken.Owner, 1);
        return taken;
    }

    protected override void OnFrame()
    {
        if (State == eState.E_OPENED && !isResultSeen) ShowResult();
        if (!newcomer.Exists(out var coming) || !coming.Initialized) return;
        coming.configure();
        Tint(coming, Unknown);
    }

    private static Colour Unknown => Theme.Current.ColourOf("night.deep");

    private static void Tint(Canvas3DCreature creature, Colour colour)
    {
        if (creature.RectTransformArea.Exists(out var picture)) picture.Owner.Get<TextureView>()!.Colour = colour;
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
        LowerMusic("1.0");
        UIUtils.setAlpha(flash, 0);
        isResultSeen = false;
        ShowResult();
    }

    /// <summary>Whatever the player has opened over it meanwhile is closed first.</summary>
    private void ShowResult()
    {
        var flow = ManagerGameFlow.getThis();
        if (flow.CurrentState is E_GATCHA or E_GUILDS_MAIN)
            isResultSeen = flow.surprise(good!.Type == ScreenGatchaListItem.eType.E_CHEST ? E_GATCHA_ITEM_REWARD : E_GATCHA_CREATURE_REWARD, result);
    }
}
