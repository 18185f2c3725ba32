using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Collection;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Collection;

/// <summary>Here the player says what a creature is good for. Its parameter is the creature. Nothing counts until it is sent.</summary>
public sealed class ScreenWikiStats : IScreen
{
    [Part("Portrait")] private SceneObject portrait = null!;
    [Part("RateStars")] private WikiStars mGOStars = null!;
    [Part("MyStars")] private TextView myStars = null!;
    [Part("FieldRoles")] private SceneObject roles = null!;
    [Part("FieldGlyphs")] private SceneObject glyphs = null!;
    [Part("FieldGlyphs2")] private SceneObject glyphs2 = null!;
    [Part("FieldTargets")] private SceneObject targets = null!;
    [Part("VoteRoleAmount")] private TextView mTextRoleAmount = null!;
    [Part("VoteGlyphAmount")] private TextView mTextGlyphAmount = null!;
    [Part("VoteTargetAmount")] private TextView mTextTargetAmount = null!;
    [Part("PanelUnlock")] private SceneObject mGOPanelUnlock = null!;
    [Part("UnlockText")] private TextView unlockText = null!;
    [Part("BtnRate")] private SceneObject rate = null!;
    [Part("BtnVote")] private SceneObject mGOButton = null!;

    private readonly List<ListWikiItem> items = [];
    private string mCreatureSku = "";
    private bool isSending;

    public override string GetName() => "WikiStats";
    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => __back;

    private static WikiManager Wiki => WikiManager.Instance;
    private static bool IsUnlocked => AvatarManager.Instance.IsFeatureObtained("wiki");

    /// <summary>What the player would vote for is not what he has voted for.</summary>
    private bool HasChanges => items.Exists(item => item.liked != Wiki.getMyVoteForField(mCreatureSku, item.Field.Sku));

    public override void configure(string parameters)
    {
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        if (CreatureManager.Instance.get(parameters) is not { } creature) return;
        mCreatureSku = creature.Sku;
        portrait.Node.Make<ListCreatureCircularCard>(ListCreatureCircularCard.Template).setUp(parameters, CreatureStats.eMode.E_CLASS_ELEMENT, creature);
        foreach (var (section, places) in new[]
        {
            (eSection.gameArea, new[] { roles }), (eSection.glyphSet, [glyphs, glyphs2]), (eSection.playerExperience, [targets])
        })
            foreach (var (number, field) in Wiki.getFieldListBySectionType(section).Index())
            {
                var item = places[number % places.Length].Node.Make<ListWikiItem>("UI/Screens/ScreenWiki Items/ListWikiItem");
                item.configure(field, section, mCreatureSku, Refresh);
                items.Add(item);
            }
        UIUtils.setButtonEnabled(rate, IsUnlocked);
        mGOPanelUnlock.SetActive(!IsUnlocked);
        Refresh();
    }

    public override void translate()
    {
        if (CreatureManager.Instance.get(mCreatureSku) is not { } creature) return;
        __setTitleTID(creature.NameTID);
        UIUtils.setText(unlockText, TranslationsManager.Instance.get("TID_UNLOCK_AT_LEVEL", Text(AvatarManager.Instance.unlockLevel("wiki"))));
        items.ForEach(static item => item.translate());
        ShowStars();
    }

    private void Refresh()
    {
        foreach (var (section, amount) in new[]
        {
            (eSection.gameArea, mTextRoleAmount), (eSection.glyphSet, mTextGlyphAmount), (eSection.playerExperience, mTextTargetAmount)
        })
        {
            var own = items.FindAll(item => item.Section == section);
            var (liked, points) = (own.Count(static item => item.liked), Wiki.getSectionByType(section)?.Points ?? 0);
            foreach (var item in own) item.SetLikeEnabled(IsUnlocked && (item.liked || liked < points));
            var mark = liked < points ? "cream" : "leaf";
            UIUtils.setText(amount, $"<color={mark}>{Text(liked)} / {Text(points)}</color>");
        }
        mGOButton.SetActive(IsUnlocked && HasChanges);
    }

    private void ShowStars()
    {
        mGOStars.SetData(mCreatureSku);
        var own = Wiki.getMyVoteForStars(mCreatureSku);
        UIUtils.setText(myStars, own == 0 ? "" : TranslationsManager.Instance.get("TID_WIKI_MY_STARS", Text(own)));
    }

    [Tap("BtnVote")]
    private void Vote()
    {
        if (isSending) return;
        isSending = true;
        ManagerGameFlow.getThis().addActionWikiVoteChoice(mCreatureSku,
            items.FindAll(static item => item.liked).ConvertAll(static item => item.Field.Sku), () =>
        {
            if (this.Exists()) __back();
        });
    }

