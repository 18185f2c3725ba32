using Stonewake.Engine.Ui;
using static Stonewake.Game.Expeditions.LandExpeditionsManager;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Expeditions;

/// <summary>Finds crews for all boats that wait, and sends off those that the player wants.</summary>
public sealed class PopupLandExpeditionsQuickStart : IPopup
{
    [Part("ButtonStart")] private PushButton mButtonStart = null!;

    private readonly List<LandExpeditionQuickStartItem> items = [];
    private bool isTeamOut;

    public override void configure(string parameters)
    {
        var trips = ScrollBox.create(false, false, false, Owner, "Trips", ScrollBox.eScrollType.E_VERTICAL, false)!;
        var taken = new HashSet<string>();
        foreach (var trip in Instance.GetExpeditions().Select(static slot => slot.CurrentExpedition)
            .Where(static trip => trip.Status == ExpeditionStatus.Unstarted)
            .OrderByDescending(static trip => trip.Rarity))
        {
            var crew = Instance.GetCreatureSuggestionsForExpedition(trip, taken);
            taken.UnionWith(crew);
            items.Add(trips.Content.Make<LandExpeditionQuickStartItem>("UI/Popups/PopupLandExpeditions Items/LandExpeditionQuickStartItem"));
            items[^1].configure(trip, crew);
            trips.add(items[^1].Owner);
        }
        mButtonStart.Owner.Add<GreyPress>().Heard += () =>
        {
            if (items.TrueForAll(static item => item.CreatureIds.Count == 0)) UIUtils.showFeedbackText("TID_LAND_EXPEDITIONS_QUICK_START_FEEDBACK1");
        };
    }

    /// <summary>Who comes home from an outing may sail where somebody was missing.</summary>
    public override void update()
    {
        var isOut = ManagerQuests.getThis().AssignedMissionRemainingTime > 0;
        if (isTeamOut && !isOut)
            foreach (var item in items.Where(static item => item.CreatureIds.Count == 0))
                item.configure(item.Trip, Instance.GetCreatureSuggestionsForExpedition(item.Trip, items.SelectMany(static other => other.CreatureIds).ToHashSet()));
        isTeamOut = isOut;
        var isAnySelected = items.Exists(static item => item.Selected);
        if (mButtonStart.Interactable != isAnySelected) UIUtils.setUsable(mButtonStart, isAnySelected);
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_LAND_EXPEDITIONS, close);

    [Tap("ButtonStart")]
    private void __OnStart()
    {
        // A trip may have begun or gone while the popup was open.
        var chosen = items.Where(static item => item.Selected).ToLookup(static item => Instance.IsOffered(item.Trip));
        foreach (var item in chosen[true])
            if (Instance.GetExpeditions().First(slot => slot.CurrentExpedition.Id == item.Trip.Id).CurrentExpedition is { Status: ExpeditionStatus.Unstarted } trip)
                Instance.Start(trip, item.CreatureIds);
        if (chosen[false].Any()) UIUtils.showFeedbackText("TID_LAND_EXPEDITIONS_TRIP_GONE");
        forceClose();
    }
}

/// <summary>A trip with the crew that is meant for it.</summary>
public sealed class LandExpeditionQuickStartItem : ILandExpeditionItem
{
    [Part("Anchors")] private SceneObject mAnchorsParent = null!;

    private CheckToggle toggle = null!;

    public Expedition Trip { get; private set; } = null!;
    public IReadOnlyList<string> CreatureIds { get; private set; } = [];
    public bool Selected => toggle.IsOn;

    public void configure(Expedition trip, IReadOnlyList<string> crew)
    {
        (Trip, CreatureIds, toggle) = (trip, crew, Get<CheckToggle>()!);
        ConfigureVisualsFromExpedition(trip.With(crew));
        mAnchorsParent.Node.DestroyChildren();
        foreach (var id in crew)
            if (CreatureManager.Instance.get(id) is { } creature)
                mAnchorsParent.Node.Make<MapDetailFace>("UI/Screens/ScreenMapDetail Items/Face").Show(creature);
        for (var i = crew.Count; i < trip.MinCreatures; i++)
            mAnchorsParent.Node.Make("UI/Screens/ScreenMapDetail Items/Face").FindBelow("Back")!.Get<ImageView>()!.Sprite =
                World.Current.Assets.Load<Sprite>("UI/Art/Frames/Round@night");
        toggle.IsOn = crew.Count > 0;
        toggle.Changed -= OnToggleChanged;
        toggle.Changed += OnToggleChanged;
    }

    private void OnToggleChanged(bool value)
    {
        if (!value || CreatureIds.Count > 0) return;
        toggle.IsOn = false;
        UIUtils.showFeedbackText("TID_LAND_EXPEDITIONS_QUICK_START_FEEDBACK1");
    }
}
