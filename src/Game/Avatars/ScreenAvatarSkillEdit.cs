using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Avatars;

/// <summary>The trees of the three houses. Only the player's own can be climbed.</summary>
public sealed class ScreenAvatarSkillEdit : IScreen
{
    /// <summary>A step of the tree, and which popup tells about it.</summary>
    private sealed record TAction(SpellStep Step, int Column, int Row);

    /// <summary>Seconds: whoever presses twice forgets one.</summary>
    private const double DoublePress = 0.4;

    private const string Art = "UI/Assets/Avatar and Magic Houses/Magic Houses Art/house-logo-";

    [Part("ButtonGroup")] private SceneObject tabs = null!;
    [Part("ButtonChangeHouse")] private SceneObject changeHouse = null!;
    [Part("ButtonUpgrade")] private SceneObject upgrade = null!;
    [Part("ButtonRemove")] private SceneObject remove = null!;
    [Part("AvailablePoints")] private TextView points = null!;
    [Part("InfoText")] private SceneObject info = null!;
    [Part("ActiveHouse")] private SceneObject active = null!;
    [Part("Inactive")] private SceneObject inactive = null!;
    [Part("TextDesc")] private TextView description = null!;
    [Part("HouseName")] private TextView houseName = null!;
    [Part("HouseIcon")] private ImageView houseIcon = null!;
    [Part("HouseArtChimera")] private ImageView houseArt = null!;
    [Part("SpellPicture")] private ImageView spellPicture = null!;
    [Part("SpellName")] private TextView spellName = null!;
    [Part("SpellText")] private TextView spellText = null!;
    [Part("SpellUpgrades")] private SceneObject steps = null!;
    [Part("Connections")] private SceneObject connections = null!;
    [Part("Texts")] private SceneObject names = null!;

    private readonly List<TAction> mActions = [];
    private ButtonGroup mButtonGroup = null!;
    private int mTab = -1;
    private double forgotAt = double.MinValue;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => () => ManagerGameFlow.getThis().changeState(E_AVATAR, close);

    /// <summary>The house that the player looks at.</summary>
    public string MagicHouse => Viewed?.Sku ?? "";

    /// <summary>The tab of the player's own house.</summary>
    public SceneObject? MagicHouseButton => IndexOfOwn() is >= 0 and var index ? mButtonGroup.Buttons.ElementAtOrDefault(index) : null;

    private static AvatarManager Avatar => AvatarManager.Instance;
    private static int Balance => (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_SPELL_POINTS);
    private MagicHouseManager.TMagicHouse? Viewed => MagicHouseManager.Instance.getMagicHouseAt(mTab);
    private bool IsOwn => Avatar.HouseSku != "" && MagicHouse == Avatar.HouseSku;

    public override void configure(string parameters)
    {
        for (var column = 1; column <= Avatar.MaxCol; column++)
            for (var row = 1; row <= Avatar.MaxRow; row++)
            {
                if (!steps.FindBelow($"Upgrade{Place(column, row)}").Exists(out var thing) || !thing.Get<SpellStep>().Exists(out var step)) continue;
                var action = new TAction(step, column, row);
                mActions.Add(action);
                thing.GetOrAdd<PushButton>().Clicked += () => __onClick(action);
            }
        upgrade.Add<GreyPress>().Heard += static () => UIUtils.showFeedbackText(Avatar.isTreeCompleted() ? "TID_AVATAR_ALL_LEARNED" : "TID_AVATAR_NO_KNACKS");
        mButtonGroup = new ButtonGroup((index, _) => __setHouse(index), tabs, "", autoClickFirst: false);
        mButtonGroup.forceClick(Math.Max(0, IndexOfOwn()));
    }

