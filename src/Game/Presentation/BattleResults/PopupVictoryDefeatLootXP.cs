using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleResults;

/// <summary>Counts up what a fighter has learned in a battle. A creature learns it while it is counted, and the rest when the row goes.</summary>
public sealed class PopupVictoryDefeatLootXP : Component
{
    public const string Template = "UI/Popups/PopupVictoryDefeatLoot Items/PopupVictoryDefeatLootXP";
    private const float CountTime = 1.5f;

    [Part("Level")] private TextView mGOLevel = null!;
    [Part("XPAmount")] private TextView mGOXPAmount = null!;
    [Part("XPBar")] private ImageView mGOForegroundBar = null!;
    [Part("LevelUp")] private SceneObject mGOLevelUp = null!;
    [Part("NewLevel")] private TextView newLevel = null!;
    [Part("AvatarAnchor")] private SceneObject mAvatarAnchor = null!;
    [Part("AvatarImage")] private SceneObject mAvatarImage = null!;

    private CreatureData? mData;
    private NumericUpdater? mXpUpdater;
    private Action? mCallbackWhenAvatarLevelUp;
    private float mInitialXP, mLastValue, mTo;
    private int mLastLevelChecked;
    private bool shownLevelUp, isHeard;

    private bool IsAvatar => mCallbackWhenAvatarLevelUp is not null;

    /// <summary>The level at this moment of the count. An avatar may have learned enough for more levels than it has risen yet.</summary>
    public int GetLevel() =>
        IsAvatar ? Math.Min(AvatarManager.Instance.GetLevelFromXP(mInitialXP + mLastValue), AvatarManager.Instance.Level) : mData?.Level ?? 0;

    public void setUp(string id, float xpInc)
    {
        // A creature that only helped out learns for this picture, not for good.
        mData = CreatureManager.Instance.Obtained.getById(id) ?? CreatureManager.Instance.getCloned(id);
        if (mData is null) return;
        mAvatarAnchor.Node.Make<ListCreatureCircularCard>(ListCreatureCircularCard.Template).setUp(mData.Sku, CreatureStats.eMode.E_NONE, mData);
        Begin(xpInc, mData.CanLevelUp);
    }

    /// <param name="xpBefore">What the avatar had before the battle. Some of the increase may have reached it by now.</param>
    public void setUpAvatar(float xpBefore, float xpInc, Action callbackWhenLevelUp)
    {
        mAvatarImage.SetActive(true);
        var avatar = AvatarManager.Instance;
        var grows = avatar.GetLevelNode(avatar.Level + 1) is not null;
        // The prizes may have brought the highest level.
        (mInitialXP, mCallbackWhenAvatarLevelUp) = (grows ? xpBefore : avatar.XP, callbackWhenLevelUp);
        Begin(xpInc, grows);
        if (grows) avatar.incXP(TrackingStatesManager.eWhere.Dungeon, (int)(xpBefore + xpInc - avatar.XP), callbackWhenLevelUp);
    }

    public void translate()
    {
        if (mXpUpdater.Exists()) mXpUpdater.Post = " " + TranslationsManager.Instance.get("TID_XP");
        else UIUtils.setText(mGOXPAmount, TranslationsManager.Instance.get("TID_MAX"));
    }

    /// <summary>This one did most for the victory.</summary>
    public void setMVPCreature() => mAvatarAnchor.Node.Make("UI/Prefabs/Lists/ListCreatureMVP");

    protected override void OnFrame()
    {
        if (!mXpUpdater.Exists()) return;
        // The sound waits until the bar is seen.
        if (!isHeard) Sound("count_up");
        isHeard = true;
        var counted = mXpUpdater.Updating ? (float)Math.Floor(mXpUpdater.Current) : mTo;
        if (counted > mLastValue) Grant(counted);
        if (shownLevelUp || mXpUpdater.Updating || GetLevel() <= mLastLevelChecked) return;
        shownLevelUp = true;
        levelUp();
    }

    protected override void OnDestroyed()
    {
        if (mTo > mLastValue) Grant(mTo);
    }

    private void Begin(float xpInc, bool grows)
    {
        mTo = grows ? xpInc : 0;
        mLastLevelChecked = GetLevel();
        if (grows)
        {
            mXpUpdater = mGOXPAmount.Owner.Add<NumericUpdater>();
            mXpUpdater.configure(0, 1 / CountTime, UIUtils.eNumberFormatType.E_NONE, false, "+", "");
            mXpUpdater.setValue(xpInc);
        }
        translate();
        Show();
    }

    private void Grant(float counted)
    {
        var learned = counted - mLastValue;
        mLastValue = counted;
        if (!IsAvatar && CreatureManager.Instance.Obtained.getById(mData!.ID) == mData) mData.incXP(learned, Show);
        else if (!IsAvatar) mData!.incXP(learned);
        Show();
    }

    private void Show()
    {
        UIUtils.setText(mGOLevel, GetLevel().ToString(CultureInfo.InvariantCulture));
        mGOForegroundBar.FillAmount = IsAvatar ? AvatarShare() : mData is { MaxXP: > 0 } ? mData.XPRelative / mData.MaxXPRelative : 1;
    }

    private float AvatarShare()
    {
        var level = GetLevel();
        return AvatarManager.Instance.GetLevelNode(level) is { } now && AvatarManager.Instance.GetLevelNode(level + 1) is { } next
            ? Math.Min((mInitialXP + mLastValue - now.XPNeeded) / (next.XPNeeded - now.XPNeeded), 1) : 1;
    }

    private void levelUp()
    {
        UIUtils.setText(newLevel, TranslationsManager.Instance.get("TID_LEVEL", GetLevel().ToString(CultureInfo.InvariantCulture)));
        mGOForegroundBar.FillAmount = 0;
        mGOLevelUp.SetActive(true);
        UIUtils.uiTrigger("LevelUp", mGOLevelUp);
        Sound("level_up_tick");
    }

    private static void Sound(string name) => GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + name);
}
