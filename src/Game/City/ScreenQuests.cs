using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Rules.City;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.City;

/// <summary>Sends three creatures out: first who goes, then where to, then how long they are away. Its parameter names a team that is
/// chosen already, with ";" between the ids.</summary>
public sealed partial class ScreenQuests : IScreen
{
    public enum eScreenState { E_SELECT_CREATURES, E_SELECT_MISSION, E_TIMER }

    [Part("QuestsTeamSelection")] private SceneObject mGOTabTeamSelection = null!;
    [Part("QuestsMissionSelection")] private SceneObject mGOTabMissionSelection = null!;
    [Part("Timer")] private SceneObject mGOTabTimer = null!;
    [Part("Anchors")] private SceneObject anchors = null!;
    [Part("AnchorCreatureListFilter")] private SceneObject filterAnchor = null!;
    [Part("BottomCenter")] private SceneObject mGOBottomContainer = null!;
    [Part("ButtonConfirm")] private PushButton mGOConfirmBtn = null!;
    [Part("Missions")] private SceneObject missions = null!;
    [Part("Chosen")] private SceneObject chosen = null!;
    [Part("Away")] private SceneObject away = null!;
    [Part("Road")] private QuestRoad road = null!;

    private readonly CreatureHolder[] mGOHolders = new CreatureHolder[TMission.TeamSize];
    private CreatureListFilter filter = null!;
    private UIScrollList? mScrollList;
    private ListCreatureCircularCard? carried;
    private bool mEnded;

    public eScreenState ScreenState { get; private set; }

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_SHOP, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => filter.Shown ? filter.Hide : __back;

    private static ManagerQuests Quests => ManagerQuests.getThis();
    private IEnumerable<string> Team => mGOHolders.Where(static holder => holder.HasCreature).Select(static holder => holder.ID);

    public override void configure(string parameters)
    {
        __setTitleTID("TID_QUESTS_TITLE");
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        for (var i = 0; i < mGOHolders.Length; i++)
        {
            mGOHolders[i] = anchors.Node.Make<CreatureHolder>(CreatureHolder.Template);
            mGOHolders[i].unSetUp(forceShowSelectText: true);
        }
        mGOConfirmBtn.Owner.Add<GreyPress>().Heard += static () => UIUtils.showFeedbackText("TID_QUESTS_WHO");
        filter = filterAnchor.Node.Make<CreatureListFilter>("UI/Prefabs/Lists/CreatureListFilter");
        filter.configure(_ => ListCreatures(), "pve", filter.filterPressed);
        foreach (var mission in ManagerQuests.Missions)
            missions.Node.Make<ScreenQuestsQuest>("UI/Screens/ScreenQuests Items/ScreenQuestsQuest").configure(mission, selectedMission);
        // A boat may have taken somebody along since.
        foreach (var id in parameters.Split(';'))
            if (Whereabouts.Tell(id) is { Length: > 0 } where) UIUtils.showFeedbackText(where);
            else __addCreature(id);
        __enableTab(Quests.ExistsAssignedMission ? eScreenState.E_TIMER
            : Team.Count() == mGOHolders.Length ? eScreenState.E_SELECT_MISSION
            : eScreenState.E_SELECT_CREATURES);
    }

    public override void update()
    {
        mGOConfirmBtn.Interactable = Team.Count() == mGOHolders.Length && Quests.CountTickets > 0;
        if (ScreenState == eScreenState.E_SELECT_CREATURES) StepPanel();
        if (ScreenState != eScreenState.E_TIMER) return;
        // The server did not let them go.
        if (!Quests.ExistsAssignedMission && !mEnded) __enableTab(eScreenState.E_SELECT_CREATURES);
        else if (Quests.AssignedMissionEnded && !mEnded) mEnded = ManagerGameFlow.getThis().changeState(E_QUESTS_MISSION_END);
    }

    public void selectedMission(string sku)
    {
        if (ScreenState != eScreenState.E_SELECT_MISSION) return;
        if (CreatureManager.Instance.ObtainedSkus.Except(Team).Any(static id => !Whereabouts.IsAway(id))) Go();
        else ManagerGameFlow.getThis().openConfirmPopup(Go, null, "TID_QUESTS_NOBODY_LEFT", "TID_QUESTS_NOBODY_LEFT_TITLE");

        void Go()
        {
            Quests.startMission(sku, Team);
            __enableTab(eScreenState.E_TIMER);
        }
    }

    [Tap("ButtonConfirm")] private void confirm() => __enableTab(eScreenState.E_SELECT_MISSION);

