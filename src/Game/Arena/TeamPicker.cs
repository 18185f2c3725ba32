using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Arena;

/// <summary>Four places, and below them the player's creatures that may play in the arena. A tap puts one in or takes it out.</summary>
public sealed class TeamPicker
{
    private readonly SceneObject[] places;
    private readonly string[] ids;
    private readonly SceneObject bottom;
    private readonly CreatureListFilter filter;
    private readonly UIScrollListFilterTypeCreature.eScreenFilter kind;

    /// <summary>Creatures whose cards are still to be marked. A long list takes some frames.</summary>
    private readonly HashSet<string> unmarked = [];

    private UIScrollList? list;

    /// <summary>Who is on an outing, and his place in the team.</summary>
    private (int Place, string Id)[] absent = [];

    /// <param name="places">Holds the objects that take the cards.</param>
    /// <param name="bottom">Holds the box of the list.</param>
    /// <param name="filterAnchor">Where the button of the filter stands.</param>
    public TeamPicker(SceneObject places, SceneObject bottom, SceneObject filterAnchor, UIScrollListFilterTypeCreature.eScreenFilter kind, string filterName)
    {
        this.places = ArenaCards.PlacesOf(places);
        ids = [.. this.places.Select(static _ => "")];
        (this.bottom, this.kind) = (bottom, kind);
        filter = filterAnchor.Node.Make<CreatureListFilter>("UI/Prefabs/Lists/CreatureListFilter");
        filter.configure(_ => Refill(), filterName);
    }

    /// <summary>The player has put somebody in or taken somebody out.</summary>
    public Action? Changed { get; set; }

    /// <summary>Asked before somebody leaves.</summary>
    public Func<bool>? CanLeave { get; set; }

    /// <summary>The ids of the team, in the order of the places.</summary>
    public IReadOnlyList<string> Team => Array.FindAll(ids, static id => id.Length > 0);

    /// <summary>Who is on an outing has his place back when he comes home, if nobody else has taken it.</summary>
    public IReadOnlyList<string> Remembered
    {
        get
        {
            List<string> team = [.. Team];
            foreach (var (place, id) in absent)
                if (team.Count < ids.Length && !team.Contains(id)) team.Insert(Math.Min(place, team.Count), id);
            return team;
        }
    }

    public bool IsFull => Array.TrueForAll(ids, static id => id.Length > 0);
    public bool IsFilterShown => filter.Shown;

    public void HideFilter() => filter.Hide();
    public void ForgetEmptyFilter() => filter.ForgetIfEmpty(list);

    /// <summary>Takes the place of the team that was there. Whoever is gone is left out, and so is who is on an outing and can't fight now.</summary>
    public void Show(IReadOnlyList<string> team)
    {
        absent = [.. team.Index().Where(one => CreatureManager.Instance.isObtained(one.Item) && !CanStand(one.Item))];
        for (var i = 0; i < ids.Length; i++) Put(i, "");
        foreach (var (i, id) in team.Where(CanStand).Distinct().Take(ids.Length).Index()) Put(i, id);
        Changed?.Invoke();
    }

    private bool CanStand(string id) => CreatureManager.Instance.isObtained(id)
        && (kind == UIScrollListFilterTypeCreature.eScreenFilter.SET_DEFENSE || !ManagerQuests.getThis().isOnMission(id));

    public void update()
    {
        foreach (var id in unmarked.Where(id => list?.existsElement(id) == true).ToArray())
        {
            unmarked.Remove(id);
            list!.Mark(id, ids.Contains(id));
        }
    }

    private void Refill()
    {
        list?.clean();
        list = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, bottom, false, true, false,
            kind == UIScrollListFilterTypeCreature.eScreenFilter.SET_DEFENSE
                ? UIScrollListFilterClass.idObtainedAll(false, false, CreatureStats.eMode.E_ELEMENT_LEVEL, kind, null, filter.RestrictionLevelFilter)
                : UIScrollListFilterClass.idObtainedAll(true, false, CreatureStats.eMode.E_CLASS_LEVEL, kind, null, filter.RestrictionLevelFilter));
        list.setCallbackTapElement(element => Choose(IdOf(element)));
        list.setCallbackTapDisabledElement(element =>
        {
            if (ids.Contains(IdOf(element))) Remove(IdOf(element));
            else if (Whereabouts.Tell(IdOf(element)) is { Length: > 0 } where) UIUtils.showFeedbackText(where);
        });
        list.setCallbackHoldElement(ShowDetail);
        list.setCallbackHoldElementDisabled(ShowDetail);
        list.setCallbackLoaded(() => filter.Empty = !filter.HasElements(list));
        unmarked.UnionWith(Team);
    }

    private void Choose(string id)
    {
        if (id.Length == 0 || ids.Contains(id)) return;
        if (IsFull)
        {
            UIUtils.showFeedbackText("TID_TEAM_COMPLETE");
            return;
        }
        Put(Array.IndexOf(ids, ""), id);
        Changed?.Invoke();
    }

    private void Remove(string id)
    {
        var place = Array.IndexOf(ids, id);
        if (id.Length == 0 || place < 0 || CanLeave?.Invoke() == false) return;
        Put(place, "");
        Changed?.Invoke();
    }

    private void Put(int place, string id)
    {
        if (ids[place].Length > 0) unmarked.Add(ids[place]);
        if (id.Length > 0) unmarked.Add(id);
        ids[place] = id;
        if (ArenaCards.Put(places[place], id).Exists(out var card)) card.setPressedCallback(creature => Remove(creature.ID));
    }

    private static void ShowDetail(SceneObject element)
    {
        if (IdOf(element) is { Length: > 0 } id) ManagerGameFlow.getThis().changeState(E_CHARACTER_DETAIL, null, id, "OWN");
    }

    private static string IdOf(SceneObject element) => element.Get<ListCreatureCircularCard>().Exists(out var card) ? card.Sku : "";
}

/// <summary>Creatures of a team, side by side.</summary>
public static class ArenaCards
{
    private const string Place = "Creature0";

    /// <summary>The objects below a parent that take a card each, in their order.</summary>
    public static SceneObject[] PlacesOf(SceneObject parent) =>
        [.. parent.Node.Children.Select(static child => child.Owner).Where(static child => child.Name.StartsWith(Place, StringComparison.Ordinal))];

    public static void Show(SceneObject parent, IReadOnlyList<string> ids, Action<CreatureData>? pressed = null)
    {
        foreach (var (i, place) in PlacesOf(parent).Index())
            if (Put(place, ids.ElementAtOrDefault(i) ?? "").Exists(out var card)) card.setPressedCallback(pressed);
    }

    /// <summary>In place of what was there. None for an empty id.</summary>
    /// <param name="creature">One that the player doesn't own.</param>
    public static ListCreatureCircularCard? Put(SceneObject place, string id, CreatureData? creature = null)
    {
        foreach (var old in place.Node.Children.Where(static child => child.Owner.Get<ListCreatureCircularCard>().Exists()).ToArray()) old.Owner.DestroyNow();
        creature ??= CreatureManager.Instance.get(id);
        if (creature is null || !creature.CircularPrefab.Exists(out var template)) return null;
        var card = template.Create(place.Node).Get<ListCreatureCircularCard>()!;
        card.setUp(id, CreatureStats.eMode.E_CLASS_LEVEL, creature);
        card.GlowEnabled = false;
        return card;
    }
}
