using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Avatars;

/// <summary>The player's own page: the avatar, how far it is to the next level, and its house.</summary>
public sealed class ScreenAvatarMain : IScreen
{
    [Part("AvatarCenter")] private SceneObject stage = null!;
    [Part("Foreground")] private ImageView experience = null!;
    [Part("Level")] private TextView level = null!;
    [Part("UserName")] private TextView rank = null!;
    [Part("Practice")] private TextView practice = null!;
    [Part("HouseInfo")] private SceneObject houseInfo = null!;
    [Part("NoHouse")] private SceneObject noHouse = null!;
    [Part("HouseArt")] private ImageView houseArt = null!;
    [Part("HouseIcon")] private ImageView houseIcon = null!;
    [Part("HouseName")] private TextView houseName = null!;
    [Part("NoHouseText")] private TextView noHouseText = null!;
    [Part("SkillIcon")] private SceneObject spellButton = null!;
    [Part("SpellPicture")] private ImageView spellPicture = null!;
    [Part("SpellName")] private TextView spellName = null!;
    [Part("TooltipSpellAnchor")] private SceneObject tooltipAnchor = null!;
    [Part("ButtonEditSkill")] private SceneObject editSkill = null!;

    private Canvas3DAvatar mCanvas3D = null!;

    public override string NavBar => "ScreenNavigationBarAvatarCustomizer";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => () => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, close);
    public override bool IsFullyLoaded => mCanvas3D.Loaded && GONavBar.Exists() && !GONavBar.Get<INavBar>()!.ChangingName;

    public override void configure(string parameters)
    {
        var avatar = AvatarManager.Instance;
        mCanvas3D = stage.Add<Canvas3DAvatar>();
        mCanvas3D.configureScene(avatar.AvatarData!, 0);
        experience.FillAmount = avatar.MaxXPRelative == 0 ? 1 : avatar.XPRelative / avatar.MaxXPRelative;
        var house = MagicHouseManager.Instance.getMagicHouse(avatar.HouseSku);
        UIUtils.setAlpha(houseInfo, avatar.HouseSku == "" ? 0 : 1);
        UIUtils.setAlpha(noHouse, avatar.HouseSku == "" ? 1 : 0);
        UIUtils.setAlpha(houseIcon.Owner, house is null ? 0 : 1);
        if (house is not null)
            (houseIcon.Sprite, houseArt.Sprite) = (Load(house.Icon), Load("UI/Assets/Avatar and Magic Houses/Magic Houses Art/house-logo-" + house.Name));
        spellPicture.Sprite = Load(avatar.getIconPath());
        TooltipManager.Instance.add(spellButton, tooltipAnchor, TooltipManager.eAnchorType.E_CENTER,
            TooltipManager.eTooltipType.E_AVATAR_SPELL_UI, Vector3.Zero);
        UIUtils.setGOVisible(editSkill, avatar.SkillLevelUnlocked);
    }

    public override void translate()
    {
        var avatar = AvatarManager.Instance;
        var texts = TranslationsManager.Instance;
        __setTitleTID(avatar.Name);
        UIUtils.setText(level, avatar.Level.ToString(CultureInfo.InvariantCulture));
        UIUtils.setText(rank, texts.get(avatar.GetLevelNode(avatar.Level)?.TID ?? ""));
        UIUtils.setText(practice, avatar.MaxXPRelative == 0 ? "" : $"{Number(avatar.XPRelative)} / {Number(avatar.MaxXPRelative)}");
        UIUtils.setText(houseName, texts.get(MagicHouseManager.Instance.getMagicHouse(avatar.HouseSku)?.TIDMayus ?? "TID_NO_HOUSE"));
        UIUtils.setText(noHouseText,
            avatar.SkillLevelUnlocked
                ? texts.get("TID_NO_HOUSE_DESC")
                : texts.get("TID_AVATAR_MAIN_REQUIRED_LEVEL", avatar.SkillLevelToUnlock.ToString(CultureInfo.InvariantCulture)));
        UIUtils.setText(editSkill.FindBelow("Text"), texts.get(avatar.HouseSku.Length > 0 ? "TID_AVATAR_SPELLS" : "TID_AVATAR_CHOOSE_HOUSE"));
        UIUtils.setText(spellName, texts.get(avatar.getSpell()?.NameTID ?? ""));
    }

    public override void update()
    {
        if (mCanvas3D.Initialized) mCanvas3D.configure();
    }

    [Tap("ButtonCustomize")] private void __toAvatarCustomizer() => Go(E_AVATAR_CUSTOMIZE);
    [Tap("ButtonEditSkill")] private void __toAvatarSkillEdit() => Go(E_AVATAR_PROGRESSION);

    private void Go(ManagerGameFlow.eGameState state) => ManagerGameFlow.getThis().changeState(state, close);
    private static string Number(float value) => UIUtils.formatWhole(value);
    private static Sprite? Load(string path) => World.Current.Assets.Load<Sprite>(path);
}