    private void __back()
    {
        if (ScreenState == eScreenState.E_SELECT_MISSION) __enableTab(eScreenState.E_SELECT_CREATURES);
        else ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);
    }

    private void __enableTab(eScreenState state)
    {
        // Whoever comes back to choose others finds the list where he left it.
        var isListed = ScreenState == eScreenState.E_SELECT_MISSION && mScrollList is not null;
        ScreenState = state;
        mGOTabTeamSelection.SetActive(state == eScreenState.E_SELECT_CREATURES);
        mGOTabMissionSelection.SetActive(state == eScreenState.E_SELECT_MISSION);
        mGOTabTimer.SetActive(state == eScreenState.E_TIMER);
        if (state == eScreenState.E_SELECT_CREATURES)
        {
            if (!isListed) ListCreatures();
        }
        else ShowCards(state == eScreenState.E_TIMER ? away : chosen, state == eScreenState.E_TIMER ? Quests.CreatureSkus.Split(';') : Team);
        if (state == eScreenState.E_TIMER && Quests.AssignedMission is { } mission) road.configure(mission);
    }

    internal static void ShowCards(SceneObject row, IEnumerable<string> ids)
    {
        row.Node.DestroyChildren();
        foreach (var id in ids)
            if (CreatureManager.Instance.isObtained(id))
                row.Node.Make("UI/Screens/ScreenQuests Items/Traveller").GetBelow<ListCreatureCircularCard>()!.setUp(id, CreatureStats.eMode.E_CLASS_LEVEL);
    }

    private void ListCreatures()
    {
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, mGOBottomContainer, true, true, true,
            UIScrollListFilterClass.idObtainedAll(true, false, CreatureStats.eMode.E_CLASS_LEVEL,
                UIScrollListFilterTypeCreature.eScreenFilter.OUTING, null, null));
        mScrollList.setCallbackTapElement(onTappedElement);
        mScrollList.setCallbackTapDisabledElement(onTappedDisabledElement);
        mScrollList.setCallbackPickElements((source, picked) => onPickedElement(picked, source));
        mScrollList.setCallbackReleaseElements(onReleasedElement);
        mScrollList.setCallbackLoaded(() =>
        {
            filter.Empty = !filter.HasElements(mScrollList);
            foreach (var id in Team) mScrollList?.Mark(id, true);
        });
    }

    private void onTappedElement(SceneObject element)
    {
        if (element.Get<ListCreatureCircularCard>().Exists(out var card) && !__addCreature(card.Sku)) UIUtils.showFeedbackText("TID_TEAM_COMPLETE");
    }

    private void onPickedElement(SceneObject picked, SceneObject source)
    {
        carried = source.Get<ListCreatureCircularCard>();
        if (carried.Exists()) carried.GlowEnabled = true;
    }

    /// <summary>Who is let go over a place takes it, also from somebody else.</summary>
    private void onReleasedElement()
    {
        if (!carried.Exists(out var card)) return;
        card.GlowEnabled = false;
        // A press whose pointer trembles is still one.
        if (card.RectNode.WorldRect.Contains(InputState.Current.Position)) onTappedElement(card.Owner);
        else if (mScrollListState == eScrollListState.E_DOWN && Array.Find(mGOHolders, static holder => holder.RectNode.WorldRect.Contains(InputState.Current.Position)).Exists(out var place)) __addCreature(place, card.Sku);
    }

    private void onTappedDisabledElement(SceneObject element)
    {
        if (element.Get<ListCreatureCircularCard>().Exists(out var card)
            && Array.Find(mGOHolders, holder => holder.HasCreature && holder.ID == card.Sku).Exists(out var place)) place.cancel();
        else if (card.Exists() && Whereabouts.Tell(card.Sku) is { Length: > 0 } where) UIUtils.showFeedbackText(where);
    }

    private bool __addCreature(string id) =>
        Array.Find(mGOHolders, static holder => !holder.HasCreature).Exists(out var place) && __addCreature(place, id);

    private bool __addCreature(CreatureHolder place, string id)
    {
        if (!CreatureManager.Instance.isObtained(id) || Team.Contains(id)) return false;
        if (place.HasCreature) place.cancel();
        place.setUp(CreatureHolder.eMode.E_CHARACTER_SELECTION_POPUP, id, (left, _) => mScrollList?.Mark(left, false), false, "CharacterSelection");
        mScrollList?.Mark(id, true);
        return true;
    }
}

/// <summary>One outing to choose: what it is about, what it brings and how long it takes.</summary>
public sealed class ScreenQuestsQuest : Component
{
    [Part("QuestIcon")] private ImageView icon = null!;
    [Part("TextTitle")] private TextView mGOTitle = null!;
    [Part("TextDesc")] private TextView mGODesc = null!;
    [Part("Loot")] private RewardPanel loot = null!;
    [Part("Duration")] private TextView duration = null!;

    private TMission mMission = null!;
    private Action<string> mCallback = null!;

    public void configure(TMission mission, Action<string> callback)
    {
        (mMission, mCallback) = (mission, callback);
        Show(mission, icon, mGOTitle, loot);
        UIUtils.setText(mGODesc, TranslationsManager.Instance.get(mission.Description));
        UIUtils.setText(duration, TimeUtils.getShortTime(mission.Seconds));
    }

    internal static void Show(TMission mission, ImageView icon, TextView title, RewardPanel loot)
    {
        icon.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Provisional/" + mission.IconPath);
        UIUtils.setText(title, TranslationsManager.Instance.get(mission.Title));
        loot.show(ManagerQuests.LootOf(mission));
    }

    [Tap("ButtonSelectQuest")] private void selectThis() => mCallback(mMission.Sku);
}

/// <summary>How far the team has come.</summary>
public sealed class QuestRoad : Component
{
    [Part("QuestIcon")] private ImageView icon = null!;
    [Part("TextTitle")] private TextView title = null!;
    [Part("Loot")] private RewardPanel loot = null!;
    [Part("TimerText")] private Countdown left = null!;
    [Part("Fill")] private ImageView way = null!;

    private TMission? mission;

    public void configure(TMission outing)
    {
        mission = outing;
        ScreenQuestsQuest.Show(outing, icon, title, loot);
        left.follow(static () => ManagerQuests.getThis().AssignedMissionRemainingTime);
    }

    protected override void OnFrame()
    {
        if (mission is not null) way.FillAmount = 1 - (float)(ManagerQuests.getThis().AssignedMissionRemainingTime / mission.Seconds);
    }
}
