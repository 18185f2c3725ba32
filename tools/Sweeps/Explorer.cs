using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Monkeys;

namespace Stonewake.Sweeps;

/// <summary>Finds everything that can be pressed, each thing once, by the shortest way.</summary>
internal sealed class Explorer(Player player, int deepest)
{
    private static readonly string[] Skipped = ["Home", "ButtonSupport", "/CURRENCY", "ButtonExit", "ButtonDelete", "ForgetButton"];
    private readonly HashSet<string> known = [];
    private readonly Queue<Way> open = new();
    private readonly HashSet<Way> interrupted = [];
    private Way? current;

    public int Left => open.Count;

    /// <summary>What has been seen, for the next round.</summary>
    public List<Way> All { get; } = [];

    /// <summary>From the town. Its houses stand in the scene, where only a window sees them.</summary>
    /// <param name="part">Only the houses, or all but them; everything, if it is neither.</param>
    public void Begin(string part = "")
    {
        if (part != "panels")
            foreach (var house in Enum.GetValues<CityBuildingManager.eBuildingType>())
                if (house < CityBuildingManager.eBuildingType.E_NONE && !AvatarManager.isBuildingCommingSoon(house)
                    && AvatarManager.Instance.isBuildingObtained(house)) Add(new Way(House + house, []));
        if (part != "houses") Look([]);
        // Whoever opens a house sees the town's buttons again.
        else foreach (var target in Sight().Targets) known.Add(Key(target.Name, []));
    }

    private const string House = "house/";
    public static bool IsHouse(string name) => name.StartsWith(House, StringComparison.Ordinal);

    private void Add(Way way)
    {
        All.Add(way);
        if (way.Before.Length <= deepest) open.Enqueue(way);
    }

    public void Look(string[] before)
    {
        foreach (var target in Sight().Targets)
            if (!target.IsLarge && target.Get<TextField>() is null && target.Get<ValueSlider>() is null && target.Get<ScrollView>() is null
                && !Skipped.Any(target.Name.Contains) && known.Add(Key(target.Name, before))) Add(new Way(target.Name, before));
    }

    // The same bar lies over many screens, and one filter is like another. The same question is asked about many things.
    private static string Key(string name, string[] before) => name.Contains("Confirm") ? before.LastOrDefault() + name
        : name.Contains("NavigationBar") ? name[name.IndexOf("NavigationBar", StringComparison.Ordinal)..]
        : name.Contains("/tag_") ? name[..name.IndexOf("/tag_", StringComparison.Ordinal)]
        : name;

    public Way? Next() => current = open.TryDequeue(out var way) ? way : null;

    /// <summary>A lesson leads the player somewhere else. He comes back when he has heard it.</summary>
    private bool IsInterrupted()
    {
        if (!player.Learn()) return false;
        if (current is not null && interrupted.Add(current)) open.Enqueue(current);
        return true;
    }

    public Sight Sight() => player.Eyes.Look(player.Game.World);

    public bool Follow(string[] presses)
    {
        foreach (var press in presses)
            if (!Press(press)) return false;
        return true;
    }

    /// <summary>Goes where the press can be made. If what lay over that place at the first visit has gone since, the rest of it comes into sight.</summary>
    public bool Reach(Way way)
    {
        if (!Follow(way.Before)) return false;
        if (IsHouse(way.Name) || Sight().Targets.Exists(target => target.Name == way.Name)) return true;
        Look(way.Before);
        return false;
    }

    public bool Press(string name, double held = 0.07)
    {
        if (IsInterrupted() || !Touch(name, held)) return false;
        player.Wait(0.4);
        player.Rest();
        return !IsInterrupted();
    }

    /// <summary>Nobody waits for what comes of it.</summary>
    public bool Touch(string name, double held = 0.07)
    {
        if (IsHouse(name))
        {
            if (!player.InTown) return false;
            ScreenCityBuilding.gotoBuilding(Enum.Parse<CityBuildingManager.eBuildingType>(name[House.Length..]));
            return true;
        }
        if (Sight().Targets.FirstOrDefault(target => target.Name == name) is not { } target) return false;
        var input = InputState.Current;
        input.Move(target.At);
        input.Press(target.At);
        player.Wait(held);
        input.Release(target.At);
        return true;
    }
}