    public override void translate()
    {
        var texts = TranslationsManager.Instance;
        __setTitleTID("TID_AVATAR_SKILL_EDIT_TITLE");
        for (var i = 0; i < mButtonGroup.Buttons.Count; i++)
            if (mButtonGroup.Buttons[i].FindBelow("Text").Exists(out var tab))
                UIUtils.setText(tab, texts.get(MagicHouseManager.Instance.getMagicHouseAt(i)?.TID ?? ""));
        UIUtils.setText(points, $"{texts.get("TID_AVAILABLE_SPELL_POINTS")} {Number(Balance)}");
        UIUtils.setText(houseName, texts.get(Viewed?.TIDMayus ?? "TID_NO_HOUSE"));
        UIUtils.setText(description, Viewed is null ? "" : texts.get($"TID_{Viewed.Name.ToUpperInvariant()}_DESC"));
        if (Avatar.getSpell(MagicHouse) is { } spell)
        {
            UIUtils.setText(spellName, texts.get(spell.NameTID));
            UIUtils.setText(spellText, texts.SpellUpdatedTIDValue(spell));
        }
        if (changeHouse.FindBelow("Currency").Exists(out var gem)) gem.SetActive(Avatar.HouseSku != "");
        SetPrice(changeHouse, Avatar.HouseSku == "" ? texts.get("TID_FREE") : Number(Avatar.HCPerHouseChange));
        SetPrice(remove, Number(Avatar.SCPerNodeRemove * Avatar.countLastNode()));
    }

    /// <summary>Shows what the player has now.</summary>
    public void reload()
    {
        translate();
        houseIcon.Sprite = Viewed is null ? null : World.Current.Assets.Load<Sprite>(Viewed.Icon);
        houseArt.Sprite = Viewed is null ? null : World.Current.Assets.Load<Sprite>(Art + Viewed.Name);
        spellPicture.Sprite = World.Current.Assets.Load<Sprite>(Avatar.getIconPath(MagicHouse));
        foreach (var (step, column, row) in mActions)
            step.setupSpell(Avatar.getSku(column, row, MagicHouse), showsCharges: true, pulses: true, canPay: Balance > 0);
        ShowConnections();
        for (var column = 1; column <= Avatar.MaxCol; column++)
        {
            if (!names.FindBelow("Node" + column).Exists(out var label)) continue;
            var taken = Avatar.getMainNodeAtPosition(column, MagicHouse);
            UIUtils.setAlpha(label, taken is null ? 0 : 1);
            if (taken is not null) UIUtils.setText(label, TranslationsManager.Instance.get(taken.TID));
        }
        Allow(remove, IsOwn && Avatar.countObtained(1) > 0);
        Allow(upgrade, IsOwn && !Avatar.isTreeCompleted() && Balance >= Avatar.SpellPointPerNode);
    }

    private static string Place(int column, int row) => $"0{column}{(char)('A' + row - 1)}";
    private static string Number(int amount) => UIUtils.formatWhole(amount);

    private static int IndexOfOwn() =>
        Enumerable.Range(0, MagicHouseManager.Instance.CountMagicHouses)
            .Where(static index => MagicHouseManager.Instance.getMagicHouseAt(index)!.Sku == Avatar.HouseSku).DefaultIfEmpty(-1).First();

    private static void SetPrice(SceneObject button, string price)
    {
        if (button.FindBelow("Text").Exists(out var text)) UIUtils.setText(text, price);
    }

    private static void Allow(SceneObject thing, bool allowed)
    {
        if (thing.Get<PushButton>().Exists(out var button)) button.Interactable = allowed;
    }

    private void __setHouse(int tab)
    {
        if ((uint)tab >= (uint)MagicHouseManager.Instance.CountMagicHouses) return;
        mTab = tab;
        info.SetActive(!IsOwn);
        info.GetOrAdd<Translator>().SetTID(Avatar.HouseSku == "" ? "TID_AVATAR_FIRST_HOUSE" : "TID_AVATAR_OTHER_HOUSE");
        changeHouse.SetActive(!IsOwn);
        upgrade.SetActive(IsOwn);
        remove.SetActive(IsOwn);
        UIUtils.setAlpha(active, IsOwn ? 1 : 0);
        UIUtils.setAlpha(inactive, IsOwn ? 0 : 1);
        reload();
    }

