using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>The trunk that raids fill with keys. It stands in the hall and opens there.</summary>
public sealed class ScreenGuildsChestContainer : Component
{
    [Part("Trunk")] private RectNode place = null!;
    [Part("Picture")] private ImageView picture = null!;
    [Part("ChestHolder")] private SceneObject light = null!;
    [Part("ChestAside")] private ScreenGuildsRaidsChestAside aside = null!;
    [Part("ButtonSkipAnimation")] private SceneObject skip = null!;

    private Canvas3DTrunk canvas = null!;
    private ScreenGatchaCreatureHolder holder = null!;
    private Action<bool>? showHall;
    private (Vector2 Least, Vector2 Most, Vector2 Size, Vector2 Place) corner;
    private Vector3 close;

    /// <summary>Nothing leads away from a trunk that is being opened, unless the server is gone.</summary>
    public bool IsFullyLoaded => canvas.Loaded && (!IsOpening || holder.IsLost);

    public bool IsOpening => !holder.IsIdle;

    /// <summary>One is held, or there are keys for one.</summary>
    public static bool CanOpen => Trunk is { Held: > 0 } or { HasKeys: true };

    internal static ChestGood Trunk => new(GatchaManager.eRewardSize.E_DARK);

    /// <param name="show">Clears the hall while the trunk opens, and shows it again.</param>
    public void configure(Action<bool> show)
    {
        showHall = show;
        corner = (place.AnchorMin, place.AnchorMax, place.SizeDelta, place.AnchoredPosition);
        canvas = place.Owner.Add<Canvas3DTrunk>();
        canvas.configureScene(0);
        close = canvas.Camera!.Node.LocalPosition;
        holder = light.Node.Make<ScreenGatchaCreatureHolder>("UI/Screens/ScreenGatcha Items/ScreenGatchaItemHolder");
        holder.configure(canvas);
        skip.SetActive(false);
        UIUtils.setAlpha(place.Owner, 0);
        picture.Sprite = World.Current.Assets.Load<Sprite>(Trunk.Picture);
        aside.configure();
    }

    public void refreshKeys() => aside.setData();

    /// <summary>After its prizes were taken.</summary>
    public void initialState()
    {
        if (holder.IsIdle) return;
        holder.firstState();
        ShowHall(true);
        refreshKeys();
    }

    /// <summary>True if the player has waited in vain, and sees the hall again.</summary>
    public bool giveUp()
    {
        if (!holder.giveUp()) return false;
        ShowHall(true);
        return true;
    }

    protected override void OnFrame()
    {
        if (canvas.Initialized)
        {
            canvas.configure();
            holder.setUp(Trunk);
        }
        // It isn't drawn where it can't be seen.
        if (canvas.Camera.Exists(out var camera)) camera.ComponentEnabled = IsOpening && UIUtils.getAlpha(Owner) > 0;
    }

    [Tap("ButtonUseKeys")]
    private void __open()
    {
        var flow = ManagerGameFlow.getThis();
        if (!flow.CanChangeState || !IsFullyLoaded || IsOpening || !CanOpen) return;
        if (!ScreenGatcha.HasRoomForRunes())
        {
            flow.changeState(E_DARK_CHEST_NO_SIM_ALLOWED);
            return;
        }
        ShowHall(false);
        holder.nextState(Trunk.NextOpening);
    }

    [Tap("ButtonSkipAnimation")] private void __nextStepPressed() => holder.nextStepPressed();

    private void ShowHall(bool shown)
    {
        aside.Owner.SetActive(shown);
        skip.SetActive(!shown);
        // The model is for the opening: so small it would be a crude box.
        picture.Owner.SetActive(shown);
        UIUtils.setAlpha(place.Owner, shown ? 0 : 1);
        (place.AnchorMin, place.AnchorMax, place.SizeDelta, place.AnchoredPosition) = shown ? corner : (Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
        canvas.fit();
        canvas.Camera!.Node.LocalPosition = shown ? close : canvas.Base!.FindBelow("Far")!.Node.LocalPosition;
        showHall?.Invoke(shown);
    }
}

/// <summary>Which keys the trunk wants, and how many there are.</summary>
public sealed class ScreenGuildsRaidsChestAside : Component
{
    [Part("AmountKeysNeeded")] private TextView keys = null!;
    [Part("InfoTextKeys")] private SceneObject more = null!;
    [Part("ButtonInfoLootBox")] private SceneObject inside = null!;
    [Part("ButtonUseKeys")] private SceneObject open = null!;

    public void configure()
    {
        TooltipManager.Instance.add(inside, null, TooltipManager.eAnchorType.E_CENTER, TooltipManager.eTooltipType.E_SHORT_DESC,
            TooltipManager.eOffsetType.E_NONE, null, TranslationsManager.Instance.get(ScreenGuildsChestContainer.Trunk.ContentTID));
        setData();
    }

    public void setData()
    {
        var trunk = ScreenGuildsChestContainer.Trunk;
        var (held, price) = trunk.Keys.Select(static key => (GatchaManager.Instance.obtainedKeys(key.Key), key.Value)).FirstOrDefault();
        UIUtils.setText(keys, RaidTexts.Number(held) + "/" + RaidTexts.Number(price));
        keys.Colour = held == 0 ? Theme.Current.ColourOf("steel.light") : held < price ? Colour.White : Theme.Current.ColourOf("leaf.light");
        open.SetActive(ScreenGuildsChestContainer.CanOpen);
        more.SetActive(!open.ActiveSelf);
        UIUtils.setText(open.FindBelow("Text"), TranslationsManager.Instance.get(trunk.Held > 0 ? "TID_OPEN" : "TID_OPEN_KEYS"));
    }
}
