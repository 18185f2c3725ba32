using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Collection.UIScrollListFilterTypeCreature;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Altar;

/// <summary>Helpers for another star or for a lesson. Parameters: which of both, ";" and the creature's id.</summary>
public sealed class PopupGodAltarUpgrade : PopupOfHelpers
{
    public enum ePopupState { E_RANK_UP, E_SKILL_UP }

    private const int HighestAutoFill = 3;

    [Part("Lesson")] private SceneObject lesson = null!;
    [Part("BookImage")] private ImageView book = null!;
    [Part("BlessText")] private TextView bless = null!;
    [Part("ButtonAutoFill")] private PushButton mButtonAutoFill = null!;

    private ePopupState mPopupState;
    private TLevelFilter? ownKind;

    private bool IsLesson => mPopupState == ePopupState.E_SKILL_UP;
    private bool IsInfinite => !IsLesson && mData.Rank >= AltarNeeds.Highest;

    protected override int CountHoles => IsLesson ? mData.HelpersForSkillUp : mData.HelpersForRankUp;

    protected override bool IsAvailable =>
        IsLesson ? mData.CanSkillUp && mData.HasSkillUpBooks && mData.CountForSkillUp >= CountHoles : mData.IsMaxLevel && mData.CountForRankUp >= CountHoles;

    protected override ScreenGodAltar.eAction Rite => IsLesson ? ScreenGodAltar.eAction.E_SKILL_UP : ScreenGodAltar.eAction.E_RANK_UP;
    protected override eWhere Where => IsLesson ? eWhere.Skill_Up : eWhere.Rank_Up;
    protected override bool ShowsRays => IsInfinite;
    protected override string FullTID => IsLesson ? "TID_GOD_ALTAR_SKILL_UP_MAX_CREATURES" : "TID_GOD_ALTAR_RANK_UP_MAX_CREATURES";
    protected override string FilterName => IsLesson ? "SkillUp" : IsInfinite ? "RankUpInfinite" : "RankUp";

    protected override string InfoText => TranslationsManager.Instance.get(CountHoles == 1 ? "TID_SELECT_A_CREATURE" : "TID_SELECT_X_CREATURES",
        CountHoles.ToString(CultureInfo.InvariantCulture));

    protected override TRewardPack Prices => IsInfinite
        ? RankManager.Instance.getPriceForInfinite(mData.RankBase)?.getCloned() ?? new()
        : new([new TSingleReward_SC(IsLesson
            ? CurrenciesManager.Instance.getSkillUpSC(mData.Element)
            : RankManager.Instance.getRank(mData.Rank)?.RankUpPrice ?? 0)]);

    public override void configure(string parameters)
    {
        if (parameters.Split(';') is not [var mode, var id, ..] || !Enum.TryParse(mode, out mPopupState)
            || CreatureManager.Instance.Obtained.getById(id) is not { } creature) return;
        var isInfinite = !IsLesson && creature.Rank >= AltarNeeds.Highest;
        if (isInfinite) CreatureListFilter.clearFilterByName("RankUpInfinite");
        if (isInfinite) ownKind = new TLevelFilter($"rank5;rankI;family:{creature.Family};Element{creature.Element}");
        Begin(creature, ownKind);
        SetFilters(showRank: IsLesson, showElement: !IsLesson, canOpen: !isInfinite);
        lesson.SetActive(IsLesson);
        if (IsLesson)
            book.Sprite = World.Current.Assets.Load<Sprite>(AltarNeed.Of(CurrenciesManager.Instance.LessonPrice(creature.Element)).FirstOrDefault().Icon);
        mButtonAutoFill.Owner.SetActive(IsLesson || creature.Rank <= HighestAutoFill);
    }

    public override void translate()
    {
        base.translate();
        var title = IsLesson ? "TID_SKILL_UP" : "TID_RANK_UP";
        __setTitleTID(title);
        UIUtils.setText(bless, TranslationsManager.Instance.get(title));
    }

    protected override UIScrollListFilterClass List(TLevelFilter? restriction) => IsLesson
        ? UIScrollListFilterClass.idObtainedCreatureElement(mData.Element, true, false,
            CreatureStats.eMode.E_CLASS_LEVEL, eScreenFilter.GOD_ALTAR_SKILL_UP, [mData.ID])
        : UIScrollListFilterClass.idObtainedCreatureRank(mData.Rank, true, false, CreatureStats.eMode.E_CLASS_LEVEL,
            IsInfinite ? eScreenFilter.GOD_ALTAR_RANK_UP_INFINITE : eScreenFilter.GOD_ALTAR_RANK_UP, [mData.ID], ownKind ?? restriction);

    protected override void Changed() => mButtonAutoFill.Interactable = HasFreeHole;

    protected override void Do()
    {
        if (IsLesson) __actionSkillUp();
        else __actionRankUp();
    }

    private void __actionRankUp()
    {
        var (flow, id) = (ManagerGameFlow.getThis(), mData.ID);
        if (IsInfinite) flow.addActionBoost(Chosen[0], id, null);
        else flow.addActionRankup(Chosen, id, null);
        mData.rankUp();
        if (mData.Rank == AltarNeeds.Highest) GameNotificationsManager.Instance.forceExecute();
        close();
        flow.changeState(E_GOD_ALTAR_RESULT, null, nameof(ePopupState.E_RANK_UP), id);
    }

    /// <summary>Which spell gets better is a surprise. Those with more left to learn come up more often.</summary>
    private void __actionSkillUp()
    {
        int[] growing = [.. Enumerable.Range(0, mData.CountSpells)
            .SelectMany(index => Enumerable.Repeat(index, Math.Max(0, mData.getSpellAt(index)!.remainLevelsToMax())))];
        var spell = growing[World.Current.Random.Range(0, growing.Length)];
        ManagerGameFlow.getThis().addActionSkillup(Chosen, mData.ID, mData.getSpellAt(spell)!.Sku, () => AltarNeeds.PayLesson(mData, Chosen));
        close();
        ManagerGameFlow.getThis().changeState(E_GOD_ALTAR);
        if (!ScreenGodAltar.Open.Exists(out var altar)) return;
        altar.reload();
        altar.SkillUpSetSpell(spell);
    }

    /// <summary>Low ranks first, and among them first shapes that have learnt nothing; then chance decides.</summary>
    [Tap("ButtonAutoFill")]
    private void __autoFillClicked()
    {
        var fitting = mData.HelpersFor(Rite)
            .Where(other => other.Rank <= HighestAutoFill && other.CountEquippedRunes == 0 && !other.IsSpider && !Chosen.Contains(other.ID))
            .OrderBy(static other => other.Rank)
            .ThenBy(static other => (other.XP > 0 ? 2 : 0) + (CreatureManager.Instance.getParent(other.Sku, false).Length > 0 ? 1 : 0))
            .ThenBy(static _ => World.Current.Random.Range(0, int.MaxValue))
            .Take(CountHoles - Chosen.Count)
            .ToArray();
        foreach (var (number, other) in fitting.Index()) Place(other.ID, number * 0.1f);
    }
}