    /// <summary>The way that the player has gone glows in the colour of the house.</summary>
    private void ShowConnections()
    {
        foreach (var (_, column, from) in mActions)
            for (var to = 1; to <= Avatar.MaxRow; to++)
            {
                if (!connections.FindBelow($"{Place(column, from)}-{Place(column + 1, to)}").Exists(out var line)) continue;
                if (Viewed is not null && line.Get<ImageView>().Exists(out var picture)) picture.Colour = Viewed.RaysColor;
                UIUtils.setAlpha(line, IsOwn && Avatar.obtainedAll(column, from) && Avatar.countObtained(column + 1, to) > 0 ? 1 : 0);
            }
    }

    private void __onClick(TAction action)
    {
        var sku = Avatar.getSku(action.Column, action.Row, MagicHouse);
        if (IsOwn && Balance > 0 && Avatar.countObtained(action.Column) == 0 && (action.Column == 1 || Avatar.obtainedAll(action.Column - 1)))
            Choose(action.Column, sku);
        else ManagerGameFlow.getThis().changeState(E_AVATAR_PROGRESSION_PREVIEW, null, sku);
    }

    private void Choose(int column, string sku) =>
        ManagerGameFlow.getThis().changeState(E_AVATAR_PROGRESSION_CHOOSE, null, Avatar.getSkusForColumn(column, MagicHouse) + "," + sku);

    /// <summary>The next purchase of the step that is begun, or the choice of the next one.</summary>
    [Tap("ButtonUpgrade")]
    private void __buySpell()
    {
        var highest = Avatar.getHighestPosition().Split(',');
        if (highest is not [var column, var row]) Choose(1, Avatar.getSku(1, 1));
        else if (int.Parse(column, CultureInfo.InvariantCulture) is var at && at < Avatar.MaxCol && Avatar.obtainedAll(at))
            Choose(at + 1, Avatar.getSku(at + 1, int.Parse(row, CultureInfo.InvariantCulture)));
        else if (Avatar.getFirstNotApplied(Avatar.getHighestPosition()) is { } next)
            ManagerGameFlow.getThis().spend(next.Sku, () => ManagerGameFlow.getThis().addActionAvatarBuySpell(next.Sku, reload),
                null, [new(Currency.eType.E_SPELL_POINTS, Avatar.SpellPointPerNode)]);
    }

    [Tap("ButtonRemove")]
    private void __removeSpell()
    {
        if (Avatar.countObtained(1) < 1 || World.Current.Clock.RealTime - forgotAt < DoublePress) return;
        var price = Avatar.SCPerNodeRemove * Avatar.countLastNode();
        Pay("Remove_Last_Spell", Currency.eType.E_SOFT, price, eWhere.House_nodes, "", () =>
        {
            forgotAt = World.Current.Clock.RealTime;
            ManagerGameFlow.getThis().addActionAvatarRemoveLastSpell(reload);
        });
    }

    /// <summary>The first house is free.</summary>
    [Tap("ButtonChangeHouse")]
    private void __changeHouse()
    {
        // Until the server has answered, the button of the new house is still there.
        if (Viewed is not { } house || IsOwn) return;
        if (Avatar.HouseSku == "") Join();
        else Pay("Avatar_Change", Currency.eType.E_HARD, Avatar.HCPerHouseChange, eWhere.Avatar_Change_House, "Avatar_Change", Join);

        void Join() => ManagerGameFlow.getThis().addActionAvatarSetHouse(house.Sku, () =>
        {
            GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "unlock");
            mButtonGroup.forceClick(Math.Max(0, IndexOfOwn()));
        });
    }

    private static void Pay(string item, Currency.eType currency, int price, eWhere where, string tracked, Action then) =>
        ManagerGameFlow.getThis().spend(item, () =>
        {
            var rest = (int)PlayerProfile.Instance.getCurrency(currency);
            TrackingStatesManager.Instance.TrackStwkEcoSpent(currency, where, tracked, rest + price, rest);
            then();
        }, null, [new(currency, price)]);
}