    [Tap("BtnRate")]
    private void Rate()
    {
        // The answer to the vote closes this screen, which it can't below a popup.
        if (isSending) return;
        ManagerGameFlow.getThis().changeState(E_CHARACTER_WIKI_RATE, null, mCreatureSku);
        if (PopupManager.Instance.get<PopupWikiRate>("WikiRate").Exists(out var popup)) popup.setDoneCallback(ShowStars);
    }

    private void __back() => ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT, close);
}

/// <summary>Something to say about a creature, and how many say it.</summary>
public sealed class ListWikiItem : Component
{
    private const float Closed = 0.5f;

    [Part("Liked")] private SceneObject mark = null!;
    [Part("Icon")] private ImageView icon = null!;
    [Part("Text")] private TextView mTextTitle = null!;
    [Part("LikeAmount")] private TextView mTextLikeAmount = null!;
    [Part("LikeAmountAnimation")] private TextView mTextLikeAmountAnimation = null!;

    private int mLikesBeforeVoting;
    private bool canLike;

    public TField Field { get; private set; } = null!;
    public eSection Section { get; private set; }

    /// <summary>As it stands here; the vote may not have been sent.</summary>
    public bool liked { get; private set; }

    public void configure(TField field, eSection section, string creatureSku, Action voted)
    {
        (Field, Section) = (field, section);
        icon.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + field.Icon);
        liked = WikiManager.Instance.getMyVoteForField(creatureSku, field.Sku);
        mLikesBeforeVoting = WikiManager.Instance.getTotalVotesForField(creatureSku, field.Sku) - (liked ? 1 : 0);
        UIUtils.setButtonCallback(Owner, () =>
        {
            if (!canLike) return;
            liked = !liked;
            voted();
            if (!liked) return;
            UIUtils.setText(mTextLikeAmountAnimation, mTextLikeAmount.Text);
            UIUtils.setAlpha(mTextLikeAmountAnimation.Owner, 1);
            UIUtils.uiTrigger("play", Owner);
        });
        translate();
    }

    public void translate() => UIUtils.setText(mTextTitle, TranslationsManager.Instance.get(Field.Tid));

    public void SetLikeEnabled(bool enabled)
    {
        canLike = enabled;
        UIUtils.setAlpha(Owner, enabled ? 1 : Closed);
        if (Get<ButtonSound>().Exists(out var sound)) sound.setSFXByName(enabled ? "/click_in" : "/click_disabled", enabled ? "click_out_pos" : "null");
        mark.SetActive(liked);
        UIUtils.setText(mTextLikeAmount, (mLikesBeforeVoting + (liked ? 1 : 0)).ToString(CultureInfo.InvariantCulture));
    }
}

/// <summary>One to five stars for a creature. Its parameter is the sku.</summary>
public sealed class PopupWikiRate : IPopup
{
    [Part("Number")] private TextView mStarsText = null!;
    [Part("Btn")] private SceneObject mButtonVote = null!;

    private string mSku = "";
    private int mStars;
    private bool mIsVoting;
    private Action? mCallbackWhenClose;

    public override bool IsFullyLoaded => !mIsVoting;

    public void setDoneCallback(Action? callback) => mCallbackWhenClose = callback;

    public override void configure(string parameters)
    {
        mSku = parameters;
        for (var star = 1; star <= WikiManager.Stars; star++)
        {
            var chosen = star;
            UIUtils.setButtonCallback(Owner.FindBelow($"ButtonStar{star}")!, () => __rankStars(chosen));
        }
        __rankStars(WikiManager.Instance.getMyVoteForStars(mSku));
    }

    public override void forceClose()
    {
        if (!mIsVoting) ManagerGameFlow.getThis().changeState(E_CHARACTER_WIKI, close);
    }

    /// <summary>The vote that counts already needs no other one.</summary>
    private void __rankStars(int stars)
    {
        if (mIsVoting) return;
        var isAnother = stars != mStars;
        mStars = stars;
        for (var star = 1; star <= WikiManager.Stars; star++) Owner.FindBelow($"Star{star}")!.SetActive(star <= stars);
        if (isAnother && stars > 0) UIUtils.uiTrigger($"popupwiki{stars}star", Owner);
        mStarsText.Text = stars.ToString(CultureInfo.InvariantCulture);
        mButtonVote.SetActive(stars > 0 && stars != WikiManager.Instance.getMyVoteForStars(mSku));
    }

    [Tap("Btn")]
    private void __vote()
    {
        if (mIsVoting) return;
        mIsVoting = true;
        ManagerGameFlow.getThis().addActionWikiVoteStar(mSku, mStars, () =>
        {
            mIsVoting = false;
            if (!this.Exists()) return;
            mCallbackWhenClose?.Invoke();
            forceClose();
        });
    }
}
